/*
 * Turns a tap on a station into a task in the queue of one staff role, and supplies the steps by
 * which a servant checks, starts, updates and ends it. An unmet condition becomes a refusal whose
 * hint goes into the caller's buffer, and the shared buffer can be shown afterwards. By default a
 * station is done at its first update; derived stations override the steps they need.
 */
#include "level/stations/Interactable.h"
#include "core/EventManager.h"
#include "core/SceneSingleton.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include "level/help/Hint.h"
#include "level/help/HintController.h"
#include "level/people/Servant.h"
#include "level/stations/TaskQueue.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

static const bool interactableIsKnown = (ComponentTypes::Add<Interactable>(), Operations::Add<&Interactable::FireEvent>(), true);

HintsBuffer Interactable::HintBuffer;

void Interactable::Describe(Fields& f) { f(FIELDS(servantRole, markerTransform, useConditions, animator)); }

void Interactable::OnCreate() {
    if (!animator) animator = node->Get<Animator>();
    Listen<Level_Reset, &Interactable::Reset>();
}

void Interactable::OnEnable() { Enlisted<Interactable>::Join(*this); }

void Interactable::OnDisable() {
    if (Ref<TaskQueue> queue = TaskQueue::GetInstance(servantRole)) queue->Cancel(*this, true);
    Enlisted<Interactable>::Leave(*this);
}

void Interactable::Invoke() {
    SceneSingleton<ILevelSession> level;
    if (!IsRunning() || !level || !level->IsPlaying()) return;
    Sound::Play(AudioEvent::CommonButtonTap);
    Ref<TaskQueue> queue = TaskQueue::GetInstance(servantRole);
    // isQueued is set when the queue accepts the station. OnInvoked fires even if there is no
    // queue or it declines.
    if (queue && queue->Enqueue(*this)) isQueued = true;
    OnInvoked();
}

void Interactable::MakeRoom() {
    if (Ref<TaskQueue> queue = TaskQueue::GetInstance(servantRole)) queue->Clear(true);
}

CanStartResult Interactable::CanStart(Servant* servant, HintsBuffer* hints) {
    // Cleared ahead of the early returns, so the refusal of an earlier check can't linger in the
    // buffer.
    if (hints) hints->clear();
    if (!servant) {
        Log::Warning("Can't start interactable without servant!");
        return {};
    }
    if (servant->role != servantRole) {
        Log::Warning("Can't start interactable because of invalid {0}! Role: {1}, expected: {2}", "Role", ToText(servant->role),
                     ToText(servantRole));
        return {};
    }
    Ref<HintedConditionBase> missing = HintedConditionBase::FirstNotSatisfiedCondition(useConditions);
    if (!missing) return {.IsReadyToStart = true};
    // A condition without a hint refuses silently: not ready, and nothing for the buffer.
    return missing->Hint() ? Refuse(missing->Hint()->Key(), servant, hints) : CanStartResult();
}

CanStartResult Interactable::Refuse(std::string hint, Servant* servant, HintsBuffer* hints) {
    CanStartResult refusal{.Hint = std::move(hint), .HintCharacter = servant};
    SetHintToBuffer(refusal, hints);
    return refusal;
}

void Interactable::StartBy(Servant& servant) {
    // Listeners run while IsOperating is still false; in EndBy they run while it is still true,
    // but with isQueued already cleared.
    OnStarted(&servant);
    IsOperating = true;
}

TaskStatus Interactable::UpdateBy(Servant&) { return TaskStatus::Success; }

void Interactable::EndBy(Servant& servant, TaskStatus status) {
    isQueued = false;
    OnEnded(&servant, status);
    IsOperating = false;
}

void Interactable::PingHintBuffer() {
    // Walks a copy, so the shared buffer may be refilled while hints are being shown.
    for (const HintParams& params : HintsBuffer(HintBuffer)) HintController::Show(params);
}

void Interactable::SetHintToBuffer(const CanStartResult& result, HintsBuffer* buffer, HintParams params) {
    params.Hint = result.Hint;
    params.Character = result.HintCharacter;
    AddHintToBuffer(buffer, std::move(params));
}

void Interactable::AddHintToBuffer(HintsBuffer* buffer, HintParams params) {
    // An entry with neither text nor character is dropped, which is why callers can pass a default
    // CanStartResult without checking it.
    if (buffer && (!params.Hint.empty() || params.Character)) buffer->push_back(std::move(params));
}

void Interactable::FireEvent(const std::string& id) { EventManager::Fire(CustomEvent{id}); }

void FailedInteractable::EndBy(Servant& servant, TaskStatus status) {
    // The base goes first, so that OnEnded reaches its listeners before the node is destroyed.
    Interactable::EndBy(servant, status);
    node->Destroy();
}

}
