/*
 * Keeps the hotel's pet in step with the player's choice and holds its walker still when it must
 * not move. PetHome listens to Pets, replaces the pet when the choice changes, and hands out
 * places to stroll to. The animator hooks find the pet above their animator, pause or release its
 * walker, and send events to its behavior trees when a state ends.
 */
#include "level/people/Pet.h"
#include "engine/Random.h"
#include "engine/animator/Animator.h"
#include "engine/animator/StateHook.h"
#include "engine/record/Fields.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/value/Operations.h"
#include "level/people/PersonWalker.h"
#include "people/pets/PetView.h"
#include "people/pets/Pets.h"
#include "ui/windows/WindowBackgroundController.h"

namespace velmora {

void Pet::OnCreate() {
    BaseCharacter::OnCreate();
    Listen<&Pet::SetPauseAnimation>(windowBackground.BackgroundPauseChangedEvent);
    // The event tells of changes alone, so a pause that began before the pet was made has to be
    // read here.
    SetPauseAnimation(windowBackground.NeedBackgroundPause());
}

void Pet::SetPauseAnimation(bool isPaused) {
    if (LogicBehavior) LogicBehavior->SetPaused(isPaused);
    Walker()->SetPaused(isPaused);
}

void PetHome::OnCreate() {
    // The places are gathered before the first Show, which puts the pet under the same node;
    // otherwise it would count as a place too.
    for (Node* place : node->Children()) places.push_back(place);
    Listen<&PetHome::Show>(pets.OnChanged);
    Show();
}

void PetHome::Show() {
    const std::string wanted = pets.IsFeatureActive() ? pets.Current() : "";
    // OnChanged may come without a new choice, and then the pet that is there stays. An inactive
    // feature counts as an empty choice, which removes the pet.
    if (wanted == (pet ? pet->PetId : "")) return;
    if (pet) Object::Destroy(&*pet->node);
    pet = {};
    if (wanted.empty()) return;
    Node& made = Templates::Make("hotels/pet", *node);
    made.Find<PetView>()->Show(wanted);   // before its walker looks for the legs
    pet = made.Get<Pet>();
    pet->PetId = wanted;
    made.SetActive(true);
}

Ref<Node> PetHome::NextPlace() {
    std::vector<Ref<Node>> others = places;
    // Of three places A, B and C with B the last, A and C are left to chance. With a single place
    // nothing is left the second time, so the home's own node is given, and after it the place
    // again.
    std::erase(others, lastPlace);
    return lastPlace = others.empty() ? node : others[std::size_t(Random::Shared().Int(0, int(others.size())))];
}

namespace {

Ref<Pet> PetOf(const Animator& animator) { return animator.node->FindAbove<Pet>(); }

/// It stands still for it, and tells its trees when it is done.
struct PetEmoteState : StateHook {
    void Describe(Fields& f) override { f(FIELDS(emote)); }
    void OnEnter(Animator& animator) override {
        animator.ResetTrigger("EmoteEnd");
        if (const Ref<Pet> pet = PetOf(animator)) pet->Walker()->SetPaused(true);
    }
    void OnExit(Animator& animator) override {
        const Ref<Pet> pet = PetOf(animator);
        if (!pet) return;
        // The walker is released before the trees hear of it, so that a walk they begin in answer
        // is not held up.
        pet->Walker()->SetPaused(false);
        for (const Ref<BehaviorTree>& tree : pet->node->FindAll<BehaviorTree>()) tree->Send("emote-end", emote);
    }
    PetEmote emote = PetEmote::Wait;
};

/// From the moment when it begins to hide until it is back, it walks nowhere.
struct PetShowHideState : StateHook {
    void Describe(Fields& f) override { f(FIELDS(visibleState)); }
    void OnEnter(Animator& animator) override {
        if (const Ref<Pet> pet = PetOf(animator); pet && visibleState == PetVisibleState::Hide) pet->Walker()->SetPaused(true);
    }
    void OnExit(Animator& animator) override {
        const Ref<Pet> pet = PetOf(animator);
        if (!pet) return;
        // Leaving Hide keeps the walker paused. It goes on when Show is left, so the pause spans
        // both states.
        if (visibleState == PetVisibleState::Show) pet->Walker()->SetPaused(false);
        for (const Ref<BehaviorTree>& tree : pet->node->FindAll<BehaviorTree>()) tree->Send("hide-show-idle", visibleState);
    }
    PetVisibleState visibleState = PetVisibleState::Hide;
};

// Initializing this constant registers the types, the operation and the state hooks by name before
// scenes can ask for them.
const bool petAreKnown =
    (ComponentTypes::Add<Pet, PetHome>(), Operations::Add<&PetHome::NextPlace>(), VariableKind::Add<PetEmote>("petEmote"),
     VariableKind::Add<PetVisibleState>("petVisibleState"), StateHooks::Add<PetEmoteState, PetShowHideState>(), true);
}

}
