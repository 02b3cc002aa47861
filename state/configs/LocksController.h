#pragma once
#include "engine/object/Inject.h"
#include "state/progress/LevelId.h"

namespace velmora {

class AvailabilityDataSet;
class FeatureAvailability;
class IConcentratedDevelopment;
class ProgressControllerFacade;
template <class T> class ApplicationConfig;

/// Says whether the player may use a feature yet: "DailyBonusWindow", "Wardrobe", "ObjectiveTypeLikes".
class LocksController {
public:
    bool IsLocked(std::string_view id) const;
    /// The first level of the game for a feature that no level opens.
    LevelId GetLockLevel(std::string_view id) const;

private:
    IConcentratedDevelopment& concentratedDevelopment = Inject();
    FeatureAvailability& featureAvailability = Inject();
    ApplicationConfig<AvailabilityDataSet>& availability = Inject();
    ProgressControllerFacade& progress = Inject();
};

}
