/*
 * Gives the growing pauses between tries, capped at longestPause, and logs failures only where
 * CheaterInfoProvider allows it.
 */
#include "core/utils/StubbornAsync.h"
#include "core/debug/CheaterInfoProvider.h"
#include "engine/Log.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static constexpr double longestPause = 300;

// 1, 3, 9, 27, 81, 243, then 300 from count 6 on.
double StubbornAsync::CalculateDelayPow3(int iterationCount) { return std::min(std::pow(3.0, iterationCount), longestPause); }
// 10, 40, 160, then 300 from count 3 on.
double StubbornAsync::CalculateDelay10xPow4(int iterationCount) { return std::min(10 * std::pow(4.0, iterationCount), longestPause); }

void StubbornAsync::LogFailure(std::string_view logPrefix, const std::exception& error) {
    if (CheaterInfoProvider::IsPossibleInBuild()) Log::Warning("{0}[StubbornLoader] Exception:'{1}'", logPrefix, error.what());
}
}
