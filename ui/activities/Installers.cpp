/*
 * Registers the controller and the visit, then runs the binders that the static LobbySteps objects
 * have collected.
 */
#include "core/Installer.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"

namespace velmora {

static const Installer activitiesInstaller("ActivitiesInstaller", [](Container& c) {
    c.Single<ActivitiesController>();
    c.Single<LobbyVisit>();
    LobbySteps<>::BindAll(c);
});
}
