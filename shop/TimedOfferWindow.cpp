/*
 * Keeps a window's countdown running and closes the window once its time is up. CountsDown stores
 * whose time is shown and must have run before the window is enabled, because ShowTimeLeft, IsOver
 * and TellShown read `shown` without asking whether it is set. MakeLook does this for a look made
 * from a template. From OnEnable on, Watch refreshes the timer every half second and finally hides
 * the window.
 */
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
#include <limits>

namespace velmora {

void TimedOfferView::Describe(Fields& f) { f(FIELDS(timer, xButton)); }

/// The next occurrence is none of the window's business.
static std::function<DateTime()> EndOf(TimedOffer& offer) {
    return [&offer, id = offer.Schedule() ? offer.Schedule()->id : ""] {
        // An offer that has stopped or runs under another id gives Min, so IsOver holds at once.
        return offer.IsRunning() && offer.Schedule()->id == id ? offer.EndDate() : DateTime::Min;
    };
}

ShownTime::ShownTime(TimedOffer& offer) : ShownTime(offer.Type(), EndOf(offer), "") {}

Node& TimedOfferWindow::MakeLook(ShownTime shownTime, const std::string& name, const std::string& otherwise) {
    // A second call replaces the look, so HideButton and the timer must be set again from the new
    // view.
    if (look) look->Destroy();
    look = &Templates::Make(looks.GetWindow(name, otherwise).TemplateRef, *node);
    const Ref<TimedOfferView> view = look->Get<TimedOfferView>();
    HideButton = view->xButton;
    CountsDown(std::move(shownTime), view->timer);
    return *look;
}

void TimedOfferWindow::CountsDown(ShownTime shownTime, Ref<PrettyTimer> shownTimer) {
    shown = std::move(shownTime);
    timer = std::move(shownTimer);
    // The parameter has been moved from by now, so type and id come from the member.
    ClosesInto(shown->type, shown->id);
    ShowTimeLeft();
}

void TimedOfferWindow::TellShown(const Offer& first, const std::string& source, EventParameters more) {
    more["system_type"] = shown->type;
    // Clamped before the cast: a Max end has more seconds than an int holds, and one gone by would
    // be negative.
    more["timeleft"] = int(std::clamp((shown->end() - time.DateTimeNowUtc()).TotalSeconds(), 0.0, double(std::numeric_limits<int>::max())));
    analytics.OfferWindowShow(first, source, more);
}

void TimedOfferWindow::ShowTimeLeft() {
    const DateTime end = shown->end();
    timer->SetActive(end != DateTime::Max);
    // An ended offer can stay open behind a reward, and its timer then stands at zero.
    if (timer->IsActive()) timer->Set(std::max(end - time.DateTimeNowUtc(), TimeSpan()));
}

bool TimedOfferWindow::IsOver() const { return time.DateTimeNowUtc() > shown->end(); }

void TimedOfferWindow::OnEnable() { Run(Watch()); }

/// What lies above it, a reward or the store's question, comes to its end first.
Task<> TimedOfferWindow::Watch() {
    for (; !IsOver() || !IsShown() || awards.IsShowingRewards(); co_await RealSeconds(0.5)) ShowTimeLeft();
    Hide();
}

}
