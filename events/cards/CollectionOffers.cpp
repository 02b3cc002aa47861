/*
 * Ties the album to the shop: a filter that tells whether the album is on, a shop lot that shows
 * how many pictures it holds, and two conditions on what the big bank sells now. The conditions
 * share one check and differ only in whether the lot must have a timer. All of them are registered
 * by constants at start-up.
 */
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "events/cards/AlbumViews.h"
#include "shop/Audience.h"
#include "shop/OffersController.h"
#include "shop/bank/BankLots.h"
#include "shop/bank/BankOffersController.h"
#include "state/conditions/ConditionBase.h"
#include "ui/tooltips/TooltipSummoner.h"

namespace velmora {

namespace {

const FilterCondition hasAlbum("CardCollections", [] {
    const CardCollectionsModel& album = Inject();
    return album.IsOn();
});

/// A lot with pictures: how many, and of which pages they can be.
class ShopButtonProvider_Collection : public ShopButtonProviderBankBase {
public:
    void Describe(Fields& f) override {
        ShopButtonProviderBankBase::Describe(f);
        f(FIELDS(cards, infoButton));
    }
    void Init(OfferPtr newOffer, std::string source, std::string bankSource) override {
        // The base goes first, because the offer is moved into it and is read back through Offer()
        // below.
        ShopButtonProviderBankBase::Init(std::move(newOffer), std::move(source), std::move(bankSource));
        cards->SetText(Format("x{0}", album.GetTotalCardsCount(Offer()->DefaultReward)));
        ExplainCards(*infoButton, Offer()->DefaultReward);
    }

private:
    Ref<Text> cards;
    Ref<TooltipSummoner> infoButton;
    CardCollectionsModel& album = Inject();
};
// The comma makes a value for the constant, so that the component is added during static
// initialisation.
const bool lotIsKnown = (ComponentTypes::Add<ShopButtonProvider_Collection>(), true);

/// "Big:PicturesEnvelope": the bank sells these pictures now. Its small half never does.
class CollectionCanShowInBank : public ConditionBase {
public:
    explicit CollectionCanShowInBank(bool hasTimer) : hasTimer(hasTimer) {}

private:
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        const std::size_t colon = condition.argValue.find(':');
        // "Big:PicturesEnvelope" splits into "Big" and "PicturesEnvelope". Without a colon the
        // whole text is taken as the half and the id stays empty.
        const std::string half = condition.argValue.substr(0, colon),
                          id = colon < condition.argValue.size() ? condition.argValue.substr(colon + 1) : "";
        BankType bank{};
        // An unknown half or offer is logged and counts as not met.
        if (!FromText(half, bank) || !offers.GetOfferById(id))
            return Log::Error("\"{0}\" names no half of the bank with pictures", condition.argValue), false;
        // Knowing the offer is not enough: it must be among the big bank's lots now, and its timer
        // must match hasTimer.
        return bank == BankType::Big && std::ranges::any_of(lots->GetBigBankOffers(), [&](const OfferPtr& lot) {
                   return lot->OfferId == id && BankOffersController::HasTimer(*lot) == hasTimer;
               });
    }
    const bool hasTimer;
    OffersController& offers = Inject();
    Lazy<BankOffersController> lots = Inject();
};
struct CollectionBankOfferCanShowInSmallBank : CollectionCanShowInBank {
    CollectionBankOfferCanShowInSmallBank() : CollectionCanShowInBank(false) {}
};
struct CollectionTimerCanShowInBank : CollectionCanShowInBank {
    CollectionTimerCanShowInBank() : CollectionCanShowInBank(true) {}
};
const ConditionKind always("Offer_CollectionBankOfferCanShowInSmallBank", &ConditionKind::Make<CollectionBankOfferCanShowInSmallBank>);
const ConditionKind forATime("Offer_CollectionTimerCanShowInBank", &ConditionKind::Make<CollectionTimerCanShowInBank>);

}

}
