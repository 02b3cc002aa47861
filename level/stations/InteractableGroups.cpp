/*
 * Combines several stations into one that a servant operates as a whole, and forwards station
 * callbacks to configurable events. A selector starts one or more members in a single call and
 * updates the running ones side by side, while a sequence takes them one after another. Both work
 * on a list of members with a status each, built anew at every start, and derive the group's
 * result from those statuses.
 */
#include "level/stations/InteractableGroups.h"
#include "engine/ui/ComponentTypes.h"
#include "level/people/Servant.h"

namespace velmora {

template struct Components<InteractableSelector, InteractableSequence, InteractableEvents>;

void InteractableGroup::Describe(Fields& f) {
    Interactable::Describe(f);
    f(FIELDS(options, priorityChoice));
}

std::vector<InteractableGroup::InteractableNode> InteractableGroup::AllNodes() const {
    // The priority choice stands first, so both kinds of group try it before the options.
    std::vector<InteractableNode> nodes{{priorityChoice}};
    for (const Ref<Interactable>& option : options) nodes.push_back({option});
    return nodes;
}

void InteractableGroup::InteractableNode::TryStart(Servant& servant) {
    // Asks again at the moment of starting, since things may have changed since the group's own
    // CanStart. A refusal is shown at once and leaves the member with Failure.
    const bool isReady = interactable->CanStart(&servant, &HintBuffer).IsReadyToStart;
    status = isReady ? TaskStatus::Running : TaskStatus::Failure;
    if (isReady) interactable->StartBy(servant);
    else PingHintBuffer();
}

void InteractableSelector::Describe(Fields& f) {
    InteractableGroup::Describe(f);
    f(FIELDS(mode));
}

CanStartResult InteractableSelector::CanStart(Servant* servant, HintsBuffer* hints) {
    if (hints) hints->clear();
    CanStartResult answer;
    for (const InteractableNode& each : AllNodes()) {
        if (!each.IsUsable()) continue;
        // Members get no buffer, so hints of those passed over don't pile up; the hint of the
        // chosen answer is added at the end.
        CanStartResult one = each.interactable->CanStart(servant, nullptr);
        // If the first member refuses and the second is ready, this mode answers with the second,
        // while FirstActive stops at the first refusal. When nobody is ready the answer stays
        // empty, without a hint.
        if (mode == SelectorMode::StartUntilFirstSuccess && !one.IsReadyToStart) continue;
        answer = one;
        if (mode != SelectorMode::StartAll) break;
    }
    SetHintToBuffer(answer, hints);
    return answer;
}

void InteractableSelector::StartBy(Servant& servant) {
    list = AllNodes();
    for (InteractableNode& each : list) {
        if (!each.IsUsable()) continue;
        each.TryStart(servant);
        if (mode == SelectorMode::FirstActive) return;
        // Members that refused before this one keep Failure in the list, and those after it are
        // left unstarted.
        if (mode == SelectorMode::StartUntilFirstSuccess && each.status == TaskStatus::Running) return;
    }
}

TaskStatus InteractableSelector::UpdateBy(Servant& servant) {
    TaskStatus result = TaskStatus::Failure;
    for (InteractableNode& each : list) {
        if (each.status == TaskStatus::Running)
            each.status = each.interactable ? each.interactable->UpdateBy(servant) : TaskStatus::Failure;
        if (each.status == TaskStatus::Running) result = TaskStatus::Running;
        // Running outweighs Success, and Success outweighs Failure: Failure, Success, Running
        // gives Running, and once the last one succeeds the result is Success.
        if (each.status == TaskStatus::Success && result == TaskStatus::Failure) result = TaskStatus::Success;
    }
    return result;
}

void InteractableSelector::EndBy(Servant& servant, TaskStatus) {
    // The list is emptied first, so a member's callbacks can't disturb the walk. Each member is
    // ended with its own status, not with the one given to the group.
    for (InteractableNode& each : std::exchange(list, {}))
        if (each.IsDone() && each.interactable) each.interactable->EndBy(servant, each.status);
    isQueued = false;
}

void InteractableSequence::Describe(Fields& f) {
    InteractableGroup::Describe(f);
    f(FIELDS(executeMode, successMode));
}

void InteractableSequence::StartBy(Servant&) {
    // Nothing is started here; UpdateBy starts each member when its turn comes.
    list = AllNodes();
    index = 0;
}

TaskStatus InteractableSequence::UpdateBy(Servant& servant) {
    if (index >= list.size()) return Result();
    InteractableNode& now = list[index];
    // One step for each call: a member that starts gets its first update in the next call, and one
    // that can't be used is skipped and stays Inactive. A refused start already counts as done and
    // is ended in the same call.
    if (now.status == TaskStatus::Inactive) {
        if (now.IsUsable()) now.TryStart(servant);
        else ++index;
    } else if (now.status == TaskStatus::Running) now.status = now.interactable ? now.interactable->UpdateBy(servant) : TaskStatus::Failure;
    if (now.IsDone()) {
        if (now.interactable) now.interactable->EndBy(servant, now.status);
        ++index;
        const bool isLast = (executeMode == ExecuteMode::UntilFirstSuccess && now.status == TaskStatus::Success) ||
                            (executeMode == ExecuteMode::UntilFirstFailure && now.status == TaskStatus::Failure);
        // Jumps past the end, and the next call returns the result. With three members,
        // UntilFirstFailure and a failure in the second, index goes from 2 to 3 and the third
        // stays Inactive.
        if (isLast) index = list.size();
    }
    return TaskStatus::Running;
}

TaskStatus InteractableSequence::Result() const {
    auto any = [&](TaskStatus status) {
        return std::any_of(list.begin(), list.end(), [&](const InteractableNode& each) { return each.status == status; });
    };
    const bool isWell = successMode == SuccessMode::Always || (successMode == SuccessMode::OnAnySuccess && any(TaskStatus::Success)) ||
                        (successMode == SuccessMode::OnAllSuccess && !any(TaskStatus::Failure));
    return isWell ? TaskStatus::Success : TaskStatus::Failure;
}

void InteractableEvents::Describe(Fields& f) { f(FIELDS(interactable, onInvoked, onStarted, onEnded)); }

void InteractableEvents::OnCreate() {
    if (!interactable) interactable = node->Get<Interactable>();
    // Without a station on the node either, there is nothing to listen to and the component stays
    // silent.
    if (!interactable) return;
    Listen<&InteractableEvents::TellInvoked>(interactable->OnInvoked);
    Listen<&InteractableEvents::TellStarted>(interactable->OnStarted);
    Listen<&InteractableEvents::TellEnded>(interactable->OnEnded);
}

}
