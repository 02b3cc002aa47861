/*
 * Decides which occurrence of a schedule runs and tells listeners when it starts, runs out and
 * finishes. Init waits for what the decision needs and restores the dates of the saved occurrence;
 * from then on wins, focus, clock changes and the alarm all lead to ForceRefresh. There
 * ChooseEvent picks, SwitchTo carries it out, and SetAlarm arranges the next look. The id and two
 * flags live in the owner's profile, while the dates are held here in the schedule's own time.
 */
#include "meta/schedule/EventScheduler.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "messages/PlayerState.h"
#include "state/conditions/ConditionProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

// `given` has been moved from by the time `offset` is built, so the name is read from `rules`,
// which must stay declared before it.
EventScheduler::EventScheduler(EventSchedulerRules given) : rules(std::move(given)), offset(rules.name) {
    Listen<State_Loaded, &EventScheduler::OnStateLoaded>();
    Listen<ProgressLocationUpdated, &EventScheduler::ForceRefresh>();
    Listen<ServerTimeDiffChanged, &EventScheduler::ForceRefresh>();
    Listen<&EventScheduler::OnLevelEnd>();
    Listen<&EventScheduler::OnAppFocus>();
    Listen<&EventScheduler::ForceRefresh>(alarm.OnRing);
}

EventSchedulerProfile EventScheduler::Profile() const { return rules.profile(stateProvider.State()); }
DateTime EventScheduler::Now() const { return time.DateTimeNowUtc() + DebugTimeOffset(); }
LevelId EventScheduler::Level() const { return progress["Core"]->LastLocationLevelId(); }

bool EventScheduler::IsFeaturePaused() const {
    return rules.remote.State() == SwitchState::Paused || rules.remote.State() == SwitchState::Asleep;
}

TimeSpan EventScheduler::EventEndTimeSpan() const {
    // Both sides are real time here. With the clock moved two hours ahead, a scheduled end at
    // 12:00 counts as 10:00, so at 09:00 one hour is left. When nothing runs the result is zero,
    // which makes IsTimeOver true.
    return IsEventActive() ? std::max(EndDateTimeUtc() - time.DateTimeNowUtc(), TimeSpan()) : TimeSpan();
}

bool EventScheduler::MayStart(const LiveopsConfigData& event) const {
    return conditions.AreAllConditionsMet(event.unlockConditions) && (!rules.mayStart || rules.mayStart(event));
}

const LiveopsConfigData* EventScheduler::Next() const {
    for (const LiveopsConfigData* event : rules.schedule.GetSchedules(Level()))
        if (event->StartDateTimeUtc() > Now() && MayStart(*event)) return event;
    return nullptr;
}

DateTime EventScheduler::NextEventStartDateTimeUtc() const {
    const LiveopsConfigData* next = Next();
    // The search compares with the shifted clock; taking the offset off gives the real moment at
    // which it will start.
    return next ? next->StartDateTimeUtc() - DebugTimeOffset() : DateTime::Min;
}

std::string EventScheduler::NextEventId() const {
    const LiveopsConfigData* next = Next();
    return next ? next->id : "";
}

/// Each load of the state brings another record, and perhaps another occurrence.
Task<> EventScheduler::Init() {
    co_await time.WaitPersistedDataLoaded();
    co_await rules.remote.Ask();
    co_await Until([this] { return !rules.mustWait || !rules.mustWait(); });
    PrepareSchedule();
    // Only the id is saved, so the dates are looked up again. While paused they stay unset: the id
    // is kept, but IsEventActive is false.
    SetDates(IsFeaturePaused() ? nullptr : rules.schedule.FindConfigById(EventId(), Level()));
    // The flag is set before the listeners are called, as they may ask IsInitialized or
    // IsFeatureDisabledHard.
    std::exchange(isInitialized, true) ? OnStateReplaced() : OnInitialized();
    ForceRefresh();
}

void EventScheduler::ForceRefresh() {
    if (!isInitialized || IsFeaturePaused()) return;
    Refresh();
    SetAlarm();
}

void EventScheduler::OnLevelEnd(const Level_End& event) {
    if (event.Win) ForceRefresh();
}

void EventScheduler::OnAppFocus(const State_AppFocus& event) {
    if (event.Focus) ForceRefresh();
}

/// One that has begun stays, also after its end, until it may finish.
const LiveopsConfigData* EventScheduler::ChooseEvent() {
    if (!isFeatureUnlocked || rules.remote.State() == SwitchState::Off) return nullptr;
    const EventSchedulerProfile saved = Profile();
    // A saved occurrence whose start is ahead again, as after moving the clock back, is not kept
    // here and must pass the choice by date.
    if (!saved.eventCanBeFinished && !saved.eventId.empty() && !IsFinished(saved.eventId))
        if (const LiveopsConfigData* current = rules.schedule.FindConfigById(saved.eventId, Level()))
            if (current->StartDateTimeUtc() <= Now()) return current;
    const LiveopsConfigData* next = rules.schedule.FindConfigForDate(Now(), Level());
    if (!next || IsFinished(next->id)) return nullptr;
    // MayStart is asked only of a newcomer, so conditions that stop being met do not end what
    // already runs.
    return next->id == EventId() || MayStart(*next) ? next : nullptr;
}

void EventScheduler::PrepareSchedule() const {
    if (rules.beforeDeciding) rules.beforeDeciding(Now());
}

void EventScheduler::Refresh() {
    PrepareSchedule();
    const LiveopsConfigData* first = rules.schedule.GetFirstEvent(LevelId::MaxValue);
    isFeatureUnlocked = progress.IsLevelReached(first ? first->unlockLevel : LevelId::Start, "Core");
    const LiveopsConfigData* chosen = ChooseEvent();
    // A copy is passed on, since a listener may cause another refresh, and `beforeDeciding` may
    // then change the schedule under the pointer.
    SwitchTo(chosen ? std::optional(*chosen) : std::nullopt);
}

/// Whoever hears of a change may ask for another, which then counts.
void EventScheduler::SwitchTo(std::optional<LiveopsConfigData> next) {
    // `old` must be a copy: EventId() refers to the saved string, which ClearEventData empties
    // before OnEventFinished needs it.
    const std::string id = next ? next->id : "", old = EventId();
    if (id != old && !old.empty()) {
        OnBeforeEventFinished();
        // A listener has already switched to something else, so this older choice is dropped.
        if (EventId() != old) return;
        ClearEventData();
        OnEventFinished(old);
        if (!EventId().empty()) return;
    }
    SetDates(next ? &*next : nullptr);
    // The same occurrence only gets its dates renewed, as the schedule may have changed them.
    if (id == old || id.empty()) return CheckTimeOver();
    Profile().eventId = id;
    Profile().timeOverNotified = Profile().eventCanBeFinished = false;
    StateChangedEvent::Fire();
    CheckTimeOver();
    OnEventStarted();
}

void EventScheduler::SetDates(const LiveopsConfigData* event) {
    startDateTimeUtc = event ? event->StartDateTimeUtc() : DateTime::Min;
    endDateTimeUtc = event ? event->EndDateTimeUtc() : DateTime::Min;
}

void EventScheduler::ClearEventData() {
    Profile().eventId.clear();
    Profile().timeOverNotified = Profile().eventCanBeFinished = false;
    SetDates(nullptr);
    StateChangedEvent::Fire();
}

void EventScheduler::CheckTimeOver() {
    // The flag is raised before the call, so a refresh from within a listener does not tell it
    // twice.
    if (!IsTimeOver() || std::exchange(Profile().timeOverNotified, true)) return;
    StateChangedEvent::Fire();
    OnTimeOver();
}

/// At the end of what runs, or at the start of what comes; a day at most.
void EventScheduler::SetAlarm() {
    const TimeSpan wait = IsEventActive() ? EventEndTimeSpan() : NextEventStartDateTimeUtc() - time.DateTimeNowUtc();
    // For a start three days away it rings after one day, and the refresh sets it again. An
    // occurrence that is over leaves no wait, so no alarm is set for it.
    if (wait > TimeSpan()) alarm.Set(std::min(wait, TimeSpan::FromDays(1)).TotalSeconds());
}

void EventScheduler::NotifyCanFinishEvent(bool force) {
    if (!force && !IsTimeOver() && !IsFinished(EventId())) return Log::Error("This function must be called only if 'IsTimeOver' is true!");
    DebugEndEvent();
}

void EventScheduler::DebugEndEvent() {
    Profile().eventCanBeFinished = true;
    // An occurrence whose time still lasts is found again by date and stays, with the flag raised,
    // until a refresh after its end.
    StateChangedEvent::Fire();
    ForceRefresh();
}

void EventScheduler::SetDebugTimeOffset(TimeSpan moved) {
    if (moved == DebugTimeOffset()) return;
    offset.SetOffset(moved);
    // Comes before the notice, so that listeners already see the occurrence chosen for the new
    // time.
    ForceRefresh();
    OnDebugTimeOffsetChanged();
}

void EventScheduler::DebugStartEvent(const std::string& eventId) {
    if (const LiveopsConfigData* event = rules.schedule.FindConfigById(eventId, LevelId::MaxValue)) SwitchTo(*event);
}

}
