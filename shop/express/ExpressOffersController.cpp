/*
 * Gives a hotel its express offer, keeps it in the saved state and makes deliveries faster once it
 * is bought. Choose writes a record that names a config row and one price in it; GetOffer follows
 * that record back to the config for the price and the speed. The store side uses List, Find and
 * Running, and a payment ends in OfferPurchased. The calls that may advertise the offer run Choose
 * first, then check IsForSale, and only then call for the window.
 */
#include "shop/express/ExpressOffersController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/Audience.h"
#include "shop/express/ExpressOfferWindow.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<ExpressOffersDataSet> settings("ExpressOffersSettings");
static const Installer expressOffersControllerInstaller("ExpressOffersController",
                                                        [](Container& c) { c.Single<ExpressOffersController>().As<OfferKind>(); });

void ExpressOffersDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(ExpressSettings, Triggers));
}

void ExpressOffersDataSet::Check() {
    // The key becomes the id of the row and of each of its prices, so an OfferId leads back to the
    // row; OfferPrefixId alone tells the prices apart.
    for (auto& [id, row] : ExpressSettings) {
        row.ExpressId = id;
        for (ExpressOfferSettings::ExpressOffer& offer : row.Offers) offer.OfferId = id;
    }
}

Offer ConvertToOffer(const ExpressOfferSettings::ExpressOffer& offer) {
    return {.OfferId = offer.OfferId,
            .OfferType = OfferType::ExpressOffer,
            .Price = offer.InApp,
            .DefaultReward = offer.Reward,
            .Discount = offer.Discount};
}

ExpressOffersController::ExpressOffersController(ApplicationConfig<ExpressOffersDataSet>& config) : data(config.DataSet()) {
    Listen<LoadingHotelComplete, &ExpressOffersController::Choose>();
    Listen<Game_MainMenuControllerEnabled, &ExpressOffersController::Choose>();   // a level further it may have one
    remote.Ask();
}

// Level 0 makes one key for the whole hotel: {0, 0, 9} and {0, 0, 1} both become {0, 0, 0}.
static LevelId HotelOf(LevelId level) { return {level.region, level.location, 0}; }

/// Hotels of other branches share the records of core hotels.
ExpressOffersController::Records& ExpressOffersController::RecordsOf(std::string_view branch) const {
    // OrNew creates what is absent, so even a const query can add empty parts to the saved state.
    auto& saved = state.State().offers.OrNew().expressOffer.OrNew();
    return branch == HotelsId::BonusHotelId ? saved.bonusExpressOffers : saved.expressOffers;
}

const ExpressOffer* ExpressOffersController::Record() const {
    ProgressStrategy& current = progress.CurrentProgress();
    // Find, unlike OrNew, adds no record, so null still means that nothing was offered or bought
    // here.
    return RecordsOf(current.Id()).Find(HotelOf(current.CurrentLevelId()).ToString());
}

bool ExpressOffersController::IsOfferEnabled() const { return remote.State() == SwitchState::On && purchases->StoreIsReady(); }
bool ExpressOffersController::IsOfferPurchased() const { return Record() && Record()->purchased; }

bool ExpressOffersController::IsForSale() const {
    // While a purchase is in progress the offer still counts as for sale; once that is over and
    // the purchase stays open, it does not.
    const bool isPaidLater = Record() && !purchases->PurchaseInProgress() && purchases->IsPurchaseOpen(Record()->offerId);
    return GetOffer() && !IsOfferPurchased() && !isPaidLater && IsOfferEnabled();
}

ExpressOffersController::Choice ExpressOffersController::GetOffer() const { return ChoiceOf(Record()); }

ExpressOffersController::Choice ExpressOffersController::ChoiceOf(const ExpressOffer* record) const {
    const ExpressOfferSettings* row = record ? data.ExpressSettings.Find(record->offerId) : nullptr;
    // An id that the config no longer holds gives an empty choice, for the row as for the price,
    // and Choose may then pick anew.
    if (!row) return {};
    const auto* offer = FindBy(row->Offers, record->offerPrefixId, &ExpressOfferSettings::ExpressOffer::OfferPrefixId);
    return offer ? Choice{row, offer} : Choice{};
}

/// The last one that fits, so the general one comes first.
const ExpressOfferSettings* ExpressOffersController::ChooseRow() const {
    const ExpressOfferSettings* found = nullptr;
    ProgressStrategy& current = progress.CurrentProgress();
    // Only region and location of FilterMinLevel are compared here; the rest is left to the
    // filters. The branch has to match exactly, although branches share records.
    for (const auto& [id, row] : data.ExpressSettings)
        if (row.Branch == current.Id() && HotelOf(row.Filter.FilterMinLevel) == HotelOf(current.CurrentLevelId()) &&
            filters->Check(row.Filter))
            found = &row;
    return found;
}

/// What was offered once stays as it was.
void ExpressOffersController::Choose() {
    const ExpressOfferSettings* row = GetOffer() ? nullptr : ChooseRow();
    const ExpressOfferSettings::ExpressOffer* offer = nullptr;
    if (row && IsOfferEnabled())
        for (const auto& each : row->Offers)
            if (filters->Check(each.Filter)) offer = &each;
    if (!offer) return;
    const std::string hotel = HotelOf(row->Filter.FilterMinLevel).ToString();
    // A record may already be here if its price has left the config. Its purchased flag is kept,
    // so a hotel that has its plane is not advertised again.
    ExpressOffer& record = RecordsOf(row->Branch).OrNew(hotel);
    record.levelId = hotel;
    record.offerId = row->ExpressId;
    record.offerPrefixId = offer->OfferPrefixId;
    if (!record.purchased) activity->Require(false);
    StateChangedEvent::Fire();
}

float ExpressOffersController::CalculateCoefTimer(bool forceCheckPlane) const {
    const Choice choice = forceCheckPlane || IsOfferPurchased() ? GetOffer() : Choice{};
    // Accelerate 200 gives 1 + 200 / 100 = 3, so a delivery takes a third of its time; without a
    // choice the factor is 1.
    return choice ? 1 + float(choice.settings->Accelerate) / 100 : 1;
}

bool ExpressOffersController::Rests(const Shared<TimeData>& last, int minutes) const {
    return !HasPassed(ToDateTime(last), TimeSpan::FromMinutes(minutes), time.DateTimeNowUtc());
}

void ExpressOffersController::UpgradePayoffed() {
    Choose();
    auto& last = state.State().offers.OrNew().expressOffer.OrNew().lastPayoutTriggerTime;
    // The time is stamped only when the window is really called for, so a try with nothing to sell
    // does not start the cooldown.
    if (!IsForSale() || Rests(last, data.Triggers.TriggerPayoffCooldown)) return;
    SetTime(last, time.DateTimeNowUtc());
    activity->Require(false);
    StateChangedEvent::Fire();
}

void ExpressOffersController::UpgradeSpeedUppedByAds() {
    Choose();
    auto& last = state.State().offers.OrNew().expressOffer.OrNew().lastAdsTriggerTime;
    if (!IsForSale() || Rests(last, data.Triggers.TriggerAdsCooldown)) return;
    SetTime(last, time.DateTimeNowUtc());
    // Opens at once, where a paid delivery only leaves a request for the lobby; each has a
    // cooldown of its own.
    activity->ShowNow("payoff_trigger");
    StateChangedEvent::Fire();
}

void ExpressOffersController::HandleBankClose() {
    Choose();
    if (IsForSale()) activity->Require(false);
}

void ExpressOffersController::List(std::vector<Offer>& offers) {
    for (const auto& [id, row] : data.ExpressSettings)
        for (const auto& offer : row.Offers) offers.push_back(ConvertToOffer(offer));
}

/// All prices of a hotel have one id: it is the one that the player was offered.
OfferPtr ExpressOffersController::Find(std::string_view offerId) {
    const ExpressOfferSettings* row = data.ExpressSettings.Find(std::string(offerId));
    if (!row) return nullptr;
    // Goes by the row's own hotel and branch, not the player's, so the price is still found after
    // he has moved on.
    const Choice choice = ChoiceOf(RecordsOf(row->Branch).Find(HotelOf(row->Filter.FilterMinLevel).ToString()));
    return choice ? std::make_shared<Offer>(ConvertToOffer(*choice.offer)) : nullptr;
}

std::vector<RunningOffer> ExpressOffersController::Running() {
    if (!IsForSale()) return {};
    return {{.offer = std::make_shared<Offer>(ConvertToOffer(*GetOffer().offer))}};
}

/// It is for the hotel that was shown at the press, wherever the player is when the money comes.
void ExpressOffersController::OfferPurchased(const Offer& offer) {
    const ExpressOfferSettings* row = offer.OfferType == OfferType::ExpressOffer ? data.ExpressSettings.Find(offer.OfferId) : nullptr;
    if (!row) return;
    const std::string hotel = HotelOf(row->Filter.FilterMinLevel).ToString();
    ExpressOffer& record = RecordsOf(row->Branch).OrNew(hotel);
    // Only the first purchase shortens the timers, so this is asked before the flag is set below.
    if (!record.purchased) SpeedUpDeliveries(*row);
    record.levelId = hotel;
    record.offerId = row->ExpressId;
    record.purchased = true;
    // A purchase can arrive where no offer was recorded. Without a prefix GetOffer could find no
    // price and the speed would stay as it was, so the first price is taken.
    if (record.offerPrefixId.empty() && !row->Offers.empty()) record.offerPrefixId = row->Offers.front().OfferPrefixId;
    activity->Cancel();
    // Fired after the record is written, because listeners read IsOfferPurchased.
    EventManager::Fire(ExpressOfferPurchased{});
    StateChangedEvent::Fire();
}

/// In all hotels that share the record: the plane stands beside each of them.
void ExpressOffersController::SpeedUpDeliveries(const ExpressOfferSettings& row) const {
    const LevelId hotel = row.Filter.FilterMinLevel;
    for (const HotelBranch& branch : HotelBranches()) {
        // Branches that share records get the very same object from RecordsOf, so comparing
        // addresses finds them.
        if (&RecordsOf(branch.id) != &RecordsOf(row.Branch)) continue;
        ProgressStrategy::Upgrades* upgrades = progress[branch.id]->GetUpgrades(hotel.region, hotel.location);
        if (!upgrades) continue;
        // Only running timers are touched. Accelerate 200 gives 100 / 300, so an hour left shrinks
        // to 20 minutes.
        for (auto [id, upgrade] : *upgrades)
            if (upgrade.timer && OffTimerDataUtils::IsActive(*upgrade.timer))
                OffTimerDataUtils::Scale(*upgrade.timer, time.DateTimeNowUtc(), 100.f / float(100 + row.Accelerate));
    }
}

}
