#pragma once
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "shop/OfferKind.h"
#include "shop/OfferTiles.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/ConfigFilter.h"
#include "state/wallet/CashData.h"

namespace velmora {

namespace state::offers {
struct CurrentNoAds;
struct NoAdsOfferState;
}

class InterstitialAdsController;
class IStateProvider;
class OffersController;
class OffersFiltersController;
class PlayerAttributionInfo;
class TimeController;
class WindowManager;

/// When the offer shows by itself. Zeros ask nothing.
struct NoAdsOfferShowConfigurationData {
    std::string OfferId;
    bool ShowAfterAds = false;   // after ads that came by themselves; the timer waits for the first time, too
    int AdsSkipCount = 0;        // after each so many of them
    int OfferDisplayLimitOfDay = 0;
    int CooldownIntermediateMinutes = 0;   // besides, whenever so much time has passed
    std::string CampaingTag;               // misspelt in the data
    void Describe(Fields& f) {
        f(FIELDS(OfferId, ShowAfterAds, AdsSkipCount, OfferDisplayLimitOfDay, CooldownIntermediateMinutes, CampaingTag));
    }
};

struct NoAdsOfferData {
    std::string OfferId;
    CashData InApp, Reward;
    int Discount = 0;
    std::string Window, Widget;
    bool IsActive = false;
    std::vector<NoAdsOfferShowConfigurationData> Configurations;
    ConfigFilter Filter;
    void Describe(Fields& f) { f(FIELDS(OfferId, InApp, Reward, Discount, Window, Widget, IsActive, Configurations, Filter)); }
};

struct NoAdsOfferDataSet : ConfigDataSet {
    std::vector<NoAdsOfferData> offersData;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(offersData));
    }
};

/// For those who see ads that come by themselves: something to buy, after which there are none.
class NoAdsOfferController : public StateControllerBase, public OfferKind, public IOfferTiles {
public:
    NoAdsOfferController();

    bool IsActive() const;
    /// That which shall open by itself now, or none. Asking changes nothing.
    OfferPtr GetOffer() const;
    void OnAutoShown();
    void ActivateDebugMode();   // also without such ads

    void PostLoad() override { remote.Ask(); }
    std::string_view KindName() const override { return "NoAdsOffer"; }
    void List(std::vector<Offer>& offers) override;
    std::vector<RunningOffer> Running() override;
    void OfferPurchased(const Offer& offer) override;
    void AddTiles(std::vector<OfferTile>& tiles) override;

private:
    const NoAdsOfferData* Active() const;
    const NoAdsOfferShowConfigurationData* Configuration() const;
    bool IsToday(DateTime shown) const;
    void OnInterstitialClosed();
    state::offers::NoAdsOfferState& Saved() const;
    state::offers::CurrentNoAds& Counters() const;   // of the active offer

    RemoteSwitch remote{"NoAdsOffer", SwitchState::On};
    bool isInterstitialShown = false;   // since the last time
    bool isActiveDebugMode = false;
    ApplicationConfig<NoAdsOfferDataSet>& config = Inject();
    InterstitialAdsController& interstitials = Inject();
    PlayerAttributionInfo& campaign = Inject();
    OffersFiltersController& filters = Inject();
    IStateProvider& state = Inject();
    TimeController& time = Inject();
    Lazy<OffersController> offers = Inject();
    Lazy<WindowManager> windows = Inject();
};

}
