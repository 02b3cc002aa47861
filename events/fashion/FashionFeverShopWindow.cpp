/*
 * Shows the shop's goods by tabs and sells them. The window asks the shop for the goods of the
 * opened tab and gives each to a copy of one lot, which draws picture, name, price and what is
 * left today. A press on a lot either buys or leads to where the missing currency is found. A
 * purchase comes back through the shop's OnChanged, which fills the list anew, while the lot goes
 * on to present what was bought.
 */
#include "events/fashion/FashionFeverShopWindow.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "events/cards/CardCollectionsModel.h"
#include "events/fashion/FashionFeverTasksWindow.h"
#include "events/fashion/FashionFeverWindows.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "people/wardrobe/Wardrobe.h"
#include "ui/IBankUIProvider.h"
#include "ui/items/TooltipUtils.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/Tabs.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<FashionFeverShopWindow> shopWindow;
template struct Components<FashionFeverShopLot>;

// A lot

void FashionFeverShopLot::Describe(Fields& f) { f(FIELDS(picture, nameText, amountText, leftText, priceText, soldOut, button)); }

void FashionFeverShopLot::OnCreate() { Listen<&FashionFeverShopLot::Press>(button->OnClick); }

/// Clothes have their name from the wardrobe.
std::string FashionFeverShopLot::TitleTerm(const std::vector<ItemVisualData>& items) const {
    // A reward without visuals gives an empty name, and the title then falls back to the term made
    // from the item's id.
    const std::string name = items.empty() ? "" : items[0].ItemName;
    if (item->tab != "Other" && !name.empty()) return Wardrobe::GetNameTerm(name);
    if (name == ItemIds::WechselBuffHard) return "FashionFever/FashionFever/FashionFeverShop/FashionFeverWechselMultFreeBuff";
    return Format("FashionFever/FashionFeverShop/{0}{1}", album.IsCardItem(name) ? "Collection/" : "",
                  album.IsCardItem(name) ? name : item->id);
}

void FashionFeverShopLot::Set(const FashionFeverShopItem& newItem) {
    item = &newItem;
    const std::vector<ItemVisualData> items = visuals.GetItemsVisualData(item->reward);
    picture->node->box.sprite = items.empty() ? "pictures/icons/present" : items[0].SpriteBig;
    TooltipUtils::Explain(*picture, items);
    nameText->SetTerm(TitleTerm(items));
    const int amount = items.empty() ? 0 : items[0].ItemCount;
    // The amount is tested first: above 1 there is at least one visual, so items[0] can be read.
    amountText->SetActive(amount > 1 && !album.IsCardItem(items[0].ItemName));
    amountText->SetText(Format("x{0}", amount));
    // No limit shows neither a number nor the sold-out sign, and the button stays. With 2 left the
    // number is 2; with 0 the sign takes the place of button and number.
    const std::optional<int> left = shop.LeftToday(*item);
    soldOut->SetActive(left == 0);
    leftText->SetActive(left.value_or(0) > 0);
    leftText->SetText(Format("{0}", left.value_or(0)));
    button->SetActive(left != 0);
    button->node->name = item->id;
    // Crystals go first: only a price without them is shown in thimbles.
    const int crystals = item->price.GetCrystals();
    priceText->node->box.sprite = crystals ? "pictures/icons/crystal" : "pictures/fashion/thimble";
    priceText->SetText(Format("{0}", crystals ? crystals : item->price.GetCurrency(CurrencyName::FashionFeverWechsel)));
}

void FashionFeverShopLot::Press() {
    if (!shop.CanAfford(*item)) {
        if (item->price.GetCrystals() > 0) return IBankUIProvider::ShowBank("fashion_fever_shop");
        return void(windows.ShowWindow<FashionFeverRulesWindow>("fashion_fever_shop"));   // where thimbles come from
    }
    // Buy fires OnChanged before it returns, and Refresh may then have put another item into this
    // lot. So the rest works with the returned reward and no longer with `item`.
    const CashData bought = shop.Buy(*item);
    if (!bought.IsEmpty()) ShowBought(bought);
}

/// What doubles tasks is seen at work, and pictures come out of the camera.
Task<> FashionFeverShopLot::ShowBought(CashData bought) {
    // The manager and doublesTasks are locals of the coroutine, so what follows the wait doesn't
    // have to read the lot's fields.
    WindowManager& manager = windows;
    // Cards get no award window here: the other windows only make room.
    if (album.GetTotalCardsCount(bought) > 0) co_return manager.HideAllWindows();
    const bool doublesTasks = bought.GetItemAmount(ItemIds::WechselBuffHard) > 0;
    co_await awards.GivingOutAwardAsync({.CashData = bought, .NeedSkipChest = true, .AnalyticsSource = "fashion_fever_shop"});
    if (!doublesTasks) co_return;
    manager.HideAllWindows();
    manager.ShowWindow<FashionFeverTasksWindow>("fashion_fever_shop");
}

// The window

void FashionFeverShopWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(shopTabs, list, lot, noItemsView, timerContainer, timerText));
}

// The tabs must stand in the order of the enum, since its number is the tab's index here and is
// turned back into the enum in Refresh.
void FashionFeverShopWindow::Setup(FashionFeverShopTab tab) { shopTabs->Open(int(tab)); }

void FashionFeverShopWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&FashionFeverShopWindow::OnTabOpened>(shopTabs->OnOpen);
}

void FashionFeverShopWindow::OnEnable() {
    Listen<&FashionFeverShopWindow::Refresh>(shop.OnChanged);
    Listen<&FashionFeverShopWindow::OnEventUpdated>(event.OnDataUpdated);
    timerText->CountDown([this] { return shop.GetRemainingTime(); });
    // Marks the affordable goods of all tabs as seen, not just those of the opened one.
    shop.MarkSeen();
    Refresh();
}

void FashionFeverShopWindow::OnEventUpdated() {
    if (!event.IsRunning()) Hide(true);
}

void FashionFeverShopWindow::OnTabOpened() {
    Refresh();
    // Only a change of tab goes back to the top. A purchase calls Refresh alone, which doesn't
    // move the list by itself.
    list->ScrollTo(0);
}

void FashionFeverShopWindow::Refresh() {
    const auto tab = FashionFeverShopTab(shopTabs->Opened());
    // Kept in a field because the lambda below reaches the goods through `this`, by index.
    goods = shop.Goods(tab);
    list->Show<FashionFeverShopLot>(int(goods.size()), *lot,
                                    [this](FashionFeverShopLot& copy, int index) { copy.Set(*goods[std::size_t(index)]); });
    noItemsView->SetActive(goods.empty());
    timerContainer->SetActive(tab == FashionFeverShopTab::Other);
}

}
