/*
 * Shows the prices of both banks and writes the player's choice into an optional shared with
 * whoever asked, which stays empty if the window closes without a choice.
 */
#include "shop/webbank/WebViewSelectMarketPopup.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<WebViewSelectMarketPopup> window;

void WebViewSelectMarketPopup::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(appPurchaseButton, webViewPurchaseButton, appPrice, webViewPrice, fullPrice, saleText, saleStateHolder));
}

void WebViewSelectMarketPopup::Setup(std::string price, std::string priceThere, int discount,
                                     std::shared_ptr<std::optional<PurchaseBankType>> answer) {
    appPrice->SetText(price);
    webViewPrice->SetText(priceThere);
    fullPrice->SetText(price);
    // The store's price appears a second time, next to the sale mark, if the web bank is cheaper.
    fullPrice->SetActive(discount > 0);
    saleStateHolder->SetActive(discount > 0);
    saleText->SetText(Format("-{0}%", discount));
    chosen = std::move(answer);
}

void WebViewSelectMarketPopup::OnEnable() {
    Listen<&WebViewSelectMarketPopup::ChooseStore>(appPurchaseButton->OnClick);
    Listen<&WebViewSelectMarketPopup::ChooseWebBank>(webViewPurchaseButton->OnClick);
}

/// The first press counts, also while it closes.
void WebViewSelectMarketPopup::Choose(PurchaseBankType bank) {
    // Emptying chosen makes a second press find nothing to write to, so it can't change the
    // answer. It also covers a window set up without one.
    if (auto answer = std::exchange(chosen, {})) *answer = bank;
    Hide();
}

}
