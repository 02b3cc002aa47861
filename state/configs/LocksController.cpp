/*
 * Decides whether a feature is closed to the player, from two switches and the level that the
 * availability data set names for it.
 */
#include "state/configs/LocksController.h"
#include "core/Installer.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/device/FeatureAvailability.h"
#include "engine/object/Container.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

static const Installer locks("LocksController", [](Container& c) { c.Single<LocksController>(); });

bool LocksController::IsLocked(std::string_view id) const {
    // Either switch locks the feature, whatever level was reached.
    if (!concentratedDevelopment.IsFeatureAllowed(id) || !featureAvailability.IsFeatureAvailable(id)) return true;
    std::optional<LevelId> level = availability.DataSet().TryGetFeatureAvailabilityData(id);
    // A feature without a level is open. Only progress in the core hotels counts.
    return level && !progress.IsLevelReached(*level, "Core");
}

// This does not ask the switches, so a feature that is off still has a level.
LevelId LocksController::GetLockLevel(std::string_view id) const {
    return availability.DataSet().TryGetFeatureAvailabilityData(id).value_or(LevelId::Start);
}

}
