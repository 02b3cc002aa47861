#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/configs/ScheduleDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// A tier of the cake.
struct WinStreakCakeMilestoneConfigData {
    int index = 0;   // 1, 2, 3 from the lowest
    int targetPoints = 0;
    CashData reward, bonusAdsReward;   // who watches an ad has both
    void Describe(Fields& f) { f(FIELDS(index, targetPoints, reward, bonusAdsReward)); }
};

/// Points for a won level. Levels are counted from 0, anew in each hotel.
struct WinStreakCakePointConfigData {
    std::string branchId;
    int minLevel = 0, maxLevel = 0;
    int points = 0;
    int hardLevelBonusPointMultiplier = 1;   // also for super-hard ones
    bool isLast = false;                     // and all after it
    void Describe(Fields& f) { f(FIELDS(branchId, minLevel, maxLevel, points, hardLevelBonusPointMultiplier, isLast)); }
};

struct WinStreakCakeEventConfigData {
    std::string settingId;   // as the schedule names it
    std::vector<WinStreakCakeMilestoneConfigData> milestones;
    std::vector<WinStreakCakePointConfigData> pointSettings;
    std::vector<std::string> rewardPrioritySettings;   // items that show first
    void Describe(Fields& f) { f(FIELDS(settingId, milestones, pointSettings, rewardPrioritySettings)); }
};

struct WinStreakCakeDataSet : ConfigDataSet {
    std::vector<WinStreakCakeEventConfigData> eventDataList;
    void Describe(Fields& f);
    void Check() const;   // refuses a cake without tiers, tiers that do not rise, and a branch without points
};

struct WinStreakCakeScheduleSet : ScheduleDataSet {};

}
