#include "core/Installer.h"
#include "engine/object/Container.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/activities/ActivitiesCooldownController.h"
#include "ui/activities/ActivitiesDisplayCounter.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/ActivitiesLimiter.h"
#include "ui/activities/ActivitiesLimiterRemoteDataProvider.h"
#include "ui/activities/ActivitiesPersistentData.h"
#include "ui/activities/ActivitiesRotationController.h"
#include "ui/activities/CurrentActivitiesInfoProvider.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/activities/RequirableActivity.h"

namespace velmora {

static const Installer activitiesInstaller("ActivitiesInstaller", [](Container& c) {
    c.Single<ActivitiesController>();
    c.Single<RequiredActivityModel>();
    c.Single<ActivitiesLimiter>();
    c.Single<ActivitiesEventMediator>();
    c.Single<ActivitiesLimiterRemoteDataProvider>();
    c.Single<ActivitiesPersistentDataProvider>();
    c.Single<ActivitiesDisplayCounter>();
    c.Single<CurrentActivitiesInfoProvider>();
    c.Single<ActivitiesCooldownController>();
    c.Single<LobbyVisit>();
    c.Single<ActivityBlockManager>();
    c.Single<ActivitiesRotationController>();
});
}
