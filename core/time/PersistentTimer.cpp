/*
 * Repeats an interval whose start lives with the owner and is read and written through its
 * callbacks, so the timer keeps no progress of its own. Time moves on only when Update compares
 * that start with the owner's clock.
 */
#include "core/time/PersistentTimer.h"

namespace velmora {

PersistentTimer::PersistentTimer(int intervalInSeconds, Owner owner)
    : interval(TimeSpan::FromSeconds(intervalInSeconds)), owner(std::move(owner)) {}

/// Without an interval there is nothing to wait for.
bool PersistentTimer::IsStarted() const { return interval > TimeSpan() && StartTime() > DateTime::Min; }

void PersistentTimer::Start() {
    if (IsStarted() || interval <= TimeSpan()) return;
    owner.setStartTime(owner.getDateTimeNow());
    owner.onStart();
}

void PersistentTimer::Stop() {
    if (!IsStarted()) return;
    owner.setStartTime(DateTime::Min);
    owner.onStop();
}

void PersistentTimer::Update() {
    TimeSpan elapsed = owner.getDateTimeNow() - StartTime();
    if (!IsStarted() || elapsed < interval) return;
    // With an interval of 600 s and 1500 s gone, 2 are complete and the start moves by 1200 s, so
    // the other 300 s count towards the next.
    std::int64_t completed = elapsed.Ticks() / interval.Ticks();
    // The new start is stored before the callback, which therefore sees the timer in its present
    // interval.
    owner.setStartTime(StartTime() + TimeSpan(completed * interval.Ticks()));
    owner.onComplete(int(completed));
}

void PersistentTimer::Update(bool shouldBeActive) {
    if (shouldBeActive) Start();
    else Stop();
    Update();
}

void PersistentTimer::PlusTime(float hours) {
    if (IsStarted()) owner.setStartTime(StartTime() - TimeSpan::FromHours(hours));
}

TimeSpan PersistentTimer::RemainingTime() const { return IsStarted() ? StartTime() + interval - owner.getDateTimeNow() : TimeSpan(); }

}
