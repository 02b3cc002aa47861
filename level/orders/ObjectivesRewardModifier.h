/*
 * Keeps one stack of formulas for each objective and runs an amount through the stack of its type.
 * Orders ask for it whenever they work out a reward.
 */
#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/record/OrderedMap.h"
#include "level/orders/FormulaNumericModifier.h"

namespace velmora {

/// Changes for a while what all orders earn towards an objective.
class ObjectivesRewardModifier {
public:
    void AddModification(ObjectiveType type, std::string formula) { modifiers[type].AddModification(std::move(formula)); }
    void RemoveModification(ObjectiveType type, const std::string& formula) { modifiers[type].RemoveModification(formula); }
    int Modify(ObjectiveType type, int value) const {
        // Find adds no entry, so an objective without formulas gives the amount back unchanged.
        const FormulaNumericModifier* modifier = modifiers.Find(type);
        return modifier ? modifier->Modify(value) : value;
    }

private:
    OrderedMap<ObjectiveType, FormulaNumericModifier> modifiers;
};

}
