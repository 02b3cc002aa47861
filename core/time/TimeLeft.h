#pragma once
#include "core/time/TimeController.h"
#include <algorithm>

namespace velmora {

// Never below nothing, and never more than the whole time, whatever the clock did. That is an answer only: whoever saved a date while the
// clock was ahead pulls it back, or it would be the whole time until then (`Island::KeepPace`).

inline TimeSpan LeftUntil(DateTime end, TimeSpan whole, const TimeController& time) {
    return std::clamp(end - time.DateTimeNowUtc(), TimeSpan(), std::max(whole, TimeSpan()));
}
inline TimeSpan LeftOf(DateTime since, TimeSpan whole, const TimeController& time) { return LeftUntil(since + whole, whole, time); }

inline TimeSpan LeftOfToday(const TimeController& time) { return TimeSpan::FromDays(1) - time.DateTimeNowUtc().TimeOfDay(); }

}
