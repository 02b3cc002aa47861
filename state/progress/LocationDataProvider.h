#pragma once
#include "engine/object/Inject.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

class HotelLocationInfosFacade;
class HotelLocationInfosProvider;

/// Hotels by name: their order, and the branch to which they belong. A name that names nothing is empty.
class LocationDataProvider {
public:
    std::string GetCurrentProgressBranch() { return std::string(progress.CurrentProgress().Id()); }
    std::string GetCurrentLocationName();
    bool IsLocationAvailable(std::string_view location, std::string_view branch);
    /// One that opens at a later date is nobody's neighbour.
    std::string GetPreviousLocationName(std::string_view location, std::string_view branch);
    std::string GetNextLocationName(std::string_view location, std::string_view branch);

    /// The branch being played when the player is in that hotel, else the first one that has it.
    std::string TryGetLocationProgressBranch(std::string_view location);
    LocationInfoRef TryGetLocationInfo(std::string_view location, std::string_view branch);

private:
    using Way = Opt<LevelId> (HotelLocationInfosProvider::*)(LevelId) const;
    std::string GetNeighbour(std::string_view location, std::string_view branch, Way way);

    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
};

}
