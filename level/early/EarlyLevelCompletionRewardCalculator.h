#pragma once
#include "level/early/EarlyLevelCompletionInfo.h"

namespace velmora {

struct RemainingWork;

/// What the remaining work is worth: first the orders that wait, then those that are still to come, then that guests come and go.
/// It depends on nothing else.
EarlyLevelCompletionInfo CalculateEarlyCompletionInfo(const RemainingWork& work);

}
