/*
 * Checks how the wave queue is filled up when the spawners account for fewer guests than the level
 * plans.
 */
#include "debug/GuestWaves.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(GuestWaves, CountTheFirstGuestAloneAndWhoIsLeftWithTheLast) {
    // The first guest and 4 + 5 + 6 make 16, so the last four of 20 join wave 3.
    const std::vector<int> all = GuestWaveController::GuestWaveQueue({4, 5, 6}, 20);
    EXPECT_EQ(all, (std::vector<int>{0, 1, 1, 1, 1, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3}));
    EXPECT_EQ(GuestWaveController::GuestWaveQueue({-1}, 3), (std::vector<int>{0, 1, 1})) << "a spawner without end";
}

}
