#pragma once
#include "core/kinds/WindowType.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// Bonus: for an ad, once the free one is taken. Premium: in the golden line.
ENUM(DailyRewardType, None, Free, Bonus, Premium);
/// Locked: the golden line is closed. NotAvailableByTimer: it comes next.
ENUM(DailyRewardState, None, Locked, NotAvailableByProgress, NotAvailableByTimer, Available, Received);

/// One present of the calendar.
struct DailyReward {
    std::string id;
    int milestone = 0;   // its day
    DailyRewardType rewardType{};
    CashData reward;
    void Describe(Fields& f) { f(FIELDS(id, milestone, rewardType, reward)); }
};

struct DailyRewardConfig {
    LevelId unlockLevel;
    WindowType goldenPathLink;   // where the player can buy something
    std::vector<DailyReward> dailyRewardDates;
    void Describe(Fields& f) { f(FIELDS(unlockLevel, goldenPathLink, dailyRewardDates)); }
};

struct DailyRewardConfigDataSet : ConfigDataSet {
    DailyRewardConfig config;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(config));
    }
};

}
