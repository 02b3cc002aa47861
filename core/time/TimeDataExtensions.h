#pragma once
#include "engine/time/DateTime.h"
#include "messages/TimeData.h"

namespace velmora {

using state::common::TimeData;

/// The moment that a saved state holds; an absent one is DateTime::Min.
inline DateTime ToDateTime(const Shared<TimeData>& saved) {
    return saved ? DateTime::FromUnixMilliseconds(saved->epochTimestamp) : DateTime::Min;
}
/// Whether so much time has passed since. What is still to come was noted by a wrong clock, and counts as never.
inline bool HasPassed(DateTime since, TimeSpan span, DateTime now) { return since > now || since + span <= now; }
inline void SetTime(Shared<TimeData>& saved, DateTime time) { saved.OrNew().epochTimestamp = time.UnixMilliseconds(); }
/// Whole milliseconds, however the span points.
inline void AddTime(Shared<TimeData>& saved, TimeSpan span) {
    SetTime(saved, ToDateTime(saved) + TimeSpan(span.Ticks() - span.Ticks() % TimeSpan::PerMillisecond));
}

}
