#pragma once
#include "core/settings/RemoteSwitch.h"
#include "core/utils/TimeOffsetHelper.h"
#include "engine/task/Alarm.h"
#include "state/configs/ScheduleDataSet.h"
#include <functional>

namespace velmora {

class ConditionProvider;
class IStateProvider;
class ProgressControllerFacade;
class TimeController;
namespace state {
struct PlayerState;
}
struct Level_End;
struct State_AppFocus;

/// Where the owner of a scheduler saves what it decided.
struct EventSchedulerProfile {
    std::string& eventId;
    bool& timeOverNotified;
    bool& eventCanBeFinished;
};

/// What a scheduler is to know of its event.
struct EventSchedulerRules {
    std::string name;   // under which a tester's device remembers how far he moved its clock
    const EventSchedule& schedule;
    RemoteSwitch& remote;
    std::function<EventSchedulerProfile(state::PlayerState&)> profile;
    std::function<bool(const LiveopsConfigData&)> mayStart;       // none: always
    std::function<bool(const std::string& eventId)> isFinished;   // before its time, or with nothing left to collect
    std::function<bool()> mustWait;                               // before it decides anything
    std::function<void(DateTime now)> beforeDeciding;             // the schedule may change here
};

/// The clock of one live event: it decides which occurrence of its schedule runs, and says so.
///
/// One whose time is over stays until the player has what it owes him: its owner says so with NotifyCanFinishEvent. Then comes the next.
/// Nothing moves while the event is asleep or paused; switched off, it ends.
class EventScheduler : public Object {
public:
    explicit EventScheduler(EventSchedulerRules rules);

    CallbackList<> OnInitialized;
    CallbackList<> OnStateReplaced;   // the player's state is another one now, such as from another device
    CallbackList<> OnEventStarted;
    CallbackList<> OnTimeOver;   // also when nothing runs
    CallbackList<> OnBeforeEventFinished;
    CallbackList<std::string> OnEventFinished;

    bool IsInitialized() const { return isInitialized; }
    bool IsFeatureUnlocked() const { return isFeatureUnlocked; }
    bool IsFeaturePaused() const;   // or asleep
    bool IsFeatureDisabledHard() const { return isInitialized && rules.remote.State() == SwitchState::Off; }

    const std::string& EventId() const { return Profile().eventId; }   // empty: none
    bool IsEventActive() const { return endDateTimeUtc != DateTime::Min; }
    bool IsTimeOver() const { return EventEndTimeSpan() <= TimeSpan(); }
    TimeSpan EventEndTimeSpan() const;
    DateTime StartDateTimeUtc() const { return IsEventActive() ? startDateTimeUtc - DebugTimeOffset() : DateTime::Min; }
    DateTime EndDateTimeUtc() const { return IsEventActive() ? endDateTimeUtc - DebugTimeOffset() : DateTime::Min; }
    DateTime NextEventStartDateTimeUtc() const;   // DateTime::Min: none is known
    std::string NextEventId() const;
    const EventSchedule& Schedule() const { return rules.schedule; }
    /// Also those that are over or still to come.
    std::vector<const LiveopsConfigData*> OfferedToPlayer() const { return rules.schedule.GetSchedules(Level()); }

    /// `force`: also before its time is over, for which it then waits.
    void NotifyCanFinishEvent(bool force = false);
    void ForceRefresh();
    /// Forgets the occurrence without a word. One whose time it is begins anew.
    void ClearEventData();

    // For testers
    TimeSpan DebugTimeOffset() const { return offset.Offset(); }
    void SetDebugTimeOffset(TimeSpan moved);
    CallbackList<> OnDebugTimeOffsetChanged;
    void DebugStartEvent(const std::string& eventId);
    void DebugTimeOverEvent() { SetDebugTimeOffset(DebugTimeOffset() + EventEndTimeSpan()); }
    void DebugEndEvent();

private:
    EventSchedulerProfile Profile() const;
    LevelId Level() const;
    DateTime Now() const;
    void PrepareSchedule() const;
    bool MayStart(const LiveopsConfigData& event) const;
    const LiveopsConfigData* Next() const;
    const LiveopsConfigData* ChooseEvent();
    bool IsFinished(const std::string& eventId) const { return rules.isFinished && rules.isFinished(eventId); }
    Task<> Init();
    void Refresh();
    void SwitchTo(std::optional<LiveopsConfigData> next);
    void SetDates(const LiveopsConfigData* event);
    void CheckTimeOver();
    void SetAlarm();
    void OnStateLoaded() { Init(); }
    void OnLevelEnd(const Level_End& event);
    void OnAppFocus(const State_AppFocus& event);

    const EventSchedulerRules rules;
    TimeOffsetHelper offset;
    IStateProvider& stateProvider = Inject();
    ProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
    ConditionProvider& conditions = Inject();
    Alarm alarm;
    DateTime startDateTimeUtc, endDateTimeUtc;
    bool isInitialized = false, isFeatureUnlocked = false;
};

}
