/*
 * Matches waiting guests with waiting orders, whichever side comes first. A newcomer is offered to
 * the other side in turn, and the guest decides whether to take the order; without a match the
 * newcomer joins its own list. A match removes the waiting partner and one reservation. Queues
 * register themselves in a shared list for lookup by name, and the default one publishes its
 * counts as global variables.
 */
#include "level/orders/OrderQueue.h"
#include "core/events/LevelEvents.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/GlobalVariables.h"
#include <algorithm>
#include <ranges>

namespace velmora {

template struct Components<OrderQueue>;

Ref<OrderQueue> OrderQueue::Find(std::string_view name) {
    // OnCreate appends, so going backwards meets the newest first.
    for (OrderQueue* queue : std::views::reverse(queues))
        if (queue->name == name) return queue;
    return {};
}

Ref<OrderQueue> OrderQueue::Get(const std::string& name) {
    const std::string_view wanted = name.empty() ? DefaultQueue : std::string_view(name);
    const Ref<OrderQueue> found = Find(wanted);
    if (!found) Log::Error("OrderQueue with key {0} doesn't exists!", wanted);
    return found;
}

std::vector<Ref<OrderAsset>> OrderQueue::Orders() const {
    std::vector<Ref<OrderAsset>> assets;
    for (const Owned<QueuedOrder>& order : orders) assets.push_back(order->GetOrderAsset());
    return assets;
}

bool OrderQueue::Contains(const Node& guest) const {
    // A guest who has gone leaves an empty reference behind, which is passed over.
    return std::ranges::any_of(guests, [&](const Ref<IQueuedGuest>& one) { return one && &one->Who() == &guest; });
}

void OrderQueue::OnCreate() {
    queues.push_back(this);
    RefreshCounters();
}

void OrderQueue::OnEnable() { Listen<Level_Reset, &OrderQueue::Reset>(); }
// The shared list holds plain pointers, so a queue must leave it before it is gone.
OrderQueue::~OrderQueue() { std::erase(queues, this); }

void OrderQueue::Reset() {
    reservedOrdersCount = 0;
    // Guests go first, because ClearOrders then publishes both counts, and both must be zero.
    guests.clear();
    ClearOrders();
}

void OrderQueue::ClearOrders() {
    orders.clear();
    RefreshCounters();
}

void OrderQueue::ShuffleOrders() { Random::Shared().Shuffle(orders); }

void OrderQueue::RefreshCounters() {
    // Other queues must not overwrite the two variables, which speak for the default queue alone.
    if (name != DefaultQueue) return;
    GlobalVariables::Set("directedGuests", int(guests.size()));
    GlobalVariables::Set("directedOrders", int(orders.size()));
}

Ref<QueuedOrder> OrderQueue::Add(Owned<QueuedOrder> order) {
    // Goes through a copy, since taking an order may change the list of guests, and Remove below
    // does.
    for (const Ref<IQueuedGuest>& guest : std::vector(guests)) {
        if (!guest || !guest->TryAssignOrder(*order)) continue;
        UnReserveOneOrder();
        Remove(guest);
        return {};
    }
    Ref<QueuedOrder> added = &*orders.emplace_back(std::move(order));
    RefreshCounters();
    return added;
}

void OrderQueue::Add(Ref<IQueuedGuest> guest) {
    // These references don't own the orders: one that goes while a guest is being asked turns
    // empty and is skipped.
    std::vector<Ref<QueuedOrder>> waiting;
    for (const Owned<QueuedOrder>& order : orders) waiting.push_back(&*order);
    for (const Ref<QueuedOrder>& order : waiting) {
        if (!order || !guest->TryAssignOrder(*order)) continue;
        // The reservation goes with the order. With two orders and one reserved, 2 - 1 = 1 is free
        // before, and 1 - 0 = 1 after.
        UnReserveOneOrder();
        return Remove(order);
    }
    if (!emergencyPack.empty()) {
        // This order lives only for this call and never joins the list, so no reservation is
        // released. If the guest refuses it, he waits like the others.
        QueuedOrder emergency(Random::Shared().ElementOf(emergencyPack).Get());
        if (guest->TryAssignOrder(emergency)) return;
    }
    guests.push_back(guest);
    RefreshCounters();
}

void OrderQueue::Remove(const Ref<IQueuedGuest>& guest) {
    std::erase(guests, guest);
    RefreshCounters();
}

void OrderQueue::Remove(const Ref<QueuedOrder>& order) {
    // The queue owns its orders, so this also ends the order, and references to it turn empty.
    std::erase_if(orders, [&](const Owned<QueuedOrder>& one) { return Ref<QueuedOrder>(&*one) == order; });
    RefreshCounters();
}

}
