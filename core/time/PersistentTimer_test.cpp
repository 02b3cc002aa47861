/*
 * Runs the timer against a plain struct that plays the owner, with a clock that moves only when
 * the test moves it.
 */
#include "core/time/PersistentTimer.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Saved {
    DateTime now{2024, 5, 1, 12}, start;
    int completed = 0, started = 0, stopped = 0;

    // The callbacks point into this object, so it must outlive the timer it returns.
    PersistentTimer Every(int seconds) {
        return {seconds,
                {[this] { return start; }, [this](DateTime moved) { start = moved; }, [this] { return now; }, [this] { ++started; },
                 [this] { ++stopped; }, [this](int count) { completed += count; }}};
    }
};

}

TEST(PersistentTimer, CountsWholeIntervalsAndKeepsTheRest) {
    Saved saved;
    PersistentTimer timer = saved.Every(600);
    timer.Update(true);
    saved.now += TimeSpan::FromSeconds(1500);
    timer.Update(true);
    EXPECT_EQ(saved.completed, 2);
    EXPECT_EQ(timer.RemainingTime(), TimeSpan::FromSeconds(300));
    // A quarter of an hour is 900 s against the 300 s left, hence 600 s overdue.
    timer.PlusTime(0.25f);
    EXPECT_EQ(timer.RemainingTime(), TimeSpan::FromSeconds(-600));
    // Stopping comes before the count, so the overdue interval is not reported and the total stays
    // at 2.
    timer.Update(false);
    EXPECT_EQ(saved.start, DateTime::Min);
    EXPECT_EQ(saved.completed, 2);
    EXPECT_EQ(saved.started + saved.stopped, 2);
}

TEST(PersistentTimer, WithoutAnIntervalNeverStarts) {
    Saved saved;
    // Even a start saved an hour ago doesn't make it run: an interval of 0 counts as not started,
    // which also keeps it out of the division.
    saved.start = saved.now - TimeSpan::FromHours(1);
    PersistentTimer timer = saved.Every(0);
    timer.Update();
    timer.Update(true);
    EXPECT_FALSE(timer.IsStarted());
    EXPECT_EQ(saved.completed + saved.started, 0);
}

}
