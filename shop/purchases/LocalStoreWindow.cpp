/*
 * Asks the player whether to pay now or later, and passes his answer to the callback given to
 * Setup. Both buttons end in Answer, which also hides the window.
 */
#include "shop/purchases/LocalStoreWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<LocalStoreWindow> window;

void LocalStoreWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(productText, priceText, buyButton, laterButton));
}

void LocalStoreWindow::Setup(StoreProduct product, std::function<void(PurchaseAnswer)> tell) {
    productText->SetText(product.title);
    priceText->SetText(product.PriceText());
    onAnswer = std::move(tell);
}

void LocalStoreWindow::OnEnable() {
    Listen<&LocalStoreWindow::Buy>(buyButton->OnClick);
    Listen<&LocalStoreWindow::PayLater>(laterButton->OnClick);
}

void LocalStoreWindow::Answer(PurchaseAnswer answer) {
    // The callback is emptied before it is called, so a second press tells nothing. An empty one,
    // as in the window's sample, is passed over.
    if (auto tell = std::exchange(onAnswer, {})) tell(answer);
    Hide();
}

}
