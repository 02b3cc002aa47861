/*
 * Fills the card that sells an express, puts it into a window and lets the lobby open that window.
 * Set takes the current choice from ExpressOffersController, writes the texts, hands the offer to
 * the purchase button and reports the view. The window closes itself on ExpressOfferPurchased. The
 * lobby step opens it either in its turn, through Activity, or at once through ShowNow.
 */
#include "shop/express/ExpressOfferWindow.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/PurchaseEvents.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "shop/express/ExpressOffersController.h"
#include "shop/purchases/PurchaseButton.h"
#include "shop/purchases/PurchasingAnalyticsController.h"
#include "state/progress/LocationDataProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<ExpressOfferWindow> window;
template struct Components<ExpressOfferJournalCard>;
static const LobbySteps<ExpressOfferRequirableActivity> steps;

void ExpressOfferJournalCard::Describe(Fields& f) {
    f(FIELDS(tabHotelName, tabAmount, purchasableDesc, purchasedDesc, crystalsAmountText, purchasablePage, purchasedPage, purchaseButton));
}

void ExpressOfferJournalCard::Set(const std::string& purchaseSource, const std::string& source) {
    const ExpressOffersController::Choice choice = express.GetOffer();
    // Activity asks IsForSale, which is false without a choice, before it opens the window.
    if (!choice) throw std::runtime_error("this hotel has no express");
    const TextParameters about{{"HOTELNAME", texts.Get("Hotels/" + locations.GetCurrentLocationName() + "/Name")},
                               {"P1", texts.Get("ExpressOffer/ExpressOffer/WindowOffer/Material")}};
    purchasablePage->SetActive(!express.IsOfferPurchased());
    purchasedPage->SetActive(express.IsOfferPurchased());
    tabHotelName->SetTerm("ExpressOffer/ExpressOffer/WindowOffer/Title", about);
    purchasableDesc->SetTerm("ExpressOffer/ExpressOffer/WindowOffer/Text", about);
    purchasedDesc->SetTerm("ExpressOffer/ExpressOffer/WindowOffer/Bought", about);
    tabAmount->SetText(Format("{0}%", choice.settings->Accelerate + 100));
    const Offer offer = ConvertToOffer(*choice.offer);
    crystalsAmountText->SetText(Format("+{0}", offer.DefaultReward.GetCrystals()));   // else it looks like another price
    // The button gets a copy of its own, which does not depend on the local offer that ends with
    // this call.
    purchaseButton->SetOffer({.offer = std::make_shared<Offer>(offer), .source = purchaseSource, .shouldShowFullPrice = true});
    analytics.OfferWindowShow(offer, source, {{"type", OfferType::ExpressOffer}, {"system_type", OfferType::CompositeOffer}});
}

void ExpressOfferWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(card));
}

// The caller's source goes to the view report alone; the purchase button is given auto_show
// whoever opened the window.
void ExpressOfferWindow::Setup(std::string source) { card->Set("auto_show", source); }
void ExpressOfferWindow::OnEnable() { Listen<ExpressOfferPurchased, &ExpressOfferWindow::OnPurchased>(); }

// The offer may have been bought, or its payment begun, since the step was called for.
bool ExpressOfferRequirableActivity::IsWanted() const { return RequiredStep::IsWanted() && express->IsForSale(); }
// Checks nothing itself, and the card throws without an offer, so ask IsForSale before calling.
void ExpressOfferRequirableActivity::ShowNow(std::string source) { windows.ShowWindow<ExpressOfferWindow>("lobby", source); }

Task<> ExpressOfferRequirableActivity::Activity() {
    if (express->IsForSale()) co_await windows.ShowWindowCoroutine<ExpressOfferWindow>("lobby", std::string("auto"));
}

}
