/*
 * Works on a timer that is stored as a start and a length in milliseconds; its end, its progress
 * and its finished rounds are derived from these and from the time the caller passes in. Nothing
 * runs by itself: a timer past its end stays active until Stop or TryComplete sets its length to
 * 0. One that repeats has its start moved on instead.
 */
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/Log.h"

namespace velmora::OffTimerDataUtils {

// The division drops fractions, so a length below one millisecond becomes 0, which means off.
static std::int64_t Milliseconds(TimeSpan span) { return span.Ticks() / TimeSpan::PerMillisecond; }
static DateTime StartOf(const OffTimerData& timer) { return ToDateTime(timer.startTime); }
static DateTime EndOf(const OffTimerData& timer) { return StartOf(timer) + GetDeltaTime(timer); }

Shared<OffTimerData> CreateInitializedData() { return CreateData(DateTime::Min, TimeSpan()); }

Shared<OffTimerData> CreateData(DateTime start, TimeSpan length) {
    auto timer = New<OffTimerData>();
    StartTimer(*timer, start, length);
    return timer;
}

void StartTimer(OffTimerData& timer, DateTime start, TimeSpan length) {
    SetTime(timer.startTime, start);
    SetDeltaTime(timer, length);
}
// TimeSpan::Max turns into exactly InfiniteDelta here, which IsInfinite then recognises.
void StartInfiniteTimer(OffTimerData& timer, DateTime now) { StartTimer(timer, now, TimeSpan::Max); }
void Stop(OffTimerData& timer) { timer.delta = 0; }

bool IsActive(const OffTimerData& timer) { return timer.delta > 0; }
bool IsInfinite(const OffTimerData& timer) { return timer.delta >= InfiniteDelta; }
bool IsTicking(const OffTimerData& timer, DateTime now) { return IsActive(timer) && EndOf(timer) > now; }
bool IsTicking(const Shared<OffTimerData>& timer, DateTime now) {
    if (timer) return IsTicking(*timer, now);
    Log::Error("IsTicking check failed. Source data variable is null.");
    return false;
}
// Both comparisons with the end are strict: ten minutes begun at 10:00 are neither ticking nor
// complete at exactly 10:10.
bool IsComplete(const OffTimerData& timer, DateTime now) { return IsActive(timer) && !IsInfinite(timer) && EndOf(timer) < now; }
bool TryComplete(OffTimerData& timer, DateTime now) {
    if (!IsComplete(timer, now)) return false;
    Stop(timer);
    return true;
}

TimeSpan GetDeltaTime(const OffTimerData& timer) {
    // An infinite length is not multiplied, because a delta above InfiniteDelta would overflow.
    return IsInfinite(timer) ? TimeSpan::Max : TimeSpan(timer.delta * TimeSpan::PerMillisecond);
}
void SetDeltaTime(OffTimerData& timer, TimeSpan length) { timer.delta = Milliseconds(length); }
void IncreaseDelta(OffTimerData& timer, TimeSpan by) {
    // On overflow the sum has wrapped round, so it is replaced by the limit on the side of the
    // change.
    if (__builtin_add_overflow(timer.delta, Milliseconds(by), &timer.delta)) timer.delta = by > TimeSpan() ? INT64_MAX : INT64_MIN;
}
void PlusTime(OffTimerData& timer, float hours) { AddTime(timer.startTime, -TimeSpan::FromHours(hours)); }
bool KeepPace(OffTimerData& timer, DateTime now) {
    if (!IsActive(timer) || GetTimeSpent(timer, now) >= TimeSpan()) return false;
    SetTime(timer.startTime, now);
    return true;
}

TimeSpan GetTimeLeft(const OffTimerData& timer, DateTime now) { return EndOf(timer) - now; }
TimeSpan GetNextTickDelta(const OffTimerData& timer, DateTime now) { return IsInfinite(timer) ? TimeSpan::Max : GetTimeLeft(timer, now); }
TimeSpan GetTimeSpent(const OffTimerData& timer, DateTime now) { return now - StartOf(timer); }

float GetFillRatio(const OffTimerData& timer, DateTime now) {
    // The check also keeps a length of 0 out of the division. The ratio is not capped: 15 minutes
    // into a timer of 10 it is 1.5.
    return IsActive(timer) ? float(GetTimeSpent(timer, now).Ticks()) / float(GetDeltaTime(timer).Ticks()) : 0;
}
void SetFillRatio(OffTimerData& timer, DateTime now, float ratio) { SetTime(timer.startTime, now - GetDeltaTime(timer) * ratio); }
void Scale(OffTimerData& timer, DateTime now, float factor) {
    // The ratio must be read before the length changes. With 10 of 40 minutes spent and a factor
    // of 0.5, it is 0.25 of 20 minutes, so the start moves to 5 minutes ago.
    float ratio = GetFillRatio(timer, now);
    SetDeltaTime(timer, GetDeltaTime(timer) * factor);
    SetFillRatio(timer, now, ratio);
}

std::int64_t CheckTicksCount(const OffTimerData& timer, DateTime now) {
    std::int64_t spent = GetTimeSpent(timer, now).Ticks();
    // Subtracting one tick means that a round counts only once its end has passed: rounds of 10
    // minutes give 2 at exactly 30 minutes and 3 just after.
    return IsActive(timer) && spent > 0 ? (spent - 1) / GetDeltaTime(timer).Ticks() : 0;
}
void RewindStartDate(OffTimerData& timer, std::int64_t rounds) { AddTime(timer.startTime, GetDeltaTime(timer) * double(rounds)); }
std::int64_t CheckTicksAndRewindStartDate(OffTimerData& timer, DateTime now) {
    std::int64_t rounds = CheckTicksCount(timer, now);
    // The start moves by whole rounds and not to now, so after 35 minutes the 5 that belong to the
    // fourth round are kept.
    RewindStartDate(timer, rounds);
    return rounds;
}

}
