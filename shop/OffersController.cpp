/*
 * Gathers the offer kinds of the container into one fixed order and passes questions about offers
 * on to them. Kinds() builds that list at its first use, and Offers() fills its own list from it;
 * both are then kept, while running offers and rewards are worked out anew at each call. A
 * purchase goes through the kinds in the same order. The player tier lives in the saved state:
 * TrySetUpTierTo raises it, TryDropTier lowers it with time, and both fire a state change when
 * they alter it.
 */
#include "shop/OffersController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/device/FeatureAvailability.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "messages/OfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/PurchaseInfo.h"
#include "messages/PurchasesState.h"
#include "meta/rewards/ChestItems.h"
#include "shop/bank/BankOffersDataSet.h"
#include "state/configs/ApplicationConfig.h"
#include <algorithm>

namespace velmora {

static const Installer offersControllerInstaller("OffersController",
                                                 [](Container& c) { c.Single<OffersController>().As<IStateControllerInterface>(); });

/// In this order the kinds say what runs, change a reward and hear of a purchase. A kind that is not named comes last.
/// No id is there twice, and no two kinds change the same reward: in another order players would get the same.
static constexpr OfferType order[] = {
    OfferType::CyclicOffer,
    OfferType::MicroInApp,
    OfferType::SmallBankOffer,
    OfferType::LoseOffer,
    OfferType::WinOffer,
    OfferType::SaleOffer,
    OfferType::EndlessOffer,
    OfferType::StarterPackOffer,
    OfferType::MosaicOffer,
    OfferType::ExpeditionCyclicOffer,
    OfferType::CompositeOffer,
    OfferType::UnionOffer,
    OfferType::WholesaleOffer,
    OfferType::OfferWithProgression,
    OfferType::WorldCruiseTicketOffer,
    OfferType::NoAdsOffer,
    OfferType::HotelTourTicketOffer,
    OfferType::ExpeditionBattlePassOffer,
    OfferType::DizerUzuzaCyclicOffer,
    OfferType::HolidaySaleOffer,
    OfferType::HotelSaleOffer,
    OfferType::HotelSaleOfferAlternative,
    OfferType::HotelSaleOfferRenovation,
    OfferType::ExpeditionSupportOffer,
    OfferType::HotelOpenOffer,
    OfferType::TopUpOffer,
    OfferType::GroupSalePremiumHotelOffer,
    OfferType::GPSRewardOffer,
};

// CyclicOffer gives 0 and MicroInApp 1. For a kind that is not in the table, find returns its end,
// so the place is the table's length, behind all the named ones.
static std::size_t PlaceOf(const OfferKind* kind) {
    return std::ranges::find(order, kind->KindName(), [](OfferType type) { return ToText(type); }) - std::begin(order);
}

// Not done in the constructor, because the kinds need this controller themselves. Init calls it,
// so that changes of the kinds are heard even before somebody asks for an offer.
const std::vector<OfferKind*>& OffersController::Kinds() {
    if (!kinds.empty()) return kinds;
    for (OfferKind& kind : container.GetAll<OfferKind>()) {
        // upper_bound puts a kind behind those of the same place, so kinds that share one stay in
        // the order in which the container gives them.
        kinds.insert(std::ranges::upper_bound(kinds, PlaceOf(&kind), {}, PlaceOf), &kind);
        Listen<&OffersController::OnRunningChanged>(kind.OnRunningChanged);
    }
    return kinds;
}

// Filled once, so an offer that a kind would list later does not appear here; TryGetOffer also
// asks the kinds. An empty result is not kept as final: the next call asks again.
const std::vector<OfferPtr>& OffersController::Offers() {
    if (!offers.empty()) return offers;
    for (OfferKind* kind : Kinds()) {
        std::vector<Offer> listed;
        Log::Guarded([&] { kind->List(listed); });
        for (Offer& offer : listed) offers.push_back(std::make_shared<Offer>(std::move(offer)));
    }
    return offers;
}

template <class Test> static OfferPtr Find(const std::vector<OfferPtr>& offers, Test test) {
    const auto found = std::ranges::find_if(offers, [&](const OfferPtr& offer) { return test(*offer); });
    return found == offers.end() ? nullptr : *found;
}

OfferPtr OffersController::GetOfferById(std::string_view id) {
    return Find(Offers(), [&](const Offer& offer) { return offer.OfferId == id; });
}

OfferPtr OffersController::GetOfferById(std::string_view id, OfferType type) {
    return Find(Offers(), [&](const Offer& offer) { return offer.OfferId == id && offer.OfferType == type; });
}

// The kinds' own Find goes first, and the first kind that returns an offer wins. The kept list is
// searched when none does.
OfferPtr OffersController::TryGetOffer(std::string_view offerId) {
    for (OfferKind* kind : Kinds())
        if (OfferPtr made = Log::Guarded([&] { return kind->Find(offerId); }, {})) return made;
    return GetOfferById(offerId);
}

std::vector<OfferPtr> OffersController::FindOffers(OfferType type) {
    std::vector<OfferPtr> found;
    std::ranges::copy_if(Offers(), std::back_inserter(found), [&](const OfferPtr& offer) { return offer->OfferType == type; });
    return found;
}

bool OffersController::IsAvailable(std::string_view feature) const {
    return concentratedDevelopment.IsFeatureAllowed(feature) && featureAvailability.IsFeatureAvailable(feature);
}

std::vector<RunningOffer> OffersController::Running(std::optional<OfferType> type) {
    std::vector<RunningOffer> running;
    if (!IsAvailable("Offers")) return running;
    for (OfferKind* kind : Kinds()) {
        // The availability of "Offers" switches all kinds off together; this one switches off a
        // single kind by its name.
        if ((type && kind->KindName() != ToText(*type)) || !featureAvailability.IsFeatureAvailable(kind->KindName())) continue;
        for (RunningOffer& offer : Log::Guarded([&] { return kind->Running(); }, {}))
            if (offer.offer) running.push_back(std::move(offer));
    }
    return running;
}

std::optional<RunningOffer> OffersController::FindRunning(std::string_view offerId, OfferType type) {
    for (RunningOffer& running : Running(type))
        if (running.offer->OfferId == offerId) return std::move(running);
    return {};
}

// Builds the reward in three steps: the default, then the random part if the offer has a config
// for it, then the changes of each kind. Later kinds see what earlier ones did to it.
CashData OffersController::Reward(const Offer& offer) {
    CashData reward = offer.DefaultReward;
    // Offers that name the same override key hand the same key to the provider; without one, the
    // offer's own id is used.
    const std::string& key = offer.OvverideRandomRewardKey.empty() ? offer.OfferId : offer.OvverideRandomRewardKey;
    if (offer.RandomRewardConfig) reward = randomRewards.UniversalReward(reward, "Offer", key, *offer.RandomRewardConfig);
    for (OfferKind* kind : Kinds()) Log::Guarded([&] { kind->ModifyReward(offer, reward); });
    return reward;
}

CashData OffersController::PayrollReward(const Offer& offer) {
    const CashData reward = Reward(offer);
    // The random contents are registered before the unpacked reward is asked for. PurchaseOffer
    // unregisters them.
    chests.RegisterRandomInnerItemRewards(reward);
    return chests.GetPayrollCashData(reward);
}

CashData OffersController::PaidAtOnce(const Offer& paid) {
    // Starts from the reward that was saved at the press, not from a new Reward(), which may
    // differ by the time of payment.
    CashData credited = paid.PressedReward;
    for (OfferKind* kind : Kinds()) kind->KeepBack(paid, credited);
    return credited;
}

std::string OffersController::GetSaleIdByOffer(const Offer& offer) {
    for (const OfferKind* kind : Kinds())
        if (std::string sale = kind->GetSaleIdByOffer(offer); !sale.empty()) return sale;
    return "";
}

void OffersController::PurchaseOffer(const Offer& offer) {
    chests.UnRegisterRandomInnerItemsRewards(offer.DefaultReward);   // the next one has other things in it
    for (OfferKind* kind : Kinds()) {
        try {
            kind->OfferPurchased(offer);
        } catch (const std::exception& error) {   // the others hear of it all the same
            Log::Error("[Purchasing] controller.OfferPurchased error {0}", error.what());
            EventManager::Fire(
                PurchasingError{"exception", Format("{0}. {1}", PurchasingErrorCodes::PayoutCreditingException, error.what())});
        }
    }
    // Fired after all kinds have been told, also when some of them threw.
    EventManager::Fire(PurchasePayoutsCredited{offer.OfferId, offer.OfferType});
}

int OffersController::CurrentPlayerTier() const { return state.State().offers.OrNew().currentPlayerTier; }

void OffersController::TrySetUpTierTo(int tier) {
    OffersState& saved = state.State().offers.OrNew();
    // An equal or lower tier changes nothing, so the steps below are reset just on a real rise.
    if (saved.currentPlayerTier >= tier) return;
    saved.currentPlayerTier = tier;
    for (auto* offer : {&saved.cyclicOffer, &saved.microInAppOffer, &saved.loseOffer, &saved.winOffer}) offer->OrNew().step = 0;
    StateChangedEvent::Fire();
}

void OffersController::TryDropTier() {
    OffersState& saved = state.State().offers.OrNew();
    const auto& purchases = state.State().purchases.OrNew().purchasesInfos;   // the newest comes first
    const DateTime now = time.DateTimeNowUtc(), dropped = ToDateTime(saved.lastTierDropdown);
    // Time counts from the later of the last drop and the newest purchase, so buying something
    // starts the wait anew. Without purchases, the last drop alone decides.
    double hours = (now - std::max(dropped, purchases.empty() ? DateTime::Min : ToDateTime(purchases[0].timestamp))).TotalHours();
    // One call can drop several tiers. With 24 hours each for tiers 3 and 2, 50 hours lead from 3
    // to 2 with 26 left, then to 1 with 2 left.
    while (saved.currentPlayerTier > 0) {
        const auto& rules = bank.DataSet().offersTierDecays;
        const auto* rule = FindBy(rules, saved.currentPlayerTier, &OffersTierDecay::Tier);
        // A tier without a rule, or with a time below 1, is kept for good. Without this check a
        // time of 0 would let the tier fall at once.
        if (!rule || rule->TimeToDecay < 1 || hours < rule->TimeToDecay) return;
        hours -= rule->TimeToDecay;
        --saved.currentPlayerTier;
        // The next call counts from now, so hours left over are lost: after 25 hours with a rule
        // of 24, the extra hour does not help the next drop.
        SetTime(saved.lastTierDropdown, now);
        StateChangedEvent::Fire();
    }
}

void OffersController::LookAtOffer() {
    OffersState& saved = state.State().offers.OrNew();
    for (auto* offer : {&saved.cyclicOffer, &saved.microInAppOffer, &saved.loseOffer}) offer->OrNew().hasBeenSeen = true;
    // Fired at each call, also when the offers had been seen before.
    StateChangedEvent::Fire();
}

}
