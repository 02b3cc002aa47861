#pragma once
#include "state/progress/LevelId.h"

namespace velmora {

/// -1 and an error in the log for one that does not exist.
int GetProgressBranchIndex(std::string_view branch);

/// A level that tells its branch too: "30002-3-005" is 2-3-005 in the renovation branch.
std::string ComposeLevelParameter(LevelId level, std::string_view branch);
int ComposeRegionParameter(int region, std::string_view branch);
/// "30002-3|reception"
std::string ComposeUpgradeId(LevelId level, std::string_view branch, std::string_view upgrade);

}
