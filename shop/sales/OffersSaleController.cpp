/*
 * Runs timed sales that multiply the crystals of offers carrying a sale's key. CheckAllSales asks
 * the remote settings for each key, EndOf fixes the end, and Begin writes the sale to the player's
 * state and puts it into running. Tick then reports the time left each second in the lobby and
 * switches off what has ended. The saved state remembers ends, shown windows and purchases across
 * starts, while running holds only what is active now. During a crystal sale the lists and factors
 * come out empty, but the clocks of running sales go on.
 */
#include "shop/sales/OffersSaleController.h"
#include "core/EventManager.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/OfferEvents.h"
#include "core/events/SettingsEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/SaleOfferStateInfo.h"
#include "messages/SalePurchaseInfo.h"
#include "messages/SaleStateInfo.h"
#include "shop/OffersController.h"
#include "shop/crystalsale/BankCrystalSaleFacade.h"
#include "shop/offerwall/OfferwallController.h"
#include "state/configs/LocksController.h"
#include <algorithm>
#include <cstdio>

namespace velmora {

static const Installer offersSaleControllerInstaller("OffersSaleController", [](Container& c) {
    c.Single<OffersSaleController>().As<IStateControllerInterface>().As<OfferKind>();
});

static constexpr std::string_view LockId = "OffersSale";

// A sale without offers counts as sold out, so Begin records it but never runs it.
static bool IsSoldOut(const state::offers_sale::SaleStateInfo& sale) {
    for (const auto& [id, offer] : sale.offers)
        if (!offer.purchasesInfo) return false;
    return true;
}

/// "48", or "1.12:00:00" for a day and a half; the seconds may be missing.
static std::optional<TimeSpan> ReadDuration(const std::string& text) {
    int days = 0, hours = 0, minutes = 0, seconds = 0, read = 0;
    const char* clock = text.c_str();
    // %n stores how many characters were read, and the text must end right there. "48" passes as
    // hours; "1.12:00:00" stops at the dot and goes on below.
    if (std::sscanf(clock, "%d%n", &hours, &read) == 1 && !clock[read]) return TimeSpan::FromHours(hours);
    // sscanf returns 1 with or without the dot, so only read tells them apart. For "12:30" it
    // stays 0 and the 12 is not taken as days; for "1.12:00:00" it becomes 2 and the clock part
    // starts at "12".
    if (read = 0; std::sscanf(clock, "%d.%n", &days, &read) == 1 && read > 0) clock += read;
    else days = 0;
    if (std::sscanf(clock, "%d:%d:%d%n", &hours, &minutes, &seconds, &read) != 3 &&
        std::sscanf(clock, "%d:%d%n", &hours, &minutes, &read) != 2)
        return {};
    if (clock[read]) return {};
    // "1.12:00:00" gives ((1 * 24 + 12) * 60 + 0) * 60 + 0 = 129600 seconds, or 36 hours.
    return TimeSpan::FromSeconds(((days * 24.0 + hours) * 60 + minutes) * 60 + seconds);
}

void OffersSaleController::PostLoad() {
    running.Clear();   // another save has sales of its own
    Ticker& ticker = Inject();
    Listen<&OffersSaleController::Tick>(ticker.OnOneSecondTickOnlyLobby);
    Listen<&OffersSaleController::OnConnectionChanged>();
    CheckAllSales();
}

void OffersSaleController::OnConnectionChanged(const Network_ConnectionStatusChanged& event) {
    // While suspended nothing is asked for; Tick makes the check once the suspension ends.
    if (event.NetworkReachable && !wasSuspended) CheckAllSales();
}

OrderedMap<std::string, std::vector<OfferPtr>> OffersSaleController::OffersByKey() {
    OrderedMap<std::string, std::vector<OfferPtr>> byKey;
    for (const OfferPtr& offer : offers->Offers())
        for (const std::string& key : offer->SaleKeys)
            if (!key.empty()) byKey[key].push_back(offer);
    return byKey;
}

bool OffersSaleController::IsSuspended() const { return locks.IsLocked(LockId) || crystalSale.HasActiveSale(); }

Task<> OffersSaleController::CheckAllSales() {
    // The result is kept so that Tick can notice the moment when the suspension is over.
    if ((wasSuspended = IsSuspended())) co_return;
    for (const auto& [key, sold] : OffersByKey()) {
        SalesConfigResponse config;
        if (!TryParse(co_await remoteSettings.GetStringAsync(key), config) || !config.Enabled) continue;
        // Without an Id the due date serves as one, and failing that the key. A changed due date
        // then counts as a new sale in Begin.
        for (const std::string& name : {config.DueDate, key})
            if (config.Id.empty()) config.Id = name;
        if (const std::optional<DateTime> end = EndOf(key, config); end && time.DateTimeNowUtc() < *end) Begin(key, {config, *end}, sold);
    }
}

/// The end of a sale that the player has seen already stays, whatever the clock says now.
std::optional<DateTime> OffersSaleController::EndOf(const std::string& saleKey, const SalesConfigResponse& config) const {
    const auto* saved = state.State().sales.Find(saleKey);
    if (saved && saved->saleId == config.Id)
        if (const std::optional<DateTime> end = DateTime::Parse(saved->dueDate)) return end;
    // A duration counts from now only until Begin has saved the end. A sale of "48" first seen on
    // Monday noon still ends on Wednesday noon when it is checked again on Tuesday.
    if (const std::optional<TimeSpan> length = ReadDuration(config.Duration)) return time.DateTimeNowUtc() + *length;
    return DateTime::Parse(config.DueDate, config.DateFormat);
}

void OffersSaleController::Begin(const std::string& saleKey, Sale sale, const std::vector<OfferPtr>& sold) {
    auto& sales = state.State().sales;
    // Another id means a new sale under the same key, so the old record goes, and with it the
    // purchases and the mark that the window was shown.
    if (const auto* saved = sales.Find(saleKey); saved && saved->saleId != sale.config.Id) sales.Remove(saleKey);
    auto& saved = sales.OrNew(saleKey);
    saved.saleId = sale.config.Id;
    saved.dueDate = sale.end.ToText();
    saved.dateFormat = "O";
    // OrNew leaves offers that are already recorded as they are, so a repeated check does not
    // forget what was bought.
    for (const OfferPtr& offer : sold) saved.offers.OrNew(offer->OfferId).offerId = offer->OfferId;
    if (!IsSoldOut(saved)) running[saleKey] = std::move(sale);
    StateChangedEvent::Fire();
    OnRunningChanged();
}

void OffersSaleController::DebugBegin(const std::string& saleKey, TimeSpan length) {
    // Dropping the record makes the window unseen and the offers unsold again, even if the last
    // sale was a debug one too.
    state.State().sales.Remove(saleKey);
    Begin(saleKey, {{.Enabled = true, .Id = "debug"}, time.DateTimeNowUtc() + length}, OffersByKey().Get(saleKey));
}

void OffersSaleController::Tick() {
    if (wasSuspended && !IsSuspended()) CheckAllSales();
    // The loop goes over a copy because OffSale removes entries from running. If a sale vanishes
    // meanwhile, its TimeLeft is zero and OffSale finds nothing to remove.
    for (const auto& [key, sale] : OrderedMap(running)) {
        if (TimeLeft(key) <= TimeSpan()) OffSale(key);
        else EventManager::Fire(SaleTick{key, std::int64_t(TimeLeft(key).TotalSeconds())});
    }
}

void OffersSaleController::OffSale(const std::string& saleKey) {
    // The event fires only when something was really removed, and listeners already see the sale
    // gone. The key is read after the removal, so it must not be a reference into running.
    if (!running.Remove(saleKey)) return;
    EventManager::Fire(SaleTimeIsUp{saleKey});
    OnRunningChanged();
}

// What is known of it

/// A save that has just been loaded may not know the sale yet.
bool OffersSaleController::WasWindowShown(const std::string& saleKey) const {
    const auto* saved = state.State().sales.Find(saleKey);
    return saved && saved->windowShown;
}

/// Its time may have run out during a level.
bool OffersSaleController::CanShow(const std::string& saleKey) const {
    return TimeLeft(saleKey) > TimeSpan() && (saleKey != OfferwallSaleKey || offerwall->OfferwallIsOn());
}

std::vector<std::string> OffersSaleController::GetAvailableSales() const {
    std::vector<std::string> known;
    if (crystalSale.HasActiveSale()) return known;
    for (const auto& [key, sale] : running)
        if (WasWindowShown(key) && CanShow(key)) known.push_back(key);
    return known;
}

std::string OffersSaleController::GetNotShownSaleOfferId() const {
    if (crystalSale.HasActiveSale()) return "";
    for (const auto& [key, sale] : running)
        if (!WasWindowShown(key) && CanShow(key)) return key;
    return "";
}

void OffersSaleController::ShowWindow(const std::string& saleKey) {
    auto* saved = state.State().sales.Find(saleKey);
    // exchange sets the mark and returns the old one, so a second call fires no events.
    if (!saved || std::exchange(saved->windowShown, true)) return;
    EventManager::Fire(SaleWindowShown{saleKey});
    StateChangedEvent::Fire();
}

int OffersSaleController::GetSaleFactor(const std::string& saleKey) const {
    if (const Sale* sale = running.Find(saleKey)) return sale->config.X;
    Log::Error("Sale not found: {0}", saleKey);
    return 2;
}

TimeSpan OffersSaleController::TimeLeft(const std::string& saleKey) const {
    const Sale* sale = running.Find(saleKey);
    return sale ? sale->end - time.DateTimeNowUtc() : TimeSpan();
}

// What it brings

/// Of several that run, the one that ends last.
const std::string* OffersSaleController::SaleOf(const Offer& offer) const {
    // The result points at a key inside running and holds only until that map changes.
    const std::string* found = nullptr;
    if (crystalSale.HasActiveSale()) return found;
    for (const auto& [key, sale] : running) {
        if (std::ranges::find(offer.SaleKeys, key) == offer.SaleKeys.end() || TimeLeft(key) <= TimeSpan()) continue;
        const auto* saved = state.State().sales.Find(key);
        const auto* sold = saved ? saved->offers.Find(offer.OfferId) : nullptr;
        // An offer already bought in a sale no longer counts there. With equal ends the later sale
        // in order wins, because of <=.
        if (sold && !sold->purchasesInfo && (!found || running.Find(*found)->end <= sale.end)) found = &key;
    }
    return found;
}

int OffersSaleController::FactorFor(const Offer& offer) const {
    const std::string* key = SaleOf(offer);
    return key ? GetSaleFactor(*key) : 0;
}

std::string OffersSaleController::GetSaleIdByOffer(const Offer& offer) const {
    const std::string* key = SaleOf(offer);
    return key ? running.Find(*key)->config.Id : "";
}

void OffersSaleController::ModifyReward(const Offer& offer, CashData& reward) {
    const CashData crystals{{ItemIds::Crystals, reward.GetCrystals()}};
    // The reward holds the crystals once already, so only the rest is added: 100 crystals at
    // factor 3 gain 200 and make 300.
    if (const int factor = FactorFor(offer); factor > 1) reward.Add(crystals, factor - 1);
}

/// It counts in all sales that have it, also when it is paid before they have been asked for after a start.
void OffersSaleController::OfferPurchased(const Offer& offer) {
    bool isOurs = false;
    // The offer carries the id of the sale it was bought under; a purchase outside any recorded
    // sale changes nothing.
    for (const auto& [key, sale] : state.State().sales) isOurs |= sale.saleId == offer.Sale;
    if (!isOurs || offer.Sale.empty()) return;
    std::vector<std::string> soldOut;
    for (const auto& [key, sale] : state.State().sales) {
        if (auto* sold = sale.offers.Find(offer.OfferId)) sold->purchasesInfo.OrNew().id = offer.OfferId;
        if (IsSoldOut(sale)) soldOut.push_back(key);
    }
    StateChangedEvent::Fire();
    // All purchases are marked and the state change is fired before any sale goes off. Sold-out
    // sales that do not run are passed over by OffSale.
    for (const std::string& key : soldOut) OffSale(key);
    // Needed even if no sale went off, since the bought offer itself has lost its factor.
    OnRunningChanged();
}

}
