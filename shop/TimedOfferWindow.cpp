#include "shop/TimedOfferWindow.h"
#include "core/time/TimeController.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Templates.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/OffersContentController.h"
#include "shop/TimedOffer.h"
#include "shop/purchases/PurchasingAnalyticsController.h"
#include "ui/widgets/PrettyTimer.h"
#include <algorithm>

namespace velmora {

void TimedOfferView::Describe(Fields& f) { f(FIELDS(timer, xButton)); }

Node& TimedOfferWindow::MakeLook(TimedOffer& shownOffer, const std::string& name, const std::string& otherwise) {
    if (look) look->Destroy();
    look = &Templates::Make(looks.GetWindow(name, otherwise).TemplateRef, *node);
    const Ref<TimedOfferView> view = look->Get<TimedOfferView>();
    HideButton = view->xButton;
    CountsDown(shownOffer, view->timer);
    return *look;
}

void TimedOfferWindow::CountsDown(TimedOffer& shownOffer, Ref<PrettyTimer> shownTimer) {
    offer = &shownOffer;
    timer = std::move(shownTimer);
    ClosesInto(offer->Type());
    ShowTimeLeft();
}

void TimedOfferWindow::TellShown(const Offer& first, const std::string& source, EventParameters more) {
    more["system_type"] = offer->Type();
    more["timeleft"] = int(std::max(0.0, (offer->EndDate() - time.DateTimeNowUtc()).TotalSeconds()));
    analytics.OfferWindowShow(first, source, more);
}

void TimedOfferWindow::ShowTimeLeft() {
    timer->SetActive(offer->EndDate() != DateTime::Max);
    if (timer->IsActive()) timer->Set(std::max(offer->EndDate() - time.DateTimeNowUtc(), TimeSpan()));
}

bool TimedOfferWindow::IsOver() const { return !offer->IsRunning(); }

void TimedOfferWindow::OnEnable() { Run(Watch()); }

/// What lies above it, a reward or the store's question, comes to its end first.
Task<> TimedOfferWindow::Watch() {
    for (; !IsOver() || !IsShown() || awards.IsShowingRewards(); co_await RealSeconds(0.5)) ShowTimeLeft();
    Hide();
}

}
