#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/configs/ScheduleDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// A stretch of the road of presents, shown as one bar.
struct FireworksPack {
    std::vector<int> thresholds;   // fireworks in all; they go on from pack to pack
    std::vector<CashData> rewardIds;
    void Describe(Fields& f) { f(FIELDS(thresholds, rewardIds)); }
};

/// The present that one plays for.
struct July4MainReward {
    int packId = 0, milestone = 0;
    void Describe(Fields& f) { f(FIELDS(packId, milestone)); }
};

struct July4LivesConfig {
    int maxLives = 5, liveRechargeInterval = 0 /* seconds */, liveRestorePrice = 0;
    void Describe(Fields& f) { f(FIELDS(maxLives, liveRechargeInterval, liveRestorePrice)); }
};

struct July4DataSet : ConfigDataSet {
    std::vector<FireworksPack> personalRewardPacks;
    July4MainReward mainReward;
    July4LivesConfig livesConfig;

    void Describe(Fields& f);
    void Check() const;   // refuses a road that doesn't lead on
};

struct July4ScheduleSet : ScheduleDataSet {};

}
