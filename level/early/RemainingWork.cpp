#include "level/early/RemainingWork.h"
#include "engine/Format.h"
#include "level/orders/EmptyOrder.h"
#include <algorithm>

namespace velmora {

bool IsTransportOrderAsset(const Ref<OrderAsset>& asset) {
    if (!asset || dynamic_cast<const EmptyOrderAsset*>(&*asset)) return false;
    const std::string name = ToLower(asset->Name);
    return name.find("taxi") != std::string::npos || name.find("parking") != std::string::npos;
}

bool RemainingWork::HasRemainingGuestsToServe() const {
    return !unspawnedGuestOrders.empty() || std::ranges::any_of(guests, [](const Guest& guest) { return !guest.hasMoveOutReward; });
}

int RemainingWork::GetRemainingSlotCount() const {
    int stays = 2 * int(unspawnedGuestOrders.size());
    for (const Guest& guest : guests) stays += !guest.hasMoveInReward + !guest.hasMoveOutReward;
    return RemainingFoodSlots() + stays;
}

int RemainingWork::CountQueuedTransportSlots() const {
    int waiting = 0, queued = 0;
    for (const Guest& guest : guests) waiting += guest.waitsForTransport && !guest.ownTransport;
    for (const TransportQueue& queue : transportQueues) queued += int(std::ranges::count_if(queue.orders, IsTransportOrderAsset));
    return std::min(waiting, queued);
}

int RemainingWork::CountOutstandingSlots() const {
    int slots = CountQueuedTransportSlots();
    for (const Guest& guest : guests) slots += std::max(guest.foodOrders, guest.ActiveOrders()) + (guest.ownTransport ? 1 : 0);
    for (int orders : unspawnedGuestOrders) slots += std::max(0, orders);
    return slots;
}

int RemainingWork::RemainingFoodSlots() const {
    const int planned = std::max(0, plannedOrders) + plannedTransport;
    return std::max(planned - done.FoodOrders - done.MultiOrders - expiredFoodOrders, CountOutstandingSlots());
}

/// So many guests were planned; who came besides counts too.
static int RemainingStays(const RemainingWork& work, int done, bool RemainingWork::Guest::*hasReward) {
    const int pending = int(std::ranges::count(work.guests, false, hasReward)) + int(work.unspawnedGuestOrders.size());
    return std::max(work.plannedGuests - done, pending);
}

int RemainingWork::RemainingMoveInSlots() const { return RemainingStays(*this, done.MoveInOrders, &Guest::hasMoveInReward); }
int RemainingWork::RemainingMoveOutSlots() const { return RemainingStays(*this, done.MoveOutOrders, &Guest::hasMoveOutReward); }

}
