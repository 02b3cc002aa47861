#pragma once
#include "engine/object/Inject.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

class HotelLocationInfosFacade;

/// Which hotels the player has begun, and which one is being played. A hotel counts as begun
/// with its first level won or its lobby seen.
class RegionAndHotelProgressInfo {
public:
    bool HotelInProgress(std::string_view branch, const LocationInfo& location);
    bool RegionInProgress(std::string_view branch, const LocationInfo& location);   // as its first hotel

    /// What is saved of a hotel, wherever the save has it in the region; nothing before it is reached.
    Shared<LocationState> TryGetLocationState(std::string_view branch, const LocationInfo& location);
    Shared<LocationState> TryGetFirstRegionLocationState(std::string_view branch, const LocationInfo& location);
    bool RegionHasUniqueBalance(std::string_view branch, const LocationInfo& location, std::string_view targetBalance);

    /// Empty and an error in the log for a hotel that does not exist.
    std::string TryGetLocationBranch(std::string_view hotel);
    /// Whether its branch stands there.
    bool IsActualHotel(std::string_view hotel);
    /// Whether the player goes on with the story of the core hotels.
    bool CurrentHotelIsActualCoreHotel();
    bool IsLastHotelInCore();

private:
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
};

}
