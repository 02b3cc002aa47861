#pragma once
#include "core/SceneSingleton.h"
#include "level/help/Hint.h"

namespace velmora {

class AutoProducer;
class Fireplace;
class FuelTank;
class GuestQueue;
class ItemHeap;

/// Nothing is being made there.
class AutoproducerNotBusyCondition : public HintedConditionBase {
public:
    void Describe(Fields& f) override;
    bool IsConditionSatisfied() const override;

private:
    Ref<AutoProducer> autoproducer;
};

/// Whoever forgot the tank in the scene hears of it, and the station works without.
class FuelCondition : public HintedConditionBase {
public:
    void Describe(Fields& f) override;
    bool IsConditionSatisfied() const override;

private:
    virtual bool Suits(const FuelTank& tank) const = 0;
    Ref<FuelTank> fuelTank;
};

class FuelIsNotEmptyCondition : public FuelCondition {
public:
    void Describe(Fields& f) override;

private:
    bool Suits(const FuelTank& tank) const override;
    float fuelAmount = 0;   // that must be left
};

class FuelIsNotFullCondition : public FuelCondition {
    bool Suits(const FuelTank& tank) const override;
};

class GuestQueueNotFullCondition : public HintedConditionBase {
public:
    void Describe(Fields& f) override;
    bool IsConditionSatisfied() const override;

private:
    Ref<GuestQueue> guestQueue;
};

/// There are as many things on the heap as the formula wants.
class ItemHeapCountCondition : public HintedConditionBase {
public:
    void Describe(Fields& f) override;
    bool IsConditionSatisfied() const override;

private:
    Ref<ItemHeap> itemHeap;
    std::string formula = "Count >= 1";
};

ENUM(GardenWork, CanPlant, CanGrow, CanEmpty, NotAllFlowersMatured);

/// There is a bed in the garden for this work.
class FlowerGardenCondition : public HintedConditionBase {
public:
    void Describe(Fields& f) override;
    bool IsConditionSatisfied() const override;

private:
    GardenWork variableType{};
    std::string flowerGardenWaypoint = "garden-of-flowers";
};

/// The fire burns.
class FireplaceCondition : public HintedConditionBase {
public:
    bool IsConditionSatisfied() const override;

private:
    SceneSingleton<Fireplace> firePlace;
};

}
