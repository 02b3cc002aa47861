/*
 * Answers questions about hotels by name, joining what is configured with what the player has
 * reached. A name found in a branch's hotel list gives the region and location numbers by which
 * progress and neighbours are looked up. Branches passed in by callers are checked with HotelsId
 * before they serve as an index. A failed lookup ends in an empty name, false or null.
 */
#include "state/progress/LocationDataProvider.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"

namespace velmora {

std::string LocationDataProvider::GetCurrentLocationName() {
    LocationInfoRef current = progress.CurrentProgress().CurrentLocation();
    return current ? current->Name : "";
}

bool LocationDataProvider::IsLocationAvailable(std::string_view location, std::string_view branch) {
    if (location.empty() || !HotelsId::IsHotelId(branch)) return false;
    const LocationMainInfo* main = hotels[branch]->GetLocationMainInfo(location);
    return main && progress[branch]->IsLocationReady(main->RegionIndex, main->LocationIndex);
}

std::string LocationDataProvider::TryGetLocationProgressBranch(std::string_view location) {
    // The current name is also empty when there is no current hotel, so an empty name could match
    // it below.
    if (location.empty()) return "";
    // Comes before the search, which would stop at the first branch that has the name even if
    // another is being played.
    if (location == GetCurrentLocationName()) return GetCurrentProgressBranch();
    for (const HotelBranch& branch : HotelBranches())
        if (hotels[branch.id]->GetLocationInfo(location)) return std::string(branch.id);
    return "";
}

LocationInfoRef LocationDataProvider::TryGetLocationInfo(std::string_view location, std::string_view branch) {
    return HotelsId::IsHotelId(branch) ? hotels[branch]->GetLocationInfo(location) : nullptr;
}

// Goes from name to numbers, lets way pick the neighbour's numbers, and turns those back into a
// name.
std::string LocationDataProvider::GetNeighbour(std::string_view location, std::string_view branch, Way way) {
    if (!HotelsId::IsHotelId(branch)) return "";
    const HotelLocationInfosProvider& known = *hotels[branch];
    const LocationMainInfo* main = known.GetLocationMainInfo(location);
    const Opt<LevelId> neighbour = main ? (known.*way)({main->RegionIndex, main->LocationIndex, 0}) : Opt<LevelId>();
    const LocationInfoRef hotel = neighbour ? known.GetLocationInfo(*neighbour, true) : nullptr;
    return hotel ? hotel->Name : "";
}

std::string LocationDataProvider::GetPreviousLocationName(std::string_view location, std::string_view branch) {
    return GetNeighbour(location, branch, &HotelLocationInfosProvider::TryGetPrevLocationNum);
}

std::string LocationDataProvider::GetNextLocationName(std::string_view location, std::string_view branch) {
    return GetNeighbour(location, branch, &HotelLocationInfosProvider::TryGetNextLocationNum);
}
}
