/*
 * Builds the list of core hotels that lead to a level by walking back from the level's hotel
 * through the previous names, then turning the list round. Each entry gets its numbers and state
 * from the core progress.
 */
#include "state/progress/HotelUnlockProgressCalculator.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/LocationDataProvider.h"
#include <algorithm>

namespace velmora {

using HotelsId::CoreHotelId;

std::vector<HotelUnlockProgress> HotelUnlockProgressCalculator::GetUnlockProgress(LevelId unlockLevel) {
    std::vector<HotelUnlockProgress> way;
    // A level without an open hotel leaves the name empty, and the result is an empty list.
    LocationInfoRef last = hotels[CoreHotelId]->GetLocationInfo(unlockLevel, true);
    for (std::string name = last ? last->Name : ""; !name.empty(); name = locations.GetPreviousLocationName(name, CoreHotelId))
        way.push_back(GetProgress(name, unlockLevel));
    std::ranges::reverse(way);
    return way;
}

HotelUnlockProgress HotelUnlockProgressCalculator::GetProgress(const std::string& hotel, LevelId unlockLevel) {
    const LocationMainInfo& main = hotels[CoreHotelId]->GetLocationInfo(hotel)->Main;
    ProgressStrategy& core = *progress[CoreHotelId];
    // The goal's own hotel asks for the goal's level, the ones before it for their whole story.
    bool isLast = main.RegionIndex == unlockLevel.region && main.LocationIndex == unlockLevel.location;
    bool isReached = core.IsLevelReached(unlockLevel);
    using enum HotelUnlockProgressState;
    HotelUnlockProgressState state = Locked;
    if (isReached || locations.IsLocationAvailable(hotel, CoreHotelId))
        state = hotel == core.LastLocationName() && !isReached ? InProgress : Completed;
    return {hotel, std::max(core.GetLocationLevel(main.RegionIndex, main.LocationIndex), 0),
            isLast ? unlockLevel.level : main.ProgressLevelsCount, state};
}

}
