#pragma once
#include "engine/time/DateTime.h"
#include "messages/TimeData.h"

namespace velmora {

using state::common::TimeData;

/// The moment that a saved state holds; an absent one is DateTime::Min.
inline DateTime ToDateTime(const Shared<TimeData>& saved) {
    return saved ? DateTime::FromUnixMilliseconds(saved->epochTimestamp) : DateTime::Min;
}
inline void SetTime(Shared<TimeData>& saved, DateTime time) { saved.OrNew().epochTimestamp = time.UnixMilliseconds(); }
/// Whole milliseconds, however the span points.
inline void AddTime(Shared<TimeData>& saved, TimeSpan span) {
    SetTime(saved, ToDateTime(saved) + TimeSpan(span.Ticks() - span.Ticks() % TimeSpan::PerMillisecond));
}

}
