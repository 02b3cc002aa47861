#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"
#include "shop/Offer.h"

namespace velmora {

class BankOffersController;
class Button;
class ItemWidgetSimple;
class OffersController;
class PrettyTimer;
class PurchaseButton;
class Text;
struct BankOfferPresets;

/// A lot of the bank.
class ShopButtonProviderBase : public Component {
public:
    /// The sources are for the statistics.
    virtual void Init(OfferPtr newOffer, std::string /*source*/, std::string /*bankSource*/) { offer = std::move(newOffer); }
    /// Looks again how long and how often it can still be had.
    virtual void Refresh() {}
    const OfferPtr& Offer() const { return offer; }

private:
    OfferPtr offer;
};

/// Sells something: its picture, what is in it, and the price. The bank's data set gives it its colours.
class ShopButtonProvider : public ShopButtonProviderBase {
public:
    void Describe(Fields& f) override;
    void Init(OfferPtr newOffer, std::string source, std::string bankSource) override;
    void Refresh() override;

private:
    void SetColours(const BankOfferPresets& presets);
    void ShowGoods();
    void ShowStickers();

    Ref<Text> title, amount;
    Ref<Node> lotImage;
    Ref<PurchaseButton> purchaseButton;
    Ref<Node> layout;   // of all that is in it besides crystals
    Ref<ItemWidgetSimple> consSlot;
    Ref<Node> timerRoot, quantityRoot, bestFlag, playersChoice, benefitSticker, saleFlag;
    Ref<PrettyTimer> timer;
    Ref<Text> quantityAmountText, saleText;
    std::vector<Ref<ItemWidgetSimple>> slots;
    Tween pulseTween;

    OffersController& offers = Inject();
    BankOffersController& bankOffers = Inject();
};

/// Leads to the big half of the bank.
class ShopButtonProvider_More : public ShopButtonProviderBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnBtnClick();

    Ref<Button> btn;
    bool onMoreClickedOnce = false;
};

}
