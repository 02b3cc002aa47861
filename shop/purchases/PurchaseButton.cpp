/*
 * Sells one offer by a button that shows its price and is blocked while a purchase runs. SetOffer
 * gives it the offer; a press goes through ButtonClicked, which refuses, reports a lack of
 * connection or starts Buy. Buy may first ask which bank to use, then fires PurchaseStarted and
 * hands over to PurchasesController. Purchase events and that controller's state decide when the
 * button is blocked, so the buttons of other offers wait too.
 */
#include "shop/purchases/PurchaseButton.h"
#include "core/EventManager.h"
#include "core/events/PurchaseEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "shop/purchases/PurchasesController.h"
#include "shop/webbank/WebViewBankSelectorController.h"
#include "shop/webbank/WebViewSelectMarketPopup.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class NoInternetWindow;

template struct Components<PurchaseButton>;

void PurchaseButton::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(priceLabel, fullPriceLabel, trobber, dontShowAwardDisplay));
}

void PurchaseButton::OnCreate() {
    // Remembers whether the button was meant to be pressed at all, so that unblocking doesn't
    // enable one that was switched off from the start.
    mayBePressed = IsInteractable();
    Listen<&PurchaseButton::ButtonClicked>(OnClick);
}

void PurchaseButton::OnEnable() {
    Listen<PurchaseStarted, &PurchaseButton::Block>();
    Listen<PurchasingError, &PurchaseButton::Unblock>();
    Listen<PurchasePayoutsCredited, &PurchaseButton::Unblock>();
    Listen<&PurchaseButton::UpdateStateButton>(purchases.DataUpdated);
    // A purchase may have begun before this button came on, so the state is asked for and not
    // awaited from an event.
    BlockButton(purchases.PurchaseInProgress());
    UpdateStateButton();
}

void PurchaseButton::SetOffer(PurchaseButtonOffer offer) {
    selling = std::move(offer);
    if (IsRunning()) BlockButton(purchases.PurchaseInProgress());
    UpdateStateButton();
}

void PurchaseButton::UpdateStateButton() {
    if (!selling.offer) return;
    const Offer& offer = *selling.offer;
    const double price = purchases.GetLocalizedPrice(offer);
    // An in-app offer shows its full price only when the store's price is known, that is above 0.
    // Other offers need just the discount and the wish to show it.
    const bool hasFullPrice = offer.Discount > 0 && selling.shouldShowFullPrice && (price > 0 || !offer.IsInApp());
    fullPriceLabel->SetActive(hasFullPrice);
    if (hasFullPrice) fullPriceLabel->SetText(PurchasesController::FormatPriceDigits(purchases.GetLocalizedFullPrice(offer)));
    priceLabel->SetText(purchases.PriceText(offer));
}

void PurchaseButton::BlockButton(bool isBlocked) {
    // An open purchase of this very offer keeps the button blocked, even when the caller wants to
    // free it.
    isBlocked |= selling.offer && purchases.IsPurchaseOpen(selling.offer->OfferId);
    SetInteractable(!isBlocked && mayBePressed);
    trobber->SetActive(isBlocked);
}

void PurchaseButton::ButtonClicked() {
    const OfferPtr offer = selling.offer;
    if (!offer) return EventManager::Fire(PurchasingError{"error", std::string(ToText(PurchasingErrorCodes::ButtonOfferIsNull))});
    // Without onRefused a lack of funds is not looked at here, and the purchase goes on. A
    // canPurchase that says no stops it in either case.
    const bool isRefused = (selling.onRefused && !offer->IsInApp() && !wallet.CanAfford(offer->Price)) ||
                           (selling.canPurchase && !selling.canPurchase(*offer));
    if (isRefused) {
        if (selling.onRefused) selling.onRefused();
        return;
    }
    if (offer->IsInApp() && !purchases.StoreIsReady()) return windows.ShowWindow(windowType<NoInternetWindow>, selling.source);
    Run(Buy());
}

/// None: he has closed the question.
Task<std::optional<PurchaseBankType>> PurchaseButton::ChooseBank(OfferPtr offer, OfferPtr webViewOffer) {
    auto answer = std::make_shared<std::optional<PurchaseBankType>>();
    co_await windows.ShowWindowCoroutine<WebViewSelectMarketPopup>(selling.source, purchases.PriceText(*offer),
                                                                   purchases.PriceText(*webViewOffer, PurchaseBankType::WebView),
                                                                   webBank.GetDiscountForProduct(*offer, *webViewOffer), answer);
    co_return *answer;
}

Task<> PurchaseButton::Buy() {
    // A copy, because SetOffer may put another offer on the button while this coroutine waits.
    PurchaseButtonOffer sold = selling;
    PurchaseRequest request{sold.source, sold.subSource, dontShowAwardDisplay};
    if (const OfferPtr there = sold.offer->IsInApp() ? webBank.TryGetWebViewOffer(*sold.offer) : nullptr) {
        // PurchaseStarted has not been fired yet, so the button must block itself while the
        // question is open.
        BlockButton(true);
        const std::optional<PurchaseBankType> bank = co_await ChooseBank(sold.offer, there);
        BlockButton(purchases.PurchaseInProgress());
        if (!bank || (sold.canPurchase && !sold.canPurchase(*sold.offer))) co_return;   // it may have ended meanwhile
        request.bankType = *bank;
        // From here on the web offer is the one sold: the event, the purchase and onPurchased all
        // name it.
        if (*bank == PurchaseBankType::WebView) sold.offer = there;
    }
    // The window is looked up after the question has closed, so the event names the one the button
    // was pressed in and not the popup.
    const Ref<WindowController> window = windows.CurrentWindow();
    EventManager::Fire(
        PurchaseStarted{sold.offer->OfferId, sold.offer->Price.CashId, "from_button", window ? window->Kind() : WindowType()});
    buying = purchases.InitiatePurchase(sold.offer, request);
    const bool isPurchased = co_await buying;
    if (isPurchased && sold.onPurchased) sold.onPurchased(*sold.offer);
}

}
