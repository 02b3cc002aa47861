/*
 * Turns a press on an offer into goods in the save, either by an exchange in the wallet or through
 * a store, which reports payments by OnPaid. Before a store is asked, a payload that describes the
 * press is saved as a key and then handed over; the payment brings it back, so that Credit knows
 * what to pay even when nobody waits any more. RestorePurchases sends payments found later down
 * the same path. Open presses are kept by payload, credited payments by transaction id. The order
 * matters: credit, save, back up, and only then let the store forget.
 */
#include "shop/purchases/PurchasesController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/SettingsEvents.h"
#include "core/events/StateEvents.h"
#include "core/logging/LoggerSample.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/AtEnd.h"
#include "engine/Random.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/PurchaseInfo.h"
#include "messages/PurchasesState.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/OffersController.h"
#include "shop/purchases/InAppsDataSet.h"
#include "shop/purchases/PressedAt.h"
#include "state/GameState.h"
#include "state/IHotelChoice.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/items/OffersVisual.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <cmath>
#include <set>

namespace velmora {

static const Installer purchasesControllerInstaller("PurchasesController",
                                                    [](Container& c) { c.Single<PurchasesController>().As<IStateControllerInterface>(); });

// Cuts only the list of purchases; their count and the total of their prices go on growing.
static constexpr int MaxSavedPurchases = 100;
/// Whose saved rewards they are, though they name only keys: presses that may still be paid, by payload, and credited payments.
static const std::string pressed = "PressedPurchase", credited = "CreditedPayment";

/// What the store keeps with a payment, and gives back: all that it takes to pay it into any save.
struct PurchasePayload {
    // Empty for a payment without a payload: FindOffer then goes by the product.
    std::string OfferId;
    velmora::OfferType OfferType = velmora::OfferType::Common;
    std::string Branch = "Core";   // of hotels, where it was pressed
    // A random number. Payloads serve as keys, so two presses of the same offer must not read
    // alike.
    std::string Press;             // tells it from all others
    std::string Sale;              // in which it was pressed
    // Unset when the payload was only an offer id; Credit then takes the reward that the offer has
    // at that time.
    Opt<CashData> Reward;          // what it showed
    std::int64_t Ticks = 0;        // when
    void Describe(Fields& f) { f(FIELDS(OfferId, OfferType, Branch, Press, Sale, Reward, Ticks)); }
};

// The source of a payment for which no press is waiting. The bank is looked at first, so a top-up
// counts as one with or without a payload.
static const char* LateSource(const Payment& payment) {
    if (payment.bankType == PurchaseBankType::TopUp) return "topup";
    return payment.payload.empty() ? "game_service_reward_purchase" : "purchase_restore";
}

// Text that is no JSON object, or can't be parsed, is taken whole as the offer id: "small" gives
// OfferId "small" and neither reward nor sale.
static PurchasePayload ReadPayload(const std::string& text) {
    PurchasePayload payload;
    if (!text.starts_with('{') || !TryParse(text, payload)) payload.OfferId = text;
    return payload;
}

// Falls back to the present time when the payload has no ticks.
DateTime PressedAt(const Payment& payment) {
    const TimeController& time = Inject();   // events have the server's time, whatever the device says
    const std::int64_t ticks = ReadPayload(payment.payload).Ticks;
    return ticks > 0 ? DateTime(ticks) : time.DateTimeNowUtc();
}

// Works on a copy, since the sale and the reward of one press must not change the offer that the
// shop goes on selling.
static OfferPtr Pressed(const Offer& offer, std::string sale, CashData reward) {
    auto sold = std::make_shared<Offer>(offer);
    sold->Sale = std::move(sale);
    sold->PressedReward = std::move(reward);
    return sold;
}

PurchasesController::PurchasesController() {
    for (IPurchaseAdapter& store : stores) Listen<&PurchasesController::OnPaid>(store.OnPaid);
    Listen<State_Loaded, &PurchasesController::OnStateLoaded>();
    Listen<&PurchasesController::OnMainMenuChanged>();
    Listen<&PurchasesController::OnConnectionChanged>();
}

/// Another save may lack what was paid. What was to be shown of the one before is credited and shown anew.
void PurchasesController::OnStateLoaded() {
    lateRewards.clear();
    InitializeAdapters();
}

// Runs after each load, on a new connection, and on entering the lobby while a store isn't ready.
Task<> PurchasesController::InitializeAdapters() {
    co_await Until([this] { return game->ControllersPostLoaded(); });
    offers.TryDropTier();
    bool areReady = true;
    // No short cut here: the next store is initialised even when one before it has failed.
    for (IPurchaseAdapter& store : stores) areReady &= co_await store.InitializeAdapter();
    storeIsReady = areReady;
    DataUpdated();
    // One store that isn't ready holds this back for all. If it named none of its payments,
    // RestorePurchases would drop the keys that belong to them.
    if (areReady) RestorePurchases();
}

void PurchasesController::OnMainMenuChanged(const MainMenuController_ActiveChanged& event) {
    isInLobby = event.IsActive;
    if (isInLobby && !storeIsReady) InitializeAdapters();
}

// Asks again even if the stores were ready before. Payments found a second time are recognised in
// Credit by their transaction id.
void PurchasesController::OnConnectionChanged(const Network_ConnectionStatusChanged& event) {
    if (event.NetworkReachable && game->ControllersPostLoaded()) InitializeAdapters();
}

/// Takes what was paid, and forgets what no store speaks of any more. This save may not know yet what is still to be paid.
void PurchasesController::RestorePurchases() {
    // Holds transaction ids and payloads together, so that the loop below can check the keys of
    // both holders against one set.
    std::set<std::string, std::less<>> known;
    for (IPurchaseAdapter& store : stores)
        for (const Payment& payment : store.RestorePurchases()) {
            known.insert({payment.transactionId, payment.payload});
            // An unpaid payment gets its key even in a save where it was never pressed; from then
            // on IsPurchaseOpen keeps the offer from being sold again there.
            if (payment.isPaid) OnPaid(payment);
            else saved.SaveReward(pressed, payment.payload, {});
        }
    // A press for which the store is just being asked may not be in the store's list yet, hence
    // the look into initiated.
    for (const std::string& holder : {pressed, credited})
        for (const std::string& key : saved.SavedKeys(holder))
            if (!known.contains(key) && !initiated.Has(key)) saved.ResetSavedReward(holder, key);
}

IPurchaseAdapter* PurchasesController::StoreOf(PurchaseBankType bankType) const {
    for (IPurchaseAdapter& store : stores)
        if (store.BankType() == bankType) return &store;
    return nullptr;
}

// The count is raised by Note, which only payments from a store reach. An exchange of crystals
// makes nobody a payer.
bool PurchasesController::IsPayerPlayer() const { return state.State().purchases.OrNew().count > 0; }

// The key is the whole payload, so the list of saved keys is enough to rebuild each press.
std::vector<PurchasePayload> PurchasesController::OpenPresses() const {
    std::vector<PurchasePayload> presses;
    for (const std::string& payload : saved.SavedKeys(pressed)) presses.push_back(ReadPayload(payload));
    return presses;
}

bool PurchasesController::IsPurchaseOpen(std::string_view offerId) const {
    return std::ranges::count(OpenPresses(), offerId, &PurchasePayload::OfferId) > 0;
}

// A press whose payload names no reward can't be counted here.
bool PurchasesController::IsOnItsWay(std::string_view item) const {
    return std::ranges::any_of(OpenPresses(),
                               [&](const PurchasePayload& press) { return press.Reward && press.Reward->GetItemAmount(item) > 0; });
}

int PurchasesController::OpenPurchasesIn(std::string_view sale) const {
    return int(std::ranges::count(OpenPresses(), sale, &PurchasePayload::Sale));
}

Task<bool> PurchasesController::InitiatePurchase(OfferPtr offer, PurchaseRequest request) {
    if (offer->IsInApp()) return BuyInStore(std::move(offer), std::move(request));
    return ExchangeInWallet(std::move(offer), std::move(request));
}

Task<bool> PurchasesController::ExchangeInWallet(OfferPtr offer, PurchaseRequest request) {
    LoggerSample sample("[Purchases]", "InitiatePurchase");
    // Worked out once, so that what the wallet gets and what the window shows are the same.
    const CashData reward = offers.PayrollReward(*offer);
    const OfferPtr sold = Pressed(*offer, offers.GetSaleIdByOffer(*offer), reward);
    if (!wallet.Exchange(offer->Price, reward, {request.source, reward.CashId})) {
        EventManager::Fire(PurchasingError{"failed", "The price can't be paid"});
        // The bank opens only if the price is more than the wallet can afford.
        if (!wallet.CanAfford(offer->Price)) IBankUIProvider::ShowBank(request.source);
        co_return false;
    }
    offers.PurchaseOffer(*sold);
    if (offer->Price.GetCrystals() > 0) OnCrystalExchangeBuy(offer, request.source);
    // Not awaited: the caller has his answer without waiting for the award window.
    UIResponse(sold, request.dontShowAwardDisplay, std::string(progress.CurrentProgress().Id()), false);
    co_return true;
}

// The answer is true only when Credit has marked this very press. The refusals at the top come
// before anything is saved, so they leave no key behind.
Task<bool> PurchasesController::BuyInStore(OfferPtr offer, PurchaseRequest request) {
    IPurchaseAdapter* store = StoreOf(request.bankType);
    const bool isReady = storeIsReady && store;
    if (!isReady || !store->Products().Has(offer->Price.CashId)) {
        const PurchasingErrorCodes code = isReady ? PurchasingErrorCodes::NotAvailableProduct : PurchasingErrorCodes::StoreIsNoReady;
        Log::Warning("[Purchases] {0} can't be bought: {1}", offer->OfferId, code);
        EventManager::Fire(PurchasingError{"error", std::string(ToText(code))});
        co_return false;
    }
    if (IsPurchaseOpen(offer->OfferId)) {   // who pays for it once more may get nothing more
        EventManager::Fire(PurchasingError{"failed", Format("{0} is still to be paid", offer->OfferId)});
        co_return false;
    }
    // The reward and the sale are fixed at this moment. If the offer changes before the payment
    // comes, the player still gets what he saw.
    const std::string payload =
        ToJson(PurchasePayload{offer->OfferId, offer->OfferType, std::string(progress.CurrentProgress().Id()),
                               Format("{0}", std::int64_t(Random::Shared().Bits() >> 1)), offers.GetSaleIdByOffer(*offer),
                               offers.PayrollReward(*offer), time.DateTimeNowUtc().Ticks()});
    // The key goes to the disk before the store is asked. If the game is killed while the player
    // pays, the next start still knows that this offer is open.
    saved.SaveReward(pressed, payload, {});
    initiated[payload] = {request};
    // Removes the entry on every way out. If it stayed, PurchaseInProgress would be true for good
    // and the price buttons would go on waiting.
    AtEnd ended([this, payload] { initiated.Remove(payload); });
    co_await game->ForceSavePlayerState();

    // What an exception leaves standing, so that it is handled like a refusal.
    PurchaseAnswer answer = PurchaseAnswer::Failed;
    try {
        answer = co_await store->InitiatePurchase(offer->Price.CashId, payload);
    } catch (const std::exception&) { Log::Exception(); }   // all price buttons wait for an answer
    // Relies on the store calling OnPaid before it answers: Credit has then set the mark. A
    // payment that couldn't be credited gives false here.
    if (answer == PurchaseAnswer::Paid) co_return initiated[payload].isCredited;
    // "Later" keeps the key, as the payment may still come. After any other answer the offer can
    // be pressed again.
    if (answer != PurchaseAnswer::Later) saved.ResetSavedReward(pressed, payload);
    EventManager::Fire(PurchasingError{"failed", Format("{0} {1}", offer->OfferId, ToLower(ToText(answer)))});
    if (answer == PurchaseAnswer::Later) co_return false;
    All<IBankUIProvider> banks = Inject();   // which needs us, too
    for (IBankUIProvider& bank : banks) bank.TryShowFailedWindow();
    co_return false;
}

/// The store hears that it may forget the payment when the goods are on the disk, also in the save's copy. Before the player
/// has chosen between two hotels it keeps the payment, for the one that stays.
Task<> PurchasesController::OnPaid(Payment payment) {
    if (!game->ControllersPostLoaded()) co_return;   // it comes again after the load
    try {
        // A payment without an offer ends here and isn't consumed, so the store keeps it for
        // another try.
        if (!Credit(payment)) co_return;
    } catch (const std::exception& error) {
        // Goes on after an exception, because the key below decides. If it was thrown before the
        // payment was marked as credited, the store isn't told; if a listener threw it afterwards,
        // the goods are in the save and the payment is finished as usual.
        Log::Exception();
        EventManager::Fire(PurchasingError{"exception", Format("{0}. {1}", PurchasingErrorCodes::PurchaseSuccessException, error.what())});
    }
    co_await Until([this] { return choice->IsHotelSettled(); });
    while (!co_await game->ForceSavePlayerState()) co_await RealSeconds(1);
    if (!co_await saveLoader.BackUp()) co_return;                        // it is asked for again at the next start
    if (!saved.LoadReward(credited, payment.transactionId)) co_return;   // another save has been loaded
    // The key outlives a Consume that fails, so the same payment isn't paid again when it returns.
    // RestorePurchases removes the key once no store names the payment.
    if (StoreOf(payment.bankType)->Consume(payment.transactionId)) saved.ResetSavedReward(credited, payment.transactionId);
}

/// By what the store has kept of the press, else by what was paid. Null for a payment that nobody understands.
OfferPtr PurchasesController::FindOffer(const Payment& payment, const PurchasePayload& press) const {
    // The order goes from the surest to the vaguest: the offer that was pressed, then the reward
    // kept in the payload, then the product as an offer id, and last the first offer sold for that
    // product.
    if (OfferPtr offer = press.OfferId.empty() ? nullptr : offers.TryGetOffer(press.OfferId)) return offer;   // whichever bank sold it
    if (press.Reward) {                                                                                       // it is not sold any more
        // Has only the id, the type and the product; Credit adds the sale and the reward from the
        // payload. All else keeps its default.
        Offer gone{.OfferId = press.OfferId, .OfferType = press.OfferType};
        gone.Price.CashId = payment.productId;
        return std::make_shared<Offer>(gone);
    }
    if (OfferPtr granted = offers.TryGetOffer(payment.productId)) return granted;
    const auto sold = std::ranges::find(offers.Offers(), payment.productId, [](const OfferPtr& each) { return each->Price.CashId; });
    return sold == offers.Offers().end() ? nullptr : *sold;
}

/// True when the goods are in the save, also since long.
bool PurchasesController::Credit(const Payment& payment) {
    // True rather than false, so that OnPaid goes on to save and consume what an earlier try left
    // unfinished.
    if (saved.LoadReward(credited, payment.transactionId)) return true;
    LoggerSample sample("[Purchases]", "PurchaseSuccess");
    const PurchasePayload press = ReadPayload(payment.payload);
    const OfferPtr found = FindOffer(payment, press);
    if (!found) return Log::Error("[PurchasesController] Offer '{0}' is null", payment.productId), false;
    const OfferPtr offer = press.Reward ? Pressed(*found, press.Sale, *press.Reward)
                                        : Pressed(*found, offers.GetSaleIdByOffer(*found), offers.PayrollReward(*found));

    // Null when the press was made before this start, or when the payment came without one. Then
    // the purchase is late: it is announced as started here, and its reward is shown in the lobby.
    const Initiated* waiting = initiated.Find(payment.payload);
    const PurchaseRequest request = waiting ? waiting->request : PurchaseRequest{LateSource(payment), LateSource(payment)};
    const bool isLate = !waiting;
    if (isLate) EventManager::Fire(PurchaseStarted{offer->OfferId, offer->Price.CashId, "from_restore"});
    // Called before Note, so at the very first purchase IsPayerPlayer is still false for those who
    // listen.
    OnPurchaseSuccess(offer, request, payment);

    offers.TrySetUpTierTo(offer->SetTierUpTo);
    Note(*offer, payment);
    wallet.Payroll(offers.PaidAtOnce(*offer), {"purchase", offer->OfferId}, {.branch = press.Branch, .currentHotel = true});
    // Nothing is awaited between the payroll and this key. The goods and the proof that they were
    // given thus enter the state in one go, and a save that has one has the other.
    saved.SaveReward(credited, payment.transactionId, {});
    saved.ResetSavedReward(pressed, payment.payload);
    // Searched for anew, since the listeners called meanwhile may have changed the map and the
    // pointer from above may no longer hold. The request was copied for the same reason.
    if (Initiated* now = initiated.Find(payment.payload)) now->isCredited = true;

    offers.PurchaseOffer(*offer);
    OnOfferPurchased(offer);
    StateChangedEvent::Fire();
    EventManager::Fire(PurchaseFinished{offer->OfferId, offer->Price.CashId});
    UIResponse(offer, request.dontShowAwardDisplay, press.Branch, isLate);
    return true;
}

void PurchasesController::Note(const Offer& offer, const Payment& payment) {
    PurchasesState& purchases = state.State().purchases.OrNew();
    if (!purchases.firstPurchaseDateSet) SetTime(purchases.firstPurchaseDate, time.DateTimeNow());
    purchases.firstPurchaseDateSet = true;
    ++purchases.count;
    auto info = New<PurchaseInfo>();
    info->id = offer.OfferId;
    // A payment without a payload may name an offer as its product, so the offer's id is noted and
    // the price below is taken from the offer.
    info->inAppId = payment.payload.empty() ? offer.OfferId : payment.productId;
    info->BankType = int(payment.bankType);
    SetTime(info->timestamp, time.DateTimeNowUtc());
    // The newest stands first. With 101 entries the one at index 100 is the oldest, and that is
    // dropped.
    purchases.purchasesInfos.Insert(0, info);
    while (purchases.purchasesInfos.size() > MaxSavedPurchases) purchases.purchasesInfos.RemoveAt(MaxSavedPurchases);
    purchases.totalCostPurchases +=
        float(inApps.TryGetDollarPrice(payment.payload.empty() ? offer.Price.CashId : payment.productId).value_or(0));
}

/// What comes late waits for the lobby, and shows there together.
Task<> PurchasesController::UIResponse(OfferPtr offer, bool isShownElsewhere, std::string branch, bool isLate) {
    std::vector<RewardDisplayingModel> shown;
    if (!isShownElsewhere && !offer->PressedReward.IsEmpty()) {
        RewardDisplayingModel reward{.CashData = offer->PressedReward, .AnalyticsSource = "purchase", .BranchId = branch};
        if (offer->OfferType == OfferType::TopUpOffer) reward.TitleLocalizeKey = "TopUp/TopUp/WindowPurchaseSuccess/Title";
        // Late rewards go into the list that all waiting calls share, others into one of their
        // own.
        std::vector<RewardDisplayingModel>& same = isLate ? lateRewards : shown;
        // Rewards of the same hotel and title become one: two late packs of 20 crystals show as
        // 40.
        const auto other = std::ranges::find_if(same, [&](const RewardDisplayingModel& each) {
            return each.BranchId == branch && each.TitleLocalizeKey == reward.TitleLocalizeKey;
        });
        if (other == same.end()) same.push_back(std::move(reward));
        else other->CashData.Add(reward.CashData);
    }
    if (isLate) {
        co_await Until([this] { return isInLobby && windows->IsFree(); });
        // Several calls may wait here. The first to go on takes the whole list; the others find it
        // empty and only report that they are finished.
        shown = std::exchange(lateRewards, {});
    }
    if (!shown.empty()) co_await awards.GivingOutAwardAsync(std::move(shown));
    // Fires also when there was nothing to show, or when the caller shows it himself.
    EventManager::Fire(PurchaseUIFinished{offer->OfferId});
}

// For the wallet it is the first amount above 0 in the price. For money, 0 means that the price
// isn't known: the store isn't ready or lacks the product.
double PurchasesController::GetLocalizedPrice(const Offer& offer, PurchaseBankType bankType) const {
    if (!offer.IsInApp()) {
        for (const auto& [id, amount] : offer.Price.Items())
            if (amount > 0) return amount;
        return 0;
    }
    const IPurchaseAdapter* store = storeIsReady ? StoreOf(bankType) : nullptr;
    const StoreProduct* product = store ? store->Products().Find(offer.Price.CashId) : nullptr;
    return product ? product->Price() : 0;
}

double PurchasesController::GetLocalizedFullPrice(const Offer& offer, PurchaseBankType bankType) const {
    const double price = GetLocalizedPrice(offer, bankType);
    if (offer.Discount == 0 || price <= 0) return price;
    // 10 crystals at 30 off were 10 / 70 * 100 = 14.29, so 14. A money price of 6.99 gives 9.986,
    // rounded to hundredths 9.99.
    const double full = price / (100 - offer.Discount) * 100;
    return offer.IsInApp() ? std::nearbyint(full * 100) / 100 : std::nearbyint(full);   // nobody has a part of a crystal
}

// Cuts and doesn't round: 123.99 becomes "123". Exactly 100 still takes the other way and reads
// "100".
std::string PurchasesController::FormatPriceDigits(double price) {
    return price > 100 ? Format("{0}", std::floor(price)) : StoreProduct::InPlayersLanguage(Format("{0:0.##}", price));
}

std::string PurchasesController::PriceText(const Offer& offer, PurchaseBankType bankType) const {
    const double price = GetLocalizedPrice(offer, bankType);
    // A price above 0 proves that the store is ready and has the product, so neither lookup can be
    // null here.
    if (offer.IsInApp()) return price > 0 ? StoreOf(bankType)->Products().Find(offer.Price.CashId)->PriceText() : "---";
    for (const auto& [id, amount] : offer.Price.Items())
        if (const PayoutIconsStruct* icon = amount > 0 ? OffersVisual::Get().Find(id) : nullptr)
            return Format("{0} <sprite={1}>", price, icon->LittleRef);
    return Format("{0}", price);
}

}
