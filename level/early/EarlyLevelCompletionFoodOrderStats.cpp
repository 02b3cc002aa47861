/*
 * Keeps one entry per order of the level that is complete or has expired, so that settled orders
 * can be counted by guest or by expiry. Both order events end in Note, the one place that adds
 * entries, and Reset empties the list on Level_Started.
 */
#include "level/early/EarlyLevelCompletionFoodOrderStats.h"
#include "core/events/LevelEvents.h"
#include "level/early/RemainingWork.h"
#include "level/orders/EmptyOrder.h"
#include "level/orders/MoveInOrder.h"
#include "level/people/Guest.h"
#include <algorithm>

namespace velmora {

EarlyLevelCompletionFoodOrderStats::EarlyLevelCompletionFoodOrderStats() {
    Listen<&EarlyLevelCompletionFoodOrderStats::OnOrderFinished>();
    Listen<&EarlyLevelCompletionFoodOrderStats::OnOrderStateChange>();
    Listen<Level_Started, &EarlyLevelCompletionFoodOrderStats::Reset>();
}

/// Before it pays: what it earns may end the level.
void EarlyLevelCompletionFoodOrderStats::OnOrderFinished(const Order_Finished& e) {
    if (e.Order) Note(*e.Order, Order_State::COMPLETE);
}

void EarlyLevelCompletionFoodOrderStats::OnOrderStateChange(const Order_StateChange& e) {
    if (e.order && e.state != e.prevState) Note(*e.order, e.state);
}

void EarlyLevelCompletionFoodOrderStats::Note(IOrder& order, Order_State state) {
    if (dynamic_cast<const MoveInOrder*>(&order) || dynamic_cast<const EmptyOrder*>(&order)) return;
    // The old entry goes first: an order that both events report is held once, and one that goes
    // back from COMPLETE or EXPIRED to another state drops out of the counts.
    std::erase_if(resolved, [&](const Resolved& each) { return each.order == Ref<IOrder>(&order); });
    if (state != Order_State::COMPLETE && state != Order_State::EXPIRED) return;
    // Guest and kind are stored now, so that counting need not ask the order again.
    resolved.push_back({&order, order.Guest(), IsTransportOrderAsset(order.Asset()), state == Order_State::EXPIRED});
}

int EarlyLevelCompletionFoodOrderStats::GetResolvedFoodOrderCount(const Ref<Guest>& guest) const {
    return int(std::ranges::count_if(resolved, [&](const Resolved& each) { return each.guest == guest && !each.isTransport; }));
}

int EarlyLevelCompletionFoodOrderStats::ExpiredFoodSlots() const { return int(std::ranges::count(resolved, true, &Resolved::isExpired)); }

}
