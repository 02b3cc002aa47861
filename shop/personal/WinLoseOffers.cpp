/*
 * Two controllers walk their groups by the same base but choose at different moments. The win
 * controller chooses when a level is won and holds the offer in memory until it is shown and then
 * dropped by refusal, loss or purchase. The loss controller chooses when it is asked, begins the
 * offer in the same call and keeps it in the saved state until it has rested.
 */
#include "shop/personal/WinLoseOffers.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "engine/object/Container.h"
#include "messages/LoseOfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/WinOfferState.h"
#include "shop/OffersController.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

static const Installer win("WinOffersController", [](Container& c) { c.Single<WinOffersController>().As<OfferKind>(); });
static const Installer lose("LoseOffersController", [](Container& c) { c.Single<LoseOffersController>().As<OfferKind>(); });

// After a win

WinOffersController::WinOffersController(ApplicationConfig<WinOffersDataSet>& config)
    : OfferGroupControllerBase(OfferType::WinOffer, config.DataSet()) {
    Listen<&WinOffersController::OnLevelEnd>();
}

OfferGroupControllerBase::Place WinOffersController::Saved() {
    auto& saved = state.State().offers.OrNew();
    // Braces evaluate from left to right, so OrNew has made winOfferState before the last item
    // reaches into it.
    return {saved.winOfferState.OrNew().offerGroupId, saved.winOffer.OrNew().step, saved.winOfferState->needGroupUpdate};
}

void WinOffersController::OnLevelEnd(const Level_End& event) {
    if (!event.Win) return DropActiveOffer();
    // The group is settled first, because the step is then looked up in it.
    TryUpdateCurrentGroup();
    cacheOffer = TryGetCurrentGroupOffer(Saved().step);
}

void WinOffersController::DropActiveOffer() {
    // Moves on from the offer that was shown last, and not from the cached one, which may not have
    // been seen yet.
    GoToNextOfferOnLink(activeOffer, NextOfferLinkType::ExpiredLink);
    cacheOffer = nullptr;
}

void WinOffersController::OfferPurchased(const Offer& offer) {
    OfferGroupControllerBase::OfferPurchased(offer);
    // Buying something of another kind leaves the waiting offer alone.
    if (offer.OfferType == type) DropActiveOffer();
}

// After a loss

LoseOffersController::LoseOffersController(ApplicationConfig<LoseOffersDataSet>& config)
    : OfferGroupControllerBase(OfferType::LoseOffer, config.DataSet()) {}

OfferGroupControllerBase::Place LoseOffersController::Saved() {
    auto& saved = state.State().offers.OrNew().loseOfferState.OrNew();
    return {saved.offerGroupId, noStep, saved.needGroupUpdate};
}

state::offers::OfferState& LoseOffersController::Current() const { return state.State().offers.OrNew().loseOffer.OrNew(); }

// Asking has an effect: an offer that is returned has begun, and further calls give null until it
// has rested.
OfferPtr LoseOffersController::GetOffer() {
    if (!IsEntryLevelReached()) return nullptr;
    OfferState& saved = Current();
    // If the saved id is empty or no longer names an offer, there is nothing to wait for or to
    // move on from, and the next one is chosen directly.
    if (OfferPtr last = offers->GetOfferById(saved.id, type)) {
        if (!HasRested(saved, *last)) return nullptr;
        TryUpdateCurrentGroup();
        GoToNextOfferOnLink(saved.id, NextOfferLinkType::ExpiredLink);
        // Without this, a call that then finds no offer would leave the old id behind, and the
        // next call would move on from it once more.
        saved.id.clear();
    }
    TryUpdateCurrentGroup();
    OfferPtr offer = TryGetCurrentGroupOffer();
    if (offer) Begin(saved, *offer);
    return offer;
}

void LoseOffersController::OfferPurchased(const Offer& offer) {
    OfferGroupControllerBase::OfferPurchased(offer);
    // Rest begins with the purchase, but only if the bought offer is the one in the saved state.
    if (offer.OfferId == Current().id) Rest(Current());
}

}
