#pragma once
#include "engine/object/Component.h"
#include "headquarters/HeadquartersConfigDataSet.h"

namespace velmora {

class Button;
class Headquarters;
class HeadquartersShopHotelPreviewPanelView;
class HeadquartersShopPanelFlipController;
class Image;
class ShowableTooltipWidget;
class Text;
class WalletController;

/// What a lot is bought for: the first thing that it will make. What only looks fine brings compliments.
CashData MainSingleReward(const Headquarters& house, const HQShopItem& lot);

/// What one thing of the catalogue would become: how it looks, what it makes and how often, what it costs or still wants.
class HeadquartersShopDecorInfoPanelView : public Component {
public:
    void Describe(Fields& f) override;
    void SetModel(const HQShopItem& lot);
    const HQShopItem* Model() const { return lot; }
    CallbackList<> PurchaseButtonClicked;   // it may be had

protected:
    void OnEnable() override;

private:
    void Press();
    void ShowProduct();
    void ShowPrice();
    std::string WhatIsMissing() const;

    Ref<HeadquartersShopPanelFlipController> flipPanelController;
    Ref<HeadquartersShopHotelPreviewPanelView> hotelPreviewPanel;
    Ref<Image> preview;
    Ref<Text> decorTittleText, description;
    Ref<Node> product;   // what it makes
    Ref<Image> productIcon;
    Ref<Text> productCount, decorTimerText;
    Ref<Node> decorUnlockDescriptionPanel;
    Ref<Text> decorUnlockDescriptionText;
    Ref<Button> purchaseButton, freePurchaseButton;
    std::vector<Ref<Text>> prices;   // in several currencies all of them show
    Ref<Node> purchaseCompletedIndicator;
    Ref<ShowableTooltipWidget> lockedByConditionTooltip;

    const HQShopItem* lot = nullptr;
    Headquarters& house = Inject();
    WalletController& wallet = Inject();
};

}
