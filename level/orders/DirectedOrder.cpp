/*
 * Puts a guest's task into a named queue and keeps it Running until TryAssignOrder gives it an
 * order; from then on PerformOrder runs that order as usual. OnStart and OnEnd belong together,
 * since the queue is given a reference to this task and must lose it again. FilterOrder works on
 * the guest's own behavior instead, and adds an order to a list there.
 */
#include "level/orders/DirectedOrder.h"
#include "engine/Log.h"
#include "level/people/Guest.h"
#include "level/session/LevelDirector.h"
#include <algorithm>

namespace velmora {

static const bool directedOrderAreKnown = (TreeTasks::Add<DirectedOrder, FilterOrder>(), true);

void DirectedOrder::Describe(Fields& f) {
    f(FIELDS(orderQueue, filter, forgetfulOrdersCount));
    PerformOrder::Describe(f);
}

void DirectedOrder::OnStart() {
    FindGuest();
    isWaiting = true;
    if (guest->RoutineBehavior->IsStarted()) WarnOfRunningRoutine();
    if (Ref<OrderQueue> queue = OrderQueue::Get(*orderQueue)) queue->Add(this);
}

TaskStatus DirectedOrder::OnUpdate() { return isWaiting && !order ? TaskStatus::Running : PerformOrder::OnUpdate(); }

void DirectedOrder::OnEnd() {
    if (Ref<OrderQueue> queue = OrderQueue::Get(*orderQueue)) queue->Remove(Ref<IQueuedGuest>(this));
    PerformOrder::OnEnd();
}

// False means that the order was not taken. One that the filter refuses is dropped here, before
// the queued order hears of it.
bool DirectedOrder::TryAssignOrder(QueuedOrder& queued) {
    if (order || !queued.GetOrderAsset()) return false;
    Owned<IOrder> made = queued.GetOrderAsset()->CreateOrder(*guest);
    if (!made || std::ranges::find(*filter, OrderAssetRef(made->Asset())) != filter->end()) return false;
    const Ref<IOrder> taken = &*made;
    *orderAsset = made->Asset();
    // Comes before SetOrder, so that whoever counts the orders in play already listens to Ended
    // when the task takes it over.
    queued.OnOrderAssigned(taken);
    isWaiting = false;
    SetOrder(std::move(made));
    return true;
}

void DirectedOrder::ApplyOrderModifiers(IOrder& made) {
    PerformOrder::ApplyOrderModifiers(made);
    // With a count of 2, the next two orders get the modifier and the third does not.
    if (*forgetfulOrdersCount <= 0) return;
    const Ref<LevelDirector> director = LevelDirector::Instance();
    if (!director) return Log::Error("LevelDirector is null.");
    const bool isDouble = made.GetRewardOrderCategory() == RewardOrderCategory::MultiOrder;
    made.Attach(Make<ForgottenOrderModifier>(made, director->ForgetfulOrderTimes(isDouble)));
    --*forgetfulOrdersCount;
}

TaskStatus FilterOrder::OnUpdate() {
    const Ref<Guest> guest = Get<Guest>();
    if (guest && guest->LogicBehavior && guest->LogicBehavior->Has("forbidenOrders"))
        guest->LogicBehavior->Value<std::vector<OrderAssetRef>>("forbidenOrders").push_back(order);
    return TaskStatus::Success;
}

}
