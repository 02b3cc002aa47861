/*
 * Answers whether a station may be used, one small condition for each kind of obstacle: a busy
 * producer, fuel, a full queue, a heap of items, a garden or a fireplace. Each reads the present
 * state of its object when asked and keeps no result. What is set up for a condition comes in
 * through Describe, where the overrides call their base first so that the hint is read as well.
 */
#include "level/help/HintedConditions.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/record/Formula.h"
#include "engine/ui/ComponentTypes.h"
#include "level/stations/AutoProducer.h"
#include "level/stations/Fireplace.h"
#include "level/stations/FlowerGarden.h"
#include "level/stations/FuelTank.h"
#include "level/stations/GuestQueue.h"
#include "ui/scenes/Waypoint.h"

namespace velmora {

template struct Components<AutoproducerNotBusyCondition, FuelIsNotEmptyCondition, FuelIsNotFullCondition, GuestQueueNotFullCondition,
                           ItemHeapCountCondition, FlowerGardenCondition, FireplaceCondition>;

void AutoproducerNotBusyCondition::Describe(Fields& f) {
    HintedConditionBase::Describe(f);
    f(FIELDS(autoproducer));
}
bool AutoproducerNotBusyCondition::IsConditionSatisfied() const { return !autoproducer->IsRunning(); }

void FuelCondition::Describe(Fields& f) {
    HintedConditionBase::Describe(f);
    f(FIELDS(fuelTank));
}
// Checks the tank once for both fuel conditions and leaves the comparison to Suits. With no tank
// it logs the node's name and counts as satisfied, so the station isn't blocked.
bool FuelCondition::IsConditionSatisfied() const {
    if (fuelTank) return Suits(*fuelTank);
    Log::Error("FuelTank == null {0}", node->name);
    return true;
}

void FuelIsNotEmptyCondition::Describe(Fields& f) {
    FuelCondition::Describe(f);
    f(FIELDS(fuelAmount));
}
// The bound is included: with fuelAmount 3, a tank at 3 satisfies and one at 2 does not.
bool FuelIsNotEmptyCondition::Suits(const FuelTank& tank) const { return tank.Value() >= fuelAmount; }
bool FuelIsNotFullCondition::Suits(const FuelTank& tank) const { return !tank.IsFull(); }

void GuestQueueNotFullCondition::Describe(Fields& f) {
    HintedConditionBase::Describe(f);
    f(FIELDS(guestQueue));
}
bool GuestQueueNotFullCondition::IsConditionSatisfied() const { return guestQueue->HasFreeSeats(); }

void ItemHeapCountCondition::Describe(Fields& f) {
    HintedConditionBase::Describe(f);
    f(FIELDS(itemHeap, formula));
}
// The formula sees the number of items as Count, and any result but 0 satisfies. One that yields
// Count minus 3 fails at 3 items and holds at 4, but also at 2, where it gives -1.
bool ItemHeapCountCondition::IsConditionSatisfied() const { return Evaluate(formula, {{"Count", double(itemHeap->Count())}}) != 0; }

void FlowerGardenCondition::Describe(Fields& f) {
    HintedConditionBase::Describe(f);
    f(FIELDS(variableType, flowerGardenWaypoint));
}
bool FlowerGardenCondition::IsConditionSatisfied() const {
    // The garden is looked up through its waypoint on each check, not held by reference. As long
    // as the place or its garden is missing, the condition fails.
    const Ref<Node> place = Waypoint::Get(flowerGardenWaypoint);
    const Ref<FlowerGarden> garden = place ? place->Get<FlowerGarden>() : Ref<FlowerGarden>();
    if (!garden) return false;
    switch (variableType) {
        case GardenWork::CanPlant: return garden->CanPlantFlower();
        case GardenWork::CanGrow: return garden->CanGrowFlower();
        case GardenWork::CanEmpty: return garden->CanEmptyFlower();
        // Turned round, unlike the other cases: it holds while at least one flower is still
        // unripe.
        case GardenWork::NotAllFlowersMatured: return !garden->AllFlowersMatured();
    }
    return false;
}

// A missing fireplace counts as not warm, so it blocks, whereas a missing fuel tank lets the
// player through.
bool FireplaceCondition::IsConditionSatisfied() const { return firePlace && firePlace->IsWarm(); }

}
