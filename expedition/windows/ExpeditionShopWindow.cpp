/*
 * Shows the ways to get more energy and carries out the choice. Setup fills a pooled plate for
 * each pack of the shop and decides whether the ad offer and the offer from levels are seen. A
 * pack plate buys by its key and sends the energy flying, or opens the bank; the ad plate follows
 * the ad controller by itself, from the moment it is enabled. The home button closes the window
 * and runs the command that leads back.
 */
#include "expedition/windows/ExpeditionShopWindow.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "expedition/ExpeditionAds.h"
#include "expedition/ExpeditionCoreEnergy.h"
#include "expedition/ExpeditionShop.h"
#include "expedition/lobby/ExpeditionReturnHotelCommand.h"
#include "ui/IBankUIProvider.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<ExpeditionShopWindow> shopWindow;
template struct Components<ShopItemView, AdsShopItemView>;

void ShopItemView::Describe(Fields& f) { f(FIELDS(buyButton, picture, packName, price, reward)); }
void ShopItemView::OnCreate() { Listen<&ShopItemView::Buy>(buyButton->OnClick); }

void ShopItemView::Show(const ExpeditionShopItem& pack) {
    key = pack.Key;
    energy = pack.Reward;
    packName->SetTerm("Expedition/Shop/" + key);
    picture->SetSprite("pictures/island/shop/" + key);
    price->SetText(Format("{0}", pack.Price));
    reward->SetText(Format("+{0}", energy));
}

void ShopItemView::Buy() {
    // A pack that cannot be bought leads to the bank, and Buy is not tried. Below, the energy
    // flies only if Buy reports success.
    if (!shop.CanBuy(key)) return IBankUIProvider::ShowBank("ExpeditionShopWindow");
    if (shop.Buy(key)) flying.Launch(ItemIds::ExpeditionEnergy, energy, Layout::OnScreen(*picture->node).Centre());
}

void AdsShopItemView::Describe(Fields& f) { f(FIELDS(adType, buyButton, reward, notAvailableText, takeForAdsText, picture)); }
void AdsShopItemView::OnCreate() { Listen<&AdsShopItemView::Watch>(buyButton->OnClick); }

void AdsShopItemView::OnEnable() {
    Listen<&AdsShopItemView::OnChanged>(adController.DataChanged);
    Refresh();
}

void AdsShopItemView::OnChanged(AdTypes type) {
    // DataChanged carries the type of ad that changed; news of other ads does not touch this
    // plate.
    if (type == adType) Refresh();
}

void AdsShopItemView::Refresh() {
    const bool isActive = adController.IsAdAvailable(adType);
    // An empty reward leaves the last written amount standing.
    if (const CashData energy = adController.GetAdReward(adType); !energy.IsEmpty())
        reward->SetText(Format("+{0}", energy.GetItemAmount(ItemIds::ExpeditionEnergy)));
    buyButton->SetInteractable(isActive);
    takeForAdsText->SetActive(isActive);
    notAvailableText->SetActive(!isActive);
    picture->alpha = isActive ? 1 : 0.5f;
    // Time left to wait is shown as a time; with none left, a general text takes its place. Both
    // go into a label that is hidden while the ad is available.
    if (const TimeSpan left = adController.CooldownTimeLeft(adType); left > TimeSpan()) notAvailableText->SetText(ToPrettyString(left));
    else notAvailableText->SetTerm("Windows/AdError/Title");
}

Task<> AdsShopItemView::WatchAds() {
    // The reward is read before the film, as the controller may answer differently afterwards. The
    // window may be closed meanwhile, so IsActive is asked before anything flies from the picture.
    const CashData energy = adController.GetAdReward(adType);
    const bool isSeen = co_await adController.WatchAds(adType);
    if (isSeen && IsActive()) flying.Collect(energy, picture);
}

void ExpeditionShopWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(shopItemView, adsShopItemView, coreEnergyShopItem, coreEnergyAmount, homeButton));
}

void ExpeditionShopWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&ExpeditionShopWindow::GoHome>(homeButton->OnClick);
}

void ExpeditionShopWindow::Setup() {
    const std::vector<ExpeditionShopItem> packs = shop.ShopItems();
    const auto views = shopItems.SetActiveObjectsCount(*shopItemView, int(packs.size()));
    for (std::size_t i = 0; i < packs.size(); ++i) views[i]->Show(packs[i]);
    adsShopItemView->SetActive(adController.IsAdsSupported());
    // While core energy is inactive the amount is 0, which hides the whole offer, including its
    // "+0".
    const int fromLevel = coreEnergy.IsActive() ? coreEnergy.NextLevelAmount() : 0;
    coreEnergyShopItem->SetActive(fromLevel > 0);
    coreEnergyAmount->SetText(Format("+{0}", fromLevel));
}

void ExpeditionShopWindow::GoHome() {
    Hide();
    way.Execute();
}

}
