#pragma once
#include "engine/task/Task.h"
#include <vector>

namespace velmora {

/// Several tasks to wait for. Their failures count as heard.
class TaskGroup : public Wait {
protected:
    explicit TaskGroup(std::vector<AnyTask> tasks);
    int CountDone() const;
    void ThrowFailure();
    void StopHearing();   // who fails from now on is heard by others, or by the log

    std::vector<AnyTask> tasks;
};

/// `co_await AllOf({a, b});` waits until the last has ended, then throws the first failure.
class AllOf : public TaskGroup {
public:
    explicit AllOf(std::vector<AnyTask> all) : TaskGroup(std::move(all)) {}
    void await_resume() {
        Wait::await_resume();
        ThrowFailure();
    }

private:
    bool IsOver() override { return CountDone() == int(tasks.size()); }
    bool IsOverAtOnce() override { return IsOver(); }
};

/// `int first = co_await AnyOf({answer, timeLimit});` gives the place of the first that has ended; the others go on.
class AnyOf : public TaskGroup {
public:
    explicit AnyOf(std::vector<AnyTask> any) : TaskGroup(std::move(any)) {}
    int await_resume();

private:
    bool IsOver() override { return tasks.empty() || CountDone() > 0; }
    bool IsOverAtOnce() override { return IsOver(); }
};

/// `if (!co_await InTime(answer, 30)) return;` waits for the task's end, at most so many real seconds. The task goes on.
class InTime : public TaskGroup {
public:
    InTime(AnyTask task, double realSeconds) : TaskGroup({std::move(task)}), end(Clock::RealNow() + realSeconds) {}
    /// Throws the failure of a task that has ended.
    bool await_resume() {
        Wait::await_resume();
        if (CountDone() == 0) return StopHearing(), false;
        ThrowFailure();
        return true;
    }

private:
    bool IsOver() override { return CountDone() > 0 || Clock::RealNow() >= end; }
    bool IsOverAtOnce() override { return CountDone() > 0; }
    double end;
};

}
