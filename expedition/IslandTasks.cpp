/*
 * Keeps the progress of tasks whose steps are done one after another, each with a trigger and a
 * reward. Derived classes supply the tasks, the saved rows and the crediting of points;
 * IslandStory drives Count and Follow. A row holds the step under way, its count and how many
 * rewards were taken.
 */
#include "expedition/IslandTasks.h"
#include "expedition/Island.h"
#include "expedition/IslandRows.h"

namespace velmora {

int IslandTasks::Task::Points() const {
    // With 3 steps, 2 done and 1 taken, this is Steps[1]. Once all are taken there is no step
    // left, and it is 0.
    const int next = HasPoints() ? taken : done;
    return next < int(task->Steps.size()) ? task->Steps[next].Reward : 0;
}

void IslandTasks::Join(Island& counting) {
    // Joining twice would put the list into the story twice, and everything would count double.
    if (island && &*island == &counting) return;
    island = Ref(&counting);
    counting.story.CountFor(*this);
}

std::vector<IslandTasks::Task> IslandTasks::All() const {
    std::vector<Task> all;
    for (const IslandTask* task : Tasks()) {
        const Row* saved = FindRow(Saved(), task->Id);
        Task& each = all.emplace_back(task);
        const int steps = int(task->Steps.size());
        if (saved) {
            // The save may name more steps than the data has. Limits keep taken <= done <= steps,
            // so the indices below are valid.
            each.done = std::clamp(saved->currentStepIndex, 0, steps);
            each.taken = std::clamp(saved->receivedRewardCount, 0, each.done);
        }
        if (island && each.done < steps)
            each.step = island->story.Progress(task->Steps[each.done].Trigger, saved ? saved->currentStepProgress : 0);
    }
    return all;
}

int IslandTasks::TakePoints(std::uint64_t id) {
    for (const Task& each : All()) {
        if (each.task->Id != id || !each.HasPoints() || !MayTake(*each.task)) continue;
        const int points = each.Points();
        // Saved before Credit, so that a step can't be paid again from within it.
        RowOf(Saved(), id).receivedRewardCount = each.taken + 1;
        Credit(*each.task, points);
        return points;
    }
    return 0;
}

void IslandTasks::TakeAllPoints() {
    for (const Task& each : All())
        for (int step = each.taken; step < each.done; ++step) TakePoints(each.task->Id);
}

void IslandTasks::DebugFinishStep(const Task& task) {
    if (task.done >= int(task.task->Steps.size())) return;
    Row& saved = RowOf(Saved(), task.task->Id);
    ++saved.currentStepIndex;
    saved.currentStepProgress = 0;
    if (island) island->Follow();
}

void IslandTasks::DebugForget(const Task& task) {
    Saved().RemoveAll([&](const Row& row) { return row.id == task.task->Id; });
    if (island) island->Follow();
}

void IslandTasks::Count(const std::function<int(const StoryTrigger&)>& amountFor) {
    for (const IslandTask* task : Tasks()) {
        const Row* saved = FindRow(Saved(), task->Id);
        const std::size_t step = saved ? std::max(0, saved->currentStepIndex) : 0;
        if (step >= task->Steps.size() || !task->Steps[step].Trigger.IsCounted()) continue;
        if (const int amount = amountFor(task->Steps[step].Trigger); amount > 0) RowOf(Saved(), task->Id).currentStepProgress += amount;
    }
}

bool IslandTasks::Follow() {
    bool hasHappened = false;
    for (const Task& each : All()) {
        if (!each.step || !each.step->isFull) continue;
        Row& saved = RowOf(Saved(), each.task->Id);
        const std::vector<IslandTask::Step>& steps = each.task->Steps;
        const std::size_t next = saved.currentStepIndex = each.done + 1;
        // A following step with the same trigger counts on: after 5 of 5, a step for 10 starts at
        // 5. Otherwise it starts at 0.
        if (next >= steps.size() || !steps[next].Trigger.IsSame(steps[next - 1].Trigger)) saved.currentStepProgress = 0;
        hasHappened = true;
    }
    return hasHappened;
}

}
