#include "shop/sets/CompositeOfferWindow.h"
#include "core/EventManager.h"
#include "core/events/PurchaseEvents.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/OffersController.h"
#include "shop/purchases/PurchaseButton.h"
#include "shop/sets/CompositeOffersController.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/items/TooltipUtils.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<CompositeOfferWindow> window(WindowType::CompositeOfferWindow);
static const bool areKnown = (ComponentTypes::Add<CompositeOfferView, CompositeOfferWindowLot, CompositeGiftLotDefault>(), true);

static constexpr float HideCharacterSeconds = 0.3f;

// An offer

void CompositeOfferWindowLot::Describe(Fields& f) {
    ShopButtonProvider::Describe(f);
    f(FIELDS(disabledPurchaseButton, availabilityLocked, purchasedNode));
}

void CompositeOfferWindowLot::Set(const CompositeOffer& shownLot) {
    lot = &shownLot;
    OffersController& offers = Inject();
    const OfferPtr offer = offers.GetOfferById(lot->OfferId);
    Init(offer, "composite_offer", sets.Schedule() ? sets.Schedule()->id : "");
    disabledPurchaseButton->SetOffer({.offer = offer, .source = "composite_offer", .canPurchase = [](const auto&) { return false; }});
    if (!lot->BlockedBy.empty()) {
        Texts& texts = Inject();
        availabilityLocked->Init("Composite/Locked", {{"first", texts.Get("Monetization/Title/" + lot->BlockedBy)}});
    }
    purchasedNode->SetActive(sets.IsOfferPurchased(lot->OfferId));
    SetAvailability();
}

void CompositeOfferWindowLot::SetAvailability() {
    const bool isBlocked = sets.IsBlocked(*lot), isPurchased = sets.IsOfferPurchased(lot->OfferId);
    purchaseButton->SetActive(!isBlocked && !isPurchased);
    disabledPurchaseButton->SetActive(isBlocked && !isPurchased);
    availabilityLocked->SetActive(isBlocked && !isPurchased);
}

bool CompositeOfferWindowLot::IsNew() const { return sets.IsOfferPurchased(lot->OfferId) && !purchasedNode->IsActiveSelf(); }

void CompositeOfferWindowLot::PlayPurchased() {
    purchasedNode->SetActive(true);
    purchasedNode->scale = {2.4f, 2.4f};
    Tween::Scale(purchasedNode, 1, 0.35f).Ease(Ease::InQuad).Play();
    Sound::Play(AudioEvent::ObjectiveComplete);
}

// The gift

void CompositeGiftLotDefault::Describe(Fields& f) { f(FIELDS(gift, goods, togglesLayout, toggle)); }

void CompositeGiftLotDefault::Set(const CashData& reward, int lots) {
    goods->SetReward(reward);
    toggle->SetActive(false);
    for (int i = 0; i < lots; ++i) toggles.push_back(&Templates::Copy(*toggle, *togglesLayout));
    for (const Ref<Node>& each : toggles) each->SetActive(true);
}

void CompositeGiftLotDefault::SetToggles(int bought) {
    for (int i = 0; i < std::min(bought, int(toggles.size())); ++i) toggles[i]->FindNode("tick")->SetActive(true);
}

Task<> CompositeGiftLotDefault::PlayGift() {
    Sound::Play(AudioEvent::ChestFull);
    co_await Tween::Shake(gift, {15, 9}, 0.8f).Play().Ended();
}

// All of them

void CompositeOfferView::Describe(Fields& f) {
    TimedOfferView::Describe(f);
    f(FIELDS(lotsLayout, lot, giftLot, boxBase, leftCharacter, rightCharacter, presentBubbleSummoner));
}

int CompositeOfferView::PurchasedLots() const {
    return int(
        std::ranges::count_if(sets.ActiveOffers(), [this](const CompositeOffer* offer) { return sets.IsOfferPurchased(offer->OfferId); }));
}

void CompositeOfferView::Show() {
    lot->SetActive(false);
    for (const CompositeOffer* offer : sets.ActiveOffers()) {
        lots.push_back(&Templates::Copy(*lot, *lotsLayout));
        lots.back()->SetActive(true);
        lots.back()->Set(*offer);
    }
    const CashData reward = sets.GetGroupReward();
    const bool isInBox = sets.Settings() && sets.Settings()->IsBoxReward;
    boxBase->SetActive(isInBox && !reward.IsEmpty());
    presentBubbleSummoner->Set(reward);
    giftLot->SetActive(!isInBox && !reward.IsEmpty());
    giftLot->node->BringToFront();
    giftLot->Set(reward, int(lots.size()));
    giftLot->SetToggles(PurchasedLots());
}

void CompositeOfferView::SetAvailability() {
    for (const Ref<CompositeOfferWindowLot>& each : lots) each->SetAvailability();
}

bool CompositeOfferView::HasNewLots() const {
    return std::ranges::any_of(lots, [](const Ref<CompositeOfferWindowLot>& each) { return each->IsNew(); });
}

Task<> CompositeOfferView::CompleteLots() {
    co_await NextFrame();
    co_await awards.AwaitRewardingCompleted();
    for (const Ref<CompositeOfferWindowLot>& each : lots)
        if (each->IsNew()) each->PlayPurchased();
    giftLot->SetToggles(PurchasedLots());
    co_await RealSeconds(0.6);
}

Task<> CompositeOfferView::ReceiveFinalReward() {
    if (boxBase->IsActive()) co_await Tween::Shake(boxBase, {15, 9}, 0.8f).Play().Ended();
    else if (giftLot->IsActive()) co_await giftLot->PlayGift();
    co_await awards.GivingOutAwardAsync({.CashData = sets.GetGroupReward(),
                                         .OkButtonLocalizeKey = "Monetization/Title/Composite_offer/Gift_ClaimButton",
                                         .AnalyticsSource = "composite_offer_reward"},
                                        [&sets = sets] { sets.RewardReceived(); });
}

void CompositeOfferView::HideCharacters() {
    Tween::Move(leftCharacter, {-900, 0}, HideCharacterSeconds).Ease(Ease::InQuad).Play();
    Tween::Move(rightCharacter, {900, 0}, HideCharacterSeconds).Ease(Ease::InQuad).Play();
}

// The window

void CompositeOfferWindow::Setup(std::string source) {
    const std::vector<const CompositeOffer*> offers = sets.ActiveOffers();
    if (!sets.Schedule() || offers.empty()) throw std::runtime_error("no set of offers runs");
    view = ShowLook<CompositeOfferView>(sets, sets.Schedule()->skinId, "TeaTime");
    view->Show();
    OffersController& all = Inject();
    TellShown(*all.GetOfferById(offers[0]->OfferId), source, {{"type", Format("composite-{0}", offers.size())}});
}

void CompositeOfferWindow::OnEnable() {
    TimedOfferWindow::OnEnable();
    Listen<CompositeOfferPurchased, &CompositeOfferWindow::OnCompositeOfferPurchased>();
    if (sets.IsRewardWaiting()) OnCompositeOfferPurchased();
}

void CompositeOfferWindow::OnCompositeOfferPurchased() {
    view->SetAvailability();
    if (!goingOn.IsDone()) return;
    goingOn = GoOn();
    Run(goingOn);
}

Task<> CompositeOfferWindow::GoOn() {
    co_await Until([this] { return IsShown(); });
    do co_await view->CompleteLots();
    while (view->HasNewLots());               // bought meanwhile
    if (!sets.IsRewardWaiting()) co_return;   // the next one to buy
    co_await view->ReceiveFinalReward();
    Hide();
}

bool CompositeOfferWindow::IsOver() const { return !sets.IsRewardWaiting() && TimedOfferWindow::IsOver(); }

/// Not before the gift is taken.
void CompositeOfferWindow::Hide(bool force) {
    if (!force && sets.IsRewardWaiting()) return OnCompositeOfferPurchased();
    if (!force && CanHide()) view->HideCharacters();
    TimedOfferWindow::Hide(force);
}

}
