/*
 * Answers questions about begun and current hotels by joining two sources: the config, which says
 * what branch a hotel belongs to, and the save, reached through the progress strategy of that
 * branch. It keeps no results, so an answer follows the state at the time of the call. A branch,
 * region or hotel without a record leads to an empty handle, which the yes-or-no questions turn
 * into false.
 */
#include "state/progress/RegionAndHotelProgressInfo.h"
#include "engine/Log.h"
#include "messages/LocationState.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/LevelIdUtils.h"

namespace velmora {

// A record without a level id counts like level 0. At level 0 with the lobby unseen a hotel has
// been reached but not begun.
static bool IsInProgress(const Shared<LocationState>& location) {
    return location && ((location->levelId && location->levelId->level != 0) || location->hasVisitedHotelLobby);
}

bool RegionAndHotelProgressInfo::HotelInProgress(std::string_view branch, const LocationInfo& location) {
    return IsInProgress(TryGetLocationState(branch, location));
}

bool RegionAndHotelProgressInfo::RegionInProgress(std::string_view branch, const LocationInfo& location) {
    return IsInProgress(TryGetFirstRegionLocationState(branch, location));
}

Shared<LocationState> RegionAndHotelProgressInfo::TryGetLocationState(std::string_view branch, const LocationInfo& location) {
    ProgressStrategy* strategy = progress[branch];
    RegionState* region = strategy ? strategy->Progress().regionsMap.Find(location.Main.RegionIndex) : nullptr;
    if (!region) return {};
    // Goes by name, since the position in the saved list need not equal the location's index in
    // the config.
    return region->locations.Find([&](const LocationState& saved) { return saved.name == location.Name; });
}

Shared<LocationState> RegionAndHotelProgressInfo::TryGetFirstRegionLocationState(std::string_view branch, const LocationInfo& location) {
    ProgressStrategy* strategy = progress[branch];
    RegionState* region = strategy ? strategy->Progress().regionsMap.Find(location.Main.RegionIndex) : nullptr;
    // The first record in the save's order stands for the whole region, whatever hotel was passed
    // in.
    return region && !region->locations.empty() ? Shared<LocationState>(region->locations[0]) : nullptr;
}

bool RegionAndHotelProgressInfo::RegionHasUniqueBalance(std::string_view branch, const LocationInfo& location,
                                                        std::string_view targetBalance) {
    Shared<LocationState> first = TryGetFirstRegionLocationState(branch, location);
    // An empty id means that no balance was saved, which is no difference from the target.
    return first && !first->balanceId.empty() && first->balanceId != targetBalance;
}

std::string RegionAndHotelProgressInfo::TryGetLocationBranch(std::string_view hotel) {
    // The first provider that knows the hotel decides, so a name shared by two branches belongs to
    // the earlier one.
    for (const HotelLocationInfosProvider& provider : hotels.AllProviders())
        if (provider.GetLocationInfo(hotel)) return std::string(provider.Id());
    Log::Error("Branch for location '{0}' not found.", hotel);
    return "";
}

bool RegionAndHotelProgressInfo::IsActualHotel(std::string_view hotel) {
    std::string branch = TryGetLocationBranch(hotel);
    if (branch.empty()) return false;
    // A current hotel settles the question. The save is consulted just when the branch has none
    // yet.
    if (LocationInfoRef current = progress[branch]->CurrentLocation()) return current->Name == hotel;
    // The branch was found by this same lookup, so the info is there to be dereferenced.
    Shared<LocationState> saved = TryGetLocationState(branch, *hotels[branch]->GetLocationInfo(hotel));
    // Without a current hotel, a record counts if it is still at level 0 in region 0: 0-0-000
    // does, 0-0-001 and 1-0-000 don't.
    return saved && saved->levelId && saved->levelId->level == 0 && saved->levelId->region == 0;
}

bool RegionAndHotelProgressInfo::CurrentHotelIsActualCoreHotel() {
    ProgressStrategy& current = progress.CurrentProgress();
    // Replaying a finished hotel does not count, even in the core branch.
    return progress.TargetBranchIsCore() && current.CurrentLocation() && !current.IsCurrentChapterCycled();
}

bool RegionAndHotelProgressInfo::IsLastHotelInCore() {
    HotelLocationInfosProvider& core = *hotels[HotelsId::CoreHotelId];
    LocationInfoRef last = core.GetLocationInfo(core.GetMaxProgress(), true), current = progress[HotelsId::CoreHotelId]->CurrentLocation();
    // Compares names, and is false if either hotel is missing.
    return last && current && last->Name == current->Name;
}

}
