/*
 * Pins down how a level's numbers follow the player's efficiency. The first test turns an
 * efficiency into changed variables, the second turns variables and changes into the row that is
 * reported, and the third moves the efficiency itself after a win or a loss. They share no state,
 * and each table of cases feeds one function.
 */
#include "level/balance/SmartBalance.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(SmartBalance, SharesOutItsStepsByTheirPriority) {
    // After the name come the change for one step above zero, the change for one step below zero,
    // the least value and the greatest. B has its least value above its greatest on purpose, to
    // fix which limit wins.
    const SmartBalanceLocationInfo rules{.priorityDates = {{1, "A"}, {2, "B"}, {3, "C"}},
                                         .parameterDates = {{"A", -1, 2, 3, 20}, {"B", -2, 3, 10, 5}, {"C", 100, -1, 0, 50}}};
    // Steps go round by priority, one variable at a time. For 5 they fall on A, B, C, A, B: A goes
    // from 10 to 8, B drops below 10 and is lifted to 10, and C starts from nothing and is cut
    // from 100 to 50.
    const struct {
        int efficiency;
        std::string a, b, c;   // from 10, 9 and nothing
    } cases[] = {{0, "10", "9", ""},  {1, "9", "9", ""},    {2, "9", "10", ""},   {5, "8", "10", "50"},
                 {-1, "12", "9", ""}, {-4, "14", "5", "0"}, {30, "3", "10", "50"}};
    for (const auto& each : cases) {
        std::vector<BalancedVariable> changes;
        const BehaviorVariables level = GetBalancedVariables(rules, each.efficiency, {{"A", "10"}, {"B", "9"}, {"Deck", "Main"}}, changes);
        EXPECT_EQ(level.Get("A"), each.a) << each.efficiency;
        EXPECT_EQ(level.Get("B"), each.b) << each.efficiency << ": below its least value comes first";
        EXPECT_EQ(level.Get("C"), each.c) << each.efficiency;
        EXPECT_EQ(level.Get("Deck"), "Main");
    }
    // A stands under two priorities and takes both steps, 10 + 2 * 1 = 12, yet counts as one
    // change.
    std::vector<BalancedVariable> changes;
    const BehaviorVariables level = GetBalancedVariables(
        {.priorityDates = {{1, "A"}, {2, "A"}, {1, "B"}}, .parameterDates = {{"A", 1, 1, 0, 99}}}, 2, {{"A", "10"}}, changes);
    EXPECT_EQ(level.Get("A"), "12") << "both together";
    EXPECT_EQ(changes.size(), 1u) << "what has no rule stays";
    EXPECT_EQ(GetBalancedVariables({}, 2, {{"A", "10"}}, changes), (BehaviorVariables{{"A", "10"}}));
}

TEST(SmartBalance, TellsOfEachLevelTheSameNumbers) {
    const SmartBalanceLocationInfo rules{.parameterDates = {{"Patience"}, {"Tips"}}};
    // The change is spelled "guestspan-1" and must still replace GuestSpan-1, so case may not
    // matter.
    const BehaviorVariables level = TellVariables(
        rules, {{"DirectorName", "Calm"}, {"waitTime", "7"}, {"GuestSpan-1", "4"}, {"Tips", "10"}}, {{"guestspan-1", 5}, {"Patience", 3}});
    EXPECT_EQ(level.Get("GuestSpan-1"), "5") << "as it was changed";
    EXPECT_EQ(level.Get("Patience"), "3");
    EXPECT_EQ(level.Get("Tips"), "10") << "as it is configured";
    EXPECT_EQ(level.Get("WaitTime"), "7");
    EXPECT_EQ(level.Get("GuestSpan-2"), "null") << "a table needs its column all the same";
    EXPECT_FALSE(level.Has("DirectorName"));
}

TEST(SmartBalance, TakesQuickWinsForSkillAndManyLossesForNeed) {
    // Expected values start from 1. Only an exact fifth loss returns to 0, since the sixth lowers
    // the value again.
    const struct {
        const char* what;
        int difficulty, failsBefore;
        bool isWon, hadHelp;
        int efficiency;   // from 1
    } cases[] = {{"at the first try", 3, 0, true, false, 3}, {"at the second", 3, 1, true, false, 2},
                 {"at the third", 3, 2, true, false, 1},     {"with a booster", 3, 0, true, true, 1},
                 {"an easy level", 1, 0, true, false, 1},    {"a first loss", 3, 0, false, false, 1},
                 {"a third loss", 3, 2, false, false, -1},    {"a fifth loss", 3, 4, false, false, 0},
                 {"a sixth loss", 3, 5, false, false, -1},    {"a loss in an easy one", 1, 0, false, false, -1}};
    for (const auto& each : cases) {
        const LevelOutcome level{each.isWon, each.hadHelp, each.difficulty, each.failsBefore, each.isWon ? 0 : each.failsBefore + 1};
        EXPECT_EQ(GetNextEfficiency(1, level, 5), each.efficiency) << each.what;
    }
    // From -4 a loss costs one, while above it took 1 straight to -1. A limit of 0 switches the
    // return to 0 off.
    EXPECT_EQ(GetNextEfficiency(-4, {.baseDifficulty = 3, .failsNow = 5}, 5), 0) << "then all begins anew";
    EXPECT_EQ(GetNextEfficiency(-4, {.baseDifficulty = 3, .failsNow = 5}, 0), -5) << "never";
}

}
