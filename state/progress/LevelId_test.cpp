/*
 * Checks how level ids are read, ordered and packed, and how analytics writes them for a branch.
 * Where logging matters, a LogRecorder counts the errors. Strict reading, lenient reading and the
 * check of typed text answer bad input differently, so the table of cases holds an expected result
 * for each.
 */
#include "engine/LogRecorder.h"
#include "state/progress/LevelIdUtils.h"
#include "state/progress/ProgressBranchAnalyticsUtility.h"
#include <gtest/gtest.h>

namespace velmora {

// "-1-0-000" splits into four parts with an empty first one, so the lenient reader logs the wrong
// count and the unreadable region, and still takes 1 as the location.
TEST(LevelId, IsReadAsPeopleWriteIt) {
    struct Case {
        std::string_view text;
        LevelId strict, lenient;
        int errors;
        bool isTyped;
    } cases[] = {
        {"0-2-005", {0, 2, 5}, {0, 2, 5}, 0, true},
        {" 0-2-5", {0, 2, 5}, {0, 2, 5}, 0, false},
        {"12-3-1045", {12, 3, 1045}, {12, 3, 1045}, 0, true},
        {"-1-0-000", LevelId::Unknown, {0, 1, 0}, 2, false},
        {"1-2-3-4", LevelId::Unknown, {1, 2, 3}, 1, false},
        {"1-x-3", LevelId::Unknown, {1, 0, 3}, 1, false},
        {"99999999999-0-1", LevelId::Unknown, {0, 0, 1}, 1, true},
        {"", LevelId::Unknown, {}, 2, false},
    };
    for (const Case& test : cases) {
        // Strict reading has to leave this recorder at 0, so the later count belongs to
        // LoadFromString alone.
        LogRecorder log;
        EXPECT_EQ(LevelId::TryLoadFromString(test.text), test.strict) << test.text;
        EXPECT_EQ(log.errors, 0);
        EXPECT_EQ(LevelId().LoadFromString(test.text), test.lenient) << test.text;
        EXPECT_EQ(log.errors, test.errors) << test.text;
        EXPECT_EQ(LevelId::ValidateString(test.text), test.isTyped) << test.text;
    }
    EXPECT_EQ(LevelId(0, 2, 5).ToString(), "0-2-005");
    EXPECT_EQ(LevelId(0, 0, 999).GlobalLevel(), 1'000'000'999);
    EXPECT_EQ(LevelId(0, 0, 1000).GlobalLevel(), 2'000'001'000);
}

// The extreme values are the ends of 22 and 21 signed bits; the negative parts show that signs
// survive the packing.
TEST(LevelId, FitsIntoOneNumberOrSaysThatItDoesNot) {
    for (LevelId id : {LevelId(0, 2, 5), LevelId::Unknown, LevelId(-2097152, 1048575, -1048576), LevelId(2097151, -1, 0)})
        EXPECT_EQ(LevelIdUtils::FromInt64(LevelIdUtils::ToInt64(id)), id) << id.ToString();
    EXPECT_EQ(LevelIdUtils::ToInt64({0, 1, 1}), (1 << 21) + 1);
    for (auto [id, message] :
         {std::pair(LevelId(2097152, 0, 0), "The maximum allowed value for the region is 2097151. Current value: 2097152"),
          {LevelId(0, 1048576, 0), "The maximum allowed value for the location is 1048575. Current value: 1048576"}}) {
        try {
            LevelIdUtils::ToInt64(id);
            // Reached only when nothing was thrown.
            ADD_FAILURE() << id.ToString();
        } catch (const std::overflow_error& error) { EXPECT_STREQ(error.what(), message); }
    }
}

TEST(LevelId, TellsAnalyticsItsBranch) {
    LogRecorder log;
    EXPECT_EQ(ComposeLevelParameter({2, 3, 5}, "Core"), "2-3-005");
    EXPECT_EQ(ComposeLevelParameter({2, 3, 5}, "Renovation"), "30002-3-005");
    EXPECT_EQ(ComposeUpgradeId({2, 3, 5}, "Renovation", "reception"), "30002-3|reception");
    EXPECT_EQ(log.errors, 0);
    // An unknown branch logs one error, while the known ones above logged none.
    GetProgressBranchIndex("Moon");
    EXPECT_EQ(log.errors, 1);
}

}
