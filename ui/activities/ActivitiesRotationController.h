#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

class ActivitiesCooldownController;
class ActivitiesLimiterRemoteDataProvider;
class ActivitiesPersistentDataProvider;
class ActivityBlockManager;
class CurrentActivitiesInfoProvider;
struct ActivitiesEventMediator;

/// Gives every activity its turn: what has shown waits until all others had theirs, over several visits of the lobby.
class ActivitiesRotationController : public Object {
public:
    ActivitiesRotationController();
    /// The player has entered a lobby.
    void InitRotationManager();
    bool CanShowActivity(std::string_view activityId) const;
    /// Whether this visit of the lobby gives turns at all.
    bool NeedLimitedByRotation() const;
    void ResetOldRotationActivities();

private:
    bool IsRotated(std::string_view activityId) const;
    void OnAttemptAddActivityForShow(const std::string& activityId);
    void OnAddedActivityForShow(const std::string& activityId);
    void OnEndDisplayActivity(const std::string& activityId);
    void OnAllActivitiesCompleted();

    ActivitiesEventMediator& events = Inject();
    ActivitiesLimiterRemoteDataProvider& limits = Inject();
    CurrentActivitiesInfoProvider& currentActivities = Inject();
    ActivitiesPersistentDataProvider& saved = Inject();
    ActivitiesCooldownController& cooldowns = Inject();
    ActivityBlockManager& block = Inject();
};

}
