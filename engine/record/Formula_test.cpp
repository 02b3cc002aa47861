/*
 * Checks the arithmetic, the two ways to write a variable and that errors quote their formula.
 */
#include "engine/record/Formula.h"
#include <gtest/gtest.h>

using namespace velmora;

TEST(Formula, CountsWithWhatItIsGiven) {
    EXPECT_EQ(Evaluate("BASE*10", {{"BASE", 5}}), 50);
    EXPECT_EQ(Evaluate("[0]+[1]*0.5", {{"0", 10}, {"1", 20}}), 20);
    EXPECT_EQ(Evaluate("Count >= 1", {{"Count", 0}}), 0);
    // A variable reads the same with or without brackets: max(2, 3) + 2 is 5.
    EXPECT_EQ(Evaluate("max(LVL, 3) + [LVL]", {{"LVL", 2}}), 5);
}

TEST(Formula, NamesItselfWhenItIsWrong) {
    for (const char* formula : {"BASE*", "OTHER", "BASE/0", "", "BASE=3"}) {
        try {
            ADD_FAILURE() << Evaluate(formula, {{"BASE", 5}}) << " from " << formula;
        } catch (const std::runtime_error& error) { EXPECT_NE(std::string(error.what()).find(formula), std::string::npos); }
    }
    // A good formula still works after the failed ones.
    EXPECT_EQ(Evaluate("BASE", {{"BASE", 5}}), 5);
}
