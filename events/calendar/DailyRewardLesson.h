#pragma once
#include "engine/task/Task.h"

namespace velmora {

/// Both need the calendar's window, and explain it.
Task<> TeachDailyReward();
Task<> TeachDailyRewardInShort();

}
