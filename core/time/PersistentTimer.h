#pragma once
#include "engine/time/DateTime.h"
#include <functional>

namespace velmora {

/// A timer that repeats and lives in its owner's saved state, so that the time away from the game counts.
class PersistentTimer {
public:
    struct Owner {
        std::function<DateTime()> getStartTime;   // DateTime::Min: not started
        std::function<void(DateTime)> setStartTime;
        std::function<DateTime()> getDateTimeNow;
        std::function<void()> onStart, onStop;
        std::function<void(int)> onComplete;   // how many intervals have passed
    };

    PersistentTimer(int intervalInSeconds, Owner owner);

    void Start();
    void Stop();
    void Update();
    void Update(bool shouldBeActive);                                   // starts or stops it first
    void Complete(int repeatCount) { owner.onComplete(repeatCount); }   // so many more intervals count as passed
    void PlusTime(float hours);                                         // as if so much more had passed

    bool IsStarted() const;
    DateTime StartTime() const { return owner.getStartTime(); }
    TimeSpan Interval() const { return interval; }
    TimeSpan RemainingTime() const;   // below zero when overdue

private:
    TimeSpan interval;
    Owner owner;
};

}
