/*
 * Runs the coroutines behind Task and resumes them from the frame loop. One that waits hangs its
 * Wait in the ring waiting, and Tasks::Update resumes it when the wait is over; one that awaits
 * another task stands in that task's waiters, and Finish resumes it. Stopping sets isStopped and
 * resumes the coroutine, so that End or EndWait throws and its scopes unwind. The rings and
 * failedUnheard are shared without a lock, so all of this must stay on one thread.
 */
#include "engine/task/Task.h"
#include "engine/Log.h"
#include <stdexcept>
#include <vector>

namespace velmora {

namespace {

Wait waiting, turn;   // rings
std::vector<AnyTask> failedUnheard;

}

void Wait::PutBefore(Wait& other) {
    previous = other.previous;
    next = &other;
    previous->next = next->previous = this;
}

void Wait::Leave() {
    previous->next = next;
    next->previous = previous;
    previous = next = this;
}

bool Wait::Begin(TaskFrame& waiter) {
    task = &waiter;
    if (task->isStopped || IsOverAtOnce()) return false;
    task->wait = this;
    PutBefore(waiting);
    return true;
}

void Wait::End() {
    task->wait = nullptr;
    if (task->isStopped) throw TaskStopped();
    if (error) std::rethrow_exception(error);
}

void TaskFrame::Keep(const Object& kept, std::string_view itsClass) {
    objectClass = itsClass;
    object = const_cast<Object&>(kept).objectLinks.GetLife();
    ++object->refs;
    nextOfObject = object->tasks;
    if (nextOfObject) nextOfObject->previousOfObject = this;
    object->tasks = this;
}

// The last task of an object already destroyed deletes that object here, so nothing may touch the
// object afterwards.
void TaskFrame::LeaveObject() {
    ObjectLinks::Life* life = std::exchange(object, nullptr);
    if (!life) return;
    (previousOfObject ? previousOfObject->nextOfObject : life->tasks) = nextOfObject;
    if (nextOfObject) nextOfObject->previousOfObject = previousOfObject;
    if (!life->isAlive && !life->tasks && life->object) delete life->object;
    ObjectLinks::Release(life);
}

void TaskFrame::EndWithItsObject() {
    AnyTask kept(this);
    Stop();
    if (!object) return;
    Log::Error("an object was freed under its own running task");
    LeaveObject();
}

// If the coroutine alone holds the task it awaits, that one is stopped first and its Finish
// resumes this one; a shared task goes on, and this one just leaves its waiters. With neither wait
// nor awaited the coroutine is running, so only the flag is set and its next co_await throws.
void TaskFrame::Stop(const ObjectLinks::Life* only) {
    if (isDone || isStopped) return;
    isStopped = true;
    if (wait) {
        wait->Leave();
        self.resume();
    } else if (awaited && awaited->holders == 1 && (!only || !awaited->object || awaited->object == only)) {
        awaited->Stop(only);   // nobody else has it: it ends, and we with it
    } else if (awaited) {
        TaskFrame** link = &awaited->waiters;
        while (*link != this) link = &(*link)->nextWaiter;
        *link = nextWaiter;
        self.resume();
    }
}

void TaskFrame::unhandled_exception() {
    try {
        throw;
    } catch (const TaskStopped&) { hasStopped = true; } catch (const AwaitedTaskStopped&) {
        hasStopped = true;   // it ends with what it waited for: nothing has failed
    } catch (...) { error = std::current_exception(); }
}

std::coroutine_handle<> TaskFrame::Finish() {
    isDone = true;
    // Holds the frame while waiters run, as they may drop the last other handles.
    ++holders;
    LeaveObject();
    std::coroutine_handle<> last = std::noop_coroutine();
    while (TaskFrame* waiter = waiters) {
        waiters = std::exchange(waiter->nextWaiter, nullptr);
        if (!waiters) {
            last = waiter->self;
            break;
        }
        waiter->self.resume();
    }
    // The last waiter has not been resumed yet, so a failure it is about to hear may land here
    // too; Update checks isErrorHeard again before it logs.
    if (error && !isErrorHeard) failedUnheard.push_back(AnyTask(this));
    Release();
    return last;
}

void TaskFrame::Release() {
    if (--holders == 0 && isDone) self.destroy();
}

void AnyTask::Stop() {
    if (!frame) return;
    AnyTask kept = *this;
    kept.frame->Stop();
}

bool AnyTask::BeginWait(TaskFrame& waiter) {
    if (!frame || frame->isDone || waiter.isStopped) return false;
    // Follows the chain of awaited tasks: if A awaits B and B now awaits A, the walk from A meets
    // B and throws, where both would otherwise wait forever.
    for (TaskFrame* f = frame; f; f = f->awaited)
        if (f == &waiter) throw std::logic_error("a task waits for itself");
    waiter.awaited = frame;
    TaskFrame** link = &frame->waiters;
    while (*link) link = &(*link)->nextWaiter;
    *link = &waiter;
    return true;
}

void AnyTask::EndWait(TaskFrame& waiter) {
    waiter.awaited = nullptr;
    if (waiter.isStopped) throw TaskStopped();
    ThrowFailure();
}

void AnyTask::ThrowFailure() {
    if (frame && frame->hasStopped) throw AwaitedTaskStopped();
    if (!frame || !frame->error) return;
    frame->isErrorHeard = true;
    std::rethrow_exception(frame->error);
}

void Tasks::Update() {
    // All waits move to turn first, so one begun by a resumed task lands in waiting and is first
    // asked next frame. Otherwise a loop on NextFrame would keep Update from returning.
    while (waiting.next != &waiting) {
        Wait& w = *waiting.next;
        w.Leave();
        w.PutBefore(turn);
    }
    while (turn.next != &turn) {
        Wait& w = *turn.next;
        w.Leave();
        bool isOver = true;
        try {
            isOver = w.IsOver();
        } catch (...) { w.error = std::current_exception(); }
        if (isOver) w.task->self.resume();
        else w.PutBefore(waiting);
    }
    for (AnyTask& task : std::exchange(failedUnheard, {})) {
        if (task.frame->isErrorHeard) continue;
        try {
            std::rethrow_exception(task.frame->error);
        } catch (const std::exception& error) {
            Log::Write(LogLevel::Exception,
                       Format("Global. UnobservedTaskException. T:'{0}'. E:'{1}'", task.frame->objectClass, error.what()));
        } catch (...) { Log::Exception(); }
    }
}

void Tasks::StopAll() {
    while (waiting.next != &waiting) {
        TaskFrame* outermost = waiting.next->task;
        while (outermost->waiters) outermost = outermost->waiters;
        outermost->Stop();
    }
}

void Tasks::StopAllOf(const Object& object) {
    const ObjectLinks::Life* life = object.objectLinks.life;
    // Stopping takes tasks off the object's list, so handles to all of them are collected before
    // the first one ends.
    std::vector<AnyTask> own;
    for (TaskFrame* task = life ? life->tasks : nullptr; task; task = task->nextOfObject) own.push_back(AnyTask(task));
    for (AnyTask& task : own) task.frame->Stop(life);
}

}
