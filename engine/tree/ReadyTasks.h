#pragma once
#include "engine/tree/Invoke.h"

/// The tasks that every tree knows.
namespace velmora::tasks {

class ParentTask : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(children)); }

protected:
    std::vector<ChildTask> children;
};

/// One after the other, until one fails.
class Sequence : public ParentTask {
    void OnStart() override { at = 0; }
    TaskStatus OnUpdate() override;
    std::size_t at = 0;
};

/// One after the other, until one succeeds.
class Selector : public ParentTask {
protected:
    void OnStart() override { at = 0; }

private:
    TaskStatus OnUpdate() override;
    std::size_t at = 0;
};

/// A Selector in an order that chance gives.
class RandomSelector : public Selector {
    void OnStart() override;
};

/// All at once. Done when all have succeeded, or one has failed, which ends the others.
class Parallel : public ParentTask {
protected:
    void OnStart() override { done.assign(children.size(), false); }
    virtual bool EndsAll(TaskStatus one) const { return one == TaskStatus::Failure; }
    virtual TaskStatus WhenAllAreDone() const { return TaskStatus::Success; }

private:
    TaskStatus OnUpdate() override;
    std::vector<bool> done;
};

/// All at once, until one succeeds; fails when all have failed.
class ParallelSelector : public Parallel {
    bool EndsAll(TaskStatus one) const override { return one == TaskStatus::Success; }
    TaskStatus WhenAllAreDone() const override { return TaskStatus::Failure; }
};

/// All at once, until the first is done: it decides.
class Race : public Parallel {
    bool EndsAll(TaskStatus) const override { return true; }
};

class DecoratorTask : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(child)); }
    void Check() override;

protected:
    ChildTask child;
};

/// Does its child again and again: `count` times, or for ever, or until it ends so. Each round begins in a frame of its own.
class Repeater : public DecoratorTask {
public:
    void Describe(Fields& f) override { DecoratorTask::Describe(f), f(FIELDS(count, until)); }
    Var<int> count{-1};   // less than 0: for ever
    TaskStatus until = TaskStatus::Inactive;

private:
    void OnStart() override { rounds = 0; }
    TaskStatus OnUpdate() override;
    int rounds = 0;
};

class Inverter : public DecoratorTask {
    TaskStatus OnUpdate() override;
};

/// Succeeds also when its child fails.
class ReturnSuccess : public DecoratorTask {
    TaskStatus OnUpdate() override;
};

/// Fails also when its child succeeds.
class ReturnFailure : public DecoratorTask {
    TaskStatus OnUpdate() override;
};

/// For ever, until a task above ends it.
class Idle : public TreeTask {
    TaskStatus OnUpdate() override { return TaskStatus::Running; }
};

/// Seconds of the game's time, which stands still in a pause; with randomWaitMax so many as chance gives.
class Wait : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(waitTime, randomWaitMin, randomWaitMax)); }
    Var<float> waitTime{1}, randomWaitMin{0}, randomWaitMax{0};
    float SecondsLeft() const;

private:
    void OnStart() override;
    TaskStatus OnUpdate() override;
    double end = 0;
};

/// Succeeds so often, of 1.
class Chance : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(chance)); }
    TaskStatus OnUpdate() override;
    Var<float> chance{0.5f};
};

/// Fails when the formula gives 0: {"If": "$served < $orders && !$isTired"}.
class If : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(formula)); }
    TaskStatus OnUpdate() override;
    TreeFormula formula;
};

/// Gives a variable a value of its kind; a number may come from a formula: {"Set": "$rounds", "to": "$rounds + 1"}.
class Set : public TreeTask {
    void Describe(Fields& f) override;
    void Check() override;
    TaskStatus OnUpdate() override;
    AnyVar variable;
    TreeFormula formula;
    std::optional<AnyValue> value;
};

}
