/*
 * Shows a set of offers, marks what was bought and hands over what was earned. SetWindow::Setup
 * builds a SetView, which copies a sample lot for each active offer. A change of the running
 * offers leads to OnPurchased, which updates the buttons at once and starts GoOn unless it is
 * still at work. GoOn marks new lots, lets the growth catch up and then gives rewards, again and
 * again until nothing new is left. What is new isn't stored: it is the difference between the
 * controller's purchases and the marks on show.
 */
#include "shop/sets/SetWindow.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/OffersController.h"
#include "shop/purchases/PurchaseButton.h"
#include "shop/sets/CompositeOffersController.h"
#include "ui/items/TooltipUtils.h"
#include <algorithm>

namespace velmora {

template struct Components<CompositeOfferWindowLot>;

static constexpr float HideCharacterSeconds = 0.3f;

// An offer

void CompositeOfferWindowLot::Describe(Fields& f) {
    ShopButtonProvider::Describe(f);
    f(FIELDS(disabledPurchaseButton, availabilityLocked, purchasedNode));
}

// Keeps a pointer to the lot, so the data behind it has to outlive this widget. What was bought
// before is marked here without animation and therefore doesn't count as new.
void CompositeOfferWindowLot::Set(CompositeOffersController& ownSets, const CompositeOffer& shownLot, const std::string& source) {
    sets = &ownSets;
    lot = &shownLot;
    OffersController& offers = Inject();
    const OfferPtr offer = offers.GetOfferById(lot->OfferId);
    Init(offer, source, sets->Schedule() ? sets->Schedule()->id : "");
    disabledPurchaseButton->SetOffer({.offer = offer, .source = source, .canPurchase = [](const auto&) { return false; }});
    if (!lot->BlockedBy.empty()) {
        Texts& texts = Inject();
        availabilityLocked->Init("Composite/Locked", {{"first", texts.Get("Monetization/Title/" + lot->BlockedBy)}});
    }
    purchasedNode->SetActive(sets->IsOfferPurchased(lot->OfferId));
    SetAvailability();
}

// Leaves purchasedNode alone on purpose: IsNew() needs the old mark to notice a purchase, and
// PlayPurchased() sets it later.
void CompositeOfferWindowLot::SetAvailability() {
    const bool isBlocked = sets->IsBlocked(*lot), isPurchased = sets->IsOfferPurchased(lot->OfferId);
    // A set that is over forgets what was bought, while its window may still stand there.
    purchaseButton->SetActive(!isBlocked && !isPurchased && !sets->Running().empty());
    disabledPurchaseButton->SetActive(isBlocked && !isPurchased);
    availabilityLocked->SetActive(isBlocked && !isPurchased);
}

bool CompositeOfferWindowLot::IsNew() const { return sets->IsOfferPurchased(lot->OfferId) && !purchasedNode->IsActiveSelf(); }

void CompositeOfferWindowLot::PlayPurchased() {
    purchasedNode->SetActive(true);
    // Starts at 2.4 times its size and shrinks to 1, like a stamp coming down.
    purchasedNode->scale = {2.4f, 2.4f};
    Tween::Scale(purchasedNode, 1, 0.35f).Ease(Ease::InQuad).Play();
    Sound::Play(AudioEvent::ObjectiveComplete);
}

// All of them

void SetView::Describe(Fields& f) {
    TimedOfferView::Describe(f);
    f(FIELDS(lotsLayout, lot, growth, leftCharacter, rightCharacter));
}

int SetView::PurchasedLots() const {
    return int(std::ranges::count_if(sets->ActiveOffers(),
                                     [this](const CompositeOffer* offer) { return sets->IsOfferPurchased(offer->OfferId); }));
}

void SetView::Show(CompositeOffersController& shownSets, const std::string& source) {
    sets = &shownSets;
    for (const CompositeOffer* offer : sets->ActiveOffers()) {
        CompositeOfferWindowLot& sample = SampleFor(*offer);
        // The sample is hidden and its copy switched on, so that only copies are seen. SampleFor
        // may return the same sample for several offers.
        sample.SetActive(false);
        lots.push_back(&Templates::Copy(sample, *lotsLayout));
        lots.back()->SetActive(true);
        lots.back()->Set(*sets, *offer, source);
    }
    // Hidden once more outside the loop, for a SampleFor that chose other samples throughout.
    lot->SetActive(false);
    // With 2 lots seen, children 0 and 1 are on and the rest wait for Grow. A derived view may
    // return fewer in SeenLots, and CompleteLots then animates the difference.
    for (int i = 0; i < int(growth->Children().size()); ++i) growth->Children()[i]->SetActive(i < SeenLots());
}

void SetView::SetAvailability() {
    for (const Ref<CompositeOfferWindowLot>& each : lots) each->SetAvailability();
}

bool SetView::HasNewLots() const {
    return std::ranges::any_of(lots, [](const Ref<CompositeOfferWindowLot>& each) { return each->IsNew(); });
}

Task<> SetView::CompleteLots() {
    co_await NextFrame();
    // Marks wait until other rewards have been shown, or they would play behind them.
    co_await awards.AwaitRewardingCompleted();
    for (const Ref<CompositeOfferWindowLot>& each : lots)
        if (each->IsNew()) each->PlayPurchased();
    // With 5 lots bought and 4 children the stages are 0 to 3. Those already grown return at once
    // from Grow, so just the new ones take time, one after the other.
    for (int stage = 0; stage < std::min(PurchasedLots(), int(growth->Children().size())); ++stage)
        co_await Grow(growth->Children()[stage]);
    co_await RealSeconds(0.6);
}

/// It comes from above.
Task<> SetView::Grow(Ref<Node> stage) {
    if (stage->IsActiveSelf()) co_return;
    stage->SetActive(true);
    stage->position = {0, -300};
    co_await Tween::Move(stage, {0, 0}, 0.7f).Ease(Ease::OutBounce).Play().Ended();
}

Task<> SetView::GiveReward() {
    if (!sets->IsRewardWaiting()) co_return;
    // The reward stays waiting until the callback runs, so it isn't lost if the showing breaks off
    // before that.
    co_await awards.GivingOutAwardAsync(sets->WaitingReward(), [&sets = *sets] { sets.RewardReceived(); });
}

void SetView::HideCharacters() {
    Tween::Move(leftCharacter, {-900, 0}, HideCharacterSeconds).Ease(Ease::InQuad).Play();
    Tween::Move(rightCharacter, {900, 0}, HideCharacterSeconds).Ease(Ease::InQuad).Play();
}

// The window

void SetWindow::Setup(std::string source) {
    const std::vector<const CompositeOffer*> offers = sets.ActiveOffers();
    // The lines below read the schedule and offers[0] unchecked.
    if (!sets.Schedule() || offers.empty()) throw std::runtime_error("no set of offers runs");
    view = ShowLook<SetView>(sets, sets.Schedule()->skinId, defaultLook);
    view->Show(sets, source);
    OffersController& all = Inject();
    // A kind "x" with 3 offers is reported as "x-3".
    TellShown(*all.GetOfferById(offers[0]->OfferId), source, {{"type", Format("{0}-{1}", kind, offers.size())}});
}

void SetWindow::OnEnable() {
    TimedOfferWindow::OnEnable();
    Listen<&SetWindow::OnPurchased>(sets.OnRunningChanged);
    OnPurchased();   // what he has earned when the window was closed
}

void SetWindow::OnPurchased() {
    view->SetAvailability();
    // One GoOn at a time. A purchase made while it runs is found by its loops through
    // HasNewLots().
    if (!goingOn.IsDone()) return;
    goingOn = GoOn();
    Run(goingOn);
}

Task<> SetWindow::GoOn() {
    // Animations would be missed while the window is still opening.
    co_await Until([this] { return IsShown(); });
    do {
        do co_await view->CompleteLots();
        while (view->HasNewLots());   // bought meanwhile
        // Giving rewards takes time, too, in which more can be bought; hence the outer loop.
        co_await view->ReceiveRewards();
    } while (view->HasNewLots());
    if (sets.Running().empty()) Hide();
}

bool SetWindow::IsOver() const { return !sets.IsRewardWaiting() && TimedOfferWindow::IsOver(); }

void SetWindow::Hide(bool force) {
    // Closing with a reward still waiting starts the giving instead; force skips this.
    if (!force && sets.IsRewardWaiting()) return OnPurchased();
    if (!force && CanHide()) view->HideCharacters();
    TimedOfferWindow::Hide(force);
}

}
