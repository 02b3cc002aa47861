/*
 * Numbers the progress branches by their place in a list and shifts a level's region by that
 * number.
 */
#include "core/analytics/ProgressBranchAnalyticsUtility.h"
#include "engine/Log.h"
#include <algorithm>

namespace velmora {

// The place is the id, so a new name belongs at the end.
static constexpr std::string_view branches[] = {"Core", "Bonus", "Alternative", "Renovation"};

int GetProgressBranchIndex(std::string_view branch) {
    auto found = std::ranges::find(branches, branch);
    if (found != std::end(branches)) return int(found - branches);
    Log::Error("Assign integer id here for progressId:'{0}'", branch);
    return -1;
}

std::string ComposeLevelParameter(LevelId level, std::string_view branch) {
    // Region 3 in "Alternative", index 2, becomes 20003.
    level.region += GetProgressBranchIndex(branch) * 10000;
    return level.ToString();
}

}
