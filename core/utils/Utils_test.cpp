#include "core/utils/EnumerableExtensions.h"
#include "core/utils/StringUtils.h"
#include "core/utils/StubbornAsync.h"
#include "core/utils/TimeOffsetHelper.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(StringUtils, MakesSnakeCase) {
    for (auto [text, snake] : {std::pair("CurrencyName", "currency_name"), {"ABTest", "a_b_test"}, {"Level2Win", "level2_win"}, {"", ""}})
        EXPECT_EQ(ToSnakeCase(text), snake);
}

TEST(EnumerableExtensions, DrawsByWeight) {
    auto draw = [](std::vector<int> weights) { return GetRandomWeightedElement(weights, [](int weight) { return weight; }); };
    for (int i = 0; i < 20; ++i) EXPECT_EQ(draw({0, 0, 5, 0}), 5);
    EXPECT_EQ(draw({0, 0}), 0);
    EXPECT_THROW(draw({}), std::invalid_argument);

    int heavy = 0;
    for (int i = 0; i < 4000; ++i) heavy += draw({1, 3}) == 3;
    EXPECT_NEAR(heavy, 3000, 250);
}

TEST(EnumerableExtensions, ChoosesDifferentOnesAndNeverMoreThanThereAre) {
    EXPECT_EQ(GetNRandomElements<int>({1, 1, 2, 3}, 2).size(), 2u);
    std::vector<int> all = GetNRandomElements<int>({1, 1, 2, 3}, 9);
    std::ranges::sort(all);
    EXPECT_EQ(all, (std::vector{1, 2, 3}));
    EXPECT_EQ(MissingElements<int>({1, 2, 3}, {1, 1, 2}), std::vector{1});
}

TEST(StubbornAsync, WaitsLongerEachTimeUpToFiveMinutes) {
    for (auto [attempt, seconds] : {std::pair(1, 3), {2, 9}, {3, 27}, {5, 243}, {6, 300}, {1000, 300}})
        EXPECT_EQ(StubbornAsync::CalculateDelayPow3(attempt), seconds);
}

TEST(TimeOffsetHelper, IsRememberedByTheDevice) {
    TemporaryFolder folder;
    Preferences preferences(folder / "preferences");
    Container container;
    container.Single(preferences);
    TimeOffsetHelper("Race").SetOffset(TimeSpan::FromHours(3));
    EXPECT_EQ(TimeOffsetHelper("Race").GetTimeWithOffset(DateTime(2024, 1, 1)), DateTime(2024, 1, 1, 3));
    preferences.SetText("Race", "abc");
    EXPECT_EQ(TimeOffsetHelper("Race").Offset(), TimeSpan());
}

}
