/*
 * Marks the failures of grouped tasks as heard up front, so that Tasks::Update doesn't log them,
 * and finds out which tasks have ended.
 */
#include "engine/task/TaskGroup.h"
#include <algorithm>

namespace velmora {

TaskGroup::TaskGroup(std::vector<AnyTask> all) : tasks(std::move(all)) {
    for (AnyTask& task : tasks)
        if (task.frame) task.frame->isErrorHeard = true;
}

int TaskGroup::CountDone() const {
    return int(std::count_if(tasks.begin(), tasks.end(), [](const AnyTask& task) { return task.IsDone(); }));
}

void TaskGroup::ThrowFailure() {
    for (AnyTask& task : tasks) task.ThrowFailure();
}

void TaskGroup::StopHearing() {
    for (AnyTask& task : tasks)
        if (task.frame) task.frame->isErrorHeard = false;
}

// With several ended, the lowest place wins, not the earliest end; an empty group gives 0.
int AnyOf::await_resume() {
    Wait::await_resume();
    return int(std::find_if(tasks.begin(), tasks.end(), [](const AnyTask& task) { return task.IsDone(); }) - tasks.begin());
}

}
