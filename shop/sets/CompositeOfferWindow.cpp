/*
 * Draws the gift of a set on top of the common set window, either as a last lot with ticks or as a
 * box. Show chooses between the two once, and ReceiveRewards later looks at which node is active
 * to pick the animation. The ticks follow the number of purchased lots, which is read again after
 * lots are completed.
 */
#include "shop/sets/CompositeOfferWindow.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "shop/purchases/PurchaseButton.h"
#include "shop/sets/CompositeOffersController.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/items/TooltipUtils.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<CompositeOfferWindow> window;
template struct Components<CompositeOfferView, CompositeGiftLotDefault>;

// The gift

void CompositeGiftLotDefault::Describe(Fields& f) { f(FIELDS(gift, goods, togglesLayout, toggle)); }

void CompositeGiftLotDefault::Set(const CashData& reward, int lots) {
    goods->SetReward(reward);
    toggle->SetActive(false);
    // The sample is hidden first and stays hidden; its copies are switched on afterwards, one for
    // each lot.
    for (int i = 0; i < lots; ++i) toggles.push_back(&Templates::Copy(*toggle, *togglesLayout));
    for (const Ref<Node>& each : toggles) each->SetActive(true);
}

void CompositeGiftLotDefault::SetToggles(int bought) {
    // The smaller number keeps the index inside toggles. Ticks are only ever set here, so a lower
    // count later takes none away.
    for (int i = 0; i < std::min(bought, int(toggles.size())); ++i) toggles[i]->FindNode("tick")->SetActive(true);
}

Task<> CompositeGiftLotDefault::PlayGift() {
    Sound::Play(AudioEvent::ChestFull);
    co_await Tween::Shake(gift, {15, 9}, 0.8f).Play().Ended();
}

// All of it

void CompositeOfferView::Describe(Fields& f) {
    SetView::Describe(f);
    f(FIELDS(giftLot, boxBase, presentBubbleSummoner));
}

void CompositeOfferView::Show(CompositeOffersController& shownSets, const std::string& source) {
    // Must come first, as sets and lots are used below.
    SetView::Show(shownSets, source);
    const CashData reward = sets->GetGroupReward();
    // Without settings the gift counts as not boxed. With an empty reward neither the box nor the
    // gift lot is shown.
    const bool isInBox = sets->Settings() && sets->Settings()->IsBoxReward;
    boxBase->SetActive(isInBox && !reward.IsEmpty());
    presentBubbleSummoner->Set(reward);
    giftLot->SetActive(!isInBox && !reward.IsEmpty());
    giftLot->node->BringToFront();
    giftLot->Set(reward, int(lots.size()));
    giftLot->SetToggles(PurchasedLots());
}

Task<> CompositeOfferView::CompleteLots() {
    co_await SetView::CompleteLots();
    giftLot->SetToggles(PurchasedLots());
}

Task<> CompositeOfferView::ReceiveRewards() {
    if (!sets->IsRewardWaiting()) co_return;
    // When neither is shown there is no animation, and the reward is given straight away.
    if (boxBase->IsActive()) co_await Tween::Shake(boxBase, {15, 9}, 0.8f).Play().Ended();
    else if (giftLot->IsActive()) co_await giftLot->PlayGift();
    co_await GiveReward();
}

}
