#pragma once
#include "engine/object/Component.h"
#include "engine/ui/OptionalParts.h"
#include "level/Enlisted.h"

namespace velmora {

class SpriteBar;

/// Holds what stations burn. A use that takes more than is left leaves it below zero.
class FuelTank : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    CallbackList<> ValueAssigned;

    float Value() const { return value; }
    void SetValue(float newValue);
    bool IsFull() const { return maxValue >= 1 && value >= maxValue; }
    bool IsEmpty() const { return value <= 0; }
    /// False when there is nothing in it.
    bool Consume(float amount);
    void AddFuel(float amount) { SetValue(value + amount); }
    void ResetValue() { SetValue(defaultValue); }

protected:
    void OnEnable() override;
    void OnDisable() override { Enlisted<FuelTank>::Leave(*this); }

private:
    struct ThresholdObject {
        Ref<Node> Object;
        float threshold = 0;
        void Describe(Fields& f);
    };

    float defaultValue = 0, value = 0;
    int maxValue = -1;   // -1: as much as comes
    Ref<SpriteBar> bar;
    std::vector<ThresholdObject> thresholds;   // each shows from there on
};

}
