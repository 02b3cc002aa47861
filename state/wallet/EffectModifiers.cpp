/*
 * Adds up the modifiers of one type and moves the whole set to and from the profile as whole
 * thousandths. Saving overwrites the entries already there and cuts off the rest; loading replaces
 * what the container held.
 */
#include "state/wallet/EffectModifiers.h"
#include "engine/Log.h"
#include "messages/EffectModifiers.h"
#include "state/wallet/Amount.h"

namespace velmora {

void CommonEffectModifiersContainer::AddModifier(const EffectModifierId& id, EffectModifier modifier) {
    if (modifiers.Has(id)) return Log::Error("The modifier with an id '{0} {1}' already exists!", id.ModifierType, id.Key);
    modifiers[id] = modifier;
}

EffectModifier CommonEffectModifiersContainer::GetTotalModifier(EffectModifierType type) const {
    // Starts from 0, not from the default multiplier of 1, or 1.5 and 1.2 would make 3.7.
    EffectModifier total{0, 0};
    bool hasAny = false;
    for (const auto& [id, modifier] : modifiers) {
        if (id.ModifierType != type) continue;
        total = total + modifier;
        hasAny = true;
    }
    // With no modifier of the type the answer must be the neutral one, as a multiplier of 0 would
    // wipe out any count.
    return hasAny ? total : EffectModifier();
}

// The cast cuts toward zero: -0.0015 becomes -1. The clamp keeps the cast to 64 bits defined for
// huge values.
static int ToThousandths(float value) { return ToAmount(std::int64_t(std::clamp(value * 1000, -3e9f, 3e9f))); }

void CommonEffectModifiersContainer::WriteStateToProfileData(state::common::EffectModifierContainerProfileData& data) const {
    std::size_t count = 0;
    for (const auto& [id, modifier] : modifiers) {
        EffectModifierProfileData& saved = count < data.modifiers.size() ? data.modifiers[count] : data.modifiers.Add();
        ++count;
        saved.multiplierData = ToThousandths(modifier.Multiplier);
        saved.additionData = ToThousandths(modifier.Addition);
        saved.modifierId.OrNew().modifier = int(id.ModifierType);
        saved.modifierId->key = id.Key;
    }
    // Removes what a longer earlier save left behind: with 3 modifiers and 5 entries, the last 2
    // go.
    data.modifiers.RemoveRange(int(count), int(data.modifiers.size() - count));
}

void CommonEffectModifiersContainer::LoadFromProfileData(const state::common::EffectModifierContainerProfileData& data) {
    modifiers.Clear();
    for (const EffectModifierProfileData& saved : data.modifiers) {
        if (!saved.modifierId) continue;
        // Should an id be saved twice, the first entry stays and the second is logged.
        AddModifier({EffectModifierType(saved.modifierId->modifier), saved.modifierId->key},
                    {float(saved.multiplierData) * 0.001f, float(saved.additionData) * 0.001f});
    }
}

}
