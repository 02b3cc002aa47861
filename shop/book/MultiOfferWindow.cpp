/*
 * Shows a list of offers as a book and sells them. The window makes a view from a template, the
 * view hands each offer to the lot with the same LotPlace, and the lot gives it one of its price
 * buttons. Offers that share a place so become several prices of one lot. A credited purchase
 * closes the window, and firstOfferId ties the opening and closing events of the statistics
 * together.
 */
#include "shop/book/MultiOfferWindow.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/FeatureEvents.h"
#include "core/events/PurchaseEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "messages/HolidayCurrencyState.h"
#include "messages/HolidayState.h"
#include "shop/OffersContentController.h"
#include "shop/purchases/PurchaseButton.h"
#include "state/wallet/WalletController.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<MultiOfferWindow> window;
template struct Components<DoublePriceOfferWidget, MultiOfferView>;

void DoublePriceOfferWidget::Describe(Fields& f) {
    f(FIELDS(lotPlace, title, lotImage, alreadyBoughtGO, goods, purchasesButtons, specialButtonTooltip, lackText));
}

bool DoublePriceOfferWidget::IsAvatarAlreadyBought(const Offer& offer) {
    UICashDataProvider& visuals = Inject();
    WalletController& wallet = Inject();
    // One owned avatar among the items is enough, whatever else the reward holds.
    return std::ranges::any_of(visuals.GetItemsVisualData(offer.DefaultReward, "Core"), [&](const ItemVisualData& item) {
        return item.ItemType == ItemIds::ItemType::Avatar && wallet.GetItemCount(item.ItemName) > 0;
    });
}

/// All prices of a lot are for the same goods.
void DoublePriceOfferWidget::AddOffer(OfferPtr offer, const std::string& source) {
    // The first offer dresses the lot and hides all the price buttons, then each offer uncovers
    // one of them. The order of the offers is thus the order of the prices.
    if (offerCount == 0) {
        title->SetTerm("Monetization/Title/" + offer->OfferId);
        lotImage->box.sprite = offer->Image;
        goods->SetReward(offer->DefaultReward);
        specialButtonTooltip->FastHide();
        for (const Ref<PurchaseButton>& button : purchasesButtons) button->SetActive(false);
    }
    const bool isBought = IsAvatarAlreadyBought(*offer);
    alreadyBoughtGO->SetActive(isBought);
    // An owned avatar uses up no button. Offers beyond the last button are dropped without a word:
    // with two buttons a third price does not show.
    if (isBought || offerCount >= int(purchasesButtons.size())) return;
    const Ref<PurchaseButton> button = purchasesButtons[offerCount++];
    button->SetActive(true);
    button->node->name = offer->OfferId;
    // Special means neither real money nor crystals. Only such a price gets onRefused, which opens
    // the tooltip about the lack. The callback holds the OfferPtr by value, so the offer outlives
    // this call.
    const bool isSpecial = !offer->IsInApp() && offer->Price.GetCrystals() == 0;
    button->SetOffer(
        {.offer = offer, .source = source, .onRefused = isSpecial ? [this, offer] { FailedSpecialBuy(*offer); } : std::function<void()>()});
}

void DoublePriceOfferWidget::FailedSpecialBuy(const Offer& offer) {
    // With 100 owned of 120 the text says 20. The text has room for one number, so among several
    // lacking currencies the last one stays.
    for (const auto& [id, amount] : offer.Price.Items())
        if (const int lack = amount - wallet.GetItemCount(id); lack > 0)
            lackText->SetTerm("Monetization/Holiday/Lack", {{"TOYS_VALUE", lack}});
    specialButtonTooltip->Show();
}

void MultiOfferView::Describe(Fields& f) { f(FIELDS(cancelBtn, offersPlaces)); }

void MultiOfferView::AddOffers(const std::vector<OfferPtr>& offers, const std::string& source) {
    for (const OfferPtr& offer : offers) {
        // If two lots had the same place, the first would get all its offers.
        const auto place = std::ranges::find_if(offersPlaces, [&](const auto& lot) { return lot->LotPlace() == offer->LotPlace; });
        if (place != offersPlaces.end()) (*place)->AddOffer(offer, source);
    }
}

void MultiOfferWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(content));
}

void MultiOfferWindow::Open(const std::string& look) {
    // Setup may come again on an open window, and the former book would otherwise stay in content
    // beside the new one.
    if (view) view->node->Destroy();
    view = Templates::Make(looks.GetWindow(look, "holiday").TemplateRef, *content).Get<MultiOfferView>();
    HideButton = view->cancelBtn;
}

void MultiOfferWindow::Setup(std::vector<OfferPtr> offers, std::string source) {
    // The look and the statistics both need a first offer. The check stands before Open, so a
    // refused call leaves the present book alone.
    if (offers.empty()) throw std::runtime_error("a book without offers");
    Open(offers.front()->Window);
    view->AddOffers(offers, source);
    firstOfferId = offers.front()->OfferId;
    analytics.SendEvent("offer_book_open", {{"offer_id", firstOfferId}, {"source", source}});
}

void MultiOfferWindow::Setup() {
    Open("running");
    // No offer is handed over here, so this word stands in for an id, and OnDisable sends it
    // again.
    firstOfferId = "running";
    analytics.SendEvent("offer_book_open", {{"offer_id", firstOfferId}, {"source", "lobby"}});
}

void MultiOfferWindow::OnEnable() {
    // OnPurchaseComplete takes no argument, so the event is named here; for OnHolidayEnd it
    // follows from the parameter.
    Listen<PurchasePayoutsCredited, &MultiOfferWindow::OnPurchaseComplete>();
    Listen<&MultiOfferWindow::OnHolidayEnd>();
}

/// Whoever still has enough of its currency may finish his choice.
void MultiOfferWindow::OnHolidayEnd(const Holiday_EndEvent& e) {
    static constexpr int enough = 50;
    // One purse below the limit is enough to close: 49 does, 50 does not. Without any purses the
    // book stays open.
    for (const auto& [name, purse] : e.HolidayState->currencies)
        if (purse.earnedValue < enough) return Hide();
}

void MultiOfferWindow::OnDisable() { analytics.SendEvent("offer_book_close", {{"offer_id", firstOfferId}}); }

}
