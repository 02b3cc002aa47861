/*
 * Runs the decor shop, a row of lots with an info panel, and the window that offers crystals in
 * place of missing house coins. RefreshLots fits the row to what the house offers and ends in
 * SelectItem, which keeps the highlight, the panel and the selected id in step. A press in the
 * panel leads to Purchase, which buys at once, turns to the bank or opens the exchange window,
 * whose callback returns to Buy. Setup must come before RefreshLots for the decor it names to be
 * chosen.
 */
#include "headquarters/shop/HeadquartersShopWindow.h"
#include "core/sound/Sound.h"
#include "core/utils/ListUtils.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "headquarters/Headquarters.h"
#include "headquarters/shop/HeadquartersShopDecorInfoPanelView.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/PayOrShowBank.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/ScrollHelper.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<HeadquartersShopDecorLotView, HeadquartersShopWindow, HeadquartersExchangeWindow>;
static const WindowClass<HeadquartersShopWindow> shopWindow;
static const WindowClass<HeadquartersExchangeWindow> exchangeWindow;

// A thing in the row

void HeadquartersShopDecorLotView::Describe(Fields& f) { f(FIELDS(button, decorIcon, reward, purchasedIndicator, lockIndicator)); }
void HeadquartersShopDecorLotView::OnEnable() { Listen<&HeadquartersShopDecorLotView::Tell>(button->OnClick); }

void HeadquartersShopDecorLotView::SetModel(const HQShopItem& shown) {
    lot = &shown;
    const DecorStateData& look = house.SoldLook(*lot);
    const bool isPurchased = house.IsPurchased(*lot);
    button->node->name = look.id;
    decorIcon->SetSprite(house.Picture("", look.id));
    // A purchased thing stays fully visible whatever its conditions say; only one that is neither
    // bought nor unlocked is dimmed.
    decorIcon->node->alpha = isPurchased || house.IsUnlocked(*lot) ? 1 : 0.5f;
    UICashDataProvider& visuals = Inject();
    const std::vector<ItemVisualData> items = visuals.GetItemsVisualData(MainSingleReward(house, *lot), "Core");
    // The reward is a reason to buy, so it disappears once the lot is purchased.
    reward->SetActive(!isPurchased && !items.empty());
    if (!items.empty()) {
        reward->node->box.sprite = items.front().SpriteSmall;
        // Buffs show their counter text, while other items show a plain gain such as "+15".
        const bool isTime = items.front().ItemType == ItemIds::ItemType::Buffs;
        reward->SetText(isTime ? items.front().CounterText : Format("+{0}", items.front().ItemCount));
    }
    purchasedIndicator->SetActive(isPurchased);
    lockIndicator->SetActive(!isPurchased && !house.IsUnlocked(*lot));
}

void HeadquartersShopDecorLotView::SetSelected(bool isSelected) {
    // Green means that the lot is unlocked and the wallet covers it now; a chosen lot that fails
    // either test is orange. The colour is worked out on selection, so a change in the wallet
    // shows only at the next one. SetModel must have been called before.
    const bool canHave = house.IsUnlocked(*lot) && wallet.CanAfford(lot->Price);
    button->SetSkin(!isSelected ? "card" : canHave ? "green" : "orange");
}

// The catalogue

void HeadquartersShopWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(scrollRect, lotViewPrototype, infoPanelView));
}

void HeadquartersShopWindow::Setup(std::string decorId) { selected = std::move(decorId); }

void HeadquartersShopWindow::OnCreate() { lotViewPrototype->SetActive(false); }

void HeadquartersShopWindow::OnEnable() {
    WindowController::OnEnable();
    Listen<&HeadquartersShopWindow::RefreshLots>(house.OnChanged);
    Listen<&HeadquartersShopWindow::Purchase>(infoPanelView->PurchaseButtonClicked);
    // This runs before RefreshLots, which subscribes the views it creates. In the other order new
    // views would be subscribed twice.
    for (const Ref<HeadquartersShopDecorLotView>& lot : lotViews) Listen<&HeadquartersShopWindow::SelectItem>(lot->Clicked);   // of last time
    RefreshLots();
}

/// The chosen one in the middle, as soon as the row has its place.
Task<> HeadquartersShopWindow::ShowSelected() {
    for (int frame = 0; frame < 2; ++frame) co_await NextFrame();
    // Lots are matched by address, which works because the view and the panel were both given the
    // same HQShopItem.
    for (const Ref<HeadquartersShopDecorLotView>& lot : lotViews)
        if (&lot->Model() == infoPanelView->Model()) ScrollHelper::CentredOnChildByTime(*scrollRect, *lot->node, 0.3f).Play();
}

void HeadquartersShopWindow::RefreshLots() {
    const std::vector<const HQShopItem*> offered = house.OnOffer();
    auto make = [this] {
        const Ref<HeadquartersShopDecorLotView> lot = &Templates::Copy(*lotViewPrototype, *scrollRect);
        lot->SetActive(true);
        Listen<&HeadquartersShopWindow::SelectItem>(lot->Clicked);
        return lot;
    };
    // The row must end up with one view for each offered lot, because the next loop indexes
    // lotViews by the offer.
    ProvideItemsCount(lotViews, offered.size(), make, [](const Ref<HeadquartersShopDecorLotView>& gone) { gone->node->Destroy(); });
    for (std::size_t i = 0; i < offered.size(); ++i) lotViews[i]->SetModel(*offered[i]);
    // With nothing on offer there is no front() to fall back on, so the selection and the panel
    // stay as they are.
    if (lotViews.empty()) return;
    const auto isWanted = [this](const Ref<HeadquartersShopDecorLotView>& lot) {
        // The look on sale is traced back to its decor, and the decor's id is compared, as that is
        // what SelectItem stores. The decor must exist, since the result is dereferenced.
        return house.data.FindDecor(house.SoldLook(lot->Model()).id)->id == selected;
    };
    const auto wanted = std::ranges::find_if(lotViews, isWanted);
    // If no lot matches the wanted decor the first is taken, and SelectItem then overwrites
    // selected with it.
    SelectItem(wanted == lotViews.end() ? lotViews.front() : *wanted);
}

void HeadquartersShopWindow::SelectItem(const Ref<HeadquartersShopDecorLotView>& chosen) {
    selected = house.data.FindDecor(house.SoldLook(chosen->Model()).id)->id;
    // Every view is told, not just the chosen one, so the previous highlight is cleared in the
    // same pass.
    for (const Ref<HeadquartersShopDecorLotView>& lot : lotViews) lot->SetSelected(lot == chosen);
    infoPanelView->SetModel(chosen->Model());
}

void HeadquartersShopWindow::Purchase() {
    const HQShopItem& lot = *infoPanelView->Model();
    // A price that the wallet covers is paid as it stands, with no exchange allowed.
    if (wallet.CanAfford(lot.Price)) return Buy(lot, false);
    const std::optional<CashData> exchanged = house.ExchangedPrice(lot);
    if (!exchanged) return void(PayOrShowBank(lot.Price, {"headquarters_shop", "decor_page"}));   // it tells what is missing
    // The exchanged price holds the house coins that are still paid as such, so the difference is
    // what crystals stand in for: 500 in the price and 320 after the exchange make 180 missing.
    const int missing = lot.Price.GetItemAmount(ItemIds::HeadquartersCoin) - exchanged->GetItemAmount(ItemIds::HeadquartersCoin);
    // The answer comes later, so the window is held by a Ref that is tested before use. The lot is
    // captured by reference and has to live until then.
    const std::function<void()> buy = [window = Ref<HeadquartersShopWindow>(this), &lot] {
        if (window) window->Buy(lot, true);
    };
    windows.ShowWindow<HeadquartersExchangeWindow>("headquarters_shop", missing, *exchanged, buy);
}

void HeadquartersShopWindow::Buy(const HQShopItem& lot, bool mayExchange) {
    // A refused purchase ends here, without sound, and leaves the windows open.
    if (!house.TryPurchaseDecor(lot, mayExchange)) return;
    Sound::Play(AudioEvent::ReceptionPayment);
    windows.HideAllWindows();   // what he has bought stands in the house, which lets him see it
}

// Crystals in place of house coins

void HeadquartersExchangeWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(coinsLackLabel, fareHotelCoinsLabel, fareCoinsLabel, fareCrystLabel, plusText, buyBtn));
}

void HeadquartersExchangeWindow::Setup(int missingCoins, CashData price, std::function<void()> onAccepted) {
    suggestedPrice = std::move(price);
    onConvertAccept = std::move(onAccepted);
    // The amounts are read from suggestedPrice because price has been moved from.
    const int own = suggestedPrice.GetItemAmount(ItemIds::HeadquartersCoin), hotelCoins = suggestedPrice.GetCoins();
    coinsLackLabel->SetText(Format("{0}", missingCoins));
    fareHotelCoinsLabel->SetText(Format("{0}", hotelCoins));
    fareHotelCoinsLabel->SetActive(hotelCoins > 0);
    fareCoinsLabel->SetText(Format("{0}", own));
    fareCoinsLabel->SetActive(own > 0);
    // The plus joins crystals to some kind of coins. If both coin amounts are 0, their labels are
    // hidden and the crystals stand alone.
    plusText->SetActive(own > 0 || hotelCoins > 0);
    fareCrystLabel->SetText(Format("{0}", suggestedPrice.GetItemAmount(ItemIds::Crystals)));
}

void HeadquartersExchangeWindow::OnEnable() {
    WindowController::OnEnable();
    Listen<&HeadquartersExchangeWindow::Accept>(buyBtn->OnClick);
}

void HeadquartersExchangeWindow::Accept() {
    // The wallet is tested again at the press. If it falls short the bank opens, while this window
    // and its callback stay, so the offer can still be accepted afterwards.
    if (!wallet.CanAfford(suggestedPrice)) return IBankUIProvider::ShowBank("headquarters_coins_exchange");
    // The callback is taken out of the field before it runs, so a second press cannot buy twice.
    if (const auto accept = std::exchange(onConvertAccept, {})) accept();
    // This window closes even when the purchase was refused.
    Hide();
}

}
