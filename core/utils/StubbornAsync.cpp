#include "core/utils/StubbornAsync.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static constexpr double longestPause = 300;

double StubbornAsync::CalculateDelayPow3(int iterationCount) { return std::min(std::pow(3.0, iterationCount), longestPause); }

}
