/*
 * Shows one guest on a debug page and lets the tester choose who he is, how he looks and what he
 * does. OnCreate gathers the guests and animations and makes the figure, List offers them by
 * index, and the setters keep the indices in step with what is seen. OnUpdate then holds the
 * chosen animation and moves the figure. The indices point into options and animations, so both
 * must be filled before a setter runs.
 */
#include "debug/MeetTheCharacter.h"
#include "engine/Format.h"
#include "engine/animator/AnimatorController.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/time/Clock.h"
#include "engine/ui/Templates.h"
#include "ui/people/Person.h"
#include <algorithm>
#include <filesystem>

namespace velmora {

static constexpr float unit = 62;   // of the view's width

static const DebugPageEntry meetTheCharacterPage("Meet the character", TypeOf<MeetTheCharacter>());

void MeetTheCharacter::OnCreate() {
    for (const std::string& file : FilesIn(Folders::Assets() + "/guests"))
        if (Ref<GuestAssetBase> asset = guests.Get(std::filesystem::path(file).stem()))
            if (auto* guest = dynamic_cast<GuestAsset*>(&*asset)) options.push_back(guest);
    for (const AnimatorController::State& state : AnimatorController::Named("person").states) animations.push_back(state.name);
    node->box.isFloating = true;   // takes no room among the rows
    currentGuest = Templates::Make("widgets/MeetTheCharacter", *node).FindNode("guest");
    animator = currentGuest->Get<Animator>();
    // Must come last: it uses the options, the figure and the animator prepared above.
    SetCharacter(0);
}

void MeetTheCharacter::List(DebugRows& rows) {
    std::vector<std::string> names;
    for (const Ref<GuestAsset>& option : options) names.push_back(option->Name);
    rows.Choice("Guest", character, names, [this](int index) { SetCharacter(index); });
    rows.Choice("Look", skin, options[character]->Skins(), [this](int index) { SetSkin(index); });
    rows.Choice("Animation", animation, animations, [this](int index) { SetAnimation(index); });
    rows.Switch("Walks", isWalking, [this](bool on) { isWalking = on; });
}

void MeetTheCharacter::SetCharacter(int index) {
    character = index;
    SetSkin(0);
    // Ends the repetition of the animation chosen for the previous guest; otherwise OnUpdate would
    // start it again at once.
    isPlaying = false;
    for (std::size_t i = 0; i < animations.size(); ++i)
        if (ToLower(animations[i]) == "idle") animation = int(i);
    animator->Play("Idle");
}

void MeetTheCharacter::SetSkin(int index) {
    skin = index;
    const std::vector<std::string>& skins = options[character]->Skins();
    // A guest without skins has no index 0, and the figure then keeps the look it had.
    if (index < int(skins.size())) currentGuest->Get<Person>()->SetLook(skins[index]);
}

void MeetTheCharacter::SetAnimation(int index) {
    animation = index;
    isPlaying = true;
    animator->Play(animations[index]);
}

void MeetTheCharacter::OnUpdate() {
    animator->SetFloat("Speed", isWalking ? speed : 0);
    // An animation that ends by itself moves the animator to another state; starting it again
    // makes it go on until another guest is chosen.
    if (isPlaying && !animator->IsIn(animations[animation])) animator->Play(animations[animation]);
    // Takes unscaled time, so the walk doesn't depend on the game's speed.
    if (isWalking) Walk(float(Clock::UnscaledDelta()));
}

/// People face left. At the edge they turn.
void MeetTheCharacter::Walk(float seconds) {
    // Reckons in units, 62 to each: a positive scale means facing left, so x falls. From the
    // middle, 6 units at 0.5 a second take 12 seconds, and the way across to the other edge takes
    // 24.
    float x = currentGuest->position.x / unit + (currentGuest->scale.x > 0 ? -speed : speed) * seconds;
    if (std::abs(x) >= edge) {
        x = std::clamp(x, -edge, edge);
        // The side decides the facing, not a flip of the sign, so a second frame at the same edge
        // doesn't turn him outward again.
        currentGuest->scale.x = x < 0 ? -1 : 1;
    }
    currentGuest->position.x = x * unit;
}

}
