#pragma once
#include "engine/object/Inject.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

class HotelLocationInfosFacade;
class HotelMapsContentController;
class LocationDataProvider;
class ProgressControllerFacade;

/// The only one that is always on the device.
inline constexpr std::string_view DefaultLocalLocationName = "OldNewYork";

/// Which hotels of a branch the map shows, and where it begins.
class HotelsMapDataProvider {
public:
    bool IsProgressBranchAvailableToShown(std::string_view branch);
    /// In the order in which they stand beside the road.
    std::vector<LocationInfoRef> GetAvailableToShownLocationInfos(std::string_view branch);

    /// The newest that the player may enter: there the map begins.
    std::string GetActualLocationName(std::string_view branch);
    /// After the one where he is, or after the newest. Empty: that is the last.
    std::string GetNextLocationName(bool fromCurrentLocation, std::string_view branch);

private:
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    Lazy<LocationDataProvider> locations = Inject();
    HotelMapsContentController& content = Inject();
};

}
