#include "shop/express/ExpressOfferWidgets.h"
#include "core/EventManager.h"
#include "core/events/ProgressEvents.h"
#include "core/events/PurchaseEvents.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "shop/express/ExpressOfferWindow.h"
#include "shop/express/ExpressOffersController.h"

namespace velmora {

template struct Components<ExpressOfferCarToPlaneWidget, ExpressOfferDisabler, ExpressOfferJournalWidgetController>;

static void Show(const std::vector<Ref<Node>>& objects, bool isShown) {
    for (const Ref<Node>& object : objects) object->SetActive(isShown);
}

void ExpressOfferCarToPlaneWidget::Describe(Fields& f) { f(FIELDS(carObjects, planeObjects)); }
void ExpressOfferCarToPlaneWidget::OnEnable() {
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

void ExpressOfferJournalWidgetController::Describe(Fields& f) {
    f(FIELDS(button, accelerateText, toggle, cardOffer, place, viewport, maxHeightOfViewport, minHeightOfViewport));
}

void ExpressOfferJournalWidgetController::OnEnable() { Listen<&ExpressOfferJournalWidgetController::OnButton>(button->OnClick); }

/// One that was bought stays also while nothing can be bought.
void ExpressOfferJournalWidgetController::Initialize() {
    const bool isBought = express.IsOfferPurchased();
    const ExpressOffersController::Choice choice =
        isBought || express.IsOfferEnabled() ? express.GetOffer() : ExpressOffersController::Choice{};
    SetActive(bool(choice));
    viewport->node->box.maxHeight = choice && !isBought ? minHeightOfViewport : maxHeightOfViewport;
    StandInList(choice && isBought);
    if (!choice) return ShowOfferCard(false);
    accelerateText->SetText(Format("{0}%", choice.settings->Accelerate + 100));
    toggle->SetActive(isBought);
    if (cardOffer->IsActive()) cardOffer->Set("offer_widget", "offer_widget");
}

void ExpressOfferJournalWidgetController::StandInList(bool isInList) {
    viewport->SetHeader(isInList ? node : Ref<Node>());
    if (isInList || node->Parent() == &*place) return;
    node->SetParent(*place);
    node->box.isFloating = false;
}

void ExpressOfferJournalWidgetController::ShowOfferCard(bool isCardActive) {
    button->SetSkin(isCardActive ? "gold" : "card");
    cardOffer->SetActive(isCardActive);
    if (isCardActive) cardOffer->Set("offer_widget", "offer_widget");
}

}
