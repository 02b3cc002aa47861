#pragma once
#include "core/kinds/MainMenuType.h"
#include "engine/object/Inject.h"
#include "engine/object/Owned.h"
#include "ui/activities/IActivity.h"
#include "ui/activities/LoopedActivityTracker.h"
#include <map>

namespace velmora {

class ActivitiesDataSet;
class ActivitiesLimiter;
class ActivitiesPersistentDataProvider;
class ActivityGeneratorAggregator;
class RequiredActivityModel;
class Ticker;
class WindowManager;
struct ActivitiesEventMediator;
struct ActivityConfig;
struct PlaceActivitiesConfig;
template <class T> class ApplicationConfig;

/// A lobby whose activities are configured under another name than that of its kind.
class IActivitiesDisplayPlaceProvider {
public:
    virtual ~IActivitiesDisplayPlaceProvider() = default;
    virtual bool IsSupportMenu(MainMenuType menu) const = 0;
    virtual std::string GetDisplayPlace() const = 0;
};

/// Decides what pops up in a lobby and runs it, one after another, each to its end.
class ActivitiesController : public Object {
public:
    /// What waits for the start of a visit has this as its required tag.
    static constexpr const char* EnableActivitiesTag = "EnableActivities";

    ActivitiesController();
    ~ActivitiesController() override;

    // The lobby tells where the player is
    Task<> OnEnterToLobby(MainMenuType menu);
    Task<> StartEnableActivity();   // once in each visit, when no window is in the way
    void SetPause(bool pause);      // what runs runs on, and nothing starts after it
    void StopShowingActivity(bool needRemoveFromShowing);
    void DestroyAllActivities();

    bool IsActivityRunning() const { return bool(running); }
    CallbackList<bool> OnRunningActivityChangedEvent;

    /// Those that want to show, the next one first.
    std::vector<std::string> ShowingActivities() const;
    void PrintShowingQueue() const;
    /// For the log, when the player waits for it in vain.
    std::string WhyNotShown(const std::string& activityId) const;

private:
    Task<> Enter(MainMenuType menu);
    std::string DisplayPlaceOf(MainMenuType menu) const;
    void EnterPlace(MainMenuType menu, const PlaceActivitiesConfig& entered);
    void LeavePlace();
    const std::vector<ActivityRef>& ActivitiesOf(const PlaceActivitiesConfig& entered);
    IActivity* FindActivity(const std::string& id) const;
    ActivityRef Decorate(IActivity& activity, const ActivityConfig& wanted);

    void OnActivityShowStateChanged(IActivity* activity, bool canShow);
    void OnForceUpdateShowStateActivities();
    void OnAddLimitedActivity() { SetWasAddedActivitiesForShow(true); }
    void SetWasAddedActivitiesForShow(bool value);
    void AddShowingActivity(const ActivityRef& activity);
    void RemoveShowingActivity(std::string_view activityId);
    bool IsQueuedOrRunning(std::string_view activityId) const;

    void UpdateActivities();
    Task<> FindLegacyActivities();
    void StartShowingActivities();
    Task<> ShowActivities();
    ActivityRef PickRunnable();
    void SetRunning(ActivityRef activity);

    All<IActivity> allActivities = Inject();
    All<IActivitiesDisplayPlaceProvider> displayPlaces = Inject();
    ApplicationConfig<ActivitiesDataSet>& config = Inject();
    RequiredActivityModel& requiredActivities = Inject();
    ActivitiesLimiter& limiter = Inject();
    ActivitiesPersistentDataProvider& saved = Inject();
    ActivitiesEventMediator& events = Inject();
    Ticker& ticker = Inject();
    Lazy<WindowManager> windows = Inject();
    LoopedActivityTracker tracker;

    std::map<std::string, std::vector<ActivityRef>, std::less<>> activitiesByPlace;   // with what stands before them
    const PlaceActivitiesConfig* place = nullptr;
    std::vector<ActivityRef> current;   // of the place
    std::vector<ActivityRef> queue;     // those that want to show, in the order of showing, with the one that runs
    ActivityRef running;
    Owned<ActivityGeneratorAggregator> aggregator;

    Task<> entering, showing, legacySearch;
    bool isPaused = false;
    bool wasAddedActivitiesForShow = false;   // since the last time that all were done
};

}
