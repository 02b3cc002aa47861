/*
 * Joins the scheduler of a live event with its content, and shows the event to the game only when
 * both are there. The scheduler's callbacks, Start and Pause lead to RefreshData, which works out
 * the needed content group, notices when the event appears or vanishes, and tells its start once.
 * CheckTimeOver does the same for its end. EventId is the gate for all of this: it stays empty
 * while anything is missing, even if the scheduler already holds an occurrence. What was told is
 * kept in the saved marks, apart from the scheduler's own flag.
 */
#include "meta/schedule/LiveEvent.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include <map>

namespace velmora {

LiveEvent::LiveEvent(std::string itsName, EventSchedule itsSchedule, SwitchState otherwise, std::string featureKey, std::string remoteKey)
    : name(std::move(itsName)),
      schedule(std::move(itsSchedule)),
      remote(remoteKey.empty() ? name + "RemoteData" : std::move(remoteKey), otherwise, std::move(featureKey)),
      scheduler({.name = name + "ModelScheduler",
                 .schedule = schedule,
                 .remote = remote,
                 .profile =
                     [this](state::PlayerState& state) {
                         const EventSchedulerProfile saved = SavedScheduler(state);
                         // The scheduler gets a member as its flag, not the saved one, which
                         // records whether this class has told its own listeners.
                         return EventSchedulerProfile{saved.eventId, isTimeOverTold, saved.eventCanBeFinished};
                     },
                 .mayStart = [this](const LiveopsConfigData& event) { return MayStart(event); },
                 .isFinished =
                     [this](const std::string& eventId) {
                         // While a tester moves the clock, occurrences other than the current one
                         // are not asked whether they are finished, so that one already played can
                         // be chosen again.
                         const bool mayRunAgain = isClockMoving && eventId != scheduler.EventId();
                         return IsOver(eventId) || (!mayRunAgain && IsFinished(eventId));
                     },
                 .mustWait = [this] { return !dependencies.AreReady(); },
                 .beforeDeciding = [this](DateTime now) { WriteSchedule(schedule, now); }}) {
    schedule.SortEventsSchedule(name);
    Listen<&LiveEvent::OnSchedulerInitialized>(scheduler.OnInitialized);
    Listen<&LiveEvent::OnStateReplaced>(scheduler.OnStateReplaced);
    Listen<&LiveEvent::OnSchedulerStarted>(scheduler.OnEventStarted);
    Listen<&LiveEvent::CheckTimeOver>(scheduler.OnTimeOver);
    Listen<&LiveEvent::OnBeforeEventFinished>(scheduler.OnBeforeEventFinished);
    Listen<&LiveEvent::OnEventFinished>(scheduler.OnEventFinished);
    Listen<&LiveEvent::OnDebugTimeOffsetChanged>(scheduler.OnDebugTimeOffsetChanged);
}

std::string LiveEvent::EventId() const {
    // An empty id here does not mean that the scheduler has none: it may hold one that waits for
    // its content or is paused.
    const bool isThere = bundlesReady && isModelInitialized && scheduler.IsInitialized() && !scheduler.IsFeaturePaused() && !IsResting();
    return isThere ? scheduler.EventId() : "";
}

const LiveopsConfigData* LiveEvent::CurrentEventConfig() const { return schedule.FindConfigById(EventId(), LevelId::MaxValue); }

std::string LiveEvent::SkinId() const {
    const LiveopsConfigData* event = CurrentEventConfig();
    return event ? event->skinId : "";
}

/// One whose content never came, so that the player has not seen it, makes room for the next.
bool LiveEvent::IsOver(const std::string& eventId) const {
    // `startNotified` is set only once EventId is there, so it shows whether the event ever came
    // through to the game.
    return eventId == scheduler.EventId() && scheduler.IsEventActive() && scheduler.IsTimeOver() && !SavedMarks(eventId).startNotified;
}

/// The scheduler tells in each run that time is over: in one before, the content may have been missing, and with it all who listen.
EventMarks LiveEvent::SavedMarks(const std::string&) const { return {isStartTold, SavedScheduler(stateProvider.State()).timeOverNotified}; }

void LiveEvent::HandleAnnounceShown() {
    SetAnnounced(EventId());
    windowShowedThisSession = true;
    StateChangedEvent::Fire();
    OnDataUpdated();
}

void LiveEvent::Announce(CallbackList<>& notice) {
    notice();
    OnDataUpdated();
}

void LiveEvent::OnSchedulerInitialized() {
    if (scheduler.IsFeatureDisabledHard()) {
        // Called while the id is still saved. Clearing it afterwards leaves the scheduler's first
        // refresh nothing to finish, so no ending is told.
        SwitchedOff();
        scheduler.ClearEventData();
    }
    RefreshData();
    OnInitialized();
}

void LiveEvent::OnSchedulerStarted() {
    // The marks belong to the occurrence before; left standing, they would silence the start and
    // end of this one.
    isStartTold = SavedScheduler(stateProvider.State()).timeOverNotified = false;
    RefreshData();
    // Comes after the refresh, so that a start is told before the end of its time.
    CheckTimeOver();
}

void LiveEvent::OnStateReplaced() {
    StateReplaced();
    RestChanged();
}

void LiveEvent::RestChanged() {
    RefreshData();
    CheckTimeOver();
}

void LiveEvent::OnBeforeEventFinished() {
    // The scheduler has not cleared the id yet, so listeners can still ask for it, as EventReports
    // does for its "event_end".
    if (IsActive()) Announce(OnBeforeEventEnded);
}

void LiveEvent::OnEventFinished() {
    // The id is gone by now, so OnActiveChanged comes before OnEventEnded.
    RefreshData();
    Announce(OnEventEnded);
}

/// Whoever waits for the content may start or pause this event as soon as he hears that it needs another.
/// A clock that was ahead may have ended it: then it goes on, and ends once more.
void LiveEvent::RefreshData() {
    if (!scheduler.IsInitialized()) return;
    const LiveopsConfigData* event =
        scheduler.IsFeaturePaused() ? nullptr : schedule.FindConfigById(scheduler.EventId(), LevelId::MaxValue);
    const std::string group = event ? ContentGroup(*event) : "";
    // The new key is stored before the call, so a refresh from within it finds no difference and
    // does not repeat it.
    if (std::exchange(requiredBundleKey, group) != group) OnBundleGroupChanged();
    Refreshed();
    // Read only now, because the two calls above may have started or paused the event.
    const std::string id = EventId();
    // The old value equals `id.empty()` exactly when the state has flipped: it was false and there
    // is an id, or it was true and there is none.
    if (std::exchange(wasActive, !id.empty()) == id.empty()) OnActiveChanged();
    if (!id.empty() && !scheduler.IsTimeOver()) isTimeOverTold = SavedMarks(id).timeOverNotified = false;
    // A listener of OnActiveChanged may have changed the event, in which case the start of this
    // one is not told here. The mark is set before the notice, so a nested refresh cannot tell it
    // twice.
    if (id.empty() || id != EventId() || std::exchange(SavedMarks(id).startNotified, true)) return;
    StateChangedEvent::Fire();
    Announce(OnEventStarted);
}

void LiveEvent::CheckTimeOver() {
    const std::string id = EventId();
    // Without content the id is empty and no mark is set, so the end is not lost: Start asks
    // again.
    if (id.empty() || !scheduler.IsTimeOver() || std::exchange(SavedMarks(id).timeOverNotified, true)) return;
    SavedScheduler(stateProvider.State()).timeOverNotified = true;
    StateChangedEvent::Fire();
    Announce(OnTimeOver);
    TimeOver();
}

void LiveEvent::Start() {
    if (std::exchange(bundlesReady, true)) return;
    // Must be set before the refresh, as EventId stays empty without it. OnEventStarted can
    // therefore come before OnModelInitialized.
    const bool isFirst = !std::exchange(isModelInitialized, true);
    RefreshData();
    if (isFirst) Announce(OnModelInitialized);
    CheckTimeOver();
}

void LiveEvent::Pause() {
    // The scheduler keeps its occurrence and `startNotified` stays set, so after the next Start
    // the event is active again without another start being told.
    if (std::exchange(bundlesReady, false)) RefreshData();
}

void LiveEvent::NotifyCanFinishEvent() {
    if (!IsActive()) return Log::Error("Couldn't finish the event because it is not active!");
    scheduler.NotifyCanFinishEvent();
}

void LiveEvent::ClearSavedEventsData() {
    ForgetEvents();
    scheduler.ClearEventData();
    scheduler.ForceRefresh();
    // The scheduler tells nothing when it is paused or finds no occurrence, so the refresh is also
    // done here.
    RefreshData();
}

void LiveEvent::SetDebugTimeOffset(TimeSpan moved) {
    const std::string before = EventId();
    {
        isClockMoving = true;
        // Lowered at the end of this block, before the saved data is cleared below, so that the
        // choice made there asks about finished occurrences as usual.
        AtEnd stands([this] { isClockMoving = false; });
        scheduler.SetDebugTimeOffset(moved);
    }
    if (EventId() != before) ClearSavedEventsData();
}

void LiveEvent::OnDebugTimeOffsetChanged() {
    RefreshData();
    OnDataUpdated();
}

/// Nothing is promised of an event that sleeps.
std::vector<EventGift> LiveEvent::Gifts() const {
    std::vector<EventGift> gifts;
    if (!scheduler.IsInitialized() || scheduler.IsFeaturePaused() || scheduler.IsFeatureDisabledHard()) return gifts;
    std::map<std::string, CashData> prizes;   // many occurrences have the same
    for (const LiveopsConfigData* event : scheduler.OfferedToPlayer()) {
        auto known = prizes.find(event->settingId);
        // Empty prizes are remembered too, so Prizes runs once for each setting, however many
        // occurrences share it.
        if (known == prizes.end()) known = prizes.emplace(event->settingId, Prizes(*event)).first;
        if (known->second.IsEmpty()) continue;
        // Given in real time: an end at 12:00 with the clock two hours ahead becomes 10:00.
        const DateTime till = event->IsAlways() ? DateTime::Max : event->EndDateTimeUtc() - scheduler.DebugTimeOffset();
        gifts.push_back({known->second, till, event->id == EventId() && !IsTimeOver()});
    }
    return gifts;
}
}
