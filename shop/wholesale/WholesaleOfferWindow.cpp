/*
 * Draws the market and keeps its big lot in step with what has been bought. Show() sets the state
 * at once when the window opens, while CompleteLots() runs after a purchase and lets the big lot
 * shrink away. Both take the last of the lots for the big one, and therefore ask HasWholesaleLot()
 * first.
 */
#include "shop/wholesale/WholesaleOfferWindow.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "meta/rewards/ConfiguredChestItems.h"
#include "shop/sets/SetInLobby.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<WholesaleOfferWindow> window;
template struct Components<WholesaleOfferView>;

void WholesaleOfferView::Describe(Fields& f) {
    SetView::Describe(f);
    f(FIELDS(wholesaleOfferLotView, subTitleText));
}

CompositeOfferWindowLot& WholesaleOfferView::SampleFor(const CompositeOffer& lot) const {
    return lot.OfferId == wholesale.WholesaleOfferId() ? *wholesaleOfferLotView : SetView::SampleFor(lot);
}

int WholesaleOfferView::PurchasedLots() const {
    // The big lot stands for all single ones: with three lots in the window, buying it counts as
    // 2.
    return wholesale.IsOfferPurchased(wholesale.WholesaleOfferId()) ? int(lots.size()) - 1 : SetView::PurchasedLots();
}

/// The data may have lost it while the market runs.
bool WholesaleOfferView::HasWholesaleLot() const {
    // The id comes from the saved state and the offers from the data. If they differ at the end,
    // the last lot is a single one and must not be hidden.
    const std::vector<const CompositeOffer*> offers = wholesale.ActiveOffers();
    return !offers.empty() && offers.back()->OfferId == wholesale.WholesaleOfferId();
}

void WholesaleOfferView::Show(CompositeOffersController& shownSets, const std::string& source) {
    SetView::Show(shownSets, source);
    if (HasWholesaleLot()) lots.back()->SetActive(wholesale.CanShowWholesaleLot());
    UpdateSubTitle();
}

void WholesaleOfferView::UpdateSubTitle() {
    subTitleText->SetTerm(wholesale.CanShowWholesaleLot() ? "Monetization/WholesaleOffer/WindowOffer/WholesaleAvailable/Disc"
                                                          : "Monetization/WholesaleOffer/WindowOffer/WholesaleNotAvailable/Disc");
}

Task<> WholesaleOfferView::CompleteLots() {
    co_await SetView::CompleteLots();
    UpdateSubTitle();
    if (!HasWholesaleLot()) co_return;
    const Ref<Node> all = lots.back()->node;
    // Nothing to do while it may still be sold, or when an earlier purchase has already taken it
    // away.
    if (wholesale.CanShowWholesaleLot() || !all->IsActiveSelf()) co_return;
    co_await Tween::Scale(all, 0, 0.3f).Ease(Ease::InBack).Play().Ended();
    // It is switched off after the tween has ended, or the shrinking would not be seen.
    all->SetActive(false);
}

namespace {

class WholesaleOfferShowActivity : public ShowSetActivity<WholesaleOfferController, WholesaleOfferWindow> {};

const Installer wholesaleOfferInstaller("WholesaleOfferInstaller", [](Container& c) {
    c.Single<WholesaleOfferController>().As<OfferKind>();
    c.Single<SetTile<WholesaleOfferController, WholesaleOfferWindow>>().As<IOfferTiles>();
    c.Single<ConfiguredChestItems<WholesaleOfferDataSet, &WholesaleOfferDataSet::chestItemsConfig>>().As<IChestItems>();
});
const LobbySteps<WholesaleOfferShowActivity> show;

}
}
