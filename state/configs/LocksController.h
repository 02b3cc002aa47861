#pragma once
#include "engine/object/Inject.h"
#include <string_view>

namespace velmora {

class AvailabilityDataSet;
class FeatureAvailability;
class ConcentratedDevelopment;
class ProgressControllerFacade;
class LevelId;
template <class T> class ApplicationConfig;

/// Says whether the player may use a feature yet: "DailyBonusWindow", "Wardrobe", "ObjectiveTypeLikes".
class LocksController {
public:
    bool IsLocked(std::string_view id) const;
    /// The first level of the game for a feature that no level opens.
    LevelId GetLockLevel(std::string_view id) const;

private:
    ConcentratedDevelopment& concentratedDevelopment = Inject();
    FeatureAvailability& featureAvailability = Inject();
    ApplicationConfig<AvailabilityDataSet>& availability = Inject();
    ProgressControllerFacade& progress = Inject();
};

}
