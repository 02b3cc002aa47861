/*
 * Runs a sale that multiplies the crystals of the bank's packs until its time or its purchases are
 * used up. Items that begin a sale come in through the wallet and wait in the save;
 * TryActivateSale turns one into the running sale or lengthens that one. A date's reward takes the
 * same path: it is noted as received, paid out through the wallet and its item used at once. A
 * tick each second ends the sale and watches the dates. Changes to the saved data go through Saved
 * and are followed by TellChange, so that listeners hear of them.
 */
#include "shop/crystalsale/BankCrystalSaleFacade.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "core/events/WindowEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "messages/BankCrystalSaleActiveSaleData.h"
#include "messages/BankCrystalSaleItemProtoData.h"
#include "messages/BankCrystalSaleScheduleData.h"
#include "messages/PlayerState.h"
#include "shop/Audience.h"
#include "shop/purchases/PurchasesController.h"
#include "shop/purchases/PurchasingAnalyticsController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowController.h"
#include <algorithm>
#include <cmath>

namespace velmora {

class ShopWindow;

using namespace BankCrystalSaleUtils;

static const SettingsEntry<BankCrystalSaleDataSet> settings("BankCrystalSaleSettings");
static const SettingsEntry<BankCrystalSaleScheduleSet> dates("BankCrystalSaleScheduleSettings");
static const Installer bankCrystalSaleInstaller("BankCrystalSaleInstaller", [](Container& c) {
    // The two need each other: the facade takes this one directly, while this one holds the facade
    // as Lazy, which breaks the circle.
    c.Single<BankCrystalSaleWalletController>();
    c.Single<BankCrystalSaleFacade>().As<IStateControllerInterface, OfferKind>();
});

static constexpr const char* AnalyticsName = "bank_crystal_sale";
static constexpr const char *FromReward = "reward", *FromSchedule = "schedule";
// Not a hard limit: NoteReceived keeps more while their dates are not over.
static constexpr std::size_t MaxSavedSchedulesCount = 2;

void BankCrystalSaleDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(scheduleSettings));
}

void BankCrystalSaleFacade::PostLoad() {
    // Must be there before the first Tick, which looks through the dates.
    schedule = LiveopsConfig<BankCrystalSaleScheduleSet>();
    // Settles the save before the first second has passed: a sale that ran out while the player
    // was away ends here.
    Tick();
    Ticker& ticker = Inject();
    Listen<&BankCrystalSaleFacade::Tick>(ticker.OnOneSecondTickUnscaled);
    Listen<&BankCrystalSaleFacade::OnWindowShow>();
    AskRemoteSettings();
}

// PostLoad doesn't wait for this. ActiveSchedule finds no date until the switch is on, so
// listeners are told again once the answer is here.
Task<> BankCrystalSaleFacade::AskRemoteSettings() {
    co_await remote.Ask();
    OnRunningChanged();
}

// Makes an empty record when the save has none, so callers needn't test for null. The running sale
// inside it may still be null.
BankCrystalSaleData& BankCrystalSaleFacade::Saved() const { return state.State().bankCrystalSaleData.OrNew(); }

void BankCrystalSaleFacade::TellChange() {
    StateChangedEvent::Fire();
    OnRunningChanged();
}

// The sale that runs

/// Until its end has been told: what is seen at that moment can still be bought.
bool BankCrystalSaleFacade::HasActiveSale() const { return PurchasesLeft() > 0; }

// Never below zero, also when the end has passed and Tick has not cleared the sale yet. Tick
// compares with exactly zero and relies on this.
TimeSpan BankCrystalSaleFacade::TimeLeft() const {
    return Active() ? std::max(ToDateTime(Active()->endDate) - time.DateTimeNowUtc(), TimeSpan()) : TimeSpan();
}

int BankCrystalSaleFacade::MultiplierPercent() const { return HasActiveSale() ? Active()->multiplierPercent : 100; }
int BankCrystalSaleFacade::TotalPurchaseCount() const { return Active() ? Active()->totalPurchaseCount : 0; }

/// While the store asks, the player may still say no.
int BankCrystalSaleFacade::PurchasesLeft() const {
    if (!Active()) return 0;
    // Of 3 purchases with 1 completed and 1 open in this sale, 1 is left. While a purchase is in
    // progress the open ones are not taken off, and it is 2.
    const int paidLater = purchases->PurchaseInProgress() ? 0 : purchases->OpenPurchasesIn(SaleId());
    return Active()->totalPurchaseCount - Active()->completedPurchaseCount - paidLater;
}

/// Each sale has its own: what was pressed in one doesn't count in the next. Statistics read it up to the "#".
std::string BankCrystalSaleFacade::SaleId() const {
    // A start at second 1700000000 gives "bank_crystal_sale#1700000000". With no sale the id is
    // empty.
    return Active() ? Format("{0}#{1}", AnalyticsName, ToDateTime(Active()->startDate).UnixSeconds()) : "";
}

bool BankCrystalSaleFacade::CanUseSale(const Offer& offer) const {
    // Judged by the default reward, not by the one being changed. A pack with anything besides
    // crystals doesn't take part.
    const bool isCrystalPack = offer.DefaultReward.ItemsCount() == 1 && offer.DefaultReward.GetCrystals() > 0;
    return offer.OfferType == OfferType::SmallBankOffer && isCrystalPack && HasActiveSale();
}

void BankCrystalSaleFacade::ModifyReward(const Offer& offer, CashData& reward) {
    if (!CanUseSale(offer)) return;
    // Held at 100 or more, so a sale can't make a pack smaller.
    const double factor = std::max(MultiplierPercent(), 100) / 100.0;
    // Parts of a crystal are dropped: 15 crystals at 150 percent make 22.5, and the player gets
    // 22.
    reward.SetItemAmount(ItemIds::Crystals, int(std::floor(reward.GetCrystals() * factor)));
}

std::string BankCrystalSaleFacade::GetSaleIdByOffer(const Offer& offer) const { return CanUseSale(offer) ? SaleId() : ""; }

/// One that was pressed in no sale, or in another, is none of its purchases.
void BankCrystalSaleFacade::OfferPurchased(const Offer& offer) {
    if (!Active() || offer.Sale != SaleId()) return;
    // The record stays after the last purchase. HasActiveSale is false from then on, and the next
    // Tick clears it.
    ++Active()->completedPurchaseCount;
    TellChange();
}

/// A clock that was set back must not make it longer.
void BankCrystalSaleFacade::KeepWithinClock() {
    if (!Active() || ToDateTime(Active()->startDate) <= time.DateTimeNowUtc()) return;
    // Taken before the start is overwritten, since both ends are needed. A sale from 10:00 to
    // 11:00 with the clock back at 9:00 then runs from 9:00 to 10:00.
    const TimeSpan length = ToDateTime(Active()->endDate) - ToDateTime(Active()->startDate);
    SetTime(Active()->startDate, time.DateTimeNowUtc());
    SetTime(Active()->endDate, time.DateTimeNowUtc() + length);
    TellChange();
}

/// Tells when a sale is over, and when a date has come or gone.
void BankCrystalSaleFacade::Tick() {
    // Comes first, because the time left is counted from the clock: with a start that lies ahead
    // it would be longer than the sale.
    KeepWithinClock();
    // Ending the sale already tells the listeners, so the look at the dates waits for the next
    // tick.
    if (Active() && (TimeLeft() == TimeSpan() || !HasActiveSale())) return DeactivateActiveSale();
    const LiveopsConfigData* now = ActiveSchedule();
    // The exchange gives back the old id, while the right side is read only when the two are
    // compared, after the new one is stored. So this is old against new. No date counts as an
    // empty id.
    if (std::exchange(lastSchedule, now ? now->id : "") != lastSchedule) OnRunningChanged();
}

// Only the running sale goes; the items that wait and the dates received stay.
void BankCrystalSaleFacade::DeactivateActiveSale() {
    Saved().activeSaleData = nullptr;
    TellChange();
}

void BankCrystalSaleFacade::OnWindowShow(const Window_Show& event) {
    if (!event.Window || !event.Window->Is<ShopWindow>() || !HasActiveSale()) return;
    const std::string name = ConvertMultiplierToAnalyticFormat(MultiplierPercent());
    purchaseAnalytics->OfferWindowShow({.OfferId = AnalyticsName}, Active()->source,
                                       {{"type", name}, {"system_type", name}, {"timeleft", int(TimeLeft().TotalSeconds())}});
}

// What begins one

static BankCrystalSaleItemData ToItem(const BankCrystalSaleItemProtoData& saved) {
    return {saved.multiplierPercent, saved.durationMinutes, saved.purchaseCount};
}

bool BankCrystalSaleFacade::CanActivateSale(const BankCrystalSaleItemData& item) const {
    // A running sale can be lengthened only by an item of the same multiplier: at 150 percent an
    // item of 200 has to wait until it is over.
    return !HasActiveSale() || MultiplierPercent() == item.MultiplierPercent;
}

// Takes the first in saved order that may begin now, so one that has to wait doesn't hold up those
// behind it.
std::optional<BankCrystalSaleItemData> BankCrystalSaleFacade::TryGetAvailableToStartSaleItem() const {
    const auto found = Saved().saleItems.Find([this](const auto& saved) { return CanActivateSale(ToItem(saved)); });
    return found ? std::optional(ToItem(*found)) : std::nullopt;
}

int BankCrystalSaleFacade::GetSaleItemCount(const BankCrystalSaleItemData& item) const {
    // Items are equal when multiplier, minutes and purchases agree. Where they came from is not
    // compared.
    return int(std::ranges::count(Saved().saleItems, item, ToItem));
}

bool BankCrystalSaleFacade::TryActivateSale(const BankCrystalSaleItemData& item) {
    const auto owned = Saved().saleItems.Find([&](const auto& saved) { return ToItem(saved) == item; });
    if (!owned || !CanActivateSale(item)) return false;
    const TimeSpan length = TimeSpan::FromMinutes(item.DurationMinutes);
    // Only the end moves. With 10 minutes left, an item of 30 makes it 40, while the count of
    // purchases and the source stay as they were.
    if (HasActiveSale()) AddTime(Active()->endDate, length);
    else {
        // Also replaces a sale whose purchases are used up but which Tick has not cleared yet.
        BankCrystalSaleActiveSaleData& fresh = *(Saved().activeSaleData = New<BankCrystalSaleActiveSaleData>());
        fresh.multiplierPercent = item.MultiplierPercent;
        fresh.totalPurchaseCount = item.PurchaseCount;
        fresh.source = owned->source;
        SetTime(fresh.startDate, time.DateTimeNowUtc());
        SetTime(fresh.endDate, time.DateTimeNowUtc() + length);
    }
    // Removed only after its source was copied into the new sale.
    Saved().saleItems.Remove(*owned);
    const std::string name = ConvertMultiplierToAnalyticFormat(item.MultiplierPercent);
    analytics.SendEvent("event_start", {{"id", name}, {"type", name}});
    TellChange();
    return true;
}

void BankCrystalSaleFacade::AddSaleItem(std::string_view itemId, const WalletFlowMessage& message) {
    const std::optional<BankCrystalSaleItemData> item = TryExtractSaleItemData(itemId);
    if (!item) return;
    BankCrystalSaleItemProtoData& saved = Saved().saleItems.Add();
    saved.multiplierPercent = item->MultiplierPercent;
    saved.durationMinutes = item->DurationMinutes;
    saved.purchaseCount = item->PurchaseCount;
    // Anything but a date counts as a reward, so just these two words reach the save.
    saved.source = message.subSource == FromSchedule ? FromSchedule : FromReward;
    // Sent after the item was added, so the balance includes it.
    analytics.SendEvent("currency_flow", {{"amount", 1},
                                          {"type", AnalyticsName},
                                          {"source", message.source},
                                          {"sub_source", ConvertMultiplierToAnalyticFormat(item->MultiplierPercent)},
                                          {"balance", GetSaleItemCount(*item)}});
    TellChange();
}

void BankCrystalSaleFacade::RemoveSaleItem(std::string_view itemId) {
    const std::optional<BankCrystalSaleItemData> item = TryExtractSaleItemData(itemId);
    // An id that is no sale item gives an empty optional, which equals none of the saved ones, and
    // nothing is removed.
    const int index = Saved().saleItems.FindIndex([&](const auto& saved) { return item == ToItem(saved); });
    if (index < 0) return;
    Saved().saleItems.RemoveAt(index);
    TellChange();
}

// Dates

static bool IsReceived(const BankCrystalSaleData& saved, const std::string& scheduleId) {
    return bool(saved.schedules.Find([&](const auto& one) { return one.scheduleId == scheduleId && one.rewardReceived; }));
}

// The first date in the settings' order that takes place and was not received yet. With the
// feature off there is none.
const LiveopsConfigData* BankCrystalSaleFacade::ActiveSchedule() const {
    if (!IsFeatureEnabled()) return nullptr;
    for (const LiveopsConfigData& one : schedule.schedules)
        if (filters.TakesPlace(one) && !IsReceived(Saved(), one.id)) return &one;
    return nullptr;
}

/// The item in a reward that begins a sale.
static std::optional<BankCrystalSaleItemData> FindSaleItem(const CashData& reward) {
    for (const auto& [id, amount] : reward.Items())
        if (const auto item = TryExtractSaleItemData(id)) return item;
    return {};
}

std::optional<CashData> BankCrystalSaleFacade::TryGetScheduleReward() const {
    const LiveopsConfigData* now = ActiveSchedule();
    if (!now) return {};
    const auto& all = config.DataSet().scheduleSettings;
    const auto found = std::ranges::find(all, now->settingId, &BankCrystalSaleScheduleSettingConfigData::settingId);
    if (found == all.end()) return Log::Error("ScheduleSettingData wasn't found. SettingId: {0}", now->settingId), std::nullopt;
    // Only the first entry whose filter fits is looked at. If its reward can't begin a sale now,
    // later ones are not tried.
    const auto fitting = std::ranges::find_if(found->settings, [this](const auto& one) { return filters.Check(one.filter); });
    if (fitting == found->settings.end()) return {};
    const std::optional<BankCrystalSaleItemData> item = FindSaleItem(fitting->reward);
    // All or nothing: without a usable sale item the rest of the reward is held back too, and the
    // date stays open for later.
    return item && CanActivateSale(*item) ? std::optional(fitting->reward) : std::nullopt;
}

std::optional<CashData> BankCrystalSaleFacade::TryActivateScheduleSale() {
    const std::optional<CashData> reward = TryGetScheduleReward();
    if (!reward) return {};
    // The date must be noted before the payout. Adding the item tells listeners of a change, and
    // they would still find this reward on offer. Its id is read in the same step, as
    // ActiveSchedule skips the date once it is noted.
    NoteReceived(ActiveSchedule()->id);
    WalletController& wallet = Inject();
    wallet.Payroll(*reward, {reward->CashId, FromSchedule});
    // The payout has put the item into the save, where this call looks for it and uses it up.
    TryActivateSale(*FindSaleItem(*reward));
    return reward;
}

/// A date that is not over yet is never forgotten: it would bring its reward again.
void BankCrystalSaleFacade::NoteReceived(const std::string& scheduleId) {
    auto& saved = Saved().schedules;
    BankCrystalSaleScheduleData& added = saved.Add();
    added.scheduleId = scheduleId;
    added.rewardReceived = true;
    // A date that is no longer in the settings counts as over, since it can't bring its reward
    // again.
    const auto isOver = [this](const BankCrystalSaleScheduleData& one) {
        const auto* date = FindBy(schedule.schedules, one.scheduleId, &LiveopsConfigData::id);
        return !date || date->EndDateTimeUtc() <= time.DateTimeNowUtc();
    };
    // Drops the first finished one until two are left or none is finished. With three saved and
    // one of them over, that one goes; with none over all three stay.
    for (int old; saved.size() > MaxSavedSchedulesCount && (old = saved.FindIndex(isOver)) >= 0;) saved.RemoveAt(old);
}

void BankCrystalSaleFacade::DebugClear() {
    state.State().bankCrystalSaleData = New<BankCrystalSaleData>();
    TellChange();
}

// The items

BankCrystalSaleWalletController::BankCrystalSaleWalletController() {
    WalletController& wallet = Inject();
    wallet.SubscribeExternalController(*this);
}

/// A line is one item, whatever its amount.
void BankCrystalSaleWalletController::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [id, amount] : reward.Items())
        if (IsBankCrystalSaleItem(id)) sale->AddSaleItem(id, message);
}

bool BankCrystalSaleWalletController::Debit(const CashData& price, const WalletFlowMessage&, const WalletTarget& target) {
    // Asked before anything is taken, so a price that can't be paid in full removes no item.
    if (!CanAfford(price, target)) return false;
    for (const auto& [id, amount] : price.Items())
        if (IsBankCrystalSaleItem(id)) sale->RemoveSaleItem(id);
    return true;
}

void BankCrystalSaleWalletController::Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) {
    Payroll(price, message, target);
}

bool BankCrystalSaleWalletController::CanAfford(const CashData& price, const WalletTarget& target) {
    // Items that are not of the sale have no count here. Their own amount stands in for it, so
    // they never make the price too high.
    for (const auto& [id, amount] : price.Items())
        if (amount > GetItemCount(id, target).value_or(amount)) return false;
    return true;
}

void BankCrystalSaleWalletController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    for (const auto& [id, amount] : reward.Items())
        if (IsBankCrystalSaleItem(id)) predicted.SetItemAmount(id, amount);
}

// No value means that the id is not a sale item; zero means that the player has none of that kind.
std::optional<int> BankCrystalSaleWalletController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    const std::optional<BankCrystalSaleItemData> item = TryExtractSaleItemData(itemId);
    return item ? std::optional(sale->GetSaleItemCount(*item)) : std::nullopt;
}

}
