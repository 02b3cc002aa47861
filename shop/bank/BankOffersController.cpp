/*
 * Decides which lots the bank sells now, and keeps the time and the number sold of those with
 * limits. List makes offers from the data set; GetOffers later drops those that don't fit the
 * player or are resting, and the big and small bank each take their share. A limited lot has a
 * saved record with its start, count and end of rest. TurnOf computes the present turn from that
 * record without changing it, and UpdateOfferStatus writes the outcome back, so it must run before
 * anyone relies on the record.
 */
#include "shop/bank/BankOffersController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/object/Container.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/Audience.h"
#include "shop/OffersController.h"
#include "state/configs/ApplicationConfig.h"
#include <algorithm>

namespace velmora {

static const Installer bankOffersControllerInstaller("BankOffersController",
                                                     [](Container& c) { c.Single<BankOffersController>().As<OfferKind>(); });

static constexpr std::string_view EverywhereShowOfferKey = "Everywhere", SmallShowOfferKey = "Small", BigShowOfferKey = "Big";
static const TimeSpan timerAlmostDoneThreshold = TimeSpan::FromSeconds(60);

// What is sold

std::vector<BankSlot> Arrange(const std::vector<int>& sizes, int capacity) {
    std::vector<BankSlot> slots;
    int room = 0;
    for (bool isBig : {true, false})
        for (int lot = 0; lot < int(sizes.size()); ++lot) {
            if ((sizes[lot] == capacity) != isBig) continue;
            // A full-size lot leaves no room, so the first smaller lot opens a new slot and
            // doesn't land in a big one.
            if (slots.empty() || sizes[lot] > room) slots.push_back({isBig}), room = capacity;
            slots.back().lots.push_back(lot);
            room -= sizes[lot];
        }
    return slots;
}

void BankOffersController::List(std::vector<Offer>& offers) {
    for (const BankOfferData& lot : config.DataSet().offers) {
        // Disabled lots, and those the data set can make no offer of, are left out.
        std::optional<Offer> offer = lot.Disabled ? std::nullopt : config.DataSet().MakeOffer(lot.OfferId, OfferType::SmallBankOffer);
        if (!offer) continue;
        offer->Priority = lot.Priority;
        offer->LotViewBig = lot.LotViewBig;
        offer->LotViewSmall = lot.LotViewSmall;
        offer->Lifetime = lot.Lifetime;
        offer->Cooldown = lot.Cooldown;
        offer->Quantity = lot.Quantity;
        offers.push_back(std::move(*offer));
    }
}

std::vector<OfferPtr> BankOffersController::GetOffers() {
    std::vector<OfferPtr> offers = offersController->FindOffers(OfferType::SmallBankOffer);
    std::erase_if(offers, [this](const OfferPtr& offer) { return IsIrrelevant(*offer); });
    return offers;
}

// More than a question: for a limited lot it may create the saved record, begin a new turn or
// announce the end of one. Lots without limits are judged by the filter and conditions alone.
bool BankOffersController::IsIrrelevant(const Offer& offer) {
    const BankOfferData* lot = config.DataSet().FindOffer(offer.OfferId);
    // IgnoreFilter puts an empty filter in place of the lot's own, but the conditions still count.
    if (!lot || !filters.Fits(lot->IgnoreFilter ? ConfigFilter() : lot->Filter, lot->Conditions)) return true;
    if (!TryGetBankOfferState(offer)) return false;
    UpdateOfferStatus(offer);
    return !TurnOf(offer).IsRunning(time.DateTimeNowUtc());
}

std::vector<OfferPtr> BankOffersController::OffersOf(BankType bank) {
    std::vector<OfferPtr> offers = GetOffers();
    std::erase_if(offers, [&](const OfferPtr& offer) {
        // FindOffer can be dereferenced here because GetOffers has already removed offers that
        // have no lot in the data set.
        const std::string& place = config.DataSet().FindOffer(offer->OfferId)->OfferShowPlace;
        return place != EverywhereShowOfferKey && place != (bank == BankType::Big ? BigShowOfferKey : SmallShowOfferKey);
    });
    return offers;
}

std::vector<OfferPtr> BankOffersController::GetBigBankOffers() { return OffersOf(BankType::Big); }

/// The lots of the highest priority give way: the big bank has them too.
std::vector<OfferPtr> BankOffersController::GetSmallBankOffers() {
    const ShopLotSamplesAsset& samples = ShopLotSamplesAsset::Get();
    std::vector<OfferPtr> offers = OffersOf(BankType::Small);
    auto slots = [&] {
        int size = 0;
        for (const OfferPtr& offer : offers) size += samples.LotSamples.Get(offer->LotViewSmall).size;
        // Without a slot size the count is 0, which avoids a division by zero and leaves the list
        // uncut.
        return samples.MaxLotsInSlot > 0 ? size / samples.MaxLotsInSlot : 0;
    };
    // One lot goes at a time and the slots are counted again. Negative priorities count as 0, and
    // of equals the first goes: with -1, 5, 5 it is the second lot.
    while (!offers.empty() && slots() > samples.MaxSlotsInLilBank)
        offers.erase(std::ranges::max_element(offers, {}, [](const OfferPtr& offer) { return std::max(0, offer->Priority); }));
    return offers;
}

// How long, and how many

/// Each tier of an offer has a record of its own.
static std::string StateId(const Offer& offer) { return offer.OfferId + std::to_string(offer.Tier); }

Shared<BankOfferState> BankOffersController::GetBankOfferState(const Offer& offer) const {
    return state.State().offers.OrNew().bankOfferState.OrNew().offers.Find(
        [id = StateId(offer)](const BankOfferState& saved) { return saved.offerId == id; });
}

Shared<BankOfferState> BankOffersController::TryGetBankOfferState(const Offer& offer) {
    Shared<BankOfferState> saved = GetBankOfferState(offer);
    // A record is made only for a lot with both lifetime and cooldown, or with a quantity. A
    // lifetime of 60 with neither cooldown nor quantity gets none, and null is returned.
    if (saved || !((offer.Cooldown && offer.Lifetime) || offer.Quantity > 0)) return saved;
    BankOfferState& fresh = state.State().offers->bankOfferState->offers.Add();
    fresh.offerId = StateId(offer);
    StartOffer(fresh, time.DateTimeNowUtc());
    return GetBankOfferState(offer);
}

/// Its end and its rest count from its beginning, also when all were bought before.
Turn BankOffersController::TurnOf(const Offer& offer) const {
    const Shared<BankOfferState> saved = GetBankOfferState(offer);
    // Lifetime and Cooldown are in minutes, so 90 is an hour and a half. Without a record the
    // start is DateTime::Min and the count 0.
    Turn turn{.start = saved ? ToDateTime(saved->startTime) : DateTime::Min, .rest = TimeSpan::FromMinutes(offer.Cooldown)};
    if (HasTimer(offer)) turn.lifetime = TimeSpan::FromMinutes(offer.Lifetime);
    if (HasQuantity(offer)) turn.quantity = offer.Quantity;
    turn.count = saved ? saved->purchaseCount : 0;
    return HasTimer(offer) || HasQuantity(offer) ? turn.At(time.DateTimeNowUtc()) : turn;
}

TimeSpan BankOffersController::RemainingTime(const Offer& offer) const {
    // Zero for a lot without a timer, and for one whose record hasn't been made yet.
    return HasTimer(offer) && GetBankOfferState(offer) ? TurnOf(offer).End() - time.DateTimeNowUtc() : TimeSpan();
}

TimeSpan BankOffersController::RemainingCooldownTimeForOffer(const Offer& offer) const {
    const DateTime now = time.DateTimeNowUtc();
    // Zero while the lot can be bought; otherwise the time until its next turn begins.
    return TurnOf(offer).IsRunning(now) ? TimeSpan() : TurnOf(offer).Next() - now;
}

bool BankOffersController::IsOfferInFinalStage(const Offer& offer) const { return RemainingTime(offer) <= timerAlmostDoneThreshold; }

void BankOffersController::StartOffer(BankOfferState& saved, DateTime start) const {
    SetTime(saved.startTime, start);
    // Clearing this lets UpdateOfferStatus announce the end of the new turn; a leftover date would
    // keep it silent.
    saved.cooldownEndDate = {};
    saved.purchaseCount = 0;
    StateChangedEvent::Fire();
}

void BankOffersController::UpdateOfferStatus(const Offer& offer) {
    const Shared<BankOfferState> saved = TryGetBankOfferState(offer);
    if (!saved || (!HasTimer(offer) && !HasQuantity(offer))) return;
    const Turn turn = TurnOf(offer);
    // A changed count or a later start means that a new turn has begun, so the record starts over
    // from there. An earlier start is only written down, and the purchases stay.
    if (turn.count != saved->purchaseCount || turn.start > ToDateTime(saved->startTime)) StartOffer(*saved, turn.start);
    else if (turn.start < ToDateTime(saved->startTime)) SetTime(saved->startTime, turn.start);
    // cooldownEndDate also marks that the end was announced. Without this check each listing of
    // the offers during the rest would fire the event again.
    if (turn.IsRunning(time.DateTimeNowUtc()) || saved->cooldownEndDate) return;
    SetTime(saved->cooldownEndDate, turn.Next());
    StateChangedEvent::Fire();
    OnOfferTimeExpiredEvent(offer);
}

void BankOffersController::ResetQuantity(const Offer& offer) {
    if (const Shared<BankOfferState> saved = GetBankOfferState(offer)) saved->purchaseCount = 0;
    StateChangedEvent::Fire();
}

void BankOffersController::DebugResetCooldown(const Offer& offer) {
    // A turn that starts now with nothing bought ends the rest at once.
    if (const Shared<BankOfferState> saved = GetBankOfferState(offer)) StartOffer(*saved, time.DateTimeNowUtc());
}

void BankOffersController::OfferPurchased(const Offer& offer) {
    // Purchases of other offer types are not counted here.
    if (offer.OfferType != OfferType::SmallBankOffer) return;
    const Shared<BankOfferState> saved = TryGetBankOfferState(offer);
    if (!saved) return;
    ++saved->purchaseCount;
    if (!HasTimer(offer)) SetTime(saved->startTime, time.DateTimeNowUtc());   // it rests from its last purchase on
    StateChangedEvent::Fire();
    // The last of the quantity ends the turn at once: with a quantity of 3, the third purchase
    // sets the end of the rest and fires the event, without waiting for the next listing.
    if (saved->purchaseCount >= offer.Quantity) UpdateOfferStatus(offer);
}

}
