/*
 * Supplies the behaviour tree steps by which staff take up work, do it and are watched at it. The
 * work goes in a circle: WaitForNextTask pops a station into the servant's CurrentTask, Interact
 * works there and moves it on to LastTask, and only then can another be popped. Interact announces
 * start and end with Interact_StateChange, which WaitForServant filters by role. Steps that wait
 * either poll in OnUpdate or let a listener set a flag that OnUpdate reads; the others answer
 * within one update.
 */
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/utils/Inplaceable.h"
#include "core/utils/ObjectPool.h"
#include "engine/animator/Animator.h"
#include "engine/time/Clock.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/Templates.h"
#include "level/help/HintController.h"
#include "level/orders/GiveReward.h"
#include "level/orders/OrderAssetRef.h"
#include "level/orders/OrderQueue.h"
#include "level/people/Guest.h"
#include "level/people/Places.h"
#include "level/people/SceneObject.h"
#include "level/people/Servant.h"
#include "level/stations/Interactable.h"
#include "level/stations/OperationTime.h"
#include "level/stations/TaskQueue.h"
#include "ui/widgets/CanvasPin.h"
#include "ui/widgets/Timer.h"

namespace velmora {

namespace {

/// Takes the next station out of the queue of its role, as soon as there is one: {"WaitForNextTask": "$nextTask"}.
class WaitForNextTask : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(result)); }
    void OnStart() override { servant = Get<Servant>(); }
    TaskStatus OnUpdate() override {
        const Ref<TaskQueue> queue = servant ? TaskQueue::GetInstance(servant->role) : Ref<TaskQueue>();
        // A servant who still holds a station gets no second one. Popping now would take a station
        // out of the queue and overwrite the one in hand.
        if (!queue || servant->CurrentTask) return TaskStatus::Running;
        const Ref<Interactable> next = queue->TryPopNextTask();
        if (!next) return TaskStatus::Running;
        // The station has already left the queue, so it is kept here at once. An Interact without
        // a target reads it from this field.
        servant->CurrentTask = next;
        *result = next->node;
        return TaskStatus::Success;
    }
    Var<Ref<Node>> result;
    Ref<Servant> servant;
};

/// Until something else waits, and the present station gives way to it.
class WaitForTask : public TreeTask {
    void OnStart() override { servant = Get<Servant>(); }
    TaskStatus OnUpdate() override {
        // The present station is asked first, at each update while one is held; if it refuses, the
        // queue isn't counted.
        const bool mayEnd = servant && servant->CurrentTask && servant->CurrentTask->EndIfThereAreOtherTasks();
        return mayEnd && servant->QueuedTasksCount() > 0 ? TaskStatus::Success : TaskStatus::Running;
    }
    Ref<Servant> servant;
};

/// Works at the station that its servant has taken, from start to end. A story may tell who works, and where:
/// {"Interact": [], "character": "$bellboy", "target": "$stove"}.
class Interact : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(character, target)); }
    void OnStart() override {
        servant = Get<Servant>(character);
        // A target replaces whatever station the servant held; without one, the station from
        // WaitForNextTask stands. A target that is no station leaves CurrentTask empty, and the
        // step fails.
        if (servant && *target) servant->CurrentTask = (*target)->Get<Interactable>();
        station = servant ? servant->CurrentTask : Ref<Interactable>();
        // Refused until CanStart says otherwise, so the early return below ends in Failure too.
        isRefused = true;
        if (!station) return;
        // The queue hears of the station before CanStart is asked, thus also of a start that is
        // refused; OnEnd reports the end in both cases.
        if (Ref<TaskQueue> queue = TaskQueue::GetInstance(station->servantRole)) queue->SetCurrentlyInteracted(*station);
        isRefused = !station->CanStart(&*servant, &Interactable::HintBuffer).IsReadyToStart;
        if (isRefused) Interactable::PingHintBuffer();
        else {
            // An instant station skips the working pose. The opposite trigger is cleared first,
            // since a leftover OperatingOff could end the pose as soon as it begins.
            if (Ref<Animator> worker = servant->Animator(); worker && !station->IsInstant()) {
                worker->ResetTrigger("OperatingOff");
                worker->SetTrigger("Operating");
            }
            station->StartBy(*servant);
        }
        if (station && station->animator) {
            if (isRefused) station->animator->SetTrigger("FailStart");
            station->animator->SetBool("Running", true);
        }
        // Fired for a refused start too, so listeners see a beginning before the failed end that
        // OnEnd reports.
        EventManager::Fire(Interact_StateChange{.servant = servant, .interactable = station});
    }

    TaskStatus OnUpdate() override { return isRefused || !station ? TaskStatus::Failure : station->UpdateBy(*servant); }

    void OnEnd() override {
        if (!servant) return;
        if (Ref<Animator> worker = servant->Animator()) {
            worker->ResetTrigger("Operating");
            worker->SetTrigger("OperatingOff");
        }
        // CurrentTask is emptied before the queue, the station and the listeners hear of the end,
        // so they find the servant without a station, and LastTask tells where he was.
        servant->LastTask = std::exchange(servant->CurrentTask, {});
        if (!station) return;
        if (Ref<TaskQueue> queue = TaskQueue::GetInstance(station->servantRole)) queue->OnTaskEnded(station, servant, Status());
        // The queue and the station run code of their own here, so station is tested anew after
        // each of them.
        if (station) station->EndBy(*servant, Status());
        const bool success = Status() == TaskStatus::Success;
        if (station && station->animator) {
            station->animator->SetTrigger(success ? "Success" : "Failure");
            station->animator->SetBool("Running", false);
        }
        EventManager::Fire(Interact_StateChange{servant, station, true, success});
        if (!station || !servant) return;
        const Ref<IdlePositionHandler> idle = station->node->Get<IdlePositionHandler>();
        // Only a station with an idle point writes idlePosition; after others the tree keeps the
        // value it had.
        if (idle && idle->Point() && servant->LogicBehavior) servant->LogicBehavior->SetIfPresent("idlePosition", idle->Point());
    }

    Var<Ref<Node>> character, target;
    Ref<Servant> servant;
    Ref<Interactable> station;
    bool isRefused = false;
};

/// Takes some time, with a clock above the servant: {"ServantPerformOperation": {"value": 2}}.
class ServantPerformOperation : public TreeTask {
    void Describe(Fields& f) override {
        f(FIELDS(operationTime, ignoreBooster, operatingItemType, triggerOnName, triggerOffName, toggleName, intName, intInValue,
                 intOutValue));
    }
    void OnStart() override {
        servant = Get<Servant>();
        if (!servant) throw std::runtime_error(Own().Path() + " is not one of the staff");
        const float seconds = GetOperationTime(operationTime, servant->role, operatingItemType, ignoreBooster);
        // The deadline is fixed once. If GetOperationTime gives 2 at clock time 10, end is 12: an
        // update at 11.9 is still Running, one at 12 is Success. With 0 seconds the first update
        // succeeds.
        end = Clock::Now() + double(seconds);
        if (Ref<Animator> shown = servant->Animator()) {
            // Toggle and number come before the trigger, so a transition that depends on them
            // finds them set. An empty name leaves them out.
            if (!toggleName.empty()) shown->SetBool(toggleName, true);
            if (!intName.empty()) shown->SetInt(intName, intInValue);
            shown->ResetTrigger(triggerOffName);
            shown->SetTrigger(triggerOnName);
        }
        SceneSingleton<HintController> above;
        // Without a HintController, or with no time to wait, there is no clock to show; the
        // deadline holds all the same.
        if (!above || end <= Clock::Now()) return;
        timer = &Templates::MakeView<Timer>(*above->node);
        timer->Show(servant->timer ? servant->timer : servant->bubblePin ? servant->bubblePin : servant->node, seconds);
    }
    TaskStatus OnUpdate() override { return Clock::Now() < end ? TaskStatus::Running : TaskStatus::Success; }
    void OnEnd() override {
        if (timer) timer->node->Destroy();
        Ref<Animator> shown = servant ? servant->Animator() : Ref<Animator>();
        if (!shown) return;
        // Mirrors OnStart, with the two triggers changing places. With intInValue 3 and
        // intOutValue 0 the animator's number is 3 during the work and 0 after it.
        if (!toggleName.empty()) shown->SetBool(toggleName, false);
        if (!intName.empty()) shown->SetInt(intName, intOutValue);
        shown->ResetTrigger(triggerOnName);
        shown->SetTrigger(triggerOffName);
    }
    InplaceableFloat operationTime = 1;
    bool ignoreBooster = false;
    ItemType operatingItemType;
    std::string triggerOnName = "Operating", triggerOffName = "OperatingOff", toggleName, intName;
    int intInValue = 0, intOutValue = 0;
    Ref<Servant> servant;
    Ref<Timer> timer;
    double end = 0;
};

/// Waits until an order has come to a state: of that kind, and of that guest, when the tree names them.
class WaitForOrder : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(state, orderTypes, guest, waitForNew, resultGuest)); }
    void OnStart() override {
        isFound = false;
        Listen<&WaitForOrder::OnStateChange>();
        // Orders already in the wanted state count at once, unless waitForNew asks for a change
        // from now on. The loop goes over a copy of the guest list, so changes to the list can't
        // disturb it.
        if (!waitForNew)
            for (const Guest* one : std::vector(Guest::AllGuests()))
                if (!isFound && one->Order()) Test(one->Order());
    }
    void OnStateChange(const Order_StateChange& e) {
        if (e.prevState != e.state) Test(e.order);
    }
    void Test(const Ref<IOrder>& order) {
        // The first match wins, and later orders can't overwrite resultGuest. An order without a
        // guest never matches, as there would be no node to report.
        if (isFound || !order || order->State() != state || !order->Guest()) return;
        const Ref<Node> who = order->Guest()->node;
        // A guest variable that is named but still empty matches nobody, while one left out
        // matches everybody. Testing the value alone would turn the first case into the second.
        if ((guest.IsNamed() || *guest) && *guest != who) return;
        auto isWanted = [&](const OrderAssetRef& type) { return type.Get() == order->Asset(); };
        if (!orderTypes.empty() && std::ranges::none_of(orderTypes, isWanted)) return;
        isFound = true;
        *resultGuest = who;
    }
    TaskStatus OnUpdate() override { return isFound ? TaskStatus::Success : TaskStatus::Running; }
    Order_State state = Order_State::SERVABLE;
    std::vector<OrderAssetRef> orderTypes;
    Var<Ref<Node>> guest, resultGuest;
    bool waitForNew = false, isFound = false;
};

// The ends overlap: a successful one satisfies CompleteInteraction and EndInteraction, another one
// FailInteraction and EndInteraction.
ENUM(ServantEvent, StartInteraction, CompleteInteraction, FailInteraction, EndInteraction);

/// Waits until somebody of the staff begins or ends his work: {"WaitForServant": "Bellboy", "state": "EndInteraction"}.
class WaitForServant : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(servant, state, interactable)); }
    void OnStart() override {
        isFound = false;
        // Nothing past is looked up: a servant already at work gives no StartInteraction until his
        // next station.
        Listen<&WaitForServant::OnStateChange>();
    }
    void OnStateChange(const Interact_StateChange& e) {
        if (!e.servant || e.servant->role != servant) return;
        // The name is looked up at each event, so its variable may be filled after the start.
        // While it finds nothing, no station matches.
        if (interactable.IsNamed() && !(e.interactable && e.interactable->node == interactable.Find())) return;
        switch (state) {
            // Several events may arrive between two updates; with |= a later one that doesn't fit
            // can't undo a match.
            case ServantEvent::StartInteraction: isFound |= !e.end; break;
            case ServantEvent::CompleteInteraction: isFound |= e.end && e.success; break;
            case ServantEvent::FailInteraction: isFound |= e.end && !e.success; break;
            case ServantEvent::EndInteraction: isFound |= e.end; break;
        }
    }
    TaskStatus OnUpdate() override { return isFound ? TaskStatus::Success : TaskStatus::Running; }
    ServantRole servant = ServantRole::Bellboy;
    ServantEvent state = ServantEvent::EndInteraction;
    SceneObject interactable;
    bool isFound = false;
};

/// Waits until a station is done with: {"WaitForInteractableEnded": "$station"}.
class WaitForInteractableEnded : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(target, anyStatusIsSuccessful)); }
    void OnStart() override {
        result = TaskStatus::Running;
        const Ref<Node> place = target.Find();
        const Ref<Interactable> station = place ? place->Get<Interactable>() : Ref<Interactable>();
        if (!station) throw std::runtime_error("there is no such station");
        // An end before this line goes unnoticed, and the task then waits for the next end of this
        // same station.
        Listen<&WaitForInteractableEnded::OnEnded>(station->OnEnded);
    }
    void OnEnded(Ref<Servant>, TaskStatus status) {
        result = anyStatusIsSuccessful || status == TaskStatus::Success ? TaskStatus::Success : TaskStatus::Failure;
    }
    TaskStatus OnUpdate() override { return result; }
    SceneObject target;
    bool anyStatusIsSuccessful = false;
    TaskStatus result = TaskStatus::Running;
};

/// The staff of that role work, or something waits for them.
class IsBusyServantCondition : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(servant)); }
    TaskStatus OnUpdate() override {
        const Ref<Servant> found = Servant::GetServant(servant);
        return found && found->IsBusy() ? TaskStatus::Success : TaskStatus::Failure;
    }
    ServantRole servant = ServantRole::Bellboy;
};

// Has three answers: a missing queue fails at once, a queue without unreserved orders keeps it
// Running, and one unreserved order is enough for Success. It claims nothing; that is left to
// ReserveOneOrder.
class WaitUntilThereIsUnreservedOrder : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(queueName)); }
    TaskStatus OnUpdate() override {
        const Ref<OrderQueue> queue = OrderQueue::Get(*queueName);
        return !queue ? TaskStatus::Failure : queue->UnReservedOrdersCount() > 0 ? TaskStatus::Success : TaskStatus::Running;
    }
    Var<std::string> queueName;
};

/// {"GetUnReservedOrdersCount": "default", "result": "$count"}
class GetUnReservedOrdersCount : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(queueName, result)); }
    TaskStatus OnUpdate() override {
        // A missing queue counts as 0 and still succeeds, so the tree has just the number to look
        // at.
        const Ref<OrderQueue> queue = OrderQueue::Get(*queueName);
        *result = queue ? queue->UnReservedOrdersCount() : 0;
        return TaskStatus::Success;
    }
    Var<std::string> queueName;
    Var<int> result;
};

// Success tells that the queue exists, not that an order was left to reserve;
// WaitUntilThereIsUnreservedOrder can settle that beforehand.
class ReserveOneOrder : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(queueName)); }
    TaskStatus OnUpdate() override {
        const Ref<OrderQueue> queue = OrderQueue::Get(*queueName);
        if (queue) queue->ReserveOneOrder();
        return queue ? TaskStatus::Success : TaskStatus::Failure;
    }
    Var<std::string> queueName;
};

/// {"GetServantTaskQueue": "Bellboy", "result": "$queue"}
class GetServantTaskQueue : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(servantRole, result)); }
    TaskStatus OnUpdate() override {
        const Ref<TaskQueue> queue = TaskQueue::GetInstance(servantRole);
        *result = queue ? queue->node : Ref<Node>();
        return queue ? TaskStatus::Success : TaskStatus::Failure;
    }
    ServantRole servantRole = ServantRole::Bellboy;
    Var<Ref<Node>> result;
};

/// The station where one of the staff works now: {"GetServantCurrentTask": "$bellboy", "resultTask": "$station"}.
class GetServantCurrentTask : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(target, resultTask)); }
    TaskStatus OnUpdate() override {
        const Ref<Node> who = target.Find();
        const Ref<Servant> servant = who ? who->FindAbove<Servant>() : Ref<Servant>();
        // Nobody there is an error and throws, whereas a servant without a station is an ordinary
        // Failure with an empty resultTask.
        if (!servant) throw std::runtime_error("there is nobody of the staff");
        *resultTask = servant->CurrentTask ? servant->CurrentTask->node : Ref<Node>();
        return servant->CurrentTask ? TaskStatus::Success : TaskStatus::Failure;
    }
    SceneObject target;
    Var<Ref<Node>> resultTask;
};

/// Pays for something that was no order, over the head of who did it: {"GiveRewardInLevelOnServant": 5, "likesReward": 1}.
class GiveRewardInLevelOnServant : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(goldReward, likesReward)); }
    TaskStatus OnUpdate() override {
        const Ref<Servant> servant = Get<Servant>();
        OrderReward reward;
        reward.Set(ObjectiveType::Gold, *goldReward);
        reward.Set(ObjectiveType::Likes, *likesReward);
        // Without a servant, or a pin on him, the reward appears at the tree's own node, so it is
        // given in either case.
        GiveRewardInLevel(reward, servant && servant->bubblePin ? servant->bubblePin : Ref<Node>(&Own()));
        return TaskStatus::Success;
    }
    Var<int> goldReward, likesReward;
};

// Registering is a side effect of initialising this constant, and the comma operator then yields
// true. A new task class has to join this list.
const bool servantTasksAreKnown =
    (TreeTasks::Add<GetUnReservedOrdersCount, GetServantTaskQueue, GetServantCurrentTask, GiveRewardInLevelOnServant, WaitForNextTask,
                    WaitForTask, Interact, ServantPerformOperation, WaitForOrder, WaitForServant, WaitForInteractableEnded,
                    IsBusyServantCondition, WaitUntilThereIsUnreservedOrder, ReserveOneOrder>(),
     true);
}

}
