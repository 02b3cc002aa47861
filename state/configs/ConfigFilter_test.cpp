/*
 * Reads a written filter from JSON, converts it and checks the given fields as well as those left
 * empty.
 */
#include "state/configs/ConfigFilter.h"
#include <gtest/gtest.h>
#include <stdexcept>

namespace velmora {

TEST(ConfigFilter, IsWrittenByPeople) {
    ConfigFilterSheetItem item;
    FromJson(R"({"FilterRetMin": 3, "FilterPlatform": "Windows", "FilterMinLevel": "0-2-005", "FilterEndTime": "31.12.2024 18:00"})", item);
    ConfigFilter filter(item);
    EXPECT_EQ(filter.FilterRetMin, 3);
    EXPECT_EQ(filter.FilterPlatform, "Windows");
    EXPECT_EQ(filter.FilterMinLevel, LevelId(0, 2, 5));
    EXPECT_EQ(filter.FilterUnlockLevelMax, LevelId::Unknown);
    EXPECT_EQ(filter.FilterStartTime, DateTime::Min);
    EXPECT_EQ(filter.FilterEndTime, DateTime(2024, 12, 31, 18));

    // The item has just been converted without trouble, so the date in the wrong form is what
    // makes it throw.
    item.FilterStartTime = "2024-12-31";
    EXPECT_THROW(ConfigFilter{item}, std::runtime_error);
}

}
