#pragma once
#include "engine/time/DateTime.h"
#include "messages/OffTimerData.h"

namespace velmora {

using state::common::OffTimerData;

}

/// The saved timer that buffs, ads, upgrades, offers and lives share: when it began and how long it runs.
/// So it goes on while the game is closed. A length of 0 means that it is off, InfiniteDelta that it never ends.
namespace velmora::OffTimerDataUtils {

inline constexpr std::int64_t InfiniteDelta = TimeSpan::Max.Ticks() / TimeSpan::PerMillisecond;

Shared<OffTimerData> CreateInitializedData();   // off
Shared<OffTimerData> CreateData(DateTime start, TimeSpan length);

void StartTimer(OffTimerData& timer, DateTime start, TimeSpan length);
void StartInfiniteTimer(OffTimerData& timer, DateTime now);
void Stop(OffTimerData& timer);

bool IsActive(const OffTimerData& timer);
bool IsInfinite(const OffTimerData& timer);
bool IsTicking(const OffTimerData& timer, DateTime now);
bool IsTicking(const Shared<OffTimerData>& timer, DateTime now);   // false and an error in the log when there is none
bool IsComplete(const OffTimerData& timer, DateTime now);          // its end has passed, and nobody has stopped it
bool TryComplete(OffTimerData& timer, DateTime now);               // stops it if it is complete

TimeSpan GetDeltaTime(const OffTimerData& timer);
void SetDeltaTime(OffTimerData& timer, TimeSpan length);
void IncreaseDelta(OffTimerData& timer, TimeSpan by);
void PlusTime(OffTimerData& timer, float hours);   // as if so much more had passed
/// With a clock that was set back to before its start it begins anew, so it never takes longer than its length. True then.
bool KeepPace(OffTimerData& timer, DateTime now);

TimeSpan GetTimeLeft(const OffTimerData& timer, DateTime now);        // below zero when overdue
TimeSpan GetNextTickDelta(const OffTimerData& timer, DateTime now);   // the same, TimeSpan::Max when it never ends
TimeSpan GetTimeSpent(const OffTimerData& timer, DateTime now);
float GetFillRatio(const OffTimerData& timer, DateTime now);   // 0 at its start, 1 at its end
void SetFillRatio(OffTimerData& timer, DateTime now, float ratio);
void Scale(OffTimerData& timer, DateTime now, float factor);   // another length, as far on its way as before

/// For a timer that repeats: how many whole rounds have passed; the second also moves its start to the present round.
std::int64_t CheckTicksCount(const OffTimerData& timer, DateTime now);
std::int64_t CheckTicksAndRewindStartDate(OffTimerData& timer, DateTime now);
void RewindStartDate(OffTimerData& timer, std::int64_t rounds);

}
