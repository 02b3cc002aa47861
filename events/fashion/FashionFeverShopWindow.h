/*
 * Declares the shop's window and the lot that it copies for each thing on sale. The window holds
 * the goods of the opened tab, and each lot points to one of them; both work on the same shop
 * controller, so a purchase in a lot reaches the window through that controller and not directly.
 */
#pragma once
#include "events/fashion/FashionFeverShop.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Button;
class CardCollectionsModel;
class GivingOutAwardsController;
class PrettyTimer;
class ScrollList;
class Tabs;
class Text;
class TooltipSummoner;
class UICashDataProvider;
class WindowManager;
struct ItemVisualData;

/// Something on the counter.
class FashionFeverShopLot : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const FashionFeverShopItem& newItem);

protected:
    void OnCreate() override;

private:
    void Press();
    // Takes the reward by value, as the coroutine still needs it after Press has returned.
    Task<> ShowBought(CashData bought);
    std::string TitleTerm(const std::vector<ItemVisualData>& items) const;

    // Null until Set, and Press reads it unchecked, so a lot has to be filled before it can be
    // pressed.
    const FashionFeverShopItem* item = nullptr;   // of the data set
    Ref<TooltipSummoner> picture;
    Ref<Text> nameText, amountText, leftText, priceText;
    Ref<Node> soldOut;
    Ref<Button> button;
    CardCollectionsModel& album = Inject();
    FashionFeverShopStateController& shop = Inject();
    GivingOutAwardsController& awards = Inject();
    UICashDataProvider& visuals = Inject();
    WindowManager& windows = Inject();
};

/// Madame Plissée's stall: suits, single pieces, and what there is only today.
class FashionFeverShopWindow : public WindowController {
public:
    void Setup(FashionFeverShopTab tab = FashionFeverShopTab::Costumes);
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnTabOpened();
    void Refresh();
    void OnEventUpdated();

    std::vector<const FashionFeverShopItem*> goods;
    Ref<Tabs> shopTabs;
    Ref<ScrollList> list;
    Ref<FashionFeverShopLot> lot;
    Ref<Node> noItemsView, timerContainer;
    Ref<PrettyTimer> timerText;
    FashionFeverModel& event = Inject();
    FashionFeverShopStateController& shop = Inject();
};

}
