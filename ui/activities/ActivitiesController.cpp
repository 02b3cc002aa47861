#include "ui/activities/ActivitiesController.h"
#include "core/time/Ticker.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/Log.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/activities/ActivitiesDataSet.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/ActivitiesLimiter.h"
#include "ui/activities/ActivitiesPersistentData.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/activities/RequirableActivity.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

ActivitiesController::ActivitiesController() {
    Listen<&ActivitiesController::OnForceUpdateShowStateActivities>(events.OnForceUpdateShowStateActivities);
    Listen<&ActivitiesController::OnAddLimitedActivity>(saved.OnAddLimitedActivity);
}

ActivitiesController::~ActivitiesController() = default;

Task<> ActivitiesController::OnEnterToLobby(MainMenuType menu) {
    entering.Stop();
    return entering = Enter(menu);
}

Task<> ActivitiesController::Enter(MainMenuType menu) {
    co_await limiter.Init();
    SetWasAddedActivitiesForShow(!queue.empty());
    std::string name = DisplayPlaceOf(menu);
    events.OnEnterToLobby(menu, name);
    if (place && place->PlaceId == name) {
        OnForceUpdateShowStateActivities();
        if (aggregator) aggregator->SetFastModeForNextFinding();
        co_return;
    }
    Log::Info("[Activity] Set display place: {0} for menu {1}.", name, menu);
    if (const PlaceActivitiesConfig* entered = config.DataSet().Find(name)) EnterPlace(menu, *entered);
    else Log::Error("Activity config for place {0} not found.", name);
}

std::string ActivitiesController::DisplayPlaceOf(MainMenuType menu) const {
    for (IActivitiesDisplayPlaceProvider& provider : displayPlaces)
        if (provider.IsSupportMenu(menu)) return provider.GetDisplayPlace();
    return std::string(ToText(menu));
}

void ActivitiesController::EnterPlace(MainMenuType menu, const PlaceActivitiesConfig& entered) {
    LeavePlace();
    Log::Info("[Activity] SetCurrentActivitiesForPlace: {0}", entered.PlaceId);
    place = &entered;
    current = ActivitiesOf(entered);

    aggregator = ActivityGeneratorAggregator::Create(menu);
    if (aggregator) {
        aggregator->Init(entered);
        aggregator->SetFastModeForNextFinding();
    }

    Listen<&ActivitiesController::UpdateActivities>(ticker.OnTickOnlyLobby);
    SetWasAddedActivitiesForShow(true);   // a lobby without anything to show is done too
    for (const ActivityRef& activity : std::vector(current)) {
        Listen<&ActivitiesController::OnActivityShowStateChanged>(activity->OnShowStateChangedEvent);
        Log::Guarded([&] { activity->OnEnabledActivity(); });
    }
}

void ActivitiesController::LeavePlace() {
    Log::Info("[Activity] ClearAllCurrentActivities");
    Ignore<&ActivitiesController::UpdateActivities>(ticker.OnTickOnlyLobby);
    StopShowingActivity(false);
    for (const ActivityRef& activity : std::exchange(current, {})) {
        Ignore<&ActivitiesController::OnActivityShowStateChanged>(activity->OnShowStateChangedEvent);
        Log::Guarded([&] { activity->OnDisabledActivity(); });
    }
    queue.clear();
    place = nullptr;
    SetWasAddedActivitiesForShow(false);
    Owned<ActivityGeneratorAggregator> left = std::move(aggregator);
    if (!left) return;
    for (const Ref<LegacyActivityBase>& generator : left->ActivityGenerators())
        if (generator) Log::Guarded([&] { generator->Interrupt(); });
}

const std::vector<ActivityRef>& ActivitiesController::ActivitiesOf(const PlaceActivitiesConfig& entered) {
    auto [found, isNew] = activitiesByPlace.try_emplace(entered.PlaceId);
    if (!isNew) return found->second;
    std::vector<ActivityRef>& activities = found->second;
    for (const ActivityConfig& wanted : entered.ActivityConfigs) {
        IActivity* activity = FindActivity(wanted.ActivityId);
        if (!activity) continue;
        const std::string id = activity->ActivityId();
        if (std::ranges::none_of(activities, [&](const ActivityRef& other) { return other->ActivityId() == id; }))
            activities.push_back(Decorate(*activity, wanted));
        else Log::Error("AddCurrentActivity failed. Activity with id {0} already exist.", id);
    }
    return activities;
}

/// In whatever case the configuration writes it.
IActivity* ActivitiesController::FindActivity(const std::string& id) const {
    for (IActivity& activity : allActivities)
        if (ToLower(activity.ActivityId()) == ToLower(id)) return &activity;
    return nullptr;
}

ActivityRef ActivitiesController::Decorate(IActivity& activity, const ActivityConfig& wanted) {
    ActivityRef decorated = RefTo(activity);
    if (!wanted.AddConditionId.empty()) {
        if (auto condition = ActivityCondition::Create(wanted.AddConditionId, decorated)) decorated = std::move(condition);
        else Log::Error("Add activity condition with id {0} failed. Activity condition factory not found.", wanted.AddConditionId);
    }
    if (wanted.RequirableTag.empty()) return decorated;
    return Make<RequirableActivity>(requiredActivities, decorated, wanted.RequirableTag, wanted.ShowAfterResetTag);
}

Task<> ActivitiesController::StartEnableActivity() {
    co_await Until([this] { return entering.IsDone() && windows->IsFree(); });   // behind a window few want to show
    if (!aggregator) {
        Log::Error("Activity generator aggregator is null.");
        co_return;
    }
    Log::Info("[Activity] StartEnableActivity");
    for (LegacyActivityModel& found : aggregator->TryGetEnableActivityForStart())
        AddShowingActivity(Make<LegacyActivityAdapter>(std::move(found)));
    requiredActivities.SetRequiredState(EnableActivitiesTag, true);
}

void ActivitiesController::SetPause(bool pause) {
    if (ApplicationDisabler::IsQuitting() || std::exchange(isPaused, pause) == pause) return;
    Log::Info("[Activity] Set pause: {0}", pause);
    if (isPaused && !running) showing.Stop();
}

void ActivitiesController::StopShowingActivity(bool needRemoveFromShowing) {
    if (ActivityRef stopped = running) {
        Log::Info("[Activity] Stop activity with id: {0} type: {1}", stopped->ActivityId(), stopped->GetActivityType());
        Log::Guarded([&] { stopped->OnForceStopActivity(); });
        if (needRemoveFromShowing) RemoveShowingActivity(stopped->ActivityId());
    }
    legacySearch.Stop();
    showing.Stop();
    SetRunning(nullptr);
}

void ActivitiesController::DestroyAllActivities() {
    entering.Stop();
    LeavePlace();
}

void ActivitiesController::OnActivityShowStateChanged(IActivity* activity, bool canShow) {
    std::string id = activity->ActivityId();
    if (!canShow) return RemoveShowingActivity(id);
    if (IsQueuedOrRunning(id)) return;
    events.OnAttemptAddActivityForShow(id);
    if (limiter.CanShowActivity(id)) AddShowingActivity(RefTo(*activity));
    else Log::Info("[Activity] Activity {0} is limited for show", id);
}

void ActivitiesController::OnForceUpdateShowStateActivities() {
    for (const ActivityRef& activity : std::vector(current)) Log::Guarded([&] { activity->UpdateShowStateActivity(); });
}

/// Before the first that the place names after it; those that the place does not name stand at the end.
void ActivitiesController::AddShowingActivity(const ActivityRef& activity) {
    std::string id = activity->ActivityId();
    if (!place || IsQueuedOrRunning(id) || tracker.IsResting(id)) return;
    auto orderOf = [this](const std::string& named) { return unsigned(place->OrderOf(named)); };   // the greatest when it is not
    auto isAfter = [&, order = orderOf(id)](const ActivityRef& other) { return orderOf(other->ActivityId()) > order; };
    queue.insert(std::ranges::find_if(queue, isAfter), activity);
    SetWasAddedActivitiesForShow(true);
    events.OnAddedActivityForShow(id);
    if (legacySearch.IsDone()) StartShowingActivities();
}

void ActivitiesController::RemoveShowingActivity(std::string_view activityId) {
    std::erase_if(queue, [&](const ActivityRef& activity) { return activity->ActivityId() == activityId; });
}

bool ActivitiesController::IsQueuedOrRunning(std::string_view activityId) const {
    auto isIt = [&](const ActivityRef& activity) { return activity->ActivityId() == activityId; };
    return (running && isIt(running)) || std::ranges::any_of(queue, isIt);
}

void ActivitiesController::UpdateActivities() {
    if (legacySearch.IsDone() && !isPaused && !running) legacySearch = FindLegacyActivities();
}

/// Asks all generators; then the first may show, or all is done.
Task<> ActivitiesController::FindLegacyActivities() {
    if (aggregator) {
        std::vector<std::string> known;
        for (const ActivityRef& activity : queue) known.push_back(activity->ActivityId());
        for (LegacyActivityModel& found : co_await aggregator->TryGetActivitiesForStart(known))
            AddShowingActivity(Make<LegacyActivityAdapter>(std::move(found)));
    }
    StartShowingActivities();
    if (running || !queue.empty() || !wasAddedActivitiesForShow) co_return;
    SetWasAddedActivitiesForShow(false);
    Log::Info("<color=#b2f4af>[Activity] AllActivitiesCompleted</color>");
    events.OnAllActivitiesCompleted();
}

void ActivitiesController::SetWasAddedActivitiesForShow(bool value) {
    if (std::exchange(wasAddedActivitiesForShow, value) != value) Log::Info("[Activity] Set wasAddedActivitiesForShow: {0}", value);
}

void ActivitiesController::StartShowingActivities() {
    if (showing.IsDone() && !running && !isPaused && !queue.empty()) showing = ShowActivities();
}

Task<> ActivitiesController::ShowActivities() {
    while (!queue.empty() && !isPaused) {
        co_await NextFrame();
        ActivityRef next = PickRunnable();
        if (!next) continue;
        std::string id = next->ActivityId(), type(next->GetActivityType());
        SetRunning(next);
        const ActivityConfig* configured = place->Find(id);
        Log::Info("[Activity] Start activity with id: {0} type: {1} is unlimited: {2}", id, type,
                  configured && configured->UnlimitedByCount);
        events.OnStartDisplayActivity(id);
        try {
            co_await next->RunActivity();
        } catch (const std::exception&) { Log::Exception(); }
        Log::Info("[Activity] End activity with id: {0} type: {1}", id, type);
        events.OnEndDisplayActivity(id);
        RemoveShowingActivity(id);
        SetRunning(nullptr);
    }
}

/// The first that can run now. Who may not or need not show any more leaves the queue, or the lobby would never be done.
ActivityRef ActivitiesController::PickRunnable() {
    for (const ActivityRef& activity : std::vector(queue)) {
        std::string id = activity->ActivityId();
        std::string_view fault = "invalid";
        try {
            auto* offered = dynamic_cast<LegacyActivityAdapter*>(activity.get());
            if (!limiter.CanShowActivity(id)) fault = "limited for show";
            else if (!offered || offered->IsValidActivity() || windows->IsBusy()) {   // behind a window it may only have to wait
                if (activity->CanImmediateRun()) return activity;
                continue;
            }
        } catch (const std::exception&) { Log::Exception(); }
        Log::Info("[Activity] Activity {0} is {1}. It is removed from showing activities", id, fault);
        RemoveShowingActivity(id);
    }
    return {};
}

void ActivitiesController::SetRunning(ActivityRef activity) {
    bool hasChanged = bool(running) != bool(activity);
    running = std::move(activity);
    if (hasChanged) OnRunningActivityChangedEvent(IsActivityRunning());
}

std::vector<std::string> ActivitiesController::ShowingActivities() const {
    std::vector<std::string> ids;
    for (const ActivityRef& activity : queue) ids.push_back(activity->ActivityId());
    return ids;
}

void ActivitiesController::PrintShowingQueue() const {
    std::string list = "Showing activities:\n";
    for (const std::string& id : ShowingActivities()) list += id + "\n";
    Log::Info("[Activity] {0}", list);
}

std::string ActivitiesController::WhyNotShown(const std::string& activityId) const {
    if (!entering.IsDone()) return "the remote settings have not come yet";
    if (!place) return "no lobby was entered, or it is not configured";
    if (running) return running->ActivityId() + " is being shown";
    if (isPaused) return "the lobby's activities are paused";
    if (!limiter.CanShowActivity(activityId)) return "the limits of the lobby refuse it";
    if (IsQueuedOrRunning(activityId)) return "it waits in the queue and can't run now";
    return "it has not said that it wants to show";
}

}
