/*
 * Keeps a room's owner, cleanliness, door and sleep effect in step with each other. Cleanliness
 * has no field of its own: SetClean switches the cleaning station, and IsClean reads it back.
 * SetOwner changes the owner, then the door, and the door in turn decides whether the sleep effect
 * may show. Both setters fire OnSuitesChanged, so listeners can look again at which rooms are
 * free.
 */
#include "level/stations/Suite.h"
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include "level/help/Hint.h"
#include "level/people/Bed.h"
#include "level/people/Guest.h"
#include "level/stations/Interactable.h"
#include "level/stations/Selector.h"

namespace velmora {

static const bool suiteIsKnown =
    (ComponentTypes::Add<Suite>(),
     Operations::Add<&Suite::Clean, &Suite::MakeDirty, &Suite::KickOwner, &Suite::LetOwnerOut, &Suite::SetInteractableDirtyState,
                     &Suite::SetSleeping, &Suite::SetDoorOpen, &Suite::IsForWaiting>(),
     true);

void Suite::Describe(Fields& f) {
    f(FIELDS(type, door, cleanStation, itemReceiver, sleepFX, bed, selector, availabilityConditions, isInteractableDirtyState));
}

std::vector<Suite*> Suite::GetAppropriateSuites(const std::vector<SuiteType>& ignored) {
    std::vector<Suite*> fitting;
    for (Suite* suite : EnabledSuites())
        if (std::find(ignored.begin(), ignored.end(), suite->type) == ignored.end()) fitting.push_back(suite);
    return fitting;
}

std::vector<Suite*> Suite::GetAppropriateAvailableSuites(const std::vector<SuiteType>& ignored) {
    std::vector<Suite*> free = GetAppropriateSuites(ignored);
    // Drops rooms that are dirty, owned or have an unmet condition.
    std::erase_if(free, [](Suite* suite) { return !suite->IsAvailable(); });
    return free;
}

void Suite::OnEnable() { Enlisted<Suite>::Join(*this); }
void Suite::OnDisable() { Enlisted<Suite>::Leave(*this); }

void Suite::OnStart() {
    Listen<Level_Reset, &Suite::Reset>();
    if (cleanStation) Listen<&Suite::OnCleaned>(cleanStation->OnEnded);
    if (selector) selector->SetActive(false);
    // Sets the owner it already has, so that the door fits and onOwnerAssigned fires for a guest
    // who was there from the start. With no owner neither callback fires.
    SetOwner(owner);
}

void Suite::Reset() {
    SetClean(true);
    SetSleeping(false);
    SetOwnerInside(false);
    if (itemReceiver) itemReceiver->SetActive(false);
    if (selector) selector->SetActive(false);
}

// The new owner is stored first, so whoever is called back already reads him from Owner().
// Replacing one guest by another fires only onOwnerAssigned; onOwnerKicked needs a room that had
// an owner and now has none.
void Suite::SetOwner(Ref<Guest> newOwner) {
    const Ref<Guest> before = std::exchange(owner, newOwner);
    OnSuitesChanged(this);
    SetDoorOpen(!owner);
    // A new owner has yet to walk here, and the old one must leave the bed.
    if (!(owner == before)) SetOwnerInside(false);
    if (owner) onOwnerAssigned();
    else if (before) onOwnerKicked();
}

// Passing true needs an owner, as the bed is given a dereferenced one.
void Suite::SetOwnerInside(bool inside) {
    isOwnerInside = inside;
    if (!bed) return;
    if (inside) bed->LetIn(*owner);
    else bed->LetOut();
}

void Suite::OnDestinationReached(PersonWalker& walker) {
    // Other walkers may come here too, so only the owner at this moment counts, and he is let in
    // once per stay.
    if (owner && walker.node == owner->node && !isOwnerInside) SetOwnerInside(true);
}

// The disabled station alone makes the room clean, so it counts as clean while the "Hide"
// animation still has the place on screen.
bool Suite::IsClean() const { return !cleanStation || !cleanStation->node->IsActiveSelf() || !cleanStation->IsEnabled(); }

bool Suite::IsSatisfiedWithConditions() const { return !HintedConditionBase::FirstNotSatisfiedCondition(availabilityConditions); }

void Suite::OnCleaned(Ref<Servant>, TaskStatus status) {
    if (status == TaskStatus::Success) Clean();
}

void Suite::SetClean(bool clean) {
    if (!cleanStation) return;
    Node& place = *cleanStation->node;
    Ref<Animator> animator = place.Get<Animator>();
    cleanStation->SetEnabled(!clean);
    if (!clean) {
        // A place that is still active, perhaps halfway through "Hide", has to be brought back by
        // its animator.
        if (place.IsActiveSelf() && animator) animator->SetTrigger("Revive");
        place.SetActive(true);
    } else {
        // IsActive also asks the parents: under a hidden parent no animation is awaited, and the
        // place is switched off directly.
        if (animator && place.IsActive()) animator->SetTrigger("Hide");   // its animation ends with the place gone
        else place.SetActive(false);
        EventManager::Fire(SuiteClean{&place});
    }
    place.isInteractable = !clean && isInteractableDirtyState;   // its look says otherwise when it appears
    OnSuitesChanged(this);
}

void Suite::SetInteractableDirtyState(bool canBeTapped) {
    isInteractableDirtyState = canBeTapped;
    // A room that is not clean surely has a station, so no null check is needed here.
    if (!IsClean()) cleanStation->node->isInteractable = canBeTapped;
}

bool Suite::DoorOpen() const { return !door || !door->IsActiveSelf(); }

void Suite::SetDoorOpen(bool open) {
    if (door) door->SetActive(!open);
    UpdateSleepFX();
}

void Suite::SetSleeping(bool sleeping) {
    isSleeping = sleeping;
    UpdateSleepFX();
}

void Suite::UpdateSleepFX() {
    // A room without a door counts as open, and so never shows the effect.
    if (sleepFX) sleepFX->SetActive(isSleeping && !DoorOpen());
}

}
