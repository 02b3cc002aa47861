/*
 * Shows the union's set in a window and registers its parts with the game. Each lot is filled by
 * the base class first and then gets its gift from UnionOfferController. The installer at the end
 * makes the controller, its tile and its chest items available as singles, and the lobby steps
 * show the set and give its rewards.
 */
#include "people/unions/offer/UnionOfferWindow.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "meta/rewards/ConfiguredChestItems.h"
#include "shop/sets/SetInLobby.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<UnionOfferWindow> window;
template struct Components<UnionOfferWindowLot>;

void UnionOfferWindowLot::Describe(Fields& f) {
    CompositeOfferWindowLot::Describe(f);
    f(FIELDS(gift, giftIcon, giftCompleteIcon));
}

void UnionOfferWindowLot::Set(CompositeOffersController& ownSets, const CompositeOffer& shownLot, const std::string& source) {
    // The base fills the common part of the lot. The gift comes from the injected controller, as
    // GetGiftReward belongs to UnionOfferController and not to the type of ownSets.
    CompositeOfferWindowLot::Set(ownSets, shownLot, source);
    gift->SetReward(offers.GetGiftReward(shownLot.OfferId));
}

void UnionOfferWindowLot::SetAvailability() {
    CompositeOfferWindowLot::SetAvailability();
    // Exactly one of the two icons is on, depending on whether this lot is bought.
    giftIcon->SetActive(!sets->IsOfferPurchased(lot->OfferId));
    giftCompleteIcon->SetActive(sets->IsOfferPurchased(lot->OfferId));
}

namespace {

class ShowUnionOfferActivity : public ShowSetActivity<UnionOfferController, UnionOfferWindow> {};
class GiveUnionOfferRewardActivity : public GiveSetRewardActivity<UnionOfferController, UnionOfferWindow> {};

const Installer unionOfferControllerInstaller("UnionOfferController", [](Container& c) {
    c.Single<UnionOfferController>().As<OfferKind>();
    c.Single<SetTile<UnionOfferController, UnionOfferWindow>>().As<IOfferTiles>();
    c.Single<ConfiguredChestItems<UnionOfferDataSet, &UnionOfferDataSet::chestItemsConfig>>().As<IChestItems>();
});
const LobbySteps<ShowUnionOfferActivity> show;
const LobbySteps<GiveUnionOfferRewardActivity> give;

}
}
