/*
 * Takes a task through its life: the first Run starts it, each Run updates it, and a status other
 * than Running ends it. Stop ends it early, after the tasks below it. An exception from OnStart or
 * OnUpdate is logged and counts as Failure.
 */
#include "engine/Log.h"
#include "engine/object/ClassName.h"
#include "engine/tree/BehaviorTree.h"

namespace velmora {

Node& TreeTask::Own() const { return *tree->node; }

std::vector<TreeTask*> TreeTask::Whole() const {
    std::vector<TreeTask*> whole;
    for (int i = index; i < index + span; ++i) whole.push_back(&*program->tasks[std::size_t(i)]);
    return whole;
}

TaskStatus TreeTask::Run() {
    TaskStatus now = TaskStatus::Failure;
    try {
        if (!std::exchange(isActive, true)) {
            status = TaskStatus::Running;
            OnStart();
        }
        // OnStart may have stopped the tree, and then there is nothing to update.
        if (isActive) now = OnUpdate();
    } catch (const std::exception& error) { Log::Error("{0}, {1}: {2}", tree->Where(), ClassName(*this), error.what()); }
    if (!isActive) return TaskStatus::Inactive;   // what it did has stopped the tree
    if (now == TaskStatus::Running) return now;
    status = now;
    End();
    return now;
}

void TreeTask::Stop() {
    if (!isActive) return;
    // Steps by span from child to child: after one at 1 with span 2 comes 3. Each child stops
    // those below it.
    for (int i = index + 1; i < index + span; i += program->tasks[std::size_t(i)]->span) program->tasks[std::size_t(i)]->Stop();
    End();
}

void TreeTask::End() {
    isActive = false;
    ears = nullptr;
    std::erase_if(tree->hearing, [this](const BehaviorTree::Hearing& h) { return h.task == this; });
    Log::Guarded([this] { OnEnd(); });
}

void TreeTask::Hear(std::string event, EventCall call) { tree->hearing.push_back({this, std::move(event), call}); }

double TreeFormula::operator()() const {
    std::vector<double> values;
    for (const TreeVariable* variable : uses) values.push_back(*variable->value->Number());
    return (*formula)(values);
}

}
