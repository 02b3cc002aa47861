#pragma once
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "engine/time/DateTime.h"
#include "messages/AdTimerStatus.h"
#include "messages/AdTypes.h"
#include "shop/ads/AdInfoDataSet.h"
#include "shop/ads/AdvertisingPersistentData.h"
#include "shop/ads/IAdsAdapter.h"

namespace velmora {

namespace state::advertisement {
struct AdState;
}

class AnalyticsController;
class GameState;
class IStateProvider;
class NetworkController;
class OffersController;
class OffersFiltersController;
class PlayerAttributionInfo;
class Preferences;
class ProgressControllerFacade;
class Ticker;
class TimeController;
class WindowManager;
struct AnalyticsInfoDataSet;
template <class T> class ApplicationConfig;

/// NotAvailable: the next one comes when its time is over. Locked: not for this player, or not yet.
ENUM(FeatureAdStatus, Available, NotAvailable, NotLoaded, NoConnection, Locked);
/// For the automated player each ad is over at once.
ENUM(ShowAdMode, Default, SkipAdCheat);

/// Ads that the player chooses to watch, because they pay.
///
///     if (co_await ads.Watch(AdTypes::Televisor)) OpenNextPresent();
///
/// What pays must be a service: a window may have closed, and its scene ended, when the ad is over.
class AdsController : public StateControllerBase {
public:
    AdsController();

    /// Shows one. True when it was seen to its end, and is to be paid, now. False at once when there is none,
    /// also for a second tap while one shows.
    Task<bool> Watch(AdTypes type);

    FeatureAdStatus GetAdStatus(AdTypes type) const;
    bool IsAdAvailableAndLoaded(AdTypes type) const { return GetAdStatus(type) == FeatureAdStatus::Available; }
    bool IsAdUnlocked(AdTypes type) const;
    bool AreOff() const { return isOff || adapter.IsRefused(); }   // nobody needs to wait for one

    AdTimerStatus GetAdTimerStatus(AdTypes type) const;
    TimeSpan GetAdTimeLeft(AdTypes type) const;    // nothing when no time runs
    TimeSpan GetAdTimeSpent(AdTypes type) const;   // since it began to run
    int GetAdCount(AdTypes type) const;            // watched since the long rest
    void SetAdCount(AdTypes type, int count);
    int GetAdAmount(AdTypes type) const;   // before the next one
    const AdInfo* InfoOf(AdTypes type) const;

    void StopAdTimer(AdTypes type);
    void ShowAdvertisementMode(ShowAdMode wanted) { mode = wanted; }
    void DebugStartAdCooldown(AdTypes type) { StartCooldown(type, true); }

    void PostLoad() override;

private:
    using AdState = state::advertisement::AdState;

    void OnLobby();
    Task<> Start();
    void OnReadyChanged();
    AdFormat GetProfitableAdType() const;
    const AdState* Find(AdTypes type) const;
    AdState& Saved(AdTypes type);
    void Count(AdTypes type);
    void StartCooldown(AdTypes type, bool isWatched);
    void FinishCooldown(AdTypes type);
    void UpdateAdsTimers();
    void CheckAdsWasOpened();
    void ClearOpenedAdType();
    void Tell(std::string_view event, AdTypes type) const;
    void TellChoice(AdFormat chosen) const;
    Task<> Save();

    RemoteSwitch remote{"Ads"};
    ApplicationConfig<AdInfoDataSet>& config = Inject();
    ApplicationConfig<AnalyticsInfoDataSet>& watchedCounts = Inject();
    AdvertisingPersistentDataProvider& testing = Inject();
    IAdsAdapter& adapter = Inject();
    IStateProvider& state = Inject();
    OffersController& offers = Inject();
    OffersFiltersController& filters = Inject();
    ProgressControllerFacade& progress = Inject();
    PlayerAttributionInfo& campaign = Inject();
    NetworkController& network = Inject();
    AnalyticsController& analytics = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
    Preferences& preferences = Inject();
    Lazy<GameState> game = Inject();
    Lazy<WindowManager> windows = Inject();
    Task<> starting;
    ShowAdMode mode = ShowAdMode::Default;
    bool isStarted = false, isActive = false, isOff = false, isShowing = false;
    bool mayBeInterstitial = false;   // ads that come by themselves may stand in for the others
};

}
