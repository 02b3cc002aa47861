/*
 * Holds the run rules of the built-in tasks. Those with children call Run on them and turn the
 * status they get into their own, while Inactive, the sign that a task was stopped during its own
 * Run, goes up unchanged. What a task keeps between frames, such as a position, a count of rounds
 * or an end time, is set anew in OnStart.
 */
#include "engine/tree/ReadyTasks.h"
#include "engine/Random.h"
#include "engine/time/Clock.h"
#include <algorithm>
#include <stdexcept>

namespace velmora::tasks {

// The comma expression calls Add when the statics of this file are initialised; the bool only
// gives that call a place.
static const bool readyTasksAreKnown = (TreeTasks::Add<Sequence, Selector, RandomSelector, Parallel, ParallelSelector, Race, Repeater,
                                                       Inverter, ReturnSuccess, ReturnFailure, Idle, Wait, Chance, If, Set>(),
                                        true);

TaskStatus Sequence::OnUpdate() {
    // `at` stays where it is when a child gives Running, so the next frame resumes that child and
    // doesn't repeat those before it.
    for (; at < children.size(); ++at)
        if (!children[at]) continue;
        else if (TaskStatus one = children[at].Run(); one != TaskStatus::Success) return one;
    return TaskStatus::Success;
}

TaskStatus Selector::OnUpdate() {
    for (; at < children.size(); ++at)
        if (!children[at]) continue;
        else if (TaskStatus one = children[at].Run(); one != TaskStatus::Failure) return one;
    return TaskStatus::Failure;
}

void RandomSelector::OnStart() {
    Selector::OnStart();
    // Changes the order of `children` for good, but Stop and Whole don't depend on it: they walk
    // the program's list.
    Random::Shared().Shuffle(children);
}

TaskStatus Parallel::OnUpdate() {
    bool areAllDone = true;
    for (std::size_t i = 0; i < children.size(); ++i) {
        if (done[i] || !children[i]) continue;
        TaskStatus one = children[i].Run();
        // Going on would start further children in a tree that has been stopped.
        if (one == TaskStatus::Inactive) return one;
        done[i] = one != TaskStatus::Running;
        areAllDone &= done[i];
        if (!done[i] || !EndsAll(one)) continue;
        // Stop does nothing to a child that is done or was not started yet, so this ends just the
        // running ones.
        for (ChildTask& other : children)
            if (other) other.Stop();
        return one;
    }
    return areAllDone ? WhenAllAreDone() : TaskStatus::Running;
}

void DecoratorTask::Check() {
    if (!child.Exists()) throw std::runtime_error("it needs a task");
}

TaskStatus Repeater::OnUpdate() {
    if (*count >= 0 && rounds >= *count) return TaskStatus::Success;
    TaskStatus one = child ? child.Run() : TaskStatus::Success;
    if (one == TaskStatus::Running || one == TaskStatus::Inactive) return one;
    // With count 2 the first round makes `rounds` 1 and gives Running, the second makes it 2 and
    // gives Success. An `until` left at Inactive never matches, since Inactive has returned above.
    return one == until || ++rounds == *count ? TaskStatus::Success : TaskStatus::Running;
}

TaskStatus Inverter::OnUpdate() {
    TaskStatus one = child ? child.Run() : TaskStatus::Failure;
    return one == TaskStatus::Success ? TaskStatus::Failure : one == TaskStatus::Failure ? TaskStatus::Success : one;
}

TaskStatus ReturnSuccess::OnUpdate() {
    TaskStatus one = child ? child.Run() : TaskStatus::Success;
    return one == TaskStatus::Failure ? TaskStatus::Success : one;
}

TaskStatus ReturnFailure::OnUpdate() {
    TaskStatus one = child ? child.Run() : TaskStatus::Failure;
    return one == TaskStatus::Success ? TaskStatus::Failure : one;
}

void Wait::OnStart() {
    float seconds = *randomWaitMax > 0 ? Random::Shared().Float(*randomWaitMin, *randomWaitMax) : *waitTime;
    // The variables are read once, so a change during the wait doesn't move its end.
    end = Clock::Now() + double(seconds);
}

float Wait::SecondsLeft() const { return IsActive() ? float(std::max(0., end - Clock::Now())) : 0; }

TaskStatus Wait::OnUpdate() { return Clock::Now() < end ? TaskStatus::Running : TaskStatus::Success; }

TaskStatus Chance::OnUpdate() { return Random::Shared().Float() < *chance ? TaskStatus::Success : TaskStatus::Failure; }

TaskStatus If::OnUpdate() { return formula() != 0 ? TaskStatus::Success : TaskStatus::Failure; }

void Set::Describe(Fields& f) {
    // Has to be read first: the variable decides whether "to" is a formula or a value of its kind.
    f(FIELDS(variable));
    if (!variable) return;
    if (variable->Number()) return f("to", formula);
    f("to", value.emplace(variable->Kind()));
}

void Set::Check() {
    if (!formula && !value) throw std::runtime_error("it needs a value \"to\" set it");
}

TaskStatus Set::OnUpdate() {
    if (formula) variable->SetNumber(formula());
    else variable->Assign(**value);
    return TaskStatus::Success;
}

}
