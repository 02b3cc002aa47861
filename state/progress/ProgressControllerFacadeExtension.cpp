/*
 * Looks up saved hotel and upgrade records by branch, region and location. Each step depends on
 * the one before, and the first that finds nothing ends the search with null and a message naming
 * it. The branch is found through the facade, so a lookup may also initialize it.
 */
#include "state/progress/ProgressControllerFacadeExtension.h"
#include "engine/Log.h"
#include "messages/LocationState.h"
#include "messages/UpgradeState.h"

namespace velmora {

Shared<LocationState> ProgressControllerFacadeExtension::TryGetLocationState(ProgressControllerFacade& progress, int region, int location,
                                                                             std::string_view branch) {
    // Gives back a bare nullptr, which turns into the empty Shared of the result, so a failure is
    // logged and returned in one statement.
    auto fail = [&](std::string_view what) {
        Log::Error("TryGetLocationState failed get {0}: region={1}; location={2}; branch={3};", what, region, location, branch);
        return nullptr;
    };
    ProgressStrategy* strategy = progress[branch];
    if (!strategy) return fail("CurrentProgress");
    RegionState* saved = strategy->Progress().regionsMap.Find(region);
    if (!saved) return fail("RegionState");
    // With 3 saved hotels the indexes 0 to 2 are valid. Here -1 is refused and doesn't mean the
    // last hotel, as it does in ProgressStrategy::FindLocation.
    if (location < 0 || location >= int(saved->locations.size())) return fail("LocationState");
    return saved->locations[location];
}

Shared<UpgradeState> ProgressControllerFacadeExtension::GetUpgradeState(ProgressControllerFacade& progress, std::string_view branch,
                                                                        int region, int location, const std::string& upgrade,
                                                                        std::string_view errorPrefix) {
    auto fail = [&](std::string_view why) {
        // An empty prefix silences only the messages of this function: the facade still logs a
        // branch that doesn't exist.
        if (!errorPrefix.empty())
            Log::Error("{0}UpgradesController. {1} UpgradeId:'{2}'. B:'{3}'. R:'{4}'. L:'{5}'.", errorPrefix, why, upgrade, branch, region,
                       location);
        return nullptr;
    };
    ProgressStrategy* strategy = progress[branch];
    if (!strategy) return fail(Format("There is no such branch:'{0}'.", branch));
    // Null when the region or the hotel isn't in the save. An upgrade missing from a saved hotel
    // is told apart from this below.
    ProgressStrategy::Upgrades* upgrades = strategy->GetUpgrades(region, location);
    if (!upgrades) return fail("There is no such upgradeState yet.");
    UpgradeState* found = upgrades->Find(upgrade);
    return found ? Shared<UpgradeState>(*found) : fail("There is no such upgrade.");
}

}
