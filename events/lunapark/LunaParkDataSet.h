#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/configs/ScheduleDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

struct LunaParkRewardConfig {
    CashData reward;
    void Describe(Fields& f) { f(FIELDS(reward)); }
};

struct LunaParkPinConfig {
    int targetTotalScore = 0;   // won levels, from the park's first gate on
    LunaParkRewardConfig freeReward;
    void Describe(Fields& f) { f(FIELDS(targetTotalScore, freeReward)); }
};

/// From one gate to the next.
struct LunaParkMilestoneConfig {
    std::vector<LunaParkPinConfig> pins;
    void Describe(Fields& f) { f(FIELDS(pins)); }
};

struct LunaParkEventConfig {
    std::string settingId;   // as the schedule names it
    std::vector<LunaParkMilestoneConfig> milestones;
    CashData mainRewardFree;   // at the road's end
    void Describe(Fields& f) { f(FIELDS(settingId, milestones, mainRewardFree)); }
};

struct LunaParkDataSet : ConfigDataSet {
    std::vector<LunaParkEventConfig> eventSettings;
    void Describe(Fields& f);
    void Check() const;   // refuses a road without pins, and one that leads to nothing
    const LunaParkEventConfig* FindSettings(std::string_view settingId) const;
};

struct LunaParkScheduleSet : ScheduleDataSet {};

}
