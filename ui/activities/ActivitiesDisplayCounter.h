/*
 * Declares a counter that follows the lobby and display events and answers how many features have
 * shown, with or without a candidate's own.
 */
#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <string>
#include <vector>

namespace velmora {

class ActivitiesLimiterRemoteDataProvider;
class CurrentActivitiesInfoProvider;
struct ActivitiesEventMediator;

/// Counts the features that have shown something since the player entered the lobby.
class ActivitiesDisplayCounter : public Object {
public:
    ActivitiesDisplayCounter();
    /// With this activity's own.
    int GetDisplayedFeatureNumberWithActivity(const std::string& activityId) const;
    int AlreadyDisplayFeaturesCount() const { return int(alreadyDisplayFeatures.size()); }

private:
    void OnEnterToLobby();
    void OnStartDisplayActivity(const std::string& activityId);

    ActivitiesEventMediator& events = Inject();
    ActivitiesLimiterRemoteDataProvider& limits = Inject();
    CurrentActivitiesInfoProvider& currentActivities = Inject();
    // Holds each feature name once. Activities that share a group tag share one entry; one without
    // a tag stands under its own id.
    std::vector<std::string> alreadyDisplayFeatures;
};

}
