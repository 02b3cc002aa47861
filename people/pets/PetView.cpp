/*
 * Keeps one animated figure under the node, made from the template with the pet's id. Show
 * replaces the figure, and the Play methods steer its animator or do nothing while there is none.
 */
#include "people/pets/PetView.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "ui/tooltips/TooltipSummoner.h"

namespace velmora {

template struct Components<PetView>;

static constexpr float drawnHeight = 210;   // of the templates in assets/pets

void PetView::Describe(Fields& f) { f(FIELDS(pet)); }

void PetView::OnCreate() {
    // A Show that came before creation has made its figure already; otherwise the described name
    // is used.
    if (!animator) Show(pet);
    for (Node* around = node->Parent(); around; around = around->Parent())   // then a tap is for what it stands on
        if (around->Get<Button>() || around->Get<TooltipSummoner>()) node->isInteractable = false;
}

void PetView::Show(std::string newPet) {
    if (animator && pet == newPet) return;
    if (animator) Object::Destroy(&*animator->node);
    // Cleared before the return for an empty name, so that later calls don't reach the destroyed
    // figure.
    animator = {};
    pet = std::move(newPet);
    if (pet.empty()) return;
    Node& figure = Templates::Make("pets/" + pet, *node);
    // A node 105 high gives a scale of 0.5.
    const float size = node->box.size.y / drawnHeight;
    figure.scale = {size, size};
    animator = figure.Get<Animator>();
}

void PetView::PlayTapAnim() {
    if (animator && !animator->IsIn("Happy")) animator->SetTrigger("Happy");
}

void PetView::PlayRunAnim() {
    if (animator) animator->SetFloat("Speed", 2);
}

void PetView::PlayIdleAnim() {
    if (animator) animator->SetFloat("Speed", 0);
}

}
