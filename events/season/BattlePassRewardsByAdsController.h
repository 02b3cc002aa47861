#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "messages/AdTypes.h"
#include "meta/rewards/Pass.h"

namespace velmora {

class AdsController;
class BattlePassModel;
class WindowManager;

/// Presents of the season that cost an ad: `byAds.GiveOutRewardByAd(mark, PassLine::Free);`
class BattlePassRewardsByAdsController : public Object {
public:
    static AdTypes AdOf(PassLine line) {
        return line == PassLine::Bonus ? AdTypes::BattlePassBonusRewards : AdTypes::BattlePassRewardsByAds;
    }
    /// Offers the ad in a window, or shows it at once, as the remote setting says. Ends when the player has the present or doesn't want it.
    Task<> GiveOutRewardByAd(int mark, PassLine line);
    /// True when it was seen, and the present is the player's.
    Task<bool> ShowAdForReceivedReward(int mark, PassLine line);

private:
    BattlePassModel& season = Inject();
    AdsController& ads = Inject();
    WindowManager& windows = Inject();
};

}
