/*
 * Sells upgrade tiers and carries them from payment to the hotel. A purchase goes through Buy to
 * StartDelivery, which starts a timer, packs the tier or installs it at once. The lobby tick packs
 * what has arrived, payment in crystals packs it early, and an ad shortens the wait.
 * CleanFinishedUpgrades then unpacks, and that is when the owned tier rises. The timer, the packed
 * count and the tier are kept in the shop's saved UpgradeState, and the events tell others of each
 * step.
 */
#include "level/upgrades/UpgradesController.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/Ticker.h"
#include "core/time/TimeDataExtensions.h"
#include "core/time/TimeLeft.h"
#include "engine/Log.h"
#include "level/upgrades/IUpgradePayments.h"
#include "messages/UpgradeState.h"
#include "shop/ads/AdsController.h"
#include "shop/express/ExpressOffersController.h"
#include "state/configs/GeneralConfigs.h"
#include "state/progress/ProgressBranchAnalyticsUtility.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/WalletController.h"
#include <algorithm>
#include <cmath>

namespace velmora {

/// With these the player learns to upgrade: he sees at once what it brings.
static constexpr std::string_view firstUpgrades[] = {"ny_soap", "001a_mop_holder"};

static bool IsRunning(const UpgradeState& upgrade) { return upgrade.timer && OffTimerDataUtils::IsActive(*upgrade.timer); }

UpgradesController::UpgradesController() {
    Listen<&UpgradesController::OnOneSecondTick>(ticker.OnOneSecondTickOnlyLobby);
    Listen<Game_MainMenuControllerEnabled, &UpgradesController::OnLobby>();
    Listen<StartMenuLoaded, &UpgradesController::OnStartMenu>();
    Listen<&UpgradesController::OnBuffSet>();
}

// Delivery times are in minutes: 30 with a coefficient of 2 gives 30 * 60 / 2 = 900 seconds. Zero
// means that no timer is needed.
TimeSpan UpgradesController::GetDeliveryTime(const UpgradeTierData& tier, bool forceCheckPlane) const {
    if (buffs.IsBuffEffective(BuffName::InstantDelivery)) return {};
    return TimeSpan::FromSeconds(std::round(tier.DeliveryTime * 60 / express->CalculateCoefTimer(forceCheckPlane)));
}

bool UpgradesController::IsOnItsWay(const UpgradeState& upgrade) const { return upgrade.packed > 0 || IsRunning(upgrade); }

bool UpgradesController::IsStillToBePaid(const std::string& id) const {
    All<IUpgradePayments> sellers = Inject();   // which need us, too
    for (const IUpgradePayments& seller : sellers)
        if (seller.IsStillToBePaid(id)) return true;
    return false;
}

// Needs an entry that came from the shop, which gives each one a timer.
TimeSpan UpgradesController::GetTimeLeft(const UpgradeState& upgrade) const {
    return LeftOf(ToDateTime(upgrade.timer->startTime), OffTimerDataUtils::GetDeltaTime(*upgrade.timer), time);
}

int UpgradesController::GetPayoffPrice(const UpgradeState& upgrade) const {
    return GeneralConfigs::UpgradePayoffPrice(GetTimeLeft(upgrade).TotalMinutes());
}

int UpgradesController::Coins() const { return wallet.GetItemCount(ItemIds::Coins, shop.Purse()); }
int UpgradesController::Crystals() const { return wallet.GetItemCount(ItemIds::Crystals); }

// The item is a snapshot from before the purchase, so its NextTier() still names the tier just
// bought when the event is sent, even if that tier has been installed meanwhile.
bool UpgradesController::RaiseTier(const std::string& id) {
    std::optional<UpgradeShop::Item> item = shop.GetItem(id);
    if (!item || !wallet.CanAfford(item->Price(), shop.Purse()) || !Buy(*item, item->Price(), "upgrade")) return false;
    SendEvent("upgrade_bought", id, item->NextTier());
    StateChangedEvent::Fire();
    return true;
}

// The price mixes the coins that the player has with crystals for the rest, and Buy takes both in
// one debit. With no coins the price is in crystals alone.
bool UpgradesController::RaiseTierForHard(const std::string& id, int coins, int crystals) {
    std::optional<UpgradeShop::Item> item = shop.GetItem(id);
    CashData price;
    if (coins > 0) price.SetRegionCoins(progress.CurrentProgress().CurrentLevelId().region, coins);
    price.SetCurrency(CurrencyName::Crystal, crystals);
    if (!item || !wallet.CanAfford(price, shop.Purse()) || !Buy(*item, price, "upgrade_exchange")) return false;
    SendEvent("upgrade_bought", id, item->NextTier(), crystals);
    EventManager::Fire(Upgrades_DeliveryLaunched{id, GetDeliveryTime(item->Next())});
    StateChangedEvent::Fire();
    return true;
}

// All refusals come before the debit, so nothing is paid for a tier that is locked, past the last
// one, already on its way or waiting for another payment. One upgrade thus has one purchase under
// way at a time.
bool UpgradesController::Buy(const UpgradeShop::Item& item, const CashData& price, std::string_view source) {
    UpgradeState* upgrade = shop.GetUpgradeData(item.Id());
    if (!upgrade || !item.CanBuyNext() || IsOnItsWay(*upgrade) || IsStillToBePaid(item.Id())) return false;
    if (!wallet.Debit(price, {std::string(source), item.Id()}, shop.Purse())) {
        Log::Error("Upgrade raise tier debit failed: id={0}; cashId={1};", item.Id(), price.CashId);
        return false;
    }
    StartDelivery(*upgrade, item);
    return true;
}

// With a length, the tier travels on a timer. Without one it is packed at once, except that the
// first upgrades go straight from tier 0 to 1 with no unpacking.
void UpgradesController::StartDelivery(UpgradeState& upgrade, const UpgradeShop::Item& item) {
    if (TimeSpan length = GetDeliveryTime(item.Next()); length > TimeSpan()) {
        OffTimerDataUtils::StartTimer(*upgrade.timer, time.DateTimeNowUtc(), length);
        return EventManager::Fire(Upgrades_DeliveryLaunched{upgrade.name, length});
    }
    if (upgrade.tier != 0 || std::ranges::find(firstUpgrades, upgrade.name) == std::end(firstUpgrades)) return Deliver(upgrade);
    InstantUpgrade(upgrade, item);
}

// The owned tier stays as it is; packed remembers what waits until CleanFinishedUpgrades adds it.
void UpgradesController::Pack(UpgradeState& upgrade) {
    OffTimerDataUtils::Stop(*upgrade.timer);
    ++upgrade.packed;
    StateChangedEvent::Fire();
}

void UpgradesController::Deliver(UpgradeState& upgrade) {
    Pack(upgrade);
    EventManager::Fire(Upgrades_UpgradeDelivered{upgrade.name});
}

// Leaves shownTier alone, so whoever follows that one still has the old look.
void UpgradesController::Install(UpgradeState& upgrade, int tier) {
    upgrade.tier = tier;
    EventManager::Fire(Upgrades_UpgradeTierChange{upgrade});
}

// Goes around packing: the tier rises here, held to the last one, and packed does not change.
void UpgradesController::InstantUpgrade(UpgradeState& upgrade, const UpgradeShop::Item& item) {
    OffTimerDataUtils::Stop(*upgrade.timer);
    Install(upgrade, std::min(upgrade.tier + 1, item.LastTier()));
    EventManager::Fire(Upgrades_UpgradeDelivered{upgrade.name});
}

void UpgradesController::OnBuffSet(const Buff_HadSet& event) {
    if (event.Name == BuffName::InstantDelivery) CheckInstantDeliveries();
}

/// What is on its way when the buff begins stands in the hotel at once.
void UpgradesController::CheckInstantDeliveries() {
    ProgressStrategy::Upgrades* upgrades = shop.SavedUpgrades();
    if (!upgrades || !buffs.IsBuffEffective(BuffName::InstantDelivery)) return;
    for (auto [id, upgrade] : *upgrades) {
        if (!IsRunning(upgrade)) continue;
        // What this hotel does not have keeps its timer.
        if (std::optional<UpgradeShop::Item> item = shop.GetItem(id)) InstantUpgrade(upgrade, *item);
    }
    StateChangedEvent::Fire();
}

// Ticks do nothing until the flag is set. Deliveries are checked here too, as the buff may have
// begun before the lobby opened.
void UpgradesController::OnLobby() {
    isHotelOpen = true;
    CheckInstantDeliveries();
}

void UpgradesController::OnOneSecondTick() {
    ProgressStrategy::Upgrades* upgrades = isHotelOpen ? shop.SavedUpgrades() : nullptr;
    if (!upgrades) return;
    const bool isInstant = buffs.IsBuffEffective(BuffName::InstantDelivery);
    // Taken once, so that all deliveries of a tick are judged by the same moment.
    const DateTime now = time.DateTimeNowUtc();
    for (auto [id, upgrade] : *upgrades) {
        if (!IsRunning(upgrade)) continue;
        if (OffTimerDataUtils::KeepPace(*upgrade.timer, now)) StateChangedEvent::Fire();
        if (isInstant || OffTimerDataUtils::IsComplete(*upgrade.timer, now)) Deliver(upgrade);
    }
    // A second round, after the arrivals are packed, so that timers are reported just for what is
    // still travelling.
    for (auto [id, upgrade] : *upgrades)
        if (IsRunning(upgrade)) EventManager::Fire(Upgrades_TimerChange{true, id, GetTimeLeft(upgrade)});
}

bool UpgradesController::PayoffTimer(const std::string& id) {
    UpgradeState* upgrade = shop.GetUpgradeData(id);
    if (!upgrade || !IsRunning(*upgrade)) return false;
    // Has to be worked out before Pack stops the timer, as the price depends on the time left.
    const int crystals = GetPayoffPrice(*upgrade);
    const CashData price{{ItemIds::Crystals, crystals}};
    if (!wallet.CanAfford(price, shop.Purse()) || !wallet.Debit(price, {"upgrade_speedup", id}, shop.Purse())) return false;
    // Packing does not raise the tier, so the one paid for is the next.
    SendEvent("upgrade_speedup", id, upgrade->tier + 1, crystals);
    Pack(*upgrade);
    EventManager::Fire(Upgrades_UpgradeTierChange{*upgrade});
    EventManager::Fire(Upgrades_UpgradeDelivered{id});
    express->UpgradePayoffed();
    return true;
}

TimeSpan UpgradesController::GetSpeedupTime(const UpgradeState& upgrade) {
    const std::optional<UpgradeShop::Item> item = shop.GetItem(upgrade.name);
    return item ? item->Next().GetSpeedupTime(GetTimeLeft(upgrade)) : TimeSpan();
}

// The id is a copy because the task goes on after the caller has returned, when a reference might
// no longer hold.
Task<> UpgradesController::SpeedUpByAd(std::string id) {
    if (const UpgradeState* pressed = shop.GetUpgradeData(id); pressed && ads->IsAdAvailableAndLoaded(AdTypes::DeliveryBoost))
        analytics.SendEvent("AdButtonClicked", {{"type", ToText(AdTypes::DeliveryBoost)}, {"upg", id}, {"tier", pressed->tier}});
    if (!co_await ads->Watch(AdTypes::DeliveryBoost)) co_return;
    // Looked up again, since the delivery may have ended while the ad was running. Then there is
    // nothing left to shorten.
    UpgradeState* upgrade = shop.GetUpgradeData(id);
    if (!upgrade || !IsRunning(*upgrade)) co_return;
    SendEvent("upgrade_ad_speedup", id, upgrade->tier + 1);
    PlusTimeById(id, float(GetSpeedupTime(*upgrade).TotalHours()));
    StateChangedEvent::Fire();
    // Packs a delivery that the ad has just finished, or reports its new time, without waiting for
    // the next second.
    OnOneSecondTick();
    express->UpgradeSpeedUppedByAds();
}

void UpgradesController::PlusTimeById(const std::string& id, float hours) {
    if (UpgradeState* upgrade = shop.GetUpgradeData(id)) OffTimerDataUtils::PlusTime(*upgrade->timer, hours);
}

// Asks the same two things as CleanFinishedUpgrades, so true means that there is something to
// unpack.
bool UpgradesController::HasFinishedUpgrades() const {
    ProgressStrategy::Upgrades* upgrades = shop.SavedUpgrades();
    if (!upgrades) return false;
    for (auto [id, upgrade] : *upgrades)
        if (upgrade.packed > 0 && shop.GetItem(id)) return true;
    return false;
}

std::vector<UpgradesController::FinishedUpgrade> UpgradesController::CleanFinishedUpgrades() {
    std::vector<FinishedUpgrade> finished;
    ProgressStrategy::Upgrades* upgrades = shop.SavedUpgrades();
    if (!upgrades) return finished;
    for (auto [id, upgrade] : *upgrades) {
        std::optional<UpgradeShop::Item> item = shop.GetItem(id);
        if (upgrade.packed <= 0 || !item) continue;
        const int oldTier = upgrade.tier;
        // Empties packed as it is added, so that nothing is unpacked twice. Tier 1 with two packed
        // and a last tier of 2 gives 2.
        const int tier = std::min(upgrade.tier + std::exchange(upgrade.packed, 0), item->LastTier());
        finished.push_back({id, oldTier, tier});
        Install(upgrade, tier);
        SendEvent("upgrade_received", id, tier);
    }
    if (!finished.empty()) StateChangedEvent::Fire();
    return finished;
}

// Sets the tier as given, up or down, without a payment. Packed tiers and a running timer are not
// touched.
void UpgradesController::ForceUpgrade(const std::string& id, int tier) {
    UpgradeState* upgrade = shop.GetUpgradeData(id);
    if (!upgrade) return;
    Install(*upgrade, tier);
    EventManager::Fire(Upgrades_UpgradeDelivered{id});
    StateChangedEvent::Fire();
}

// Packs one more tier of each thing that is owned and can still be bettered, free of charge; a
// running delivery is ended by it.
void UpgradesController::DebugDeliver() {
    for (const UpgradeShop::Item& item : shop.Items())
        if (UpgradeState* upgrade = item.CanBuyNext() && item.Tier() >= 0 ? shop.GetUpgradeData(item.Id()) : nullptr) Deliver(*upgrade);
}

// Brings saved tiers in line with those that come by themselves at the current level. A tier that
// is reached lifts a lower one up to it. One that is too early takes the upgrade down to the tier
// before, if forceDown is set: owning 2 while 2 is still locked gives 1.
void UpgradesController::PushAutoUnlocks(bool forceDown, bool overwritePreview) {
    ProgressStrategy::Upgrades* upgrades = shop.SavedUpgrades();
    const int level = progress.CurrentProgress().CurrentLevelId().level;
    if (!upgrades) return;
    for (auto [id, upgrade] : *upgrades) {
        std::optional<UpgradeShop::Item> item = shop.GetItem(id);
        for (int i = 0; item && i <= item->LastTier(); ++i) {
            const UpgradeTierData& tier = item->Data().Tiers[i];
            const bool isTooEarly = tier.IsLockedAt(level);
            if (!tier.AutoUnlockAtLevel() || (isTooEarly ? !forceDown || upgrade.tier < i : upgrade.tier > i)) continue;
            if (const int unlocked = isTooEarly ? i - 1 : i; upgrade.tier != unlocked) Install(upgrade, unlocked);
            // Marks the change as already shown. Otherwise shownTier keeps its old value.
            if (overwritePreview) upgrade.shownTier = upgrade.tier;
        }
    }
}

void UpgradesController::SendEvent(std::string_view name, const std::string& id, int tier, int crystals) {
    ProgressStrategy& current = progress.CurrentProgress();
    EventParameters parameters{{"upgrade_id", ComposeUpgradeId(current.CurrentLevelId(), current.Id(), id)},
                               {"upgrade_tier", tier},
                               {"status", express->IsOfferPurchased() ? "bonus" : "null"}};
    // Sent just for purchases that cost crystals, so a missing value means none were paid.
    if (crystals > 0) parameters["buyout"] = crystals;
    analytics.SendEvent(name, parameters);
}

}
