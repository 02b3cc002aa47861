/*
 * Runs stations that hold a servant for some time. A visit goes through CanStart, StartBy,
 * UpdateBy in each frame while it returns Running, and then EndBy, which must follow so that the
 * bar goes and unused fuel returns. PersistentProgressTask adds up progress over several visits,
 * and CustomInteractable adds scene callbacks and an out-of-order state. Both build on the
 * countdown in TimedInteractable.
 */
#include "level/stations/TimedInteractable.h"
#include "core/SceneSingleton.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/value/Operations.h"
#include "level/help/Hint.h"
#include "level/help/HintController.h"
#include "level/people/Servant.h"
#include "level/stations/FuelTank.h"
#include "level/stations/Item.h"
#include "level/stations/OperationTime.h"
#include "level/stations/TaskQueue.h"
#include "ui/widgets/CanvasPin.h"
#include "ui/widgets/Timer.h"

namespace velmora {

static const bool timedInteractableAreKnown = (ComponentTypes::Add<TimedInteractable, PersistentProgressTask, CustomInteractable>(),
                                               Operations::Add<&PersistentProgressTask::ComeUp, &PersistentProgressTask::IsDone>(), true);

void FuelSource::Describe(Fields& f) { f(FIELDS(source, amount)); }

void TimedInteractable::Describe(Fields& f) {
    Interactable::Describe(f);
    f(FIELDS(operationTime, fuelSource, timerPos));
}

CanStartResult TimedInteractable::CanStart(Servant* servant, HintsBuffer* hints) {
    CanStartResult result = Interactable::CanStart(servant, hints);
    // A refusal by the base class goes out unchanged; the tank is asked only after that, and
    // refuses at zero or below with the hint found on its own node.
    if (!result.IsReadyToStart || !fuelSource.source || fuelSource.source->Value() > 0) return result;
    Ref<velmora::Hint> empty = fuelSource.source->node->Get<velmora::Hint>();
    return Refuse(empty ? empty->Key() : "", servant, hints);
}

ItemType TimedInteractable::OperatingItem() const {
    // A station that also hands out items names its item here, so that the operation time can
    // depend on it.
    const auto* source = dynamic_cast<const IItemSource*>(this);
    return source ? source->ItemType() : ItemType();
}

float TimedInteractable::OperationTime() const { return GetOperationTime(operationTime, servantRole, OperatingItem()); }

void TimedInteractable::StartBy(Servant& servant) {
    Interactable::StartBy(servant);
    // A Cancel from before this visit must not fail it.
    isCancelled = false;
    // Remembers whether the fuel was really taken, as EndBy may give back only what was.
    fuelSpent = fuelSource.source && fuelSource.source->Consume(fuelSource.amount);
    // Has to be set before ShowTimer, which hands it to the bar.
    secondsLeft = OperationTime();
    if (secondsLeft > 0) ShowTimer(servant);
}

void TimedInteractable::ShowTimer(Servant& servant) {
    SceneSingleton<HintController> above;
    if (!above) return;
    if (!timer) timer = &Templates::MakeView<Timer>(*above->node);
    // The first of these that exists carries the bar: the station's own spot, the servant's timer,
    // his bubble pin, or the servant himself.
    timer->Show(timerPos ? timerPos : servant.timer ? servant.timer : servant.bubblePin ? servant.bubblePin : servant.node, secondsLeft);
}

TaskStatus TimedInteractable::UpdateBy(Servant&) {
    if (isCancelled) return TaskStatus::Failure;
    // One second in frames of 0.4 leaves 0.6, then 0.2, then less than zero, so the third update
    // succeeds. A time of zero succeeds at the first.
    secondsLeft -= Clock::Delta();
    return secondsLeft > 0 ? TaskStatus::Running : TaskStatus::Success;
}

void TimedInteractable::EndBy(Servant& servant, TaskStatus status) {
    // Fuel comes back after any end but success, and clearing the flag keeps it from coming back
    // twice.
    if (std::exchange(fuelSpent, false) && status != TaskStatus::Success && fuelSource.source)
        fuelSource.source->AddFuel(fuelSource.amount);
    if (timer) {
        timer->node->Get<CanvasPin>()->ClearTarget();
        timer->SetActive(false);
    }
    Interactable::EndBy(servant, status);
}

void PersistentProgressTask::Describe(Fields& f) {
    TimedInteractable::Describe(f);
    f(FIELDS(maxTime, comesLater, sight));
}

// Progress starts from zero both when the work comes up and when it is done. The enabled state is
// the record of it, which IsDone reads.
void PersistentProgressTask::SetDone(bool isDone) {
    totalProgress = 0;
    if (sight) sight->SetActive(!isDone);
    SetEnabled(!isDone);
    node->isInteractable = !isDone;   // a tap reaches what is behind it
}

CanStartResult PersistentProgressTask::CanStart(Servant* servant, HintsBuffer* hints) {
    // Finished work is turned down before the base class is asked, so no hint is given.
    return IsDone() ? CanStartResult() : TimedInteractable::CanStart(servant, hints);
}

/// When its own time is over it goes on as long as nothing else waits.
TaskStatus PersistentProgressTask::UpdateBy(Servant& servant) {
    const TaskStatus thisVisit = TimedInteractable::UpdateBy(servant);
    totalProgress += Clock::Delta();
    // The total is checked first, so finished work ends even in the middle of a visit. With a
    // maxTime of 10 and an operation time of 4, a visit that makes way for another station leaves
    // 4 behind, and the next one needs 6 more.
    if (totalProgress >= maxTime) return TaskStatus::Success;
    if (thisVisit == TaskStatus::Running) return thisVisit;
    Ref<TaskQueue> queue = TaskQueue::GetInstance(servantRole);
    // Only the queue of this station's own role counts; without one the servant stays until the
    // work is done.
    return !queue || queue->IsEmpty() ? TaskStatus::Running : TaskStatus::Success;
}

void PersistentProgressTask::EndBy(Servant& servant, TaskStatus status) {
    // The total decides, not the status, since a visit that made way for another station also ends
    // in Success.
    if (totalProgress >= maxTime) SetDone(true);
    TimedInteractable::EndBy(servant, status);
}

void CustomInteractable::Describe(Fields& f) {
    TimedInteractable::Describe(f);
    f(FIELDS(onStart, onDone, isUnavailable, unavailableHint));
}

CanStartResult CustomInteractable::CanStart(Servant* servant, HintsBuffer* hints) {
    CanStartResult result = TimedInteractable::CanStart(servant, hints);
    // Being out of order is asked last, so the hints of the earlier checks take precedence.
    if (!result.IsReadyToStart || !IsUnavailable()) return result;
    return Refuse(unavailableHint ? unavailableHint->Key() : "", servant, hints);
}

void CustomInteractable::StartBy(Servant& servant) {
    TimedInteractable::StartBy(servant);
    // By now the fuel is taken and the countdown set.
    velmora::Invoke(onStart, *node);
}

void CustomInteractable::EndBy(Servant& servant, TaskStatus status) {
    TimedInteractable::EndBy(servant, status);
    // Runs after the base class has hidden the bar and settled the fuel; a failed visit does not
    // call it.
    if (status == TaskStatus::Success) velmora::Invoke(onDone, *node);
}

}
