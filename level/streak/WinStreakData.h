#pragma once
#include "messages/WinStreakConfig.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// A level from which on a streak pays something else for each win, or makes more orders golden.
struct WinStreakLevelData {
    int WinStreakIndex = 0;
    std::string LevelId;
    std::string RewardId;
    CashData Reward;
    bool IsMilestone = false;
    int Orders = 0;   // golden ones in each level; counts at a milestone

    void Describe(Fields& f);
};

/// A streak that a hotel offers: it stands in the hotel's balance, as "WinStreaks".
struct WinStreakData {
    int WinStreakIndex = 0;
    std::string StartLevelId, EndLevelId;   // whoever reaches the last has won
    int InitialOrders = 0;                  // golden ones in each level, before the first milestone
    int TimeMinutes = 0;
    std::string EventType, EventSubtype;       // its look, and its words in this hotel
    int ProlongPrice = 30, ProlongTime = 20;   // crystals, minutes
    std::string WinReward, LoseReward;
    CashData WinRewardData, LoseRewardData;
    std::vector<WinStreakLevelData> LevelsData;

    void Describe(Fields& f);
    void Check() const;
    /// As it is saved when it begins.
    Shared<WinStreakConfig> Config() const;
};

/// What a begun streak says about a level, by its number in the hotel.
namespace WinStreakConfigUtils {

int GetOrdersCount(const WinStreakConfig& streak, int level);
bool IsMilestoneLevel(const WinStreakConfig& streak, int level);
/// Empty before the first level that pays.
CashData GetLevelReward(const WinStreakConfig& streak, int level);

}

}
