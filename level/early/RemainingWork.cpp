/*
 * Computes how many orders and stays a level still has open, from counts that were filled in
 * beforehand. For food, what the plan leaves is set against what guests visibly still want, and
 * the larger number wins; stays are treated alike. The methods change nothing, so they can be
 * called in any order.
 */
#include "level/early/RemainingWork.h"
#include "engine/Format.h"
#include "level/orders/EmptyOrder.h"
#include <algorithm>

namespace velmora {

bool IsTransportOrderAsset(const Ref<OrderAsset>& asset) {
    // The match is by part of the name, whatever its case: "Taxi" counts, an empty order does not.
    if (!asset || dynamic_cast<const EmptyOrderAsset*>(&*asset)) return false;
    const std::string name = ToLower(asset->Name);
    return name.find("taxi") != std::string::npos || name.find("parking") != std::string::npos;
}

bool RemainingWork::HasRemainingGuestsToServe() const {
    return !unspawnedGuestOrders.empty() || std::ranges::any_of(guests, [](const Guest& guest) { return !guest.hasMoveOutReward; });
}

int RemainingWork::GetRemainingSlotCount() const {
    // A guest still to come owes two slots, moving in and moving out.
    int stays = 2 * int(unspawnedGuestOrders.size());
    for (const Guest& guest : guests) stays += !guest.hasMoveInReward + !guest.hasMoveOutReward;
    return RemainingFoodSlots() + stays;
}

int RemainingWork::CountQueuedTransportSlots() const {
    int waiting = 0, queued = 0;
    // Whoever calls his own transport is left out here, since CountOutstandingSlots adds him
    // separately.
    for (const Guest& guest : guests) waiting += guest.waitsForTransport && !guest.ownTransport;
    for (const TransportQueue& queue : transportQueues) queued += int(std::ranges::count_if(queue.orders, IsTransportOrderAsset));
    // Four taxis and one waiting guest make one slot.
    return std::min(waiting, queued);
}

int RemainingWork::CountOutstandingSlots() const {
    int slots = CountQueuedTransportSlots();
    // foodOrders already includes the active order, hence the maximum and not the sum: 2 with one
    // active stays 2.
    for (const Guest& guest : guests) slots += std::max(guest.foodOrders, guest.ActiveOrders()) + (guest.ownTransport ? 1 : 0);
    for (int orders : unspawnedGuestOrders) slots += std::max(0, orders);
    return slots;
}

int RemainingWork::RemainingFoodSlots() const { return std::max(PlannedFoodSlots() - ResolvedFoodSlots(), CountOutstandingSlots()); }

int RemainingWork::ObservedMoveIns() const {
    return done.MoveInOrders + int(std::ranges::count(guests, false, &Guest::hasMoveInReward) + unspawnedGuestOrders.size());
}

int RemainingWork::ObservedMoveOuts() const {
    return done.MoveOutOrders + int(std::ranges::count(guests, false, &Guest::hasMoveOutReward) + unspawnedGuestOrders.size());
}

/// So many guests were planned; who came besides counts too.
int RemainingWork::RemainingMoveInSlots() const { return std::max(plannedGuests - initialGuests, ObservedMoveIns()) - done.MoveInOrders; }
// Initial guests are not subtracted, for they still have to leave.
int RemainingWork::RemainingMoveOutSlots() const { return std::max(plannedGuests, ObservedMoveOuts()) - done.MoveOutOrders; }

std::string RemainingWork::ToString() const {
    auto stays = [this](int observed) { return Format("{0}/{1}/{2}", plannedGuests, observed, std::max(plannedGuests, observed)); };
    return Format("orderStats(food/multi/moveIn/moveOut)={0}/{1}/{2}/{3} ", done.FoodOrders, done.MultiOrders, done.MoveInOrders,
                  done.MoveOutOrders) +
           Format("food(planned/resolved/expired/demand)={0}/{1}/{2}/{3} ", PlannedFoodSlots(), ResolvedFoodSlots(), expiredFoodOrders,
                  CountOutstandingSlots()) +
           Format("isDoubleIncomeActive={0} moveIn(planned/observed/target)={1} moveOut(planned/observed/target)={2}",
                  isDoubleIncomeActive ? "True" : "False", stays(ObservedMoveIns()), stays(ObservedMoveOuts()));
}

}
