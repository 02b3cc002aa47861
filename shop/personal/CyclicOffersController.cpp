/*
 * Chooses which personal offer may begin next, and moves the player along his group when one has
 * been bought or has run out. GetOffer first lets IrrelevantOffer close the previous offer, then
 * looks in the current group, with a starter offer tried before the saved step. Its caller begins
 * the result with SetCurrentOffer. Two kinds share this logic, each with its own place in the
 * save, and each waits while the other runs.
 */
#include "shop/personal/CyclicOffersController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/OffersController.h"
#include "shop/row/StarterPackOffersController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

static const Installer cyclic("CyclicOffersController", [](Container& c) { c.Single<CyclicOffersController>().As<OfferKind>(); });
static const Installer microInApp("MicroInAppOfferInstaller", [](Container& c) { c.Single<MicroInAppOffersController>().As<OfferKind>(); });

static constexpr int StarterStep = -1;

/// Whether another may be chosen. One that has run and rested leads to the next step first.
bool CyclicOffersControllerBase::IrrelevantOffer() {
    OfferState& saved = Current();
    OfferPtr offer = offers->GetOfferById(saved.id, type);
    // No offer behind the saved id means nothing to wait for, and the place stays as it is.
    if (!offer) return true;
    if (!HasRested(saved, *offer)) return false;
    TryUpdateCurrentGroup();
    // The group was brought up to date just before, because the next step depends on whether that
    // changed it.
    GoToNextOfferOnLink(saved.id, offerPurchased ? NextOfferLinkType::PurchasedLink : NextOfferLinkType::ExpiredLink);
    offerPurchased = false;
    saved.id.clear();
    StateChangedEvent::Fire();
    return true;
}

OfferPtr CyclicOffersControllerBase::GetOffer() {
    // IrrelevantOffer stands last because it may move the saved place on. While an earlier
    // condition fails, nothing is changed.
    if (!IsEnabled() || !IsEntryLevelReached() || !offers->Running(blockOfferType).empty() || !IrrelevantOffer()) return nullptr;
    TryUpdateCurrentGroup();
    if (CanIssueStarterOffer())
        if (OfferPtr starter = TryGetCurrentGroupOffer(StarterStep)) {
            if (!starter->Disabled) {
                // With -1 saved, a later move without a fitting link goes to -1 + 1 = 0, the first
                // ordinary step.
                Group().offerStep = StarterStep;
                return starter;
            }
            // A disabled starter uses up the chance as well. This call gives nothing, and the next
            // one goes by the saved step.
            state.State().offers->starterOfferHasBeenIssued = true;
            StateChangedEvent::Fire();
            return nullptr;
        }
    OfferPtr offer = TryGetCurrentGroupOffer(Group().offerStep);
    // A disabled offer is not skipped: the place stays at its step and nothing comes.
    return offer && !offer->Disabled ? offer : nullptr;
}

/// Once, exactly at the level where offers begin, for players who get no starter packs.
bool CyclicOffersControllerBase::CanIssueStarterOffer() const {
    // The issued flag is common to both kinds, so a starter offer from one ends the chance for the
    // other.
    return !starterPacks->IsForThisPlayer() && !state.State().offers->starterOfferHasBeenIssued && progress[HotelsId::CoreHotelId]->CurrentLevelId() == EntryLevel();
}

void CyclicOffersControllerBase::ShowOffer(const Offer& offer) {
    if (offer.OfferId == Current().id) NoteSeen();
    if (offer.OfferType != type || starterPacks->IsForThisPlayer() || state.State().offers->starterOfferHasBeenIssued) return;
    state.State().offers->starterOfferHasBeenIssued = true;
    --Current().step;
    StateChangedEvent::Fire();
}

void CyclicOffersControllerBase::NoteSeen() {
    if (!IsNew()) return;
    Current().hasBeenSeen = true;
    StateChangedEvent::Fire();
}

/// Also a copy of it that the bank sold.
void CyclicOffersControllerBase::OfferPurchased(const Offer& offer) {
    OfferGroupControllerBase::OfferPurchased(offer);
    OfferState& saved = Current();
    if (offer.OfferId != saved.id) return;
    // With a Quantity of 3 the first two purchases return here and the third ends the offer. With
    // 0 the first purchase ends it.
    if (offer.Quantity > 0 && ++saved.quantity < offer.Quantity) return;
    offerPurchased = true;
    GoToNextOfferOnLink(saved.id, NextOfferLinkType::PurchasedLink);
    // Ends the running time early, so the cooldown counts from the purchase.
    Rest(saved);
}

CyclicOffersController::CyclicOffersController(ApplicationConfig<CyclicOffersDataSet>& config)
    : CyclicOffersControllerBase(OfferType::CyclicOffer, config.DataSet(), OfferType::MicroInApp) {}
state::offers::CyclicOfferState& CyclicOffersController::Group() const { return state.State().offers.OrNew().cyclicOfferState.OrNew(); }
state::offers::OfferState& CyclicOffersController::Current() const { return state.State().offers.OrNew().cyclicOffer.OrNew(); }

MicroInAppOffersController::MicroInAppOffersController(ApplicationConfig<MicroInAppOfferDataSet>& config)
    : CyclicOffersControllerBase(OfferType::MicroInApp, config.DataSet(), OfferType::CyclicOffer) {
    // IsEnabled goes by the answer to this.
    remote.Ask();
}
state::offers::CyclicOfferState& MicroInAppOffersController::Group() const {
    return state.State().offers.OrNew().microInAppOfferState.OrNew();
}
state::offers::OfferState& MicroInAppOffersController::Current() const { return state.State().offers.OrNew().microInAppOffer.OrNew(); }

}
