#pragma once
#include "engine/task/Task.h"
#include <functional>

namespace velmora {

/// How much memory the system grants this game, which may be less than the device has.
class RAMUtils {
public:
    /// In megabytes. When it can't be learnt within a tenth of a second, all that the device has counts.
    static Task<int> GetTotalMemoryCustomAsync(std::function<int()> query = QueryTotalMemoryCustom);
    /// 0: without a limit.
    static int QueryTotalMemoryCustom();
};

}
