/*
 * Grows and shrinks one list and records the calls in a string: "+" for each item made, its number
 * for each that goes.
 */
#include "core/utils/ListUtils.h"
#include <gtest/gtest.h>
#include <string>
#include <vector>

namespace velmora {

TEST(ListUtils, MakesAListAsLongAsWanted) {
    std::vector<int> slots = {1, 2, 3};
    std::string calls;
    auto provide = [&](std::size_t count) {
        calls.clear();
        ProvideItemsCount(slots, count, [&] { return calls += "+", 9; }, [&](int gone) { calls += std::to_string(gone); });
        return calls;
    };
    EXPECT_EQ(provide(3), "");
    // Items go from the back: 3, then 2.
    EXPECT_EQ(provide(1), "32");
    EXPECT_EQ(provide(3), "++");
    EXPECT_EQ(slots, (std::vector<int>{1, 9, 9}));
}

}
