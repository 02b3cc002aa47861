/*
 * Checks the timer functions and the saved time beneath them against a fixed start at ten o'clock,
 * with each later moment given as minutes after it. No real clock is involved, so the edges can be
 * hit exactly.
 */
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeDataExtensions.h"
#include <gtest/gtest.h>

namespace velmora {

using namespace OffTimerDataUtils;

static const DateTime ten(2024, 5, 1, 10);
static DateTime After(double minutes) { return ten + TimeSpan::FromMinutes(minutes); }

TEST(TimeData, MovesByWholeMillisecondsAndNotBeforeTheEarliestDate) {
    // Starts from an empty pointer, which reads as the earliest date and is filled by the first
    // AddTime.
    Shared<TimeData> time;
    EXPECT_EQ(ToDateTime(time), DateTime::Min);
    AddTime(time, TimeSpan::FromDays(1));
    EXPECT_EQ(ToDateTime(time), DateTime(1, 1, 2));
    // Two days back from the second day would fall before the earliest date, so the time stops
    // there.
    AddTime(time, -TimeSpan::FromDays(2));
    EXPECT_EQ(time->epochTimestamp, -62'135'596'800'000);
    SetTime(time, DateTime(1970, 1, 1));
    // The half millisecond is cut off towards zero, which leaves -1.
    AddTime(time, TimeSpan::FromMilliseconds(-1.5));
    EXPECT_EQ(time->epochTimestamp, -1);
}

TEST(OffTimer, TicksUntilItsEndAndIsCompleteAfterIt) {
    struct Case {
        double minutes;
        bool isTicking, isComplete;
    };
    auto timer = CreateData(ten, TimeSpan::FromMinutes(10));
    // At exactly 10 minutes neither holds, since the end itself belongs to neither side.
    for (Case c : {Case{0, true, false}, {9.9, true, false}, {10, false, false}, {10.1, false, true}}) {
        EXPECT_EQ(IsTicking(*timer, After(c.minutes)), c.isTicking) << c.minutes;
        EXPECT_EQ(IsComplete(*timer, After(c.minutes)), c.isComplete) << c.minutes;
    }
    EXPECT_TRUE(TryComplete(*timer, After(11)));
    // The first call has stopped the timer, so its end is reported once.
    EXPECT_FALSE(TryComplete(*timer, After(11)));
    EXPECT_FALSE(IsActive(*CreateInitializedData()));
}

TEST(OffTimer, WithoutAnEndNeverCompletes) {
    auto timer = CreateInitializedData();
    StartInfiniteTimer(*timer, ten);
    EXPECT_EQ(timer->delta, 922'337'203'685'477);
    EXPECT_TRUE(IsInfinite(*timer) && IsTicking(*timer, After(1e6)) && !IsComplete(*timer, After(1e6)));
    EXPECT_EQ(GetNextTickDelta(*timer, After(1)), TimeSpan::Max);
    // Five below the limit plus ten would overflow, and the length stays at the limit instead of
    // turning negative.
    timer->delta = INT64_MAX - 5;
    IncreaseDelta(*timer, TimeSpan::FromMilliseconds(10));
    EXPECT_EQ(timer->delta, INT64_MAX);
}

TEST(OffTimer, RepeatsInStepAcrossTheTimeAway) {
    auto timer = CreateData(ten, TimeSpan::FromMinutes(10));
    // The third round ends at exactly 30 minutes and doesn't count yet.
    EXPECT_EQ(CheckTicksCount(*timer, After(30)), 2);
    EXPECT_EQ(CheckTicksAndRewindStartDate(*timer, After(35)), 3);
    EXPECT_EQ(ToDateTime(timer->startTime), After(30));
    // Before the start no round has passed, and the count doesn't go below 0.
    EXPECT_EQ(CheckTicksCount(*timer, After(-5)), 0);
}

TEST(OffTimer, KeepsItsShareWhenItsLengthChanges) {
    auto timer = CreateData(ten, TimeSpan::FromMinutes(40));
    Scale(*timer, After(10), 0.5f);
    EXPECT_FLOAT_EQ(GetFillRatio(*timer, After(10)), 0.25f);
    EXPECT_EQ(GetTimeLeft(*timer, After(10)), TimeSpan::FromMinutes(15));
    // Half an hour more against the 15 minutes left makes it 15 minutes overdue.
    PlusTime(*timer, 0.5f);
    EXPECT_EQ(GetTimeLeft(*timer, After(10)), TimeSpan::FromMinutes(-15));
}

}
