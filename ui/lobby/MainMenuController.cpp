/*
 * Decides when the lobby's activities may pop up. Loading events and changes of the blocker list
 * lead to UpdatePause, which passes the outcome of WhyPaused on to the ActivitiesController. An
 * entry into the lobby is marked by needEnableInternal; CheckLobbyLoadCompletion answers it once
 * neither a hotel nor a scene is loading, and RunEnableActivities then waits for a free screen
 * before it starts what shows on entry. A flag has to be set before UpdatePause is called, since
 * WhyPaused reads it there.
 */
#include "ui/lobby/MainMenuController.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/lobby/LivesWidget.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/scenes/ScenesLoadingController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<MainMenuController>;

void MainMenuController::Describe(Fields& f) { f(FIELDS(mainMenuType, music, animator, playButtonWidget, livesWidget)); }

void MainMenuController::Show(bool instant) {
    activitiesActive = true;
    UpdatePause();
    SetActive(true);
    animator->SetBool("IsHidden", false);
    // Takes back a "Disable" that an earlier Hide may have left pending, so that it can't switch
    // off the lobby just shown.
    animator->ResetTrigger("Disable");
    if (instant) animator->SetTrigger("Instant");
}

void MainMenuController::Hide(bool instant, bool dontDisable) {
    activitiesActive = false;
    UpdatePause();
    animator->SetBool("IsHidden", true);
    if (instant) animator->SetTrigger("Instant");
    if (!dontDisable) animator->SetTrigger("Disable");
}

// Taking the pause back doesn't by itself let the activities run: WhyPaused may still find another
// reason, such as a hotel that is loading.
void MainMenuController::SetPauseActivities(bool paused) {
    pauseActivities = paused;
    UpdatePause();
}

bool MainMenuController::AnyActivityIsRunning() const { return activities.IsActivityRunning(); }

void MainMenuController::OnEnable() {
    Listen<LoadingHotelStart, &MainMenuController::OnLoadingHotelStart>();
    Listen<LoadingHotelComplete, &MainMenuController::OnLoadingHotelComplete>();
    Listen<UnloadingHotelBegin, &MainMenuController::OnUnloadingHotelBegin>();
    Listen<&MainMenuController::OnScenesLoadingChanged>(scenesLoading.LoadingStateChangeEvent);
    Listen<&MainMenuController::OnRunningActivityChanged>(activities.OnRunningActivityChangedEvent);
    Listen<&MainMenuController::UpdatePause>(activityBlockers.OnChanged);
    needEnableInternal = true;
    CheckLobbyLoadCompletion();
    // Still set means that something is loading. The wait covers the scenes; if the hotel takes
    // longer, OnLoadingHotelComplete answers the entry.
    if (needEnableInternal) Run(EnterWhenLoaded());
    analytics.SendEvent("ScreenShown", {{"screen", "MainMenu"}});
    // The event tells only of changes, so the Play button is matched here to what is running
    // already.
    OnRunningActivityChanged();
    EventManager::Fire(MainMenuController_ActiveChanged{.IsActive = true});
}

void MainMenuController::OnDisable() {
    activities.StopShowingActivity();
    EventManager::Fire(MainMenuController_ActiveChanged{.IsActive = false});
}

void MainMenuController::OnDestroy() { activities.DestroyAllActivities(); }

void MainMenuController::OnLoadingHotelStart() {
    isLoadingHotel = true;
    UpdatePause();
}

void MainMenuController::OnLoadingHotelComplete() {
    isLoadingHotel = false;
    // A hotel that was changed while the lobby stayed enabled counts as a new entry, though
    // OnEnable doesn't run again.
    needEnableInternal = true;
    UpdatePause();
    CheckLobbyLoadCompletion();
}

void MainMenuController::OnUnloadingHotelBegin() {
    // Set from the start of the unloading, so that the pause holds without a gap until
    // OnLoadingHotelComplete.
    isLoadingHotel = true;
    activities.StopShowingActivity();
    UpdatePause();
}

void MainMenuController::OnScenesLoadingChanged() {
    UpdatePause();
    CheckLobbyLoadCompletion();
}

/// Play waits while something pops up, but for a lesson that points at it.
void MainMenuController::OnRunningActivityChanged() {
    playButtonWidget->IgnoreClick = activities.IsActivityRunning() && !activities.IsTeaching();
}

// Called from several places, in whatever order loading ends; the call that finds both kinds of
// loading done clears needEnableInternal, and later ones return at once until the next entry.
void MainMenuController::CheckLobbyLoadCompletion() {
    if (!needEnableInternal || isLoadingHotel || scenesLoading.IsLoading()) return;
    needEnableInternal = false;
    isRunningEnableActivities = false;
    activities.OnEnterToLobby(mainMenuType);
    // Ends the wait of an earlier entry, which could otherwise set isRunningEnableActivities on
    // behalf of this one.
    enabling.Stop();
    Run(enabling = RunEnableActivities());
    EventManager::Fire(Game_MainMenuControllerEnabled());
    UpdatePause();
}

/// Nobody tells when the loading screen has gone.
Task<> MainMenuController::EnterWhenLoaded() {
    co_await Until([this] { return !scenesLoading.IsLoading(); });
    CheckLobbyLoadCompletion();
}

Task<> MainMenuController::RunEnableActivities() {
    co_await Until([this] { return windows.IsFree(); });
    isRunningEnableActivities = true;
    // The pause has to be looked at again before the start below, as the flag just set removes the
    // last reason in WhyPaused.
    UpdatePause();
    co_await activities.StartEnableActivity();
}

// The first reason that holds is returned, and an empty text means that nothing pauses the
// activities. With two blockers, only the front one is named.
std::string MainMenuController::WhyPaused() const {
    if (pauseActivities) return "the lobby's activities are paused";
    if (!activitiesActive) return "the lobby is not shown";
    if (isLoadingHotel) return "a hotel is being loaded";
    if (scenesLoading.IsLoading()) return "a scene is being loaded";
    if (!activityBlockers.ids.empty()) return "blocked by " + activityBlockers.ids.front();
    if (!isRunningEnableActivities) return "a window was open when the player entered, and is still in the way";
    return "";
}

void MainMenuController::UpdatePause() { activities.SetPause(!WhyPaused().empty()); }

// What pauses the whole lobby comes first; the ActivitiesController is asked about the single
// activity only when nothing does.
std::string MainMenuController::WhyNotShown(const std::string& activityId) const {
    std::string reason = WhyPaused();
    return reason.empty() ? activities.WhyNotShown(activityId) : reason;
}

}
