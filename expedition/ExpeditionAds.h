#pragma once
#include "engine/object/Object.h"
#include "engine/task/Task.h"
#include "engine/time/DateTime.h"
#include "messages/AdTypes.h"
#include "state/wallet/CashData.h"

namespace velmora {

class AdsController;
class Expeditions;
class Island;
class TimeController;
class WalletController;
class WindowManager;
struct AdInfoDataSet;
struct Ads_AvailabilityChanged;
struct Ads_RewardedEvent;
struct Ads_TimerStatusChanged;
struct ExpeditionAdSetting;
template <class T> class ApplicationConfig;

ENUM(AdTimerType, None, Cooldown, Activity);

/// Films that bring energy: from the shop's offer, from boxes, and from an alarm clock, which rings for a while and then rests.
class ExpeditionExternalAdController : public Object {
public:
    ExpeditionExternalAdController();

    static constexpr AdTypes ExpeditionAdTypes[] = {AdTypes::ExpClock, AdTypes::ExpShopOffer, AdTypes::ExpGiftbox};

    bool IsAdsSupported() const;
    bool IsAdAvailable(AdTypes type) const;
    CashData GetAdReward(AdTypes type) const;   // empty: none
    TimeSpan CooldownTimeLeft(AdTypes type) const;
    /// Pays when it was seen to its end.
    Task<bool> WatchAds(AdTypes type);
    /// The gift on the island is open in the same moment, and saved with what it brought.
    Task<bool> OpenGift(Ref<Island> island, std::uint64_t thing);
    CallbackList<AdTypes> DataChanged;

    // The alarm clock
    /// Each visit to the island winds it up again.
    void SetupTimer();
    void StopTimer();
    float ActivityShare() const;   // of its ringing that is left, 0 to 1
    bool IsUiUnlocked() const;     // the story has brought it out
    bool IsCooldownActive(AdTypes type) const;

private:
    const ExpeditionAdSetting* Setting() const;
    void StartTimer(AdTimerType type, TimeSpan length);
    void EndActivity();
    void OnFrame();
    void OnRewarded(const Ads_RewardedEvent& seen);
    void OnStatusChanged(const Ads_TimerStatusChanged& change);
    void OnFilmArrived(const Ads_AvailabilityChanged&);

    AdTimerType timer{};
    bool isWound = false;          // the player is on the island
    double length = 0, left = 0;   // seconds
    Ref<Island> giftIsland;
    std::uint64_t gift = 0;   // whose film runs
    AdsController& ads = Inject();
    ApplicationConfig<AdInfoDataSet>& config = Inject();
    Expeditions& expeditions = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
    Lazy<WindowManager> windows = Inject();
};

}
