/*
 * Shows the lots of a running offer in a ring, and marks those bought out while the window is
 * open. Setup builds the view, which copies a sample for each lot. A change in RevolverOffers then
 * runs GoOn, which waits for the rewards, has the view mark its lots, and closes the window when
 * nothing runs any more. An enabled window is counted in openWindows, which keeps Step from
 * finishing the offer under it.
 */
#include "shop/revolver/RevolverOfferWindow.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/OffersController.h"
#include "shop/purchases/PurchaseButton.h"
#include "ui/widgets/RevolverUI.h"
#include <algorithm>

namespace velmora {

template struct Components<RevolverOfferWindowLotView, RevolverOfferWindowView>;

// A lot

void RevolverOfferWindowLotView::Describe(Fields& f) {
    ShopButtonProvider::Describe(f);
    f(FIELDS(purchasedNode));
}

void RevolverOfferWindowLotView::Set(RevolverOffers& running, const RevolverOfferLotConfig& shown, const std::string& source) {
    offers = &running;
    lotId = shown.lotId;
    OffersController& all = Inject();
    Init(all.GetOfferById(lotId, running.Type()), source, running.Current()->offerId);
    purchasedNode->SetActive(running.IsSoldOut(shown));
    purchaseButton->SetActive(!running.IsSoldOut(shown));
}

/// None once the offer is over: then it can't be bought any more.
const RevolverOfferLotConfig* RevolverOfferWindowLotView::Lot() const {
    for (const RevolverOfferLotConfig* lot : offers->Lots())
        if (lot->lotId == lotId) return lot;
    return nullptr;
}

ShopButtonProvider::Sold RevolverOfferWindowLotView::HowManySold() const {
    const RevolverOfferLotConfig* lot = Lot();
    // Only a lot with a quantity above 1 gives numbers: 2 bought of 5 is {2, 5}, a single one an
    // empty Sold.
    return lot && lot->quantity > 1 ? Sold{offers->PurchaseCount(*lot), lot->quantity} : Sold{};
}

// The active purchasedNode is itself the mark, so a lot is gained once. A lot that no longer
// belongs to the running offer counts as new too, and loses its button.
bool RevolverOfferWindowLotView::IsNew() const { return !purchasedNode->IsActiveSelf() && (!Lot() || offers->IsSoldOut(*Lot())); }

Task<> RevolverOfferWindowLotView::BecomeGained() {
    purchaseButton->SetActive(false);
    // Set before the animation is awaited, so IsNew is false from here on.
    purchasedNode->SetActive(true);
    purchasedNode->scale = {2.4f, 2.4f};
    Sound::Play(AudioEvent::ObjectiveComplete);
    co_await Tween::Scale(purchasedNode, 1, 0.35f).Ease(Ease::InQuad).Play().Ended();
}

// All of them

void RevolverOfferWindowView::Describe(Fields& f) {
    TimedOfferView::Describe(f);
    f(FIELDS(titleLabel, revolverUI, samples));
}

RevolverOfferWindowLotView& RevolverOfferWindowView::SampleFor(const std::string& visual) const {
    const auto found = std::ranges::find_if(samples, [&](const auto& sample) { return sample->node->name == visual; });
    // A visual without a sample of that name gets the first sample; at() throws when there are no
    // samples.
    return found == samples.end() ? *samples.at(0) : **found;
}

void RevolverOfferWindowView::Show(RevolverOffers& running, const std::string& source) {
    offers = &running;
    titleLabel->SetTerm(running.Current()->titleKey);
    for (const RevolverOfferLotConfig* lot : running.Lots()) {
        lots.push_back(&Templates::Copy(SampleFor(lot->visual), *revolverUI->elements));
        lots.back()->SetActive(true);
        lots.back()->Set(running, *lot, source);
    }
    // ChooseShownLot returns an index into Lots(), so the views must already stand in the ring in
    // that same order. CompleteLots relies on this order as well.
    revolverUI->Setup(running.ChooseShownLot());
}

bool RevolverOfferWindowView::HasNewLots() const {
    return std::ranges::any_of(lots, [](const auto& lot) { return lot->IsNew(); });
}

/// Meanwhile nothing in it can be pressed.
Task<> RevolverOfferWindowView::CompleteLots() {
    node->isInteractable = false;
    // Gives the input back however the coroutine ends. The node may be gone by then, hence the
    // check.
    AtEnd done([view = node] {
        if (view) view->isInteractable = true;
    });
    for (int i = 0; i < int(lots.size()); ++i) {
        lots[i]->Refresh();
        if (!lots[i]->IsNew()) continue;
        co_await lots[i]->BecomeGained();
        // With -1 nothing is left to buy, and the ring does not turn.
        if (const int next = offers->NearestLotLeft(i); next >= 0) co_await revolverUI->SwitchToElement(next);
    }
}

// The window

void RevolverOfferWindow::Setup(std::string source) {
    if (offers.Running().empty()) throw std::runtime_error("no such offer runs");
    // Tied to the id of this offer: if it is over or another one has begun, the answer is
    // DateTime::Min and not the other's end.
    const auto end = [&offers = offers, id = offers.Current()->offerId] {
        return offers.Current() && offers.Current()->offerId == id ? offers.EndDate() : DateTime::Min;
    };
    view = ShowLook<RevolverOfferWindowView>({offers.Type(), end, ""}, offers.Current()->window, "Revolver");
    view->Show(offers, source);
    OffersController& all = Inject();
    const auto lots = offers.Lots();
    // One lot stands for the whole offer in the report: the first with a PricingTemplate, else the
    // first of all. There is a first one, because Running() is empty when there are no lots.
    const auto paid = std::ranges::find_if(lots, [](const RevolverOfferLotConfig* lot) { return lot->inApp.PricingTemplate != 0; });
    TellShown(*all.GetOfferById((paid == lots.end() ? lots[0] : *paid)->lotId, offers.Type()), source,
              {{"type", offers.AnalyticsName()}, {"event_id", offers.Current()->offerId}});
}

void RevolverOfferWindow::OnEnable() {
    TimedOfferWindow::OnEnable();
    // Must be matched by the decrement in OnDisable, or Step would never finish an offer again.
    ++offers.openWindows;
    Listen<&RevolverOfferWindow::OnChanged>(offers.OnRunningChanged);
}

void RevolverOfferWindow::OnDisable() {
    --offers.openWindows;
    TimedOfferWindow::OnDisable();
}

void RevolverOfferWindow::OnChanged() {
    // A change while GoOn is under way needs no second run: its loop asks HasNewLots again after
    // marking.
    if (!goingOn.IsDone()) return;
    goingOn = GoOn();
    Run(goingOn);
}

/// He looks at what he has got first.
Task<> RevolverOfferWindow::GoOn() {
    do {
        co_await NextFrame();
        co_await awards.AwaitRewardingCompleted();
        co_await view->CompleteLots();
    } while (view->HasNewLots());
    // Running() is empty as soon as all lots are sold out, although the offer stays in the save
    // until this window has closed.
    if (!offers.Running().empty()) co_return;
    co_await RealSeconds(0.6);
    Hide();
}

}
