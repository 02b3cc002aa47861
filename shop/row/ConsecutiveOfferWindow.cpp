/*
 * Opens the window for a row of lots: Setup of each window class hands its own controller to the
 * shared ShowRow, which builds the view from the offer's look, connects the close button and
 * timer, and reports the showing. The offer must be running at that moment.
 */
#include "shop/row/ConsecutiveOfferWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Templates.h"
#include "shop/OffersController.h"
#include "shop/row/ConsecutiveOfferWindowView.h"
#include "shop/row/MosaicOffersController.h"
#include "shop/row/StarterPackOffersController.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<StarterPackOfferWindow> starterPack;
static const WindowClass<MosaicOfferWindow> mosaic;

void ConsecutiveOfferWindow::Describe(Fields& f) {
    TimedOfferWindow::Describe(f);
    f(FIELDS(content));
}

void StarterPackOfferWindow::Setup(std::string source) { ShowRow(packs, source); }
void MosaicOfferWindow::Setup(std::string source) { ShowRow(mosaics, source); }

void ConsecutiveOfferWindow::ShowRow(ConsecutiveOffers& shown, const std::string& source) {
    offers = &shown;
    if (!offers->IsRunning()) throw std::runtime_error("there is no such offer now");
    // A repeated Setup replaces the view. The check above comes first, so a refused one leaves the
    // old view standing.
    if (windowView) windowView->node->Destroy();
    windowView = Templates::Make(ConsecutiveOfferContent(offers->ContentInfo()).Window, *content).Get<ConsecutiveOfferWindowView>();
    windowView->Show(*offers, source);
    HideButton = windowView->Header()->closeButton;
    CountsDown(*offers, windowView->Header()->prettyTimer);
    // Clears entries that have become null, then adds this window unless it is there already, so a
    // repeated Setup does not list it twice.
    std::erase(offers->EventFinishBlockers, nullptr);
    if (std::ranges::find(offers->EventFinishBlockers, this) == offers->EventFinishBlockers.end())
        offers->EventFinishBlockers.push_back(this);

    // Stands for the row in the report: the first lot with an in-app price, or "none" if there is
    // no such lot.
    Offer first{.OfferId = "none"};
    first.Price.CashId = "none";
    for (const ConsecutiveOfferLotConfig* lot : offers->CurrentLotConfigs())
        if (const OfferPtr paid = all.GetOfferById(lot->lotId); paid && paid->IsInApp() && !first.IsInApp()) first = *paid;
    TellShown(first, source, {{"type", offers->AnalyticsName()}, {"event_id", offers->Schedule()->id}});
}

bool ConsecutiveOfferWindow::IsOver() const {
    // While the view does not allow interaction the window is not over, even if time has run out.
    // Afterwards it is over too when no lot is left at the current step.
    return windowView->CanInteractWithSlots() && (TimedOfferWindow::IsOver() || !offers->LotAt(offers->CurrentStep()));
}

}
