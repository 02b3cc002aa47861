#pragma once
#include "events/fashion/FashionFeverModel.h"

namespace velmora {

namespace state::fashion_fever {
struct FashionFeverDailyQuestsModelData;
}

/// The chests for the tasks of one day. The first one holds more, once for each player.
class FashionFeverDailyQuestsMilestonesModel : public Object, public RewardTrack {
public:
    FashionFeverDailyQuestsMilestonesModel();

    int Score() const override;   // tasks that are done today
    bool IsReceived(int mark) const override;
    CashData RewardOf(int mark) const override;

    void CountTask();
    /// What waits now must have been put aside.
    void BeginDay();

private:
    state::fashion_fever::FashionFeverDailyQuestsModelData& Saved() const;
    void SetReceived(int mark) override;
    WalletFlowMessage RewardSource(int) const override { return {"fashion_fever_mission_milestone", "fashion_fever"}; }

    FashionFeverModel& event = Inject();
};

}
