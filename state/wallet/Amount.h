#pragma once
#include <algorithm>
#include <cstdint>

namespace velmora {

/// Amounts are saved as 32 bits: a sum that is too large stops at their end.
constexpr int ToAmount(std::int64_t sum) { return int(std::clamp<std::int64_t>(sum, INT32_MIN, INT32_MAX)); }
constexpr int AddAmounts(int one, int other) { return ToAmount(std::int64_t(one) + other); }

}
