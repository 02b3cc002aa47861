/*
 * Keeps the names of the features that have shown a count-limited activity since the player
 * entered the lobby. Entering empties the list, and the start of a display adds the activity's
 * feature unless it is there already. Neither event changes the list while the limits are off.
 */
#include "ui/activities/ActivitiesDisplayCounter.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/ActivitiesLimiterRemoteDataProvider.h"
#include "ui/activities/CurrentActivitiesInfoProvider.h"

namespace velmora {

ActivitiesDisplayCounter::ActivitiesDisplayCounter() {
    Listen<&ActivitiesDisplayCounter::OnEnterToLobby>(events.OnEnterToLobby);
    Listen<&ActivitiesDisplayCounter::OnStartDisplayActivity>(events.OnStartDisplayActivity);
}

void ActivitiesDisplayCounter::OnEnterToLobby() {
    if (!limits.IsEnabled()) return;
    alreadyDisplayFeatures.clear();
    Log::Info("[Activity] Count display features changed: {0}", 0);
}

void ActivitiesDisplayCounter::OnStartDisplayActivity(const std::string& activityId) {
    const ActivityConfig* activity = currentActivities.GetActivityConfig(activityId);
    // An activity that is unlimited by count, or has no config, uses up no place in the count.
    if (!limits.IsEnabled() || !activity || activity->UnlimitedByCount) return;
    if (!Contains(alreadyDisplayFeatures, activity->FeatureName())) alreadyDisplayFeatures.push_back(activity->FeatureName());
    Log::Info("[Activity] Count display features changed: {0}", alreadyDisplayFeatures.size());
}

int ActivitiesDisplayCounter::GetDisplayedFeatureNumberWithActivity(const std::string& activityId) const {
    bool isCounted = Contains(alreadyDisplayFeatures, currentActivities.GetFeatureName(activityId));
    // The negated bool adds one for a feature not yet counted: with two in the list, an activity
    // of a third gives 3, and one of a listed feature gives 2.
    return int(alreadyDisplayFeatures.size()) + !isCounted;
}

}
