#pragma once
#include "core/relays/SceneCallbacks.h"
#include "level/stations/Interactable.h"

namespace velmora {

ENUM(SelectorMode, FirstActive, StartUntilFirstSuccess, StartAll);
ENUM(ExecuteMode, All, UntilFirstSuccess, UntilFirstFailure);
ENUM(SuccessMode, Always, OnAnySuccess, OnAllSuccess, AlwaysFailure);

/// A station whose tap serves others, the priority choice first. Between its runs they are stations of their own.
class InteractableGroup : public Interactable {
public:
    void Describe(Fields& f) override;

protected:
    struct InteractableNode {
        Ref<Interactable> interactable;
        TaskStatus status = TaskStatus::Inactive;

        bool IsUsable() const { return interactable && interactable->IsRunning(); }
        bool IsDone() const { return status == TaskStatus::Success || status == TaskStatus::Failure; }
        /// Shows what it lacks when it refuses.
        void TryStart(Servant& servant);
    };
    std::vector<InteractableNode> AllNodes() const;
    std::vector<InteractableNode> list;

private:
    std::vector<Ref<Interactable>> options;
    Ref<Interactable> priorityChoice;
};

/// The first of them that is there, the first that can, or all at once.
class InteractableSelector : public InteractableGroup {
public:
    void Describe(Fields& f) override;
    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void StartBy(Servant& servant) override;
    TaskStatus UpdateBy(Servant& servant) override;
    void EndBy(Servant& servant, TaskStatus status) override;

private:
    SelectorMode mode = SelectorMode::FirstActive;
};

/// One after the other.
class InteractableSequence : public InteractableGroup {
public:
    void Describe(Fields& f) override;
    void StartBy(Servant& servant) override;
    TaskStatus UpdateBy(Servant& servant) override;

private:
    TaskStatus Result() const;

    ExecuteMode executeMode = ExecuteMode::All;
    SuccessMode successMode = SuccessMode::Always;
    std::size_t index = 0;
};

/// Lets a scene do something when a station is tapped, begun or ended.
class InteractableEvents : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    void TellInvoked() { Invoke(onInvoked, *node); }
    void TellStarted() { Invoke(onStarted, *node); }
    void TellEnded(Ref<Servant>, TaskStatus status) { Invoke(onEnded, *node, std::string(ToText(status))); }

    Ref<Interactable> interactable;   // else that of its own node
    SceneCallbacks onInvoked, onStarted, onEnded;
};

}
