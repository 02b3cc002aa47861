/*
 * Answers which hotels of a branch the map shows, in what order, and which hotel it starts from or
 * leads to next. A branch counts as available when its own conditions hold and its list of hotels
 * is not empty, so both answers rest on the same filter. Special branches face extra tests and run
 * in reverse order.
 */
#include "hotels/map/HotelsMapDataProvider.h"
#include "engine/Log.h"
#include "hotels/map/HotelMapsContentController.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/LocationDataProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

// Pairs compare the region first and the location second, so region 1, location 9 comes before
// region 2, location 0.
static std::pair<int, int> PlaceOf(const LocationInfoRef& hotel) { return {hotel->Main.RegionIndex, hotel->Main.LocationIndex}; }

bool HotelsMapDataProvider::IsProgressBranchAvailableToShown(std::string_view branch) {
    // Branches that belong to an event are refused here, whatever hotels they have.
    if (const HotelBranch* found = FindHotelBranch(branch); found && found->isOfEvent) return false;
    ExternalBranchHotelFacadeBase* special = ExternalBranchHotelFacadeBase::Find(branch);
    if (special && !(special->IsEventActive() && content.AreRemoteBundlesDownloaded() && special->IsAnyConditionsMet())) return false;
    return !GetAvailableToShownLocationInfos(branch).empty();
}

std::vector<LocationInfoRef> HotelsMapDataProvider::GetAvailableToShownLocationInfos(std::string_view branch) {
    HotelLocationInfosProvider* known = (*hotels)[branch];
    if (!known) {
        Log::Error("Unknown filter type {0}", branch);
        return {};
    }
    ExternalBranchHotelFacadeBase* special = ExternalBranchHotelFacadeBase::Find(branch);
    std::vector<LocationInfoRef> shown;
    // A hotel needs ready content and an entry among the main infos; in a special branch it must
    // be unlocked as well.
    for (const auto& [name, hotel] : known->GetAllInfos())
        if (content.IsContentReady(name) && known->GetLocationsMainInfos().Find(name) && (!special || special->IsHotelUnlock(name)))
            shown.push_back(hotel);
    std::ranges::sort(shown, {}, PlaceOf);
    if (special) std::ranges::reverse(shown);   // the newest first
    return shown;
}

std::string HotelsMapDataProvider::GetActualLocationName(std::string_view branch) {
    // Until the remote bundles are there the local hotel is named, whichever branch was asked for.
    if (!content.AreRemoteBundlesDownloaded()) return std::string(DefaultLocalLocationName);
    ProgressStrategy* strategy = (*progress)[branch];
    LocationInfoRef hotel = strategy ? strategy->LastReadyLocationInfo() : nullptr;
    return hotel ? hotel->Name : "";
}

// Empty also when the branch has no strategy or there is no hotel to start from, so an empty name
// alone does not prove that the last hotel was reached.
std::string HotelsMapDataProvider::GetNextLocationName(bool fromCurrentLocation, std::string_view branch) {
    ProgressStrategy* strategy = (*progress)[branch];
    if (!strategy) return "";
    const LocationInfoRef from = fromCurrentLocation ? strategy->CurrentLocation() : strategy->LastReadyLocationInfo();
    return from ? locations->GetNextLocationName(from->Name, branch) : "";
}

}
