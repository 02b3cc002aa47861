#pragma once
#include "content/bundles/IBundledFeatureModel.h"
#include "core/ILiveFeature.h"
#include "meta/rewards/EventGifts.h"
#include "meta/schedule/EventScheduler.h"

namespace velmora {

class DependenciesOfOptionalFeatures;

/// What is saved of one occurrence, so that each of its notices comes once.
struct EventMarks {
    bool& startNotified;
    bool& timeOverNotified;
};

/// A timed event. It follows a schedule, fetches the content of each occurrence, and is active from when that is here until it ends.
///
/// Its name is also what the installer, the testers' tools and the conditions call it: "Floret" listens to the remote setting
/// "FloretRemoteData".
class LiveEvent : public Object, public IBundledFeatureModel, public ILiveFeature, public IGivesAway {
public:
    /// As a RemoteSwitch: without its remote setting it sleeps, or is on.
    LiveEvent(std::string name, EventSchedule schedule, SwitchState otherwise = SwitchState::Asleep, std::string featureKey = "",
              std::string remoteKey = "");

    // One after another; the first two once for each occurrence, whenever the game is started.
    CallbackList<> OnEventStarted;
    CallbackList<> OnTimeOver;
    CallbackList<> OnBeforeEventEnded;
    CallbackList<> OnEventEnded;
    CallbackList<> OnModelInitialized;   // it can be asked from now on
    CallbackList<> OnDataUpdated;        // after each of them

    bool IsActive() const { return !EventId().empty(); }
    std::string EventId() const;                           // empty: nothing runs, or its content is not here
    const LiveopsConfigData* CurrentEventConfig() const;   // of this occurrence, or none
    std::string SkinId() const;
    bool IsTimeOver() const { return scheduler.IsTimeOver(); }
    TimeSpan EventEndTimeSpan() const { return IsActive() ? scheduler.EventEndTimeSpan() : TimeSpan(); }
    DateTime StartDateTimeUtc() const { return IsActive() ? scheduler.StartDateTimeUtc() : DateTime::Min; }
    DateTime EndDateTimeUtc() const { return IsActive() ? scheduler.EndDateTimeUtc() : DateTime::Min; }

    /// Its levels count and its tile stands there: from its first minute, for everybody who may play it. After its end only for who has
    /// met it.
    bool IsOpen() const { return IsActive() && (!IsTimeOver() || IsAnnounced(EventId()) || HasTakenPart()); }
    /// Each occurrence is announced once, in the lobby, if the event has a window for that. Nothing waits for it.
    virtual bool NeedShowAnnounceWindow() const { return IsActive() && !IsTimeOver() && !IsAnnounced(EventId()); }
    void HandleAnnounceShown();
    bool WindowShowedThisSession() const { return windowShowedThisSession; }

    /// As if the player had never met any of its occurrences: the one whose time it is begins anew.
    void ClearSavedEventsData();
    /// For testers: moves its own clock. Whatever it comes to begins anew, also what the player had finished.
    void SetDebugTimeOffset(TimeSpan moved);

    /// Something that it can't do without is missing just now: then it is as if it were not there.
    virtual bool IsResting() const { return false; }

    const EventScheduler& Scheduler() const { return scheduler; }
    EventScheduler& Scheduler() { return scheduler; }

    /// The player has all that it owes him.
    void NotifyCanFinishEvent();

    std::string_view FeatureName() const override { return name; }
    bool IsFeatureActive() const override { return IsActive(); }
    bool IsFeatureAnnounced() const override { return IsActive() && IsAnnounced(EventId()); }
    bool IsInitialized() const override { return scheduler.IsInitialized(); }
    std::string RequiredBundleGroupKey() const override { return requiredBundleKey; }
    void Start() override;
    void Pause() override;
    std::vector<EventGift> Gifts() const override;

protected:
    // Where its own part of the save has them. Both are asked anew each time.
    virtual EventSchedulerProfile SavedScheduler(state::PlayerState& state) const = 0;
    /// Without flags for each occurrence the scheduler's serve. Then an occurrence that is over stays until NotifyCanFinishEvent,
    /// also one that the player has never seen.
    virtual EventMarks SavedMarks(const std::string& eventId) const;
    virtual bool IsAnnounced(const std::string& eventId) const { return true; }
    virtual void SetAnnounced(const std::string& eventId) {}
    virtual bool HasTakenPart() const { return false; }   // in this occurrence

    /// Who has no dates for everybody writes the player's own here, each time before an occurrence is chosen.
    virtual void WriteSchedule(EventSchedule& schedule, DateTime now) {}
    /// What it asks for besides the conditions of the schedule, before an occurrence begins.
    virtual bool MayStart(const LiveopsConfigData& event) const { return true; }
    /// What IsResting() says has changed.
    void RestChanged();
    /// Whether the player is done with an occurrence. Asked for the running one and for one that might begin.
    virtual bool IsFinished(const std::string& eventId) const { return false; }
    virtual std::string ContentGroup(const LiveopsConfigData& event) const { return event.skinId; }
    /// Before listeners hear of it: another occurrence runs, or none.
    virtual void Refreshed() {}
    /// What was read of the old state counts no more.
    virtual void StateReplaced() {}
    virtual void TimeOver() {}
    /// All that is saved of the occurrences.
    virtual void ForgetEvents() {}
    /// For good. What the player is still owed must be put aside; the rest may go.
    virtual void SwitchedOff() {}
    /// All that can be won in an occurrence, whoever the player is.
    virtual CashData Prizes(const LiveopsConfigData&) const { return {}; }

    IStateProvider& stateProvider = Inject();

private:
    bool IsOver(const std::string& eventId) const;
    void Announce(CallbackList<>& notice);
    void RefreshData();
    void CheckTimeOver();
    void OnSchedulerInitialized();
    void OnSchedulerStarted();
    void OnStateReplaced();
    void OnEventFinished();
    void OnBeforeEventFinished();
    void OnDebugTimeOffsetChanged();

    const std::string name;
    EventSchedule schedule;
    DependenciesOfOptionalFeatures& dependencies = Inject();
    RemoteSwitch remote;
    EventScheduler scheduler;
    std::string requiredBundleKey;
    bool bundlesReady = false, isModelInitialized = false, wasActive = false;
    bool isClockMoving = false, windowShowedThisSession = false;
    mutable bool isStartTold = true;
    bool isTimeOverTold = false;   // in this run
};

/// Makes it a service, and known to all that keep events going. Without one of these an event would sleep for ever.
template <class Event> auto BindLiveEvent(auto& container) {
    return container.template Single<Event>().template As<IBundledFeatureModel, ILiveFeature, LiveEvent, IGivesAway>();
}

}
