/*
 * Tests the small helpers for names, random choice, recipes, retries, swallowed failures and
 * stored time offsets. The two tests of failing tasks share Loader, whose Load throws twice and
 * succeeds the third time. The retry test moves the clock by hand and updates the tasks after each
 * step, so it controls when a pause ends. The offset test switches developer mode through an
 * environment variable and keeps its preferences in a temporary folder.
 */
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/StringUtils.h"
#include "core/utils/StubbornAsync.h"
#include "core/utils/TaskExceptionHelper.h"
#include "core/utils/TimeOffsetHelper.h"
#include "engine/LogRecorder.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include <gtest/gtest.h>

namespace velmora {

ENUM(Speed, Slow, Medium, Fast);

TEST(StringUtils, MakesSnakeCase) {
    // Each capital starts a word of its own, so "AB" is split, while a digit stays with the word
    // before it.
    for (auto [text, snake] : {std::pair("CurrencyName", "currency_name"), {"ABTest", "a_b_test"}, {"Level2Win", "level2_win"}, {"", ""}})
        EXPECT_EQ(ToSnakeCase(text), snake);
}

TEST(EnumerableExtensions, DrawsByWeight) {
    auto draw = [](std::vector<int> weights) { return GetRandomWeightedElement(weights, [](int weight) { return weight; }); };
    for (int i = 0; i < 20; ++i) EXPECT_EQ(draw({0, 0, 5, 0}), 5);
    // A total weight of zero is no error, unlike an empty list.
    EXPECT_EQ(draw({0, 0}), 0);
    EXPECT_THROW(draw({}), std::invalid_argument);

    int heavy = 0;
    for (int i = 0; i < 4000; ++i) heavy += draw({1, 3}) == 3;
    // Three of four draws should be heavy: 4000 * 3 / 4 = 3000. The standard deviation is about
    // 27, so a margin of 250 does not fail by chance.
    EXPECT_NEAR(heavy, 3000, 250);
}

TEST(EnumerableExtensions, ChoosesDifferentOnesAndNeverMoreThanThereAre) {
    EXPECT_EQ(GetNRandomElements<int>({1, 1, 2, 3}, 2).size(), 2u);
    // Equal elements count once, so asking for 9 out of {1, 1, 2, 3} gives three.
    std::vector<int> all = GetNRandomElements<int>({1, 1, 2, 3}, 9);
    std::ranges::sort(all);
    EXPECT_EQ(all, (std::vector{1, 2, 3}));
}

TEST(EnumerableExtensions, TellsWhatIsMissingOfARecipe) {
    std::vector<char> missing, available;
    // The recipe needs two 'a' and only one is there, so one 'a' is missing; the 'c' it doesn't
    // ask for is left out of both lists.
    EXPECT_FALSE(HasAllRequiredElements<char>({'a', 'b', 'c'}, {'a', 'a', 'b'}, missing, available));
    EXPECT_EQ(missing, std::vector{'a'});
    EXPECT_EQ(available, (std::vector{'a', 'b'}));
    // The lists still hold the first answer here and must be filled afresh. The order is that of
    // the elements on hand, not of the recipe.
    EXPECT_TRUE(HasAllRequiredElements<char>({'b', 'a', 'c', 'a'}, {'a', 'a', 'b'}, missing, available));
    EXPECT_EQ(available, (std::vector{'b', 'a', 'a'}));
}

TEST(StubbornAsync, WaitsLongerEachTimeUpToFiveMinutes) {
    // 3^5 = 243 still fits, 3^6 = 729 is cut to 300. 3^1000 is beyond the range of a double and
    // must give 300 as well.
    for (auto [attempt, seconds] : {std::pair(1, 3), {2, 9}, {3, 27}, {5, 243}, {6, 300}, {1000, 300}})
        EXPECT_EQ(StubbornAsync::CalculateDelayPow3(attempt), seconds);
    // 10 * 4^3 = 640 is the first to be cut.
    for (auto [attempt, seconds] : {std::pair(1, 40), {2, 160}, {3, 300}})
        EXPECT_EQ(StubbornAsync::CalculateDelay10xPow4(attempt), seconds);
}

namespace {

struct Loader : Object {
    // As a coroutine it throws into its task, so the failure appears where the task is awaited.
    Task<int> Load() {
        if (++attempts < 3) throw std::runtime_error("no such picture");
        co_return attempts;
    }
    Task<> LoadStubbornly() {
        // A failed attempt assigns 0, which keeps the loop going; a count of 3 ends it.
        for (StubbornAsync again; !(loaded = co_await again.Try(Load()));) co_await again.Pause();
    }
    Task<> LoadOnce() { loaded = co_await TaskExceptionHelper::RethrowException(Load()); }
    int attempts = 0, loaded = -1;
};

}

TEST(StubbornAsync, TakesAFailureForAnAttemptWithoutSuccess) {
    LogRecorder log;
    Loader loader;
    loader.LoadStubbornly();
    // The pauses are 3 and 9 seconds. The first ends at step 3 (3.003), the second is due at
    // 12.003, and step 12 reaches 12.012. The extra thousandth keeps the steps from landing just
    // short of the end.
    for (int second = 0; second < 12; ++second) {
        EXPECT_EQ(loader.loaded, 0);
        Clock::Advance(1.001);
        Tasks::Update();
    }
    EXPECT_EQ(loader.loaded, 3);
    EXPECT_EQ(log.text, "");   // only developers read why
}

TEST(TaskExceptionHelper, LogsAFailureAndGoesOnWithAnEmptyValue) {
    LogRecorder log;
    Loader loader;
    loader.LoadOnce();
    // 0 and not the initial -1: the empty value was really assigned after the failure.
    EXPECT_EQ(loader.loaded, 0);
    EXPECT_EQ(log.errors, 1);
}

TEST(TimeOffsetHelper, IsRememberedByTheDeviceForTestersOnly) {
    setenv("VELMORA_DEVELOPER", "1", 1);
    TemporaryFolder folder;
    Preferences preferences(folder / "preferences");
    Container container;
    // The helper injects its preferences while it is constructed, so they must be in the container
    // first.
    container.Single(preferences);
    TimeOffsetHelper("Race").SetOffset(TimeSpan::FromHours(3));
    // A new helper each time, so the value must have come through the preferences.
    EXPECT_EQ(TimeOffsetHelper("Race").GetTimeWithOffset(DateTime(2024, 1, 1)), DateTime(2024, 1, 1, 3));
    unsetenv("VELMORA_DEVELOPER");
    // The saved text is still there, but without developer mode the constructor returns before
    // reading it.
    EXPECT_EQ(TimeOffsetHelper("Race").Offset(), TimeSpan());
    setenv("VELMORA_DEVELOPER", "1", 1);
    preferences.SetText("Race", "abc");
    EXPECT_EQ(TimeOffsetHelper("Race").Offset(), TimeSpan());
    unsetenv("VELMORA_DEVELOPER");
}

}
