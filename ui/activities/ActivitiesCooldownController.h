#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

class ActivitiesLimiterRemoteDataProvider;
class ActivitiesPersistentDataProvider;
class CurrentActivitiesInfoProvider;
class TimeController;
struct ActivitiesEventMediator;

/// An activity may rest for a time after it has shown. A new hotel wakes them all.
class ActivitiesCooldownController : public Object {
public:
    ActivitiesCooldownController();
    bool IsCanShowByCooldown(std::string_view activityId) const;

private:
    void OnEndDisplayActivity(const std::string& activityId);
    void OnStartMoveToNewHotel();

    ActivitiesEventMediator& events = Inject();
    ActivitiesLimiterRemoteDataProvider& limits = Inject();
    CurrentActivitiesInfoProvider& currentActivities = Inject();
    ActivitiesPersistentDataProvider& saved = Inject();
    TimeController& time = Inject();
};

}
