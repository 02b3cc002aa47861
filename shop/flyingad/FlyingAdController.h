#pragma once
#include "core/ILiveFeature.h"
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "shop/ads/AdsController.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class AdsOrderController;
class ProgressControllerFacade;
class Ticker;
class WalletController;
struct Ads_RewardedEvent;
struct Level_End;

/// Now and then something flies through the lobby and carries a present. Who catches it sees an ad, and has it.
class FlyingAdController : public StateControllerBase, public ILiveFeature {
public:
    FlyingAdController();

    bool IsFeatureEnabled() const { return remote.State() == SwitchState::On; }
    const std::string& SkinId() const { return config.DataSet().flyingAdConfig.skinId; }
    /// Null when the data have none.
    const CashData* FlyingAdReward() const;

    bool CanShowAdWidget() const;
    void OnShown();   // it flies
    /// It was caught.
    Task<> ShowAd();
    CallbackList<bool> OnFlyingAdShowed;   // whether it was paid; in the same frame

    TimeSpan LastRewardedAdTimeLeft() const;   // until it may fly after another ad
    TimeSpan LastShowWidgetTimeLeft() const;   // until it flies without a won level
    void DebugResetRewardedAdTimer() { lastRewardedAdTime = DateTime::Min; }
    void DebugResetLastShowWidgetTimer() { lastShowWidgetTime = DateTime::Min; }
    void DebugResetTimers();
    void DebugReceiveReward();

    void PostLoad() override;

    std::string_view FeatureName() const override { return "FlyingAd"; }
    bool IsFeatureActive() const override { return IsFeatureEnabled(); }

private:
    Task<> Ask();
    void OnRewarded();
    void OnLevelEnd(const Level_End& event);
    void EndRestAtMidnight();
    TimeSpan LeftOf(int minutes, DateTime since) const;

    RemoteSwitch remote{"FlyingAd"};
    DateTime lastRewardedAdTime, lastShowWidgetTime;   // of this run
    bool levelWasWin = false;                          // since the last time
    ApplicationConfig<AdInfoDataSet>& config = Inject();
    AdsController& ads = Inject();
    AdsOrderController& order = Inject();
    WalletController& wallet = Inject();
    ProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
};

}
