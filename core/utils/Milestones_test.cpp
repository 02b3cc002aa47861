/*
 * Checks the milestone numbers for points below, on, between and above the thresholds, then the
 * order and number of the calls that SetPoints makes.
 */
#include "core/utils/Milestones.h"
#include "engine/Format.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Milestones, AreReachedWithTheirThresholds) {
    // Progress counts from the last threshold reached: 9 points give (9 - 5) / (10 - 5) = 0.8, and
    // 3 points, with none reached, 3 / 5 = 0.6.
    struct Case {
        int points, current, next;
        float progress;
    } cases[] = {{3, -1, 0, 0.6f}, {5, 0, 1, 0}, {9, 0, 1, 0.8f}, {10, 1, 2, 0}, {25, 2, -1, 1}, {30, 2, -1, 1}};
    for (const Case& test : cases) {
        Milestones milestones({5, 10, 25}, test.points);
        EXPECT_EQ(milestones.CurrentMilestone(), test.current) << test.points;
        EXPECT_EQ(milestones.NextMilestone(), test.next) << test.points;
        EXPECT_EQ(milestones.MaximalMilestoneReached(), test.next == -1) << test.points;
        EXPECT_FLOAT_EQ(milestones.CurrentMilestoneProgress(), test.progress) << test.points;
    }
}

TEST(Milestones, TellOfPointsFirstAndOfAJumpOnce) {
    std::string told;
    auto tell = [&](const char* what) { return [&told, what](int before, int now) { told += Format("{0} {1}>{2} ", what, before, now); }; };
    Milestones milestones({0, 10, 20, 30}, 0, tell("points"), tell("milestone"));
    milestones.AddPoints(35);
    // The same points again tell nothing.
    milestones.SetPoints(35);
    // 35 - 31 = 4 is below 10, so the milestone falls from 3 to 0.
    milestones.RemovePoints(31);
    milestones.SetMilestone(1);
    EXPECT_EQ(told, "points 0>35 milestone 0>3 points 35>4 milestone 3>0 points 4>10 milestone 0>1 ");
}

}
