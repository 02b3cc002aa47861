#pragma once
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "shop/ads/AdInfoDataSet.h"
#include "shop/ads/AdvertisingPersistentData.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class AnalyticsController;
class IAdsAdapter;
class IStateProvider;
class OffersFiltersController;
class PlayerAttributionInfo;
class PurchasesController;
class TimeController;

/// Ads that nobody has asked for: one may follow a won level, in the lobby. Who has ever bought something sees none,
/// and without the remote setting "Interstitial" nobody does. They pay nothing.
class InterstitialAdsController : public StateControllerBase {
public:
    InterstitialAdsController();

    /// A level was won: the next lobby may show one. Or it shall not.
    void Require(bool isWanted) { isRequired = isWanted; }

    bool Activate = true;   // none comes while the game plays itself

    bool IsInterstitialAdsEnabled() const { return CurInterstitialAdInfo() && IsUnlocked(); }
    bool IsAutoShowInterstitialEnabled() const;
    /// Null when this player has none.
    const InterstitialAdInfo* CurInterstitialAdInfo() const;
    Task<> ShowInterstitial();
    CallbackList<> InterstitialAdClosed;

    /// It has just seen the first one of this run, and may still be offered to be rid of them.
    bool IsNoAdsWindowWanted() const { return isNoAdsWindowWanted; }
    void OnNoAdsWindowShown() { isNoAdsWindowWanted = false; }

    std::string GetDebugInfo();
    void PostLoad() override { Start(); }

private:
    Task<> Start();
    void OnLobby();
    void UpdateSettings();
    bool IsUnlocked() const;
    bool Available() const;
    void InviteToNoAds(const InterstitialAdInfo& info);
    AdvertisingPersistentDataBase& Saved() const { return saved.Data(); }

    RemoteSwitch remote{"Interstitial"};
    bool isRequired = false, isNoAdsWindowWanted = false, wasInvited = false;
    double shownAt = -1;   // in this run
    ApplicationConfig<AdInfoDataSet>& config = Inject();
    AdvertisingPersistentDataProvider& saved = Inject();
    IAdsAdapter& adapter = Inject();
    IStateProvider& state = Inject();
    OffersFiltersController& filters = Inject();
    PlayerAttributionInfo& campaign = Inject();
    PurchasesController& purchases = Inject();
    AnalyticsController& analytics = Inject();
    TimeController& time = Inject();
};

}
