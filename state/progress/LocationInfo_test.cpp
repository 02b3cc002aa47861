/*
 * Loads the shipped config of each of four hotels and checks that the names in it lead to
 * something: a level to its win reward and its director's variables, a chapter to its rewards. The
 * second test checks that a config without a balance is refused with an exception.
 */
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "state/configs/LocationDataSet.h"
#include "state/progress/ProgressRewardInfoUtils.h"
#include <algorithm>
#include <gtest/gtest.h>

namespace velmora {

TEST(LocationInfo, EveryLevelOfTheHotelsHasAllThatItNames) {
    for (std::string hotel : {"OldNewYork", "Regrata", "Alpenglow", "LanternLagoon"}) {
        LocationDataSet data;
        FromJson(ReadWhole(Folders::Assets() + "/Configs/Locations/" + hotel + ".json").value(), data);
        const LocationBalanceInfo& balance = data.locationInfo.Balance();
        for (int i = 0; i < balance.DefaultLevelsCount(); ++i) {
            const LevelInfo* level = balance.FindLevel(i);
            ASSERT_TRUE(level) << hotel << i;
            EXPECT_EQ(level->GetLevelId().level, i);
            ASSERT_TRUE(balance.FindWinReward(*level)) << level->ToString();
            EXPECT_GT(balance.FindWinReward(*level)->GetCoins(), 0);
            EXPECT_GT(level->TimeLimit, 0) << level->ToString();
            // Levels and director variables are tied together by name alone. A name with no entry
            // gives end(), so the result is checked before its variables are read.
            const auto director = std::ranges::find_if(balance.LevelBehaviorVariables, [&](const LevelBehaviorVariables& variables) {
                return variables.BehaviorVariables.Get("DirectorName") == level->DirectorName;
            });
            ASSERT_NE(director, balance.LevelBehaviorVariables.end()) << level->ToString();
            // An absent "initialGuest-count" counts as 0. With 6 directed guests and a count of
            // "2" the level may ask for 8 guests at most, and with maxCountOrders 3 for at most 24
            // orders.
            const int guests = level->directedGuestCount + std::stoi(director->BehaviorVariables.Get("initialGuest-count", "0"));
            EXPECT_LE(level->Guests, guests) << level->ToString();
            EXPECT_LE(level->orders, guests * level->maxCountOrders) << level->ToString();
        }
        // EndLevel is the index of the last level, so with 60 default levels it has to be 59.
        EXPECT_EQ(balance.Chapters.back().EndLevel() + 1, balance.DefaultLevelsCount());
        EXPECT_TRUE(balance.Chapters.back().IsCycled);
        auto chest = ProgressRewardInfoUtils::GetRewards(balance.Chapters[0]).at(0);
        EXPECT_GT(ProgressRewardInfoUtils::GetRewardData(*chest, balance.Rewards)->GetCrystals(), 0);
        EXPECT_TRUE(balance.IsRateUsLevel(4));
        EXPECT_EQ(balance.GetBonusValue("standard"), 2);
        EXPECT_EQ(balance.OrderItemAssetsData[0].UnlockId, balance.OrderItemAssetsData[0].UpgradeID);
    }
}

TEST(LocationInfo, IsRefusedWithoutABalance) {
    LocationDataSet data;
    EXPECT_THROW(FromJson(R"({"locationInfo": {"Name": "OldNewYork"}})", data), std::runtime_error);
}

}
