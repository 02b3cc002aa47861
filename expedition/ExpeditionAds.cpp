/*
 * Pays expedition energy for watched ads and runs the alarm clock that decides when the clock's ad
 * may be watched. WatchAds and OpenGift only start an ad; the energy is paid in OnRewarded, when
 * the ads side fires its event, so the result of a watch pays nothing by itself. The clock has two
 * time stamps in the current island's save and a countdown in memory: SetupTimer picks the phase
 * from the stamps, and OnFrame runs it down. Arriving ads can start the clock only between
 * SetupTimer and StopTimer.
 */
#include "expedition/ExpeditionAds.h"
#include "core/AtStart.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "shop/ads/AdInfoDataSet.h"
#include "shop/ads/AdsController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

class ExpeditionDialogsWindow;

static const Installer expeditionAds("ExpeditionAdsInstaller", [](Container& c) {
    c.Single<ExpeditionExternalAdController>();
    AtStart<ExpeditionExternalAdController>(c);
});

/// What each pays, and how reports call it.
struct ExpeditionAd {
    AdTypes type;
    // A pointer to member, so that one lookup serves each kind of ad, whichever setting row
    // applies.
    int ExpeditionAdSetting::*energy;
    const char* source;
};
static constexpr ExpeditionAd expeditionAdRows[] = {
    {AdTypes::ExpClock, &ExpeditionAdSetting::expClockEnergy, "expedition_ad_alarm"},
    {AdTypes::ExpShopOffer, &ExpeditionAdSetting::expShopOfferEnergy, "expedition_ad_shop"},
    {AdTypes::ExpGiftbox, &ExpeditionAdSetting::expGiftboxEnergy, "expedition_ad_container"},
};
// Null also tells callers that an ad is none of the expedition's, and they then leave it alone.
static const ExpeditionAd* FindExpeditionAd(AdTypes type) {
    const auto* row = std::ranges::find(expeditionAdRows, type, &ExpeditionAd::type);
    return row == std::end(expeditionAdRows) ? nullptr : row;
}

ExpeditionExternalAdController::ExpeditionExternalAdController() {
    Ticker& ticker = Inject();
    Listen<&ExpeditionExternalAdController::OnFrame>(ticker.OnTick);
    Listen<&ExpeditionExternalAdController::OnRewarded>();
    Listen<&ExpeditionExternalAdController::OnStatusChanged>();
    Listen<&ExpeditionExternalAdController::OnFilmArrived>();
}

/// A later row counts more.
const ExpeditionAdSetting* ExpeditionExternalAdController::Setting() const {
    // Without a running event there is no setting at all, even if a "Default" row exists.
    // Otherwise the event's own row wins over the default, wherever the two stand in the list.
    const std::string event = expeditions.InPlay().EventId();
    const ExpeditionAdSetting *own = nullptr, *common = nullptr;
    for (const ExpeditionAdSetting& row : config.DataSet().expeditionAdSettings) {
        if (row.IsEmpty()) continue;
        if (row.eventId == event) own = &row;
        if (row.eventId == "Default") common = &row;
    }
    return event.empty() ? nullptr : own ? own : common;
}

bool ExpeditionExternalAdController::IsAdsSupported() const { return !ads.AreOff(); }

bool ExpeditionExternalAdController::IsAdAvailable(AdTypes type) const {
    // The clock's ad has one more condition than the others: it can be watched only while the
    // clock rings.
    return FindExpeditionAd(type) && Setting() && ads.IsAdAvailableAndLoaded(type) &&
           (type != AdTypes::ExpClock || timer == AdTimerType::Activity);
}

CashData ExpeditionExternalAdController::GetAdReward(AdTypes type) const {
    const ExpeditionAd* ad = FindExpeditionAd(type);
    const ExpeditionAdSetting* setting = Setting();
    // An amount of zero or less gives an empty reward, which OnRewarded takes as nothing to pay.
    return ad && setting && setting->*ad->energy > 0 ? CashData{{ItemIds::ExpeditionEnergy, setting->*ad->energy}} : CashData();
}

TimeSpan ExpeditionExternalAdController::CooldownTimeLeft(AdTypes type) const {
    // The ad system's own wait comes first. Only when it has none does the clock's rest count, and
    // the other kinds then get zero.
    if (ads.GetAdStatus(type) == FeatureAdStatus::NotAvailable) return ads.GetAdTimeLeft(type);
    return type == AdTypes::ExpClock && timer == AdTimerType::Cooldown ? TimeSpan::FromSeconds(left) : TimeSpan();
}

bool ExpeditionExternalAdController::IsCooldownActive(AdTypes type) const { return CooldownTimeLeft(type) > TimeSpan(); }

Task<bool> ExpeditionExternalAdController::WatchAds(AdTypes type) { co_return IsAdAvailable(type) && co_await ads.Watch(type); }

Task<bool> ExpeditionExternalAdController::OpenGift(Ref<Island> island, std::uint64_t thing) {
    // One gift at a time: a second call returns false while the first ad runs. The thing must
    // exist on the map, since the result of Find is used unchecked.
    if (gift || island->DeedFor(*island->map.Find(thing)) != Deed::Film) co_return false;
    giftIsland = island;
    gift = thing;
    // Forgets the gift however the watch ends, so that one given up doesn't block the next or get
    // opened by a later reward.
    AtEnd closed([this] { gift = 0; });
    co_return co_await WatchAds(AdTypes::ExpGiftbox);
}

void ExpeditionExternalAdController::OnRewarded(const Ads_RewardedEvent& seen) {
    const CashData reward = GetAdReward(seen.Type);
    // This also stops ads of other features, for which GetAdReward is empty, so the row looked up
    // in the next line is never null.
    if (reward.IsEmpty()) return;
    wallet.Payroll(reward, {"ads", FindExpeditionAd(seen.Type)->source});
    // The exchange clears the gift as it is opened, so a second event for the same watch can't
    // open it again.
    if (seen.Type == AdTypes::ExpGiftbox && gift && giftIsland) giftIsland->SetLook(*giftIsland->map.Find(std::exchange(gift, 0)), 1);
    if (seen.Type == AdTypes::ExpClock && timer == AdTimerType::Activity) EndActivity();
    DataChanged(seen.Type);
}

void ExpeditionExternalAdController::OnStatusChanged(const Ads_TimerStatusChanged& change) {
    if (!FindExpeditionAd(change.Type)) return;
    if (change.Type == AdTypes::ExpClock && isWound) SetupTimer();
    DataChanged(change.Type);
}

/// The clock waits for one to ring.
void ExpeditionExternalAdController::OnFilmArrived(const Ads_AvailabilityChanged&) {
    // A clock that already rings or rests is left as it is; only one that found no ad earlier is
    // tried again.
    if (isWound && timer == AdTimerType::None) SetupTimer();
    for (const AdTypes type : ExpeditionAdTypes) DataChanged(type);
}

// The alarm clock

bool ExpeditionExternalAdController::IsUiUnlocked() const {
    const Expedition& expedition = expeditions.InPlay();
    if (!IsAdsSupported() || !expedition.Data()) return false;
    bool isAsked = false, isUnlocked = false;
    for (const UIActivationSettingsItem& item : expedition.Data()->uiActivationSettingsItems) {
        // Only items that name the alarm widget matter. One of them with its flag set is enough,
        // and if no item names it, the clock is out from the start.
        if (!std::ranges::count(item.Waypoints, "ExpeditionAlarmAdWidget")) continue;
        isAsked = true;
        isUnlocked |= expedition.GetFlag(item.FlagId);
    }
    return isUnlocked || !isAsked;
}

/// Whole each time, so that nobody finds it nearly run down. A clock that was ahead lets nobody wait longer.
void ExpeditionExternalAdController::SetupTimer() {
    // Set before the early returns, so that a clock that can't start yet is tried again by
    // OnFilmArrived.
    isWound = true;
    timer = AdTimerType::None;
    const ExpeditionAdSetting* setting = Setting();
    if (!setting || !IsUiUnlocked() || !ads.IsAdAvailableAndLoaded(AdTypes::ExpClock)) return;
    const AdInfo* info = ads.InfoOf(AdTypes::ExpClock);
    if (!info) return;
    auto& saved = expeditions.InPlay().Current().adData.OrNew();
    const TimeSpan activity = TimeSpan::FromSeconds(setting->expClockTimerSec);
    const TimeSpan rest = TimeSpan::FromMinutes(info->cooldownIntermediateMinutes);
    const DateTime now = time.DateTimeNowUtc();
    // A stamp in the future never counts. With a span of 60 seconds, a stamp 59 seconds old is
    // still within it and one 60 seconds old is not.
    const auto isWithin = [&](std::int64_t since, TimeSpan span) { return since <= now.Ticks() && DateTime(since) + span > now; };
    if (isWithin(saved.LastAlarmAdActivityStartTimeTicks, activity)) return StartTimer(AdTimerType::Activity, activity);
    if (isWithin(saved.LastAlarmAdActivityEndTimeTicks, rest)) return StartTimer(AdTimerType::Cooldown, rest);
    // Neither phase is under way, so a new ringing begins and its start is saved at once; a return
    // within the span then finds it and doesn't begin another.
    saved.LastAlarmAdActivityStartTimeTicks = now.Ticks();
    StateChangedEvent::Fire();
    StartTimer(AdTimerType::Activity, activity);
}

// The saved stamps stay, so the next SetupTimer can still tell which phase is under way.
void ExpeditionExternalAdController::StopTimer() {
    isWound = false;
    timer = AdTimerType::None;
}

void ExpeditionExternalAdController::StartTimer(AdTimerType type, TimeSpan span) {
    timer = type;
    length = left = span.TotalSeconds();
    DataChanged(AdTypes::ExpClock);
}

void ExpeditionExternalAdController::EndActivity() {
    // The stamp must be written before SetupTimer, which reads it to choose the next phase.
    expeditions.InPlay().Current().adData.OrNew().LastAlarmAdActivityEndTimeTicks = time.DateTimeNowUtc().Ticks();
    StateChangedEvent::Fire();
    SetupTimer();
}

/// It doesn't run down while people talk.
void ExpeditionExternalAdController::OnFrame() {
    if (timer == AdTimerType::None) return;
    // Only the ringing is held up by dialogs; the rest goes on behind them.
    if (timer == AdTimerType::Activity && windows->IsWindowOpened<ExpeditionDialogsWindow>()) return;
    left -= Clock::Delta();
    if (left > 0) return;
    if (timer == AdTimerType::Activity) return EndActivity();
    SetupTimer();
}

float ExpeditionExternalAdController::ActivityShare() const {
    // With 45 of 60 seconds left this gives 0.75. The check of the length keeps out a division by
    // zero when the configured span is empty.
    return timer == AdTimerType::Activity && length > 0 ? float(std::clamp(left / length, 0.0, 1.0)) : 0;
}

}
