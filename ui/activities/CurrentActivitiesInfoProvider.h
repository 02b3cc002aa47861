#pragma once
#include "engine/Log.h"
#include "ui/activities/ActivitiesDataSet.h"

namespace velmora {

/// How the activities of the lobby in which the player is are configured.
class CurrentActivitiesInfoProvider {
public:
    void SetActivitiesConfig(const PlaceActivitiesConfig& place) { placeActivitiesConfig = &place; }
    /// None when the place does not name it.
    const ActivityConfig* GetActivityConfig(std::string_view activityId) const {
        if (placeActivitiesConfig) return placeActivitiesConfig->Find(activityId);
        return Log::Error("Try get Activity Config failed. placeActivitiesConfig is null"), nullptr;
    }
    /// The feature to which the activity belongs.
    std::string GetFeatureName(const std::string& activityId) const {
        const ActivityConfig* activity = GetActivityConfig(activityId);
        if (activity) return activity->FeatureName();
        return Log::Error("Activity {0} not found.", activityId), activityId;
    }
    /// Neither the number of features shown nor the rotation holds it back.
    bool IsUnlimited(std::string_view activityId) const {
        const ActivityConfig* activity = GetActivityConfig(activityId);
        return activity && activity->UnlimitedByCount;
    }

private:
    const PlaceActivitiesConfig* placeActivitiesConfig = nullptr;
};

}
