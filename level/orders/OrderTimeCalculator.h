#pragma once
#include "level/orders/FormulaNumericModifier.h"
#include "state/objectives/OrderTimeConfig.h"

namespace velmora {

/// How long the stages of one order really last.
class OrderTimeCalculator {
public:
    void AddModification(std::string fast, std::string medium, std::string slow);
    void RemoveModification(const std::string& fast, const std::string& medium, const std::string& slow);

    /// The times with these formulas, without what the level takes off.
    OrderTimeConfig Calculate(const OrderTimeConfig& times, const OrderTimeConfig& levelReduce) const;

private:
    FormulaNumericModifier fast, medium, slow;
};

}
