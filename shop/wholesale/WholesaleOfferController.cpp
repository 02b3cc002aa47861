/*
 * Runs a market of single lots and one big lot, and works out from the active and purchased ids
 * which may still be sold. Everything hangs on the order made at the start: the last id is the big
 * lot.
 */
#include "shop/wholesale/WholesaleOfferController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/PurchaseEvents.h"
#include "core/utils/StringUtils.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<WholesaleOfferDataSet> offers("WholesaleOfferSettings");
static const SettingsEntry<WholesaleOfferScheduleSet> schedule("WholesaleOfferScheduleSettings");

WholesaleOfferController::WholesaleOfferController(ApplicationConfig<WholesaleOfferDataSet>& config)
    : CompositeOffersController(OfferType::WholesaleOffer, "WholesaleOfferRemoteConfig", LiveopsConfig<WholesaleOfferScheduleSet>(),
                                config.DataSet(), SwitchState::Asleep) {}

state::offers::CompositeOfferState& WholesaleOfferController::Saved() const { return state.State().offers.OrNew().wholesaleOffer.OrNew(); }

std::vector<const CompositeOffer*> WholesaleOfferController::FilterOffersAtStart(std::vector<const CompositeOffer*> offers) {
    // Case must not count: by plain character codes "lot_C" would come before "lot_a", whereas
    // here it comes last and is the big lot.
    std::ranges::sort(offers, {}, [](const CompositeOffer* offer) { return ToLower(offer->OfferId); });
    return offers;
}

std::string WholesaleOfferController::WholesaleOfferId() const {
    return Current().activeOffers.empty() ? "" : Current().activeOffers.back();
}

bool WholesaleOfferController::CanShowWholesaleLot() const {
    // True while nothing is bought, and still true when the big lot itself is the purchase; one
    // single lot makes it false.
    return !Current().activeOffers.empty() &&
           std::ranges::all_of(Current().purchasedOffers, [this](const std::string& id) { return id == WholesaleOfferId(); });
}

bool WholesaleOfferController::IsOver() const {
    // Ends with the big lot, or with the last single one. Of lot_a, lot_b and lot_C, buying the
    // first two is enough, as the big lot is left out of the count.
    return IsOfferPurchased(WholesaleOfferId()) || std::ranges::all_of(ActiveOffers(), [this](const CompositeOffer* offer) {
               return offer->OfferId == WholesaleOfferId() || IsOfferPurchased(offer->OfferId);
           });
}

void WholesaleOfferController::FirePurchasedEvent(const CompositeOffer& offer) {
    EventManager::Fire(WholesaleOfferPurchased{.Offer = offer});
}

}
