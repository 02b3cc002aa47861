/*
 * Puts orders into named queues: a given one, one that chance picks within limits, or a whole
 * queue's worth at once. The first two hold on to the queued order while they run; if they end
 * before a guest has taken it, they pull it out again, while instant ones leave it there. Filling
 * a queue is done in a single update.
 */
#include "level/orders/IssueOrders.h"
#include "engine/Random.h"
#include <algorithm>

namespace velmora {

static const bool issueOrdersAreKnown = (TreeTasks::Add<IssueOrder, IssueRandomOrderShared, FillOrderQueue>(), true);

void IssueOrder::OnStart() {
    queue = OrderQueue::Get(*orderQueue);
    if (queue) queued = queue->Add(Make<QueuedOrder>(orderAsset->Get()));
}

TaskStatus IssueOrder::OnUpdate() {
    if (!queue) return TaskStatus::Failure;
    return instantAction || !queued ? TaskStatus::Success : TaskStatus::Running;
}

void IssueOrder::OnEnd() {
    if (queue && queued && !instantAction) queue->Remove(queued);
}

void IssueRandomOrderShared::Issued::OnAssigned(const Ref<IOrder>& order) {
    isAssigned = true;
    Listen<&Issued::OnEnded>(order->Ended);
}

void IssueRandomOrderShared::Issued::OnEnded() {
    // The exchange keeps a second Ended from lowering the shared count twice.
    if (!std::exchange(hasEnded, true) && *info.limitConcurrent) --*info.existingConcurrentOrders;
}

void IssueRandomOrderShared::OnStart() {
    current = {};
    // Entries outlast a run of the task, because their orders may still be in play and must lower
    // the concurrent count when they end. Only those that have ended go.
    std::erase_if(issued, [](const Owned<Issued>& one) { return one->hasEnded; });
}

// Null while each order that is left has as many in play as it may.
IssueRandomOrderShared::OrderInfo* IssueRandomOrderShared::Pick() {
    std::vector<OrderInfo*> candidates;
    for (OrderInfo& info : orders)
        if (info.IsAvailable() && info.HasRoom()) candidates.push_back(&info);
    return candidates.empty() ? nullptr : Random::Shared().ElementOf(candidates);
}

void IssueRandomOrderShared::Issue(OrderInfo& info) {
    Ref<OrderQueue> queue = OrderQueue::Get(*orderQueue);
    if (!queue) return;
    if (*info.limited) --*info.limit;
    if (*info.limitConcurrent) ++*info.existingConcurrentOrders;
    auto queued = Make<QueuedOrder>(info.orderAsset->Get());
    // Listens before the queue gets the order, so that an assignment during Add is not missed.
    current = &*issued.emplace_back(Make<Issued>(*queued, info));
    queue->Add(std::move(queued));
}

TaskStatus IssueRandomOrderShared::OnUpdate() {
    if (!current) {
        // Fails only when no order is left to give. One that merely lacks room is tried again with
        // the next update, unless the task is instant, which then fails.
        if (std::ranges::none_of(orders, &OrderInfo::IsAvailable)) return TaskStatus::Failure;
        if (OrderInfo* picked = Pick()) Issue(*picked);
        if (instantAction) return current ? TaskStatus::Success : TaskStatus::Failure;
    }
    return current && current->isAssigned ? TaskStatus::Success : TaskStatus::Running;
}

void IssueRandomOrderShared::OnEnd() {
    Ref<OrderQueue> queue = current && current->queued && !instantAction ? OrderQueue::Get(*orderQueue) : Ref<OrderQueue>();
    if (queue) queue->Remove(current->queued);
}

int FillOrderQueue::PlannedOrders() const {
    int planned = 0;
    // A negative count adds nothing: 3 and -1 make 3.
    for (const OrderCount& each : orders) planned += std::max(0, *each.count);
    return planned;
}

TaskStatus FillOrderQueue::OnUpdate() {
    Ref<OrderQueue> queue = OrderQueue::Get(*orderQueue);
    if (!queue) return TaskStatus::Failure;
    queue->ClearOrders();
    std::size_t entry = 0;
    int used = 0;
    for (int i = 0; i < *totalCount; ++i, ++used) {
        const bool isLeft = entry < orders.size() && used < *orders[entry].count;
        queue->Add(Make<QueuedOrder>((isLeft ? *orders[entry].order : filler).Get()));
        if (isLeft) continue;
        ++entry;
        used = 0;
    }
    if (*shuffle) queue->ShuffleOrders();
    return TaskStatus::Success;
}

}
