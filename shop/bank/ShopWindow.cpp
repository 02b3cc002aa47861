/*
 * Runs the shop window with its small and big half. Setup fills both halves while they are hidden,
 * and WaitForStore shows the wanted one as soon as the store is ready. The "more" tile later
 * brings in the big half by an event. A finished purchase or an opened ad closes the window.
 */
#include "shop/bank/ShopWindow.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/PurchaseEvents.h"
#include "engine/record/Fields.h"
#include "shop/OffersController.h"
#include "shop/bank/BankOffersController.h"
#include "shop/bank/PurchaseFailedWindow.h"
#include "shop/bank/ShopView.h"
#include "shop/purchases/PurchasesController.h"
#include "ui/widgets/BalancePlates.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class NoInternetWindow;

static const WindowClass<ShopWindow> shop;
static const WindowClass<PurchaseFailedWindow> failed;
static const WindowClass<PurchaseFailedNewWindow> failedNew;

static constexpr double longestWaitForStore = 2;   // seconds
static constexpr float slideTimeForBigSlot = 0.12f;

void ShopWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(LittleShopView, BigShopView, balanceWidget));
}

// Both halves are filled here, so changing to the big one later needs no loading. The names
// "small_bank" and "big_bank" tell the purchases of the halves apart.
void ShopWindow::Setup(std::string source, bool big) {
    bigWithoutAnimation = big;
    LittleShopView->SetActive(false);
    BigShopView->SetActive(false);
    LittleShopView->AddOffers(bankOffers.GetSmallBankOffers(), source, "small_bank");
    BigShopView->AddOffers(bankOffers.GetBigBankOffers(), source, "big_bank");
    offers.LookAtOffer();
}

void ShopWindow::OnEnable() {
    Listen<PurchaseFinished, &ShopWindow::CloseAtOnce>();
    Listen<Ads_Opened, &ShopWindow::CloseAtOnce>();
    Listen<ShowBigBank, &ShopWindow::OnShowBigBank>();
    analytics.SendEvent("game_shop_enter");
    Run(WaitForStore());
}

Task<> ShopWindow::WaitForStore() {
    // Waits frame by frame on the real clock. A store that is ready at once skips the loop, and
    // after two seconds the window gives way to the one about the missing connection.
    for (double end = Clock::RealNow() + longestWaitForStore; !purchases.StoreIsReady(); co_await NextFrame())
        if (Clock::RealNow() >= end) {
            Hide();
            co_return windows.ShowWindow(windowType<NoInternetWindow>, "bank");
        }
    // The flag picks the half; the first view comes without the slide in either case.
    ShowView(bigWithoutAnimation, true);
}

/// Behind "more" the big half comes in from the right, and goes on to what the small one did not have.
void ShopWindow::ShowView(bool big, bool withoutAnimation) {
    analytics.SendEvent("WindowShow", {{"window", "ShopWindow"}, {"is_big_bank", big}});
    if (withoutAnimation) {
        (big ? BigShopView : LittleShopView)->Show().Play();
        return;
    }
    Sequence sliding = LittleShopView->Hide();
    // More big slots make the slide longer: two take 0.24 seconds, and none makes it instant.
    const float seconds = slideTimeForBigSlot * float(BigShopView->BigSlotAmount());
    sliding.Append(BigShopView->Show());
    // Starts one window width to the right; the joined Move brings it to zero while its tiles
    // appear.
    BigShopView->node->position = {node->rect.w, 0};
    sliding.Join(Tween::Move(BigShopView->node, {}, seconds));
    sliding.Call([this] { BigShopView->ScrollToEnd(); });
    sliding.Play();
}

// Draws the eye to the balance when the bank is asked for while it is already open.
void ShopWindow::AskForCrystals() { Tween::Shake(balanceWidget->node, {12, 3}, 0.5f).Play(); }

}
