/*
 * Plays one animation when a servant lights it, then gives all enabled guests their bonus and
 * switches its node off.
 */
#include "level/stations/Firework.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "level/people/Guest.h"
#include "level/people/Mood.h"

namespace velmora {

template struct Components<Firework>;

void Firework::Describe(Fields& f) {
    Interactable::Describe(f);
    f(FIELDS(happinessBonus, animation));
}

void Firework::StartBy(Servant&) {
    if (animator) animator->Play(animation);
}

TaskStatus Firework::UpdateBy(Servant&) {
    // Without an animator, or once it has left that state, the work counts as done at once.
    return animator && animator->IsIn(animation) && animator->NormalizedTime() < 1 ? TaskStatus::Running : TaskStatus::Success;
}

void Firework::EndBy(Servant&, TaskStatus) {
    // Goes through a copy, so the list of guests may change while moods do.
    for (Guest* guest : std::vector(Guest::EnabledGuests()))
        if (Ref<Mood> mood = guest->node->Find<Mood>()) mood->SetHappiness(mood->Happiness() + happinessBonus);
    node->SetActive(false);
}

}
