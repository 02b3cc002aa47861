/*
 * Keeps one set of formulas for each stage of an order and applies them to the stage times before
 * the level's reduction is taken off.
 */
#include "level/orders/OrderTimeCalculator.h"

namespace velmora {

void OrderTimeCalculator::AddModification(std::string forFast, std::string forMedium, std::string forSlow) {
    fast.AddModification(std::move(forFast));
    medium.AddModification(std::move(forMedium));
    slow.AddModification(std::move(forSlow));
}

void OrderTimeCalculator::RemoveModification(const std::string& forFast, const std::string& forMedium, const std::string& forSlow) {
    fast.RemoveModification(forFast);
    medium.RemoveModification(forMedium);
    slow.RemoveModification(forSlow);
}

OrderTimeConfig OrderTimeCalculator::Calculate(const OrderTimeConfig& times, const OrderTimeConfig& levelReduce) const {
    // The reduction comes last, so formulas see the full time: 10 with BASE*0.5 and a reduction of
    // 2 gives 13, not 12.
    OrderTimeConfig modified{fast.Modify(times.fast), medium.Modify(times.medium), slow.Modify(times.slow), times.neverExpires};
    return modified - levelReduce;
}

}
