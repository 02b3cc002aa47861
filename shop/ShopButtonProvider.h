#pragma once
#include "engine/object/Component.h"
#include "engine/time/DateTime.h"
#include "engine/tween/Tween.h"
#include "shop/Offer.h"
#include <optional>

namespace velmora {

class BankCrystalSaleFacade;
class OffersController;
class OffersSaleController;
class PrettyTimer;
class PurchaseButton;
class SimpleRewardWidget;
class Text;

/// A lot: something on a shelf that stands for an offer.
class ShopButtonProviderBase : public Component {
public:
    /// The sources are for the statistics.
    virtual void Init(OfferPtr newOffer, std::string /*source*/, std::string /*subSource*/) { offer = std::move(newOffer); }
    /// Looks again what it brings, and how long and how often it can still be had.
    virtual void Refresh() {}
    const OfferPtr& Offer() const { return offer; }

private:
    OfferPtr offer;
};

/// A lot that sells its offer: a picture, what is in it, and the price. Its template says what of that shows.
class ShopButtonProvider : public ShopButtonProviderBase {
public:
    void Describe(Fields& f) override;
    void Init(OfferPtr newOffer, std::string source, std::string subSource) override;
    void Refresh() override;

protected:
    /// None: it is always to be had.
    virtual std::optional<TimeSpan> TimeLeft() const { return {}; }
    /// How often it was bought, of how often it can be.
    struct Sold {
        int count = 0, quantity = 0;
    };
    virtual Sold HowManySold() const { return {}; }   // without a quantity it can be had again and again
    virtual bool IsBestPrice() const { return Offer()->Stickers.Get(StickerType::BestPrice); }

    Ref<Text> title;
    Ref<PurchaseButton> purchaseButton;

private:
    void ShowGoods();
    void ShowStickers();
    std::string SaleLabel() const;

    Ref<Text> amount;        // of crystals
    Ref<Text> usualAmount;   // struck out, as a sale brings more
    Ref<Node> lotImage;
    Ref<SimpleRewardWidget> goods;   // and all that is in it besides
    Ref<Node> timerRoot, quantityRoot, bestFlag, playersChoice, benefitSticker, hurrySticker, saleFlag;
    Ref<PrettyTimer> timer;
    Ref<Text> quantityAmountText, saleText;
    std::optional<CashData> shownReward;
    Tween pulseTween;
    OffersController& offers = Inject();
    OffersSaleController& sales = Inject();
    BankCrystalSaleFacade& crystalSale = Inject();
};

}
