/*
 * Holds an activity back after it has shown, until its configured cooldown has passed. The end of
 * a display stores the current UTC time under the activity's id, and the check later measures from
 * that time. The times sit in the saved data, and a move to a new hotel clears them all.
 */
#include "ui/activities/ActivitiesCooldownController.h"
#include "core/events/ProgressEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/ActivitiesLimiterRemoteDataProvider.h"
#include "ui/activities/ActivitiesPersistentData.h"
#include "ui/activities/CurrentActivitiesInfoProvider.h"

namespace velmora {

ActivitiesCooldownController::ActivitiesCooldownController() {
    Listen<&ActivitiesCooldownController::OnEndDisplayActivity>(events.OnEndDisplayActivity);
    Listen<StartMoveToNewHotel, &ActivitiesCooldownController::OnStartMoveToNewHotel>();
}

bool ActivitiesCooldownController::IsCanShowByCooldown(std::string_view activityId) const {
    const ActivityConfig* activity = currentActivities.GetActivityConfig(activityId);
    if (!limits.IsEnabled() || !activity || !activity->HasCooldown()) return true;
    std::optional<DateTime> lastShown = saved.GetLastShowDate(activityId);
    // An activity with no stored time has nothing to wait for, so it may show.
    return !lastShown || HasPassed(*lastShown, activity->Cooldown, time.DateTimeNowUtc());
}

void ActivitiesCooldownController::OnEndDisplayActivity(const std::string& activityId) {
    const ActivityConfig* activity = currentActivities.GetActivityConfig(activityId);
    // No time is stored while the limits are off, so a display from then starts no cooldown if
    // they are turned on later.
    if (limits.IsEnabled() && activity && activity->HasCooldown()) saved.SetLastShowDate(activityId, time.DateTimeNowUtc());
}

void ActivitiesCooldownController::OnStartMoveToNewHotel() { saved.ClearAllLastShowDates(); }

}
