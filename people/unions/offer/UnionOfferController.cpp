/*
 * Runs the set of offers for union members on top of CompositeOffersController and adds to a
 * purchase a gift for the others. IsOfferAvailable gates Running, so the set counts as not running
 * for a player outside a union, unless isForTester is set. A purchase enters through
 * OfferPurchased, which hands the gift to UnionController before the base class does its part.
 * Gifts are not stored here but looked up by offer id whenever somebody asks.
 */
#include "people/unions/offer/UnionOfferController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/PurchaseEvents.h"
#include "engine/Log.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "people/unions/UnionController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<UnionOfferDataSet> offers("UnionOfferSettings");
static const SettingsEntry<UnionOfferScheduleSet> schedule("UnionOfferScheduleSettings");

UnionOfferController::UnionOfferController(ApplicationConfig<UnionOfferDataSet>& config)
    : CompositeOffersController(OfferType::UnionOffer, "ZAD_UnionOffer", LiveopsConfig<UnionOfferScheduleSet>(), config.DataSet(),
                                SwitchState::Asleep) {
    Listen<&UnionOfferController::OnUnionStateUpdated>(unions.OnUnionStateUpdated);
}

state::offers::CompositeOfferState& UnionOfferController::Saved() const { return state.State().offers.OrNew().unionOffer.OrNew(); }

bool UnionOfferController::IsOfferAvailable() const {
    return isForTester || (unions.IsFeatureUIAvailable() && unions.IsAnnounceShowed() && unions.IsPlayerUnionMember());
}

std::vector<RunningOffer> UnionOfferController::Running() {
    return IsOfferAvailable() ? CompositeOffersController::Running() : std::vector<RunningOffer>();
}

void UnionOfferController::OnUnionStateUpdated() {
    if (std::exchange(wasAvailable, IsOfferAvailable()) != wasAvailable) OnRunningChanged();
}

// Two lookups, first the offer and then its GiftRewardId. A miss in either gives an empty
// CashData, so callers test the result with IsEmpty.
CashData UnionOfferController::GetGiftReward(const std::string& offerId) const {
    const CompositeOffer* offer = data.CompositeOffers.Find(offerId);
    const CashData* gift = offer ? data.CompositeRewards.Find(offer->GiftRewardId) : nullptr;
    return gift ? *gift : CashData();
}

void UnionOfferController::OfferPurchased(const Offer& offer) {
    if (offer.OfferType == type) {
        // Without a gift in the data nothing is announced to the union, but the purchase itself
        // still reaches the base class below.
        if (GetGiftReward(offer.OfferId).IsEmpty()) Log::Error("The union's offer \"{0}\" has no gift", offer.OfferId);
        else unions.UnionOfferGiftAsync(offer.OfferId);
    }
    CompositeOffersController::OfferPurchased(offer);
}

void UnionOfferController::FirePurchasedEvent(const CompositeOffer& offer) { EventManager::Fire(UnionOfferPurchased{.Offer = offer}); }

}
