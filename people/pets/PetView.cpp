#include "people/pets/PetView.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"

namespace velmora {

template struct Components<PetView>;

static constexpr float drawnHeight = 210;   // of the templates in assets/pets

void PetView::Describe(Fields& f) { f(FIELDS(pet)); }

void PetView::OnCreate() {
    if (!animator) Show(pet);
}

void PetView::Show(std::string newPet) {
    if (animator && pet == newPet) return;
    if (animator) Object::Destroy(&*animator->node);
    animator = {};
    pet = std::move(newPet);
    if (pet.empty()) return;
    Node& figure = Templates::Make("pets/" + pet, *node);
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
