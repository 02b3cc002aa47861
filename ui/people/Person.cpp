/*
 * Puts pictures on the body parts below a node, from a look and from clothes that may stand in for
 * it. A new look, a change of the staff's clothes and a fitting all end in Dress, which fills each
 * part anew, scales the figure and then draws the face. The face has two layers: a passing one,
 * and the mood that shows when the first is empty. Arms and carried things are moved apart from
 * this, by node name.
 */
#include "ui/people/Person.h"
#include "core/Installer.h"
#include "engine/Random.h"
#include "engine/animator/Animator.h"
#include "engine/object/Container.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/people/BodyPart.h"

namespace velmora {

template struct Components<Person>;
static const Installer staffClothesInstaller("StaffClothes", [](Container& c) { c.Single<StaffClothes>(); });

static constexpr float figureHeight = 290;   // in the units of the pictures
static constexpr float raised = 66;          // degrees

void Person::Describe(Fields& f) { f(FIELDS(look, mood)); }

void Person::OnCreate() {
    parts = node->FindAll<BodyPart>();
    for (StaffClothes& clothesOf : staff) Listen<&Person::AskForClothes>(clothesOf.OnChanged);
    AskForClothes();
}

/// Those who begin together shall not move as one.
void Person::OnStart() {
    if (Ref<Animator> animator = node->Get<Animator>()) animator->Play(animator->CurrentState(), Random::Shared().Float());
}

void Person::SetLook(DataFile<PersonLook> newLook) {
    look = std::move(newLook);
    // Must come before the call below, which otherwise would keep the clothes that were tried on.
    isTryingOn = false;
    AskForClothes();
}

void Person::TryOn(PersonLook newClothes) {
    clothes = std::move(newClothes);
    isTryingOn = true;
    Dress();
}

void Person::AskForClothes() {
    // A change in the wardrobe must not take away what is being tried on.
    if (isTryingOn) return Dress();
    clothes.reset();
    for (StaffClothes& clothesOf : staff) clothes = clothesOf.of(look.Name());
    Dress();
}

void Person::Dress() {
    if (!look) return;
    for (const Ref<BodyPart>& part : parts) DressPart(*part);
    if (Ref<Node> figure = node->FindNode("figure")) {
        // A node 145 high gives 0.5 for a look of height 1, and 0.4 for one of 0.8. The height is
        // the file's even when other clothes are shown.
        const float scale = node->box.size.y / figureHeight * look->height;
        figure->scale = {scale, scale};
    }
    // DressPart has emptied the eyes and the mouth as well, so they are drawn again last.
    ShowFace();
}

void Person::DressPart(BodyPart& part) {
    part.TakeOff();
    if (!look) return;
    const PersonLook& shown = clothes ? *clothes : *look;
    for (const auto& [place, pieces] : shown.wears)
        if (place == part.place)
            for (const Piece& piece : pieces) part.Wear(piece.picture, shown.ColorOf(piece));
}

void Person::SetMood(std::string newMood) {
    mood = std::move(newMood);
    ShowFace();
}

void Person::ShowFace(std::string newFace) {
    face = std::move(newFace);
    ShowFace();
}

void Person::ShowFace() {
    const std::string& shown = face.empty() ? mood : face;
    for (const Ref<BodyPart>& part : parts) {
        if (part->place != "eyes" && part->place != "mouth") continue;
        part->TakeOff();
        // The place and the mood make the name of the picture: "mouth" and "glad" give
        // "mouth-glad".
        part->Wear(part->place + "-" + shown);
    }
}

void Person::RaiseHands(int hands, float seconds) {
    // The same number again changes nothing, so a turn that is under way is not begun anew.
    if (std::exchange(raisedHands, hands) == hands) return;
    auto raise = [&](std::string_view name, float degrees) {
        Ref<Node> arm = node->FindNode(name);
        if (!arm) return;
        // An earlier turn would go on pulling the arm to its old angle.
        Tweens::Kill(*arm);
        if (seconds > 0) Tween::Turn(arm, degrees, seconds).Scaled().Play();
        else arm->turn = degrees;
    };
    raise("frontGrip", hands > 0 ? raised : 0);
    // The back arm turns the other way: two hands give 66 and -66 degrees, one hand 66 and 0.
    raise("backGrip", hands > 1 ? -raised : 0);
}

void Person::ShowCarried(bool shown) {
    for (std::string_view slot : {"itemSlot", "secondSlot"})
        if (Ref<Node> hand = node->FindNode(slot)) hand->SetActive(shown);
}

void Person::Hold(const std::string& picture) {
    for (const Ref<BodyPart>& part : parts) {
        if (part->place != "held") continue;
        part->TakeOff();
        if (!picture.empty()) part->Wear(picture);
    }
}

}
