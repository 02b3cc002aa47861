/*
 * Checks that Random keeps to its bounds, spreads evenly and repeats itself for the same seed.
 */
#include "engine/Random.h"
#include <algorithm>
#include <climits>
#include <gtest/gtest.h>
#include <vector>

using namespace velmora;

TEST(Random, StaysInItsRangeAndTakesAllOfIt) {
    Random random(5);
    std::vector<int> seen(6);
    // Six values share 6000 draws, about 1000 each. `at` throws if a draw falls outside.
    for (int i = 0; i < 6000; ++i) ++seen.at(random.Int(-2, 4) + 2);
    for (int count : seen) EXPECT_NEAR(count, 1000, 150);
    for (int i = 0; i < 1000; ++i) {
        float number = random.Float(2, 3);
        EXPECT_TRUE(number >= 2 && number < 3);
        // This span is wider than an int can hold.
        EXPECT_LT(random.Int(INT_MIN, INT_MAX), INT_MAX);
    }
    EXPECT_EQ(random.Int(3, 3), 3);
}

TEST(Random, ShufflesTheSameWayForTheSameSeed) {
    std::vector<int> a(50), b;
    for (int i = 0; i < 50; ++i) a[i] = i;
    std::vector<int> sorted = b = a;
    Random(7).Shuffle(a), Random(7).Shuffle(b);
    EXPECT_EQ(a, b);
    EXPECT_NE(a, sorted);
    std::sort(a.begin(), a.end());
    // Sorting shows that no element was lost or doubled.
    EXPECT_EQ(a, sorted);
}
