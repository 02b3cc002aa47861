#pragma once
#include "core/time/TimeController.h"
#include <algorithm>

namespace velmora {

// Never below nothing, and never more than the whole time: a clock that was ahead or set back keeps nobody waiting for years.

inline TimeSpan LeftUntil(DateTime end, TimeSpan whole, const TimeController& time) {
    return std::clamp(end - time.DateTimeNowUtc(), TimeSpan(), std::max(whole, TimeSpan()));
}
inline TimeSpan LeftOf(DateTime since, TimeSpan whole, const TimeController& time) { return LeftUntil(since + whole, whole, time); }

inline TimeSpan LeftOfToday(const TimeController& time) { return TimeSpan::FromDays(1) - time.DateTimeNowUtc().TimeOfDay(); }

}
