/*
 * Shows one offer in a view made from the template its look names, and refreshes that view each
 * second. Setup has to come before OnEnable, which listens to the cancel button of the view that
 * Setup makes. The cancel button, a click on the background and the window's command all end in
 * CustomHide, which may first ask through OfferRejectWindow before DropOffer tells the caller and
 * hides the window. A credited purchase hides it without that callback.
 */
#include "shop/personal/OfferWindow.h"
#include "core/EventManager.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/TutorialEvents.h"
#include "core/time/TimeController.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "shop/OffersContentController.h"
#include "shop/OffersController.h"
#include "shop/purchases/PurchaseButton.h"
#include "shop/purchases/PurchasingAnalyticsController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const WindowClass<OfferWindow> window;
static const WindowClass<OfferRejectWindow> reject;
static const bool offerWindowAreKnown =
    (ComponentTypes::Add<OfferView, OfferTimerAnimationHelper>(), AnimationEvents::Add<&OfferTimerAnimationHelper::SendEvent>(), true);

void OfferView::Describe(Fields& f) {
    ShopButtonProvider::Describe(f);
    f(FIELDS(cancelBtn));
}

// Empty means the offer has no time limit, zero that it has one but isn't running. Refresh relies
// on the difference: an empty optional never equals TimeSpan(), so an offer without a limit keeps
// its button.
std::optional<TimeSpan> OfferView::TimeLeft() const {
    if (Offer()->Lifetime < 1) return {};
    const std::optional<RunningOffer> running = offers.FindRunning(Offer()->OfferId, Offer()->OfferType);
    return running ? running->end - time.DateTimeNowUtc() : TimeSpan();
}

ShopButtonProvider::Sold OfferView::HowManySold() const {
    const std::optional<RunningOffer> running = offers.FindRunning(Offer()->OfferId, Offer()->OfferType);
    return {running ? running->purchaseCount : 0, Offer()->Quantity};
}

void OfferView::Refresh() {
    ShopButtonProvider::Refresh();
    if (TimeLeft() == TimeSpan()) purchaseButton->SetInteractable(false);
}

void OfferTimerAnimationHelper::OnEnable() { Listen<&OfferTimerAnimationHelper::OnGlint>(); }
// Fires the same event that OnGlint hears, so the sendingEvent of one helper can set off another
// whose listeningEvent has that name.
void OfferTimerAnimationHelper::SendEvent() { EventManager::Fire(Animation_Glint{sendingEvent}); }

void OfferTimerAnimationHelper::OnGlint(const Animation_Glint& event) {
    if (event.Name == listeningEvent) node->Get<Animator>()->SetTrigger("Play1");
}

void OfferWindow::Describe(Fields& f) {
    OfferWindowBase::Describe(f);
    f(FIELDS(content));
}

void OfferWindow::Setup(OfferPtr offer, std::string source, std::function<void()> onDrop) {
    // A window that is set up again must first lose its old view, or both would stand in
    // `content`.
    if (offerView) offerView->node->Destroy();
    offerView = Templates::Make(looks.GetWindow(offer->Window).TemplateRef, *content).Get<OfferView>();
    offerView->Init(offer, source, "");
    onDropOffer = std::move(onDrop);
    ClosesInto(offer->OfferType, offer->OfferId);
    analytics.OfferWindowShow(*offer, source);
}

void OfferWindow::OnEnable() {
    Listen<&OfferWindow::CustomHide>(offerView->cancelBtn->OnClick);
    Listen<PurchasePayoutsCredited, &OfferWindow::OnPurchaseComplete>();
    Run(Watch());
    Run(Glint());
}

Task<> OfferWindow::Glint() {
    co_await Until([this] { return IsShown(); });
    EventManager::Fire(Animation_Glint{"OfferGlintStart"});
}

Task<> OfferWindow::Watch() {
    // The wait is in the loop's step, so the first refresh comes at once and not after a second.
    for (;; co_await RealSeconds(1)) offerView->Refresh();
}

std::function<void()> OfferWindow::CreateCommand() {
    return [this] { CustomHide(); };
}

/// One that has its time, or still runs without one, can be had later, from its tile. Most others come again.
Task<> OfferWindow::CustomHide() {
    if (!IsInteractable()) co_return;
    const OfferPtr offer = offerView->Offer();
    // With a Lifetime of 60 he is never asked; with 0 he is, if the offer comes once and isn't
    // running.
    if (offer->ComesOnce && offer->Lifetime < 1 && !offers.FindRunning(offer->OfferId, offer->OfferType)) {
        // Both windows share the answer. It starts as false, so closing the question in any way
        // but "yes" keeps the offer open.
        auto isRejected = std::make_shared<bool>(false);
        co_await windows.ShowWindowCoroutine<OfferRejectWindow>("offer", isRejected);
        if (!*isRejected) co_return;
    }
    DropOffer();
}

void OfferWindow::DropOffer() {
    // The callback is taken out before it is called, so a second call of DropOffer can't tell the
    // caller again.
    if (auto tell = std::exchange(onDropOffer, {})) tell();
    Hide();
}

void OfferRejectWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(yesBtn));
}

void OfferRejectWindow::OnEnable() { Listen<&OfferRejectWindow::Reject>(yesBtn->OnClick); }

void OfferRejectWindow::Reject() {
    // Written before Hide, because CustomHide reads the answer once this window is gone.
    if (answer) *answer = true;
    Hide();
}

}
