/*
 * Takes an ad from the request to its end, and decides when the next of its type may be watched.
 * The first lobby event runs Start, which asks the remote switch and the memory limit before the
 * adapter is initialized; until then every type is Locked. Watch shows one ad at a time, and its
 * caller pays when it returns true. Count, timer and timer status of each type live in the saved
 * state: StartCooldown sets them, UpdateAdsTimers ends them on the lobby's tick. A note in the
 * preferences tells the next start that the game ended during an ad.
 */
#include "shop/ads/AdsController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/device/DeviceInfo.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "core/network/NetworkController.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "messages/AdState.h"
#include "messages/AdsState.h"
#include "messages/PlayerState.h"
#include "shop/Audience.h"
#include "shop/OffersController.h"
#include "shop/ads/PlayerAttributionInfo.h"
#include "state/GameState.h"
#include "state/configs/AnalyticsInfoDataSet.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/windows/Prompts.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <cstdlib>

namespace velmora {

static const Installer adsControllerInstaller("AdsController",
                                              [](Container& c) { c.Single<AdsController>().As<IStateControllerInterface>(); });

using enum AdTypes;
// Written by Watch before an ad opens and deleted once it is over. If both are still there at the
// start, the game ended in between.
static constexpr const char *openedAdTypeKey = "OpenedAdTypeKey", *openedAdTimeKey = "OpenedAdTimeKey";

/// In reports most are called like their place, in small letters.
static constexpr std::pair<AdTypes, std::string_view> names[] = {
    {DoubleDailyBonus, "daily_bonus"},
    {BattlePassBonusRewards, "battlepass_bonus_ads"},
    {ExpClock, "expedition_ad_alarm"},
    {ExpShopOffer, "expedition_ad_shop"},
    {ExpGiftbox, "expedition_ad_container"},
    {BattlePassRewardsByAds, "battlepass_rewards_by_ads"},
    {BankAds, "bank_ads"},
};

static std::string AnalyticsName(AdTypes type) {
    const auto* named = std::ranges::find(names, type, &std::pair<AdTypes, std::string_view>::first);
    return named == std::end(names) ? ToLower(ToText(type)) : std::string(named->second);
}

/// A television rests also after an ad that was broken off.
static bool IsTelevisor(AdTypes type) { return type == Televisor || type == UniqueHotelTv; }
/// The daily bonus counts its own.
static bool IsCounted(AdTypes type) { return type != DoubleDailyBonus; }

AdsController::AdsController() {
    Listen<Game_MainMenuControllerEnabled, &AdsController::OnLobby>();
    Listen<&AdsController::UpdateAdsTimers>(ticker.OnOneSecondTickOnlyLobby);
    Listen<&AdsController::OnReadyChanged>(adapter.OnReadyChanged);
}

void AdsController::OnLobby() {
    if (!std::exchange(isStarted, true)) Start();
    else OnReadyChanged();   // a new level may have unlocked some
}

/// What the remote setting "Ads" says beside "Enabled".
struct AdsConfigResponse {
    bool DisabledByRAM = false;
    int MinRAM = 2048;   // megabytes
    bool RewAdReplacedInterAd = false;
    void Describe(Fields& f) { f(FIELDS(DisabledByRAM, MinRAM, RewAdReplacedInterAd)); }
};

// The campaign tag comes first because InfoOf chooses its rows by it. Any answer but On ends the
// start, yet isOff is set only for Off or for too little memory, so AreOff can stay false where no
// ads come.
Task<> AdsController::Start() {
    co_await campaign.WaitForCampaignTagAsync();
    const bool isOn = co_await remote.Ask() == SwitchState::On;
    AdsConfigResponse limits;
    remote.Read(limits);
    const bool isTooWeak = limits.DisabledByRAM && SystemMemoryMegabytes() < limits.MinRAM;
    isOff = remote.State() == SwitchState::Off || isTooWeak;
    if (!isOn || isTooWeak) co_return Log::Info("[ADS] Log: Ads are disabled {0}.", isOn ? "by Ram" : "by remote settings");
    mayBeInterstitial = limits.RewAdReplacedInterAd;
    isActive = co_await adapter.Initialize();
    if (!isActive) co_return Log::Error("[ADS] Error: AdsController. Initialize is failed.");
    CheckAdsWasOpened();
    OnReadyChanged();
}

void AdsController::OnReadyChanged() { EventManager::Fire(Ads_AvailabilityChanged{isActive && adapter.IsReady(GetProfitableAdType())}); }

/// Testers may want the kind that comes by itself.
AdFormat AdsController::GetProfitableAdType() const {
    using enum AdFormat;
    if (CheaterInfoProvider::IsPossibleInBuild() && testing.Data().useInterstitialInsteadOfRewarded) return Interstitial;
    // Rewarded is also the answer when neither kind is ready, so callers still have to ask the
    // adapter about the kind they get.
    if (!mayBeInterstitial || !adapter.IsReady(Interstitial)) return Rewarded;
    if (!adapter.IsReady(Rewarded)) return Interstitial;
    const std::optional<double> asked = adapter.LastAdRevenue(Rewarded), other = adapter.LastAdRevenue(Interstitial);
    // An interstitial must have earned strictly more, and both revenues must be known: 0.004
    // against 0.002 takes it, while a tie or an unknown value stays with Rewarded.
    return asked && other && *other > *asked ? Interstitial : Rewarded;
}

void AdsController::TellChoice(AdFormat chosen) const {
    using enum AdFormat;
    analytics.SendEvent("profitable_ad_type_info", {{"rew_ad_replaced_inter_ad_is", mayBeInterstitial},
                                                    {"interstitial_is_ready", adapter.IsReady(Interstitial)},
                                                    {"interstitial_revenue", adapter.LastAdRevenue(Interstitial).value_or(0)},
                                                    {"rewarded_is_ready", adapter.IsReady(Rewarded)},
                                                    {"rewarded_revenue", adapter.LastAdRevenue(Rewarded).value_or(0)},
                                                    {"result", chosen}});
}

Task<bool> AdsController::Watch(AdTypes type) {
    // Told before the check, so that refused attempts are in the statistics too.
    Tell("ad_try_show", type);
    if (isShowing || !IsAdAvailableAndLoaded(type)) co_return false;

    // Saved to disk before anything is shown; later would be too late if the game is killed during
    // the ad.
    preferences.SetText(openedAdTypeKey, ToText(type));
    preferences.SetText(openedAdTimeKey, Format("{0}", time.DateTimeNowUtc().Packed()));
    preferences.Save();
    isShowing = true;
    // Stands as it is under SkipAdCheat, where no adapter is asked, so that such an ad counts as
    // seen.
    AdEnd end = AdEnd::Seen;
    {
        // Ends with the block, before the events below go out, so a listener of Ads_Closed already
        // finds the way free for another ad.
        AtEnd closed([this] { isShowing = false; });
        const std::function<void()> onOpened = [this, type] {
            Tell("ad_opened", type);
            EventManager::Fire(Ads_Opened{type});
            Tell("ad_started", type);
        };
        if (mode == ShowAdMode::SkipAdCheat) onOpened();
        else {
            const AdFormat format = GetProfitableAdType();
            TellChoice(format);
            end = co_await adapter.Show(format, std::string(ToText(type)), onOpened);
        }
    }
    ClearOpenedAdType();
    // A failed ad neither counts nor starts a rest, and Ads_Closed is not fired for it.
    if (end == AdEnd::Failed) {
        Tell("ad_failed", type);
        EventManager::Fire(Ads_FailedToShow{type});
        windows->ShowWindow<AdErrorWindow>("ads");
        co_return false;
    }
    Tell("ad_ended", type);
    if (end == AdEnd::Seen) Count(type);
    else if (IsTelevisor(type)) StartCooldown(type, false);
    Tell("ad_closed", type);
    EventManager::Fire(Ads_Closed{type});
    // Not awaited on purpose: the result must reach the caller first, so that the count and the
    // payment land in the same save. Waiting here would write the count without the payment.
    Save();
    co_return end == AdEnd::Seen;
}

void AdsController::Count(AdTypes type) {
    std::int32_t& total = state.State().advertising.OrNew().totalWatchedAds;
    // Gets the total from before and after this ad, hence the call before the increment.
    SendReached(analytics, watchedCounts.DataSet().analyticsWatchedCounts, total, total + 1);
    ++total;
    Tell("ad_reward", type);
    Tell("ad_gain_reward", type);
    const bool hasOwnName = type == BankAds || type == DoubleDailyBonus;
    const std::string name = hasOwnName ? AnalyticsName(type) : std::string(ToText(type));
    // The amount is still the count without this ad, since StartCooldown raises it below: the
    // first one reports 0.
    analytics.SendEvent("AdShowed", {{"type", name}, {"amount", GetAdCount(type)}});
    if (IsCounted(type)) StartCooldown(type, true);
    StateChangedEvent::Fire();
    // Comes last, so that listeners see the new count and the running timer.
    EventManager::Fire(Ads_RewardedEvent{type});
}

/// In the next frame, when whoever asked for the ad has paid for it.
Task<> AdsController::Save() {
    co_await NextFrame();
    co_await game->ForceSavePlayerState();
}

void AdsController::Tell(std::string_view event, AdTypes type) const {
    analytics.SendEvent(event, {{"type", AnalyticsName(type)}, {"ad_source", adapter.SourceName()}, {"amount", GetAdCount(type)}});
}

// Looked up anew on each call, because tier, tag and filter can change while the game runs. Null
// means that this player has no such ad.
const AdInfo* AdsController::InfoOf(AdTypes type) const {
    const AdInfo* info = config.DataSet().GetAdInfo(type, offers.CurrentPlayerTier(), campaign.CurrentCampaignTag(), "Windows");
    return info && filters.Check(info->Filter) ? info : nullptr;
}

bool AdsController::IsAdUnlocked(AdTypes type) const {
    const AdInfo* info = isActive ? InfoOf(type) : nullptr;
    return info && info->amount > 0 && !adapter.IsRefused() && progress.IsLevelReached(info->unlockLevel, "Core");
}

// The first reason that applies wins: a type that rests while the network is gone says
// NoConnection, not NotAvailable.
FeatureAdStatus AdsController::GetAdStatus(AdTypes type) const {
    using enum FeatureAdStatus;
    if (!IsAdUnlocked(type)) return Locked;
    if (adapter.NeedsNetwork() && !network.IsNetworkReachable()) return NoConnection;
    if (GetAdTimerStatus(type) != AdTimerStatus::None) return NotAvailable;
    return adapter.IsReady(GetProfitableAdType()) ? Available : NotLoaded;
}

int AdsController::GetAdAmount(AdTypes type) const {
    const AdInfo* info = isActive ? InfoOf(type) : nullptr;
    return info ? info->amount : 0;
}

const AdState* AdsController::Find(AdTypes type) const {
    const Shared<AdsState>& saved = state.State().advertising;
    return saved ? saved->adStates.Find(int(type)) : nullptr;
}

// Unlike Find, this creates what is missing, the timer included, which is why callers may
// dereference the timer without a check.
AdState& AdsController::Saved(AdTypes type) {
    AdState& saved = state.State().advertising.OrNew().adStates.OrNew(int(type));
    saved.name = type;
    saved.timer.OrNew();
    return saved;
}

int AdsController::GetAdCount(AdTypes type) const { return Find(type) ? Find(type)->count : 0; }

void AdsController::SetAdCount(AdTypes type, int count) {
    Saved(type).count = count;
    StateChangedEvent::Fire();
}

AdTimerStatus AdsController::GetAdTimerStatus(AdTypes type) const { return Find(type) ? Find(type)->timerStatus : AdTimerStatus::None; }

TimeSpan AdsController::GetAdTimeLeft(AdTypes type) const {
    // A status other than None proves that Find has an entry, so the order of the two conditions
    // matters.
    if (GetAdTimerStatus(type) == AdTimerStatus::None || !Find(type)->timer) return {};
    // A time that is over stays at zero until UpdateAdsTimers ends the rest; up to then the status
    // is still not None.
    return std::max(OffTimerDataUtils::GetTimeLeft(*Find(type)->timer, time.DateTimeNowUtc()), TimeSpan());
}

TimeSpan AdsController::GetAdTimeSpent(AdTypes type) const {
    if (GetAdTimerStatus(type) == AdTimerStatus::None || !Find(type)->timer) return {};
    return std::max(OffTimerDataUtils::GetTimeSpent(*Find(type)->timer, time.DateTimeNowUtc()), TimeSpan());
}

/// Where nothing limits them, they are not counted. Once enough were watched, a running rest is left alone.
void AdsController::StartCooldown(AdTypes type, bool isWatched) {
    const AdInfo* info = InfoOf(type);
    if (!info || (info->cooldownHours <= 0 && info->cooldownIntermediateMinutes < 1)) return;
    AdState& saved = Saved(type);
    if (saved.count >= info->amount && saved.timerStatus != AdTimerStatus::None) return;
    if (isWatched) ++saved.count;
    StateChangedEvent::Fire();

    // With amount 2, 12 hours and 10 minutes, the first ad makes the count 1 and starts 10
    // minutes, the second makes it 2 and starts 12 hours.
    const bool isLong = saved.count >= info->amount && info->cooldownHours > 0;
    // Without a short rest the ad is only counted: with amount 5, 24 hours and 0 minutes, four ads
    // start no timer and the fifth starts the long one.
    if (!isLong && info->cooldownIntermediateMinutes < 1) return;
    OffTimerDataUtils::StartTimer(
        *saved.timer, time.DateTimeNowUtc(),
        isLong ? TimeSpan::FromHours(info->cooldownHours) : TimeSpan::FromMinutes(info->cooldownIntermediateMinutes));
    saved.timerStatus = isLong ? AdTimerStatus::Total : AdTimerStatus::Intermediate;
    analytics.SendEvent("cooldown", {{"source", ToLower(ToText(type))}, {"type", "start"}});
    EventManager::Fire(Ads_TimerStatusChanged{type, saved.timerStatus});
}

void AdsController::FinishCooldown(AdTypes type) {
    AdState& saved = Saved(type);
    const AdInfo* info = InfoOf(type);
    // The end of a short rest keeps the count, or the long one would never be reached. Where a row
    // has no long rest, each short one clears it.
    if (saved.timerStatus == AdTimerStatus::Total || (info && info->cooldownHours <= 0)) saved.count = 0;
    saved.timerStatus = AdTimerStatus::None;
    OffTimerDataUtils::Stop(*saved.timer);
    StateChangedEvent::Fire();
    analytics.SendEvent("cooldown", {{"source", ToLower(ToText(type))}, {"type", "finish"}});
    EventManager::Fire(Ads_TimerStatusChanged{type, AdTimerStatus::None});
}

void AdsController::UpdateAdsTimers() {
    const DateTime now = time.DateTimeNowUtc();
    // Collected first, because FinishCooldown fires events whose listeners may add to adStates,
    // which must not happen while it is being walked through.
    std::vector<AdTypes> resting;
    for (const auto& [type, saved] : state.State().advertising.OrNew().adStates)
        if (saved.timerStatus != AdTimerStatus::None) resting.push_back(AdTypes(type));
    for (AdTypes type : resting) {
        OffTimerData& timer = *Saved(type).timer;
        // Begins again with the timer's own length: 11 hours into a rest of 12, a clock set back
        // by 30 gives minus 19 hours spent and would leave 31 to wait; so it is 12 again.
        if (OffTimerDataUtils::GetTimeSpent(timer, now) < TimeSpan())   // the clock was set back
            OffTimerDataUtils::StartTimer(timer, now, OffTimerDataUtils::GetDeltaTime(timer));
        if (!OffTimerDataUtils::IsTicking(timer, now)) FinishCooldown(type);
        else EventManager::Fire(Ads_TimerChange{type, GetAdTimeLeft(type)});
    }
}

/// Older saves have timers of which nobody says what they measure.
void AdsController::PostLoad() {
    // Total is the status whose end also clears the count, so such a player starts afresh
    // afterwards.
    for (const auto& [type, saved] : state.State().advertising.OrNew().adStates)
        if (saved.timer && OffTimerDataUtils::IsActive(*saved.timer) && saved.timerStatus == AdTimerStatus::None)
            saved.timerStatus = AdTimerStatus::Total;
}

/// The game ended during an ad. A television then rests since that time.
void AdsController::CheckAdsWasOpened() {
    AdTypes type{};
    // A missing or unreadable number becomes 0, which counts as no note at all.
    const std::int64_t opened = std::atoll(preferences.GetText(openedAdTimeKey).c_str());
    if (!FromText(preferences.GetText(openedAdTypeKey), type) || opened == 0) return;
    if (IsTelevisor(type) && GetAdTimerStatus(type) == AdTimerStatus::None) {
        // False, because nobody knows that the ad was seen to its end: it rests, but is not
        // counted.
        StartCooldown(type, false);
        const TimeSpan since = time.DateTimeNowUtc() - DateTime::FromPacked(opened);
        // Moves the fresh timer on by the time since the ad opened: of 30 minutes, 10 are left
        // after 20. A clock set back in between adds nothing.
        OffTimerDataUtils::PlusTime(*Saved(type).timer, float(std::max(since, TimeSpan()).TotalHours()));
    }
    ClearOpenedAdType();
}

void AdsController::ClearOpenedAdType() {
    preferences.Delete(openedAdTypeKey);
    preferences.Delete(openedAdTimeKey);
    preferences.Save();
}

void AdsController::StopAdTimer(AdTypes type) {
    // Goes the same way as a rest that ran out, so stopping a long one clears the count too.
    if (GetAdTimerStatus(type) != AdTimerStatus::None) FinishCooldown(type);
}

}
