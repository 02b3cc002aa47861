/*
 * Carries out an order as a task in a guest's logic tree. OnStart makes the order and hands it to
 * the guest, OnUpdate moves its clock and turns its state, or the status of its routine tree, into
 * the task's result, and OnOrderUpdate passes changes on to the routine and reports expiry. If
 * another such task is already at work, that older task continues with the new order, and the new
 * task merely follows it through performer.
 */
#include "level/orders/PerformOrder.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "engine/Log.h"
#include "engine/time/Clock.h"
#include "level/orders/EmptyOrder.h"
#include "level/orders/RoutineOrder.h"
#include "level/people/Guest.h"

namespace velmora {

static const bool performOrderAreKnown =
    (TreeTasks::Add<PerformOrder, PerformOrderAdditional, PerformOrderAdditionalMoveIn, PerformOrderAdditionalMoveOut>(), true);

void PerformOrder::Describe(Fields& f) { f(FIELDS(orderAsset, returnSuccess, BubbleIcons, DoubleBubbleIcons, modifiers)); }

void PerformOrder::FindGuest() {
    order = {};
    performer = {};
    guest = Get<Guest>();
    if (!guest) throw std::runtime_error(Own().Path() + " is no guest");
    behavior = guest->RoutineBehavior;
}

void PerformOrder::OnStart() {
    FindGuest();
    // An older task is looked for only while the routine tree runs, so orders without a routine
    // are not taken over.
    const Ref<PerformOrder> running = behavior->IsStarted() ? FindRunning() : Ref<PerformOrder>();
    // The old order must end before SetOrder puts the new one in its place.
    if (running && running->order) running->order->OnEnd();
    const Ref<OrderAsset> asset = orderAsset->Get();
    if (Owned<IOrder> made = asset ? asset->CreateOrder(*guest) : nullptr) SetOrder(std::move(made));
    if (running) running->TakeOver(*this);
}

/// It goes on with the other one's order. That one hears no more of it, and ends as this one does.
void PerformOrder::TakeOver(PerformOrder& from) {
    order = from.order;
    isRoutine = from.isRoutine;
    // The new order's routine has not begun, so the older task must start it in its next update.
    hasRoutineStarted = hasExpired = false;
    Listen<&PerformOrder::OnOrderUpdate>(guest->OnOrderUpdate);
    // Without an order, the new task ignores all further updates, and expiry is reported once.
    from.order = {};
    from.performer = this;
}

Ref<PerformOrder> PerformOrder::FindRunning() {
    // A task that follows another has no order of its own and is passed over.
    for (const Ref<PerformOrder>& task : guest->LogicBehavior->Tasks<PerformOrder>())
        if (task->IsActive() && !task->performer && &*task != this) return task;
    WarnOfRunningRoutine();
    return {};
}

void PerformOrder::WarnOfRunningRoutine() const {
    Log::Warning("{0} : Routine action called on already running routine behavior tree. Don't do this!", Own().name);
}

void PerformOrder::SetOrder(Owned<IOrder> newOrder) {
    order = &*newOrder;
    auto* routine = dynamic_cast<RoutineOrder*>(&*newOrder);
    isRoutine = routine;
    hasRoutineStarted = hasExpired = false;
    if (routine) {
        routine->InitBehavior(*behavior);
        behavior->Set("orderState", order->State());
    }
    // Listens before the guest gets the order, so an update sent during SetOrder is not missed.
    Listen<&PerformOrder::OnOrderUpdate>(guest->OnOrderUpdate);
    guest->SetOrder(std::move(newOrder));
    order->SetBubbleIcons(ChooseBubbleIcons());
    ApplyOrderModifiers(*order);
    // Comes last, so listeners meet the order with its icons and modifiers.
    Announce(*order);
}

void PerformOrder::ApplyOrderModifiers(IOrder& made) {
    for (const OneOf<OrderModifierAsset>& modifier : modifiers) modifier->Modify(made);
}

void PerformOrder::Announce(IOrder& assigned) const { EventManager::Fire(PerformOrder_OrderAssigned{&assigned}); }
void PerformOrderAdditional::Announce(IOrder& assigned) const { EventManager::Fire(PerformOrderAdditional_OrderAssigned{&assigned}); }

BubbleIcons PerformOrder::ChooseBubbleIcons() const {
    velmora::BubbleIcons icons;
    const bool isDouble = order->GetRewardOrderCategory() == RewardOrderCategory::MultiOrder;
    // Entries without a set are skipped; of two for the same speed, the later one counts.
    for (const BubblesIconsInfo& info : isDouble ? DoubleBubbleIcons : BubbleIcons)
        if (std::string set = BubbleIconsConfig::GetBubbleIconsConfig(info.BubblesConfigId); !set.empty()) icons.sets[info.Speed] = set;
    return icons;
}

TaskStatus PerformOrder::OnUpdate() {
    if (performer && performer->IsActive()) return TaskStatus::Running;
    if (performer) return performer->Status() == TaskStatus::Success ? TaskStatus::Success : TaskStatus::Failure;
    if (!order) return WithoutSuccess();
    order->Update(Clock::Delta());
    // Update may let listeners take the order away, so it is checked again before its state is
    // read.
    if (!order) return WithoutSuccess();
    if (isRoutine) return FollowRoutine();
    switch (order->State()) {
        case Order_State::EXPIRED: return WithoutSuccess();
        case Order_State::COMPLETE: return FailsWhenComplete() ? TaskStatus::Failure : TaskStatus::Success;
        case Order_State::CANCELED: return TaskStatus::Success;
        default: return TaskStatus::Running;
    }
}

bool PerformOrder::FailsWhenComplete() const { return dynamic_cast<EmptyTaskFailureOrder*>(&*order); }

TaskStatus PerformOrder::FollowRoutine() {
    if (!std::exchange(hasRoutineStarted, true)) behavior->Start();
    if (behavior->IsStarted()) return TaskStatus::Running;
    // An expired order overrules a routine that succeeded, unless returnSuccess is set.
    if (order->State() == Order_State::EXPIRED && !returnSuccess) return TaskStatus::Failure;
    return behavior->Status() == TaskStatus::Success ? TaskStatus::Success : TaskStatus::Failure;
}

void PerformOrder::OnOrderUpdate(const Ref<IOrder>& updated) {
    if (updated != order) return;
    if (isRoutine) behavior->SetIfPresent("orderState", order->State());
    const bool isExpired = order->State() == Order_State::EXPIRED;
    // Stores the present state even when it returns, so only the change into EXPIRED goes further,
    // and an order that was renewed can be reported again.
    if (std::exchange(hasExpired, isExpired) || !isExpired) return;   // its lock may change later
    EventManager::Fire(Objective_OrderExpired{order});
    if (isRoutine) behavior->Send("expired");
}

void PerformOrder::OnEnd() {
    // A task that follows another has no order here, so it cannot end the one that the older task
    // carries.
    if (order) order->OnEnd();
}

}
