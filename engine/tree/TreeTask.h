#pragma once
#include "engine/object/Owned.h"
#include "engine/record/OneOf.h"
#include "engine/tree/Var.h"
#include <span>

namespace velmora {

class BehaviorTree;
class TreeProgram;

ENUM(TaskStatus, Inactive, Failure, Success, Running);

/// What came with an event of a tree: 0 to 3 values.
using EventValues = std::span<Variable* const>;

/// One step that a behaviour tree may take. Its class becomes known with `TreeTasks::Add<GoTo, PlayEmote>();`
///
/// OnLoad runs once; then, each time that the tree comes to it, OnStart, OnUpdate in every frame until it no longer gives Running,
/// and OnEnd, which also runs when the tree was stopped meanwhile.
class TreeTask : public Object {
public:
    virtual void Describe(Fields&) {}
    /// Throws when what the file says makes no sense together.
    virtual void Check() {}

    /// Skipped by the tasks above it.
    bool disabled = false;
    bool IsActive() const { return isActive; }
    /// What it gave last; in OnEnd Running when it was stopped before it was done.
    TaskStatus Status() const { return status; }
    BehaviorTree& Tree() const { return *tree; }
    /// Itself and all tasks below it, in the order of the file.
    std::vector<TreeTask*> Whole() const;
    /// Of those the ones of a class.
    template <class T> std::vector<Ref<T>> Find() const {
        std::vector<Ref<T>> found;
        for (TreeTask* task : Whole())
            if (auto* one = dynamic_cast<T*>(task)) found.push_back(one);
        return found;
    }

protected:
    virtual void OnLoad() {}
    virtual void OnStart() {}
    virtual TaskStatus OnUpdate() { return TaskStatus::Success; }
    virtual void OnEnd() {}
    virtual void OnTreeEnd() {}
    virtual void OnPause(bool isPaused) {}

    /// The node whose tree it is.
    Node& Own() const;
    /// A component of that node, or of the one that the file names. Look it up in OnLoad or OnStart, not in each frame.
    template <class T> Ref<T> Get() const { return Own().Get<T>(); }
    template <class T> Ref<T> Get(const Var<Ref<Node>>& of) const { return *of ? (*of)->template Get<T>() : Get<T>(); }
    /// Hears a record of the bus, or what someone announces, until OnEnd.
    template <auto Method> void Listen() { Listen<Method>(busOf<RecordOf<Method>>); }
    template <class Record, auto Method> void Listen() { Listen<Method>(busOf<Record>); }
    template <auto Method, class... A> void Listen(CallbackList<A...>& list) {
        if (!ears) ears = Make<Ears>(*this);
        ears->Listen<Method>(Method, list);
    }
    /// Hears an event of its own tree until OnEnd. The method takes what comes with it, or less, or all as EventValues.
    template <auto Method> void Hear(std::string event) { Hear(std::move(event), &CallEvent<Method>); }

private:
    friend class BehaviorTree;
    friend class ChildTask;
    friend class TreeProgram;
    friend class TreeReader;
    using EventCall = void (*)(TreeTask&, EventValues);

    /// Listens for the task while it is active.
    struct Ears : Object {
        explicit Ears(TreeTask& task) : task(task) {}
        template <auto Method, class C, class... M, class... A> void Listen(void (C::*)(M...), CallbackList<A...>& list) {
            Object::Listen<&Ears::Pass<Method, C, M...>>(list);
        }
        template <auto Method, class C, class... M> void Pass(M... heard) { (static_cast<C&>(task).*Method)(heard...); }
        TreeTask& task;
    };

    TaskStatus Run();
    void Stop();
    void End();
    void Hear(std::string event, EventCall call);

    template <auto Method> static void CallEvent(TreeTask& task, EventValues with) {
        CallEvent(static_cast<typename ListenerMethod<Method>::Class&>(task), Method, with);
    }
    template <class C, class... A> static void CallEvent(C& task, void (C::*method)(A...), EventValues with) {
        if constexpr (std::is_same_v<void (C::*)(A...), void (C::*)(EventValues)>) (task.*method)(with);
        else if (with.size() >= sizeof...(A)) [&]<std::size_t... I>(std::index_sequence<I...>) {
                (task.*method)(FromKept<A>(with[I]->As<Kept<std::remove_cvref_t<A>>>())...);
            }
        (std::index_sequence_for<A...>());
    }

    BehaviorTree* tree = nullptr;
    TreeProgram* program = nullptr;
    int index = 0, span = 1;   // among the tasks of its program
    TaskStatus status = TaskStatus::Inactive;
    bool isActive = false;
    Owned<Ears> ears;
};

using TreeTasks = Kinds<TreeTask>;

/// A task below another one.
class ChildTask {
public:
    TaskStatus Run() { return task->Run(); }
    void Stop() { task->Stop(); }
    bool Exists() const { return task; }
    /// False when the file names none, or one that is disabled.
    explicit operator bool() const { return task && !task->disabled; }
    void DescribeValue(Fields& f);

private:
    TreeTask* task = nullptr;
};

}
