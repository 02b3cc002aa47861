/*
 * Shows one lot of the row and handles the ways to take it: free, for an ad or by purchase. Set
 * fills it from the lot at a step, clicks pass through CanGainSlotReward, and ChangeState plays
 * the move to a new state. The state from the offer is kept apart from the state on display, and a
 * reward can be taken just when both say Available.
 */
#include "shop/row/ConsecutiveOfferWindowLot.h"
#include "engine/Format.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "shop/OffersController.h"
#include "shop/ads/AdButtons.h"
#include "shop/purchases/PurchaseButton.h"
#include "shop/row/ConsecutiveOfferWindowView.h"
#include "ui/IBankUIProvider.h"
#include "ui/items/SimpleRewardWidget.h"

namespace velmora {

template struct Components<ConsecutiveOfferWindowLot>;

void ConsecutiveOfferWindowLot::Describe(Fields& f) {
    f(FIELDS(background, lotImage, arrow, rewardWidget, freeButton, adButton, purchaseButton, discountBadge, slotAnimator));
}

// The step must have a lot, since config is used without a check, and the node must already stand
// below the view, which is searched for upwards.
void ConsecutiveOfferWindowLot::Set(ConsecutiveOffers& shownOffers, int shownStep, const std::string& backgroundSkin,
                                    const std::string& source) {
    offers = &shownOffers;
    step = shownStep;
    config = offers->LotAt(step);
    view = node->FindAbove<ConsecutiveOfferWindowView>();
    lastActualLotState = ActualLotState();
    background->box.skin = backgroundSkin;
    lotImage->SetActive(!config->image.empty());
    if (!config->image.empty()) lotImage->box.sprite = config->image;
    rewardWidget->SetReward(config->reward);
    // Hides the badge's parent, so whatever else stands in it goes with the text. A discount of 30
    // reads "-30%".
    discountBadge->node->Parent()->SetActive(config->discount > 0);
    discountBadge->SetText(Format("-{0}%", config->discount));
    SetButtons(source);
    slotAnimator->Play(ToText(lastActualLotState));
}

std::string ConsecutiveOfferWindowLot::DebugInfo() const {
    return Format("S:{0}, \nL:{1}, \nR:{2} \nC:{3}", step, config->lotId, config->reward.CashId, config->isCyclic);
}

void ConsecutiveOfferWindowLot::SetButtons(const std::string& source) {
    using enum ConsecutiveOfferLotGainType;
    for (const Ref<Node>& button : {freeButton->node, adButton->node, purchaseButton->node}) button->name = config->lotId;
    freeButton->SetActive(config->type == Free);
    adButton->SetActive(config->type == Ad);
    purchaseButton->SetActive(config->type == Paid);
    if (config->type == Ad) adButton->Set(AdTypes::StarterPackOfferLot);
    // The purchase button gets an offer for paid lots alone.
    if (config->type != Paid) return;
    OffersController& all = Inject();
    // Both callbacks ask again at the moment of the click. If the purchase is refused although the
    // lot can be taken, the bank opens; otherwise the refusal is treated as on the other buttons.
    purchaseButton->SetOffer({.offer = all.GetOfferById(config->lotId),
                              .source = source,
                              .onRefused = [this, source] { CanGainSlotReward() ? IBankUIProvider::ShowBank(source) : Refuse(); },
                              .canPurchase = [this](const Offer&) { return CanGainSlotReward(); }});
}

void ConsecutiveOfferWindowLot::SetArrow(const ConsecutiveLayoutTemplateCell& cell, Vec2 grid, bool isShown) {
    arrow->SetActive(isShown);
    // The cell counts in small lots, grid gives the size of one: an arrow at -0.5 with a grid 200
    // wide lands at -100.
    arrow->position = {cell.arrow.x * grid.x, cell.arrow.y * grid.y};
    arrow->turn = cell.arrowTurn;
}

void ConsecutiveOfferWindowLot::OnEnable() {
    // The purchase button is missing here because it gets its callbacks in SetButtons.
    Listen<&ConsecutiveOfferWindowLot::OnFreeButton>(freeButton->OnClick);
    Listen<&ConsecutiveOfferWindowLot::OnAdButton>(adButton->OnClick);
}

bool ConsecutiveOfferWindowLot::CanGainSlotReward() const {
    using enum ConsecutiveOfferLotState;
    // The two states differ while a change is still being animated, so a lot that is just opening
    // cannot be taken yet.
    return ActualLotState() == Available && lastActualLotState == Available && offers->IsRunning() && view->CanInteractWithSlots();
}

void ConsecutiveOfferWindowLot::OnFreeButton() {
    if (!CanGainSlotReward()) return Refuse();
    // The reward is shown flying only if the offer really granted it.
    if (offers->GainFreeSlot(*config)) rewardWidget->VisualizeRewarding();
}

void ConsecutiveOfferWindowLot::OnAdButton() {
    if (!CanGainSlotReward()) return Refuse();
    offers->TryShowRewardedAd(*config);
}

void ConsecutiveOfferWindowLot::Refuse() {
    // A click on a locked lot points the player to the one that is available now. In other states
    // it passes without an answer.
    if (lastActualLotState == ConsecutiveOfferLotState::Locked && view->CanInteractWithSlots()) view->HighlightCurrentAvailableSlot(*this);
}

void ConsecutiveOfferWindowLot::Highlight() {
    slotAnimator->Play(lastActualLotState == ConsecutiveOfferLotState::Locked ? "HighlightLocked" : "HighlightAvailable");
}

void ConsecutiveOfferWindowLot::PulseArrow() {
    if (arrow->IsActive()) Tween::Punch(arrow, 0.4f, 0.8f, 2).Play();
}

Task<> ConsecutiveOfferWindowLot::ChangeState() {
    const ConsecutiveOfferLotState state = ActualLotState();
    if (state == lastActualLotState) co_return;
    // From Locked to Available this plays "BecomeAvailable". The displayed state is set only after
    // the animation, to the value read before it, so a change in between is still noticed by the
    // next call.
    co_await Animator::PlayToEnd(slotAnimator, Format("Become{0}", state));
    lastActualLotState = state;
}

}
