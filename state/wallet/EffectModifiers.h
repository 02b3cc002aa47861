#pragma once
#include "engine/record/Enum.h"
#include "engine/record/OrderedMap.h"
#include <string>

namespace velmora {

namespace state::common {
struct EffectModifierContainerProfileData;
}

/// What an effect does to a count: so many times as much, and so much more.
struct EffectModifier {
    float Multiplier = 1, Addition = 0;

    float GetModifiedCount(float baseCount) const { return Multiplier * baseCount + Addition; }
    float GetModificationDiff(float baseCount) const { return GetModifiedCount(baseCount) - baseCount; }
    friend EffectModifier operator+(EffectModifier one, EffectModifier other) {
        return {one.Multiplier + other.Multiplier, one.Addition + other.Addition};
    }
    friend EffectModifier operator-(EffectModifier one, EffectModifier other) {
        return {one.Multiplier - other.Multiplier, one.Addition - other.Addition};
    }
    bool operator==(const EffectModifier&) const = default;
};

/// Saved as its number.
ENUM(EffectModifierType, FashionFeverWechselReward);

struct EffectModifierId {
    EffectModifierType ModifierType{};
    std::string Key;   // tells those of one type apart
    bool operator==(const EffectModifierId&) const = default;
};

/// The effects on something. Those of one type are added up: 1.5 times and 1.2 times are 2.7 times.
class CommonEffectModifiersContainer {
public:
    /// One that is there already stays, with an error in the log.
    void AddModifier(const EffectModifierId& id, EffectModifier modifier);
    void SetModifier(const EffectModifierId& id, EffectModifier modifier) { modifiers[id] = modifier; }
    EffectModifier GetModifier(const EffectModifierId& id) const { return modifiers.Get(id); }
    EffectModifier GetTotalModifier(EffectModifierType type) const;
    void Clear() { modifiers.Clear(); }

    /// In whole thousandths.
    void WriteStateToProfileData(state::common::EffectModifierContainerProfileData& data) const;
    void LoadFromProfileData(const state::common::EffectModifierContainerProfileData& data);

private:
    OrderedMap<EffectModifierId, EffectModifier> modifiers;
};

}
