#pragma once
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "shop/ads/AdsController.h"
#include "shop/ads/AdvertisingPersistentData.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class GivingOutAwardsController;
class WalletController;

/// After a level Riruzo would like to see a film. Who watches it with him draws a reward from a deck.
class AdsOrderController : public StateControllerBase {
public:
    AdsOrderController();

    const std::vector<CashData>& AdsOrderRewards() const { return config.DataSet().adOrderRewards; }
    bool IsAvailable() const;
    /// There is one now or in a moment.
    bool IsWanted() const;
    /// Pays and shows the reward, whatever has become of the window.
    Task<> ShowAd();
    CallbackList<> Rewarded;   // it has been paid, and shows next

    Task<> DebugReward() { return Reward(); }   // without an ad
    std::vector<std::string> DebugGetAvailableRewardIds();
    const std::vector<std::string>& DebugGetReceivedRewardIds() { return saved.Data().adsOrderReceivedRewardIds; }
    void DebugEndLevel() { isLevelEnd = true; }

    void PostLoad() override { remote.Ask(); }

private:
    std::vector<std::string> Deck() const;
    Task<> Reward();
    void OnLevelEnd() { isLevelEnd = true; }

    RemoteSwitch remote{"AdsOrder", SwitchState::On};
    bool isLevelEnd = false;   // since the last film
    ApplicationConfig<AdInfoDataSet>& config = Inject();
    AdvertisingPersistentDataProvider& saved = Inject();
    AdsController& ads = Inject();
    WalletController& wallet = Inject();
    Lazy<GivingOutAwardsController> awards = Inject();
};

}
