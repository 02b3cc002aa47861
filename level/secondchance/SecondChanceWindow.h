#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class CashData;
class Image;
class ObjectivesWidgetView;
class SecondChanceController;
class Text;
class WalletController;
struct SheetOfferActionData;

/// One thing that the second chance does, as a picture with its amount.
class SecondChanceActionItem : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const SheetOfferActionData& action, bool isFirst);

private:
    Ref<Node> plusItemPrototype;
    Ref<Image> icon;
    Ref<Text> amount;
};

/// A level is about to be lost: the player may buy help and go on. Who closes the offer is told once more what he gives up.
class SecondChanceWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;
    void Hide(bool force = false) override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override { BeginReading(1.4); }   // its price stands where the reception stood, and he taps on

private:
    void ShowPage(bool isFinalWarning);
    void UpdatePrice();
    void UseSecondChance();

    Ref<Node> offerPage, finalWarningPage;
    Ref<Text> title, description;
    Ref<ObjectivesWidgetView> objectivesWidget;
    Ref<Node> actionItems;
    Ref<SecondChanceActionItem> actionItem;
    std::vector<Ref<SecondChanceActionItem>> shownItems;
    Ref<Button> purchaseButton;
    Ref<Image> priceIcon;
    Ref<Text> priceLabel;
    Ref<Node> crystalBalanceWidget, couponBalanceWidget;

    SecondChanceController& secondChance = Inject();
    WalletController& wallet = Inject();
};

}
