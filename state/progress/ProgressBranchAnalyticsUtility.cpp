/*
 * Turns branch ids into numbers and works them into level and upgrade ids, so that the same place
 * in two branches is told apart.
 */
#include "state/progress/ProgressBranchAnalyticsUtility.h"
#include "engine/Log.h"
#include "state/progress/HotelBranch.h"

namespace velmora {

int GetProgressBranchIndex(std::string_view branch) {
    if (const HotelBranch* found = FindHotelBranch(branch)) return found->number;
    Log::Error("Assign integer id here for progressId:'{0}'", branch);
    return -1;
}

std::string ComposeLevelParameter(LevelId level, std::string_view branch) {
    level.region = ComposeRegionParameter(level.region, branch);
    return level.ToString();
}

// Region 2 in branch 3 gives 2 + 3 * 10000 = 30002. Branches stay distinct while regions are below
// 10000.
int ComposeRegionParameter(int region, std::string_view branch) { return region + GetProgressBranchIndex(branch) * 10000; }

std::string ComposeUpgradeId(LevelId level, std::string_view branch, std::string_view upgrade) {
    return Format("{0}-{1}|{2}", ComposeRegionParameter(level.region, branch), level.location, upgrade);
}

}
