#include "state/progress/ProgressBranchAnalyticsUtility.h"
#include "engine/Log.h"
#include <algorithm>

namespace velmora {

static constexpr std::string_view branches[] = {"Core", "Bonus", "Alternative", "Renovation"};

int GetProgressBranchIndex(std::string_view branch) {
    auto found = std::ranges::find(branches, branch);
    if (found != std::end(branches)) return int(found - branches);
    Log::Error("Assign integer id here for progressId:'{0}'", branch);
    return -1;
}

std::string ComposeLevelParameter(LevelId level, std::string_view branch) {
    level.region = ComposeRegionParameter(level.region, branch);
    return level.ToString();
}

int ComposeRegionParameter(int region, std::string_view branch) { return region + GetProgressBranchIndex(branch) * 10000; }

std::string ComposeUpgradeId(LevelId level, std::string_view branch, std::string_view upgrade) {
    return Format("{0}-{1}|{2}", ComposeRegionParameter(level.region, branch), level.location, upgrade);
}

}
