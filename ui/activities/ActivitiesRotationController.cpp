/*
 * Turns queue events into two saved lists: ids that were tried but did not get in, and ids whose
 * display has ended. CanShowActivity reads the second, so an activity that has shown is refused
 * while rotation applies to it. When the queue reports that all is completed, the first list
 * decides whether rotation alone still holds something back. If so, the lists are reset and show
 * states are asked for anew.
 */
#include "ui/activities/ActivitiesRotationController.h"
#include "engine/Log.h"
#include "ui/activities/ActivitiesCooldownController.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/ActivitiesLimiterRemoteDataProvider.h"
#include "ui/activities/ActivitiesPersistentData.h"
#include "ui/activities/ActivityBlockManager.h"
#include "ui/activities/CurrentActivitiesInfoProvider.h"

namespace velmora {

ActivitiesRotationController::ActivitiesRotationController() {
    Listen<&ActivitiesRotationController::OnAttemptAddActivityForShow>(events.OnAttemptAddActivityForShow);
    Listen<&ActivitiesRotationController::OnAddedActivityForShow>(events.OnAddedActivityForShow);
    Listen<&ActivitiesRotationController::OnEndDisplayActivity>(events.OnEndDisplayActivity);
    Listen<&ActivitiesRotationController::OnAllActivitiesCompleted>(events.OnAllActivitiesCompleted);
}

// Refusals from an earlier visit would otherwise count when this one decides whether to reset.
void ActivitiesRotationController::InitRotationManager() { saved.ClearLimitedActivities(); }

bool ActivitiesRotationController::NeedLimitedByRotation() const {
    return limits.IsEnabled() && (block.Type() == BlockManagerType::EnterToGame || block.Type() == BlockManagerType::ReturnToLobby);
}

bool ActivitiesRotationController::IsRotated(std::string_view activityId) const {
    // Unlimited activities stay out of both lists, since each handler asks here first.
    return NeedLimitedByRotation() && !currentActivities.IsUnlimited(activityId);
}

bool ActivitiesRotationController::CanShowActivity(std::string_view activityId) const {
    return !IsRotated(activityId) || !saved.IsExistShowingActivityId(activityId);
}

/// Counts as refused until it stands in the queue.
void ActivitiesRotationController::OnAttemptAddActivityForShow(const std::string& activityId) {
    if (IsRotated(activityId)) saved.AddLimitedActivity(activityId);
}

void ActivitiesRotationController::OnAddedActivityForShow(const std::string& activityId) {
    if (IsRotated(activityId)) saved.RemoveLimitedActivity(activityId);
}

void ActivitiesRotationController::OnEndDisplayActivity(const std::string& activityId) {
    if (IsRotated(activityId)) saved.AddActivityIdToShowing(activityId);
}

void ActivitiesRotationController::OnAllActivitiesCompleted() {
    // An id that cooldown or the block refuses as well could not show after a reset either, so it
    // must not trigger one.
    auto isHeldBackByRotationAlone = [this](const std::string& activityId) {
        return IsRotated(activityId) && cooldowns.IsCanShowByCooldown(activityId) && block.CanShowActivity(activityId);
    };
    if (std::ranges::any_of(saved.LimitedActivityIds(), isHeldBackByRotationAlone)) ResetOldRotationActivities();
}

void ActivitiesRotationController::ResetOldRotationActivities() {
    Log::Info("<color=#f1c996>[Activity] Reset old rotation activities</color>");
    saved.ResetRotationActivities();
    // Comes after the reset, because whoever answers by asking CanShowActivity must find the new
    // lists.
    events.OnForceUpdateShowStateActivities();
}

}
