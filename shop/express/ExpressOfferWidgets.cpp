/*
 * Shows the state of the current hotel's express in scene objects, in the journal row and on its
 * card. The widgets keep no copy of that state: at each refresh they ask ExpressOffersController
 * again. The first two do so when enabled and on the events they listen to, while the journal row
 * answers calls to Refresh and SetSelected. The row also passes the closing of the bank on to the
 * controller, which may then call for the offer window.
 */
#include "shop/express/ExpressOfferWidgets.h"
#include "core/EventManager.h"
#include "core/events/ProgressEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/WindowEvents.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "shop/express/ExpressOfferWindow.h"
#include "shop/express/ExpressOffersController.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ShopWindow;

template struct Components<ExpressOfferCarToPlaneWidget, ExpressOfferDisabler, ExpressOfferJournalWidgetController>;

static void Show(const std::vector<Ref<Node>>& objects, bool isShown) {
    for (const Ref<Node>& object : objects) object->SetActive(isShown);
}

void ExpressOfferCarToPlaneWidget::Describe(Fields& f) { f(FIELDS(carObjects, planeObjects)); }
void ExpressOfferCarToPlaneWidget::OnEnable() {
    // Whether a plane is there depends on the hotel and branch the player is in, so a change of
    // either redraws like a purchase.
    Listen<ProgressLocationUpdated, &ExpressOfferCarToPlaneWidget::Refresh>();
    Listen<ExpressOfferPurchased, &ExpressOfferCarToPlaneWidget::Refresh>();
    Listen<OnProgressBranchSwitch, &ExpressOfferCarToPlaneWidget::Refresh>();
    Refresh();
}
void ExpressOfferCarToPlaneWidget::Refresh() {
    Show(carObjects, !express.IsOfferPurchased());
    Show(planeObjects, express.IsOfferPurchased());
}

void ExpressOfferDisabler::Describe(Fields& f) { f(FIELDS(planeObjects)); }
void ExpressOfferDisabler::OnEnable() {
    Listen<ExpressOfferPurchased, &ExpressOfferDisabler::Refresh>();
    Refresh();
}
void ExpressOfferDisabler::Refresh() { Show(planeObjects, express.IsForSale()); }

void ExpressOfferJournalWidgetController::Describe(Fields& f) { f(FIELDS(button, accelerateText, toggle, cardOffer)); }

void ExpressOfferJournalWidgetController::OnEnable() {
    Listen<&ExpressOfferJournalWidgetController::Select>(button->OnClick);
    Listen<&ExpressOfferJournalWidgetController::OnWindowHide>();
}

void ExpressOfferJournalWidgetController::OnWindowHide(const Window_Hide& event) {
    if (event.Window && event.Window->Is<ShopWindow>()) express.HandleBankClose();
}

/// One that was bought stays also while nothing can be bought.
JournalRow::Place ExpressOfferJournalWidgetController::Refresh() {
    const bool isBought = express.IsOfferPurchased();
    const ExpressOffersController::Choice choice =
        isBought || express.IsOfferEnabled() ? express.GetOffer() : ExpressOffersController::Choice{};
    // No choice means no row: nothing was offered here, or it is unbought while the switch or the
    // store is off.
    if (!choice) return Place::None;
    accelerateText->SetText(Format("{0}%", choice.settings->Accelerate + 100));
    toggle->SetActive(isBought);
    // Set also reports a view to the statistics, so a hidden card is not filled here.
    if (cardOffer->IsActive()) cardOffer->Set("offer_widget", "offer_widget");
    return isBought ? Place::InList : Place::AboveList;
}

void ExpressOfferJournalWidgetController::SetSelected(bool isSelected) {
    button->SetSkin(isSelected ? "gold" : "card");
    cardOffer->SetActive(isSelected);
    // Refresh skips a hidden card, so it has to be filled as soon as it is selected.
    if (isSelected) cardOffer->Set("offer_widget", "offer_widget");
}
}
