/*
 * Shows the running chain as a row of lots and a bar of badges. Setup builds the view, which
 * copies a sample for each lot in sight. A taken lot goes to EndlessOffersController, which pays
 * and moves its step first and then fires OnEndlessOfferGained. The view answers with a coroutine
 * that lets its own step catch up, one lot at a time, and fills the bar after each move. Rewards
 * for badges arrive by OnBadgesRewardReceived and wait in a queue until the bar shows them.
 */
#include "shop/chain/EndlessOfferWindow.h"
#include "core/EventManager.h"
#include "core/events/PurchaseEvents.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/OffersController.h"
#include "shop/SlidingColumns.h"
#include "shop/chain/EndlessOffersController.h"
#include "shop/purchases/PurchaseButton.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/windows/InterfaceBlocker.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<EndlessOfferWindow> window;
template struct Components<EndlessOfferWindowView, EndlessWindowSlot, EndlessWindowSlotView>;

static constexpr float BarSeconds = 0.5f;

// A lot

void EndlessWindowSlotView::Describe(Fields& f) { f(FIELDS(freeButton, purchaseButton)); }

void EndlessWindowSlotView::Set(const EndlessOffer& lot, const std::string& source, std::function<bool(const Offer&)> isNext) {
    freeButton->SetActive(lot.IsFree());
    purchaseButton->SetActive(!lot.IsFree());
    // Free lots are not listed as offers by the controller, so there is none to look up.
    if (lot.IsFree()) return;
    const OfferPtr offer = offers.GetOfferById(lot.OfferId);
    purchaseButton->SetShowAwardDisplayState(!offer->IsInApp());
    purchaseButton->SetOffer({.offer = offer, .source = source, .canPurchase = std::move(isNext)});
}

void EndlessWindowSlot::Describe(Fields& f) {
    f(FIELDS(picture, badgesRoot, badgesText, goods, unlocked, locked, freePicture, paidPicture));
}

void EndlessWindowSlot::Set(const EndlessOffer& newLot, int newPosition, const std::string& source) {
    // Only the pointer is kept. The lot belongs to the data set, and the controller compares this
    // very address in OnFreeGained.
    lot = &newLot;
    position = newPosition;
    picture->box.sprite = lot->IsFree() ? freePicture : paidPicture;
    goods->SetReward(lot->Reward);
    badgesRoot->SetActive(lot->Badges > 0 && chain.GetAdditionalReward());
    badgesText->SetText(Format("+{0}", lot->Badges));
    // Both faces are filled now, so that SetView has only to switch between them when the row
    // moves.
    for (const Ref<EndlessWindowSlotView>& face : {unlocked, locked})   // a second press comes too late
        face->Set(*lot, source, [this](const Offer&) { return chain.CurrentStep() == position; });
    SetView();
}

void EndlessWindowSlot::SetView() {
    const bool isNext = chain.CurrentStep() == position;
    unlocked->SetActive(isNext);
    locked->SetActive(!isNext);
}

void EndlessWindowSlot::OnEnable() {
    // Both faces lead to one handler, which itself turns down a press on a lot that is not next.
    for (const Ref<EndlessWindowSlotView>& face : {unlocked, locked})
        Listen<&EndlessWindowSlot::OnFreeButtonClicked>(face->freeButton->OnClick);
}

void EndlessWindowSlot::OnFreeButtonClicked() {
    // The position is compared and not just the lot, because a cyclic lot can stand at several
    // positions with the same address.
    if (chain.CurrentStep() == position) chain.OnFreeGained(*lot);
}

void EndlessWindowSlot::VisualizeRewarding() { goods->VisualizeRewarding(); }

// The row

void EndlessOfferWindowView::Describe(Fields& f) {
    TimedOfferView::Describe(f);
    f(FIELDS(content, sample, barRoot, chest, bar, barText, boxToFly));
}

void EndlessOfferWindowView::Show(std::string shownSource) {
    // The source and the number of slots must be set before SetLots, which uses both.
    source = std::move(shownSource);
    slotsInWindow = chain.Settings()->SlotsInWindow;
    sample->SetActive(false);
    SetLots();
    const EndlessAdditionalReward* reward = chain.GetAdditionalReward();
    barRoot->SetActive(reward && reward->TotalBadges > 0 && !reward->Reward.IsEmpty());
    if (reward) SetBar(chain.EarnedBadges(), reward->Reward, reward->TotalBadges);
}

void EndlessOfferWindowView::OnEnable() {
    Listen<OnEndlessOfferGained, &EndlessOfferWindowView::OnGained>();
    Listen<&EndlessOfferWindowView::OnBadgesReward>(chain.OnBadgesRewardReceived);
}

void EndlessOfferWindowView::SetLots() {
    step = chain.CurrentStep();
    content->Begin(slotsInWindow);
    // At step 3 with 4 slots these are the positions 3, 4, 5 and 6.
    for (int position = step; position < step + slotsInWindow; ++position) SetLot(position);
}

/// None behind the end of a chain that has one.
void EndlessOfferWindowView::SetLot(int position) {
    const EndlessOffer* lot = chain.LotAt(position);
    if (!lot) return;
    Ref<EndlessWindowSlot> slot = &Templates::Copy(*sample, content->Add());
    // The copy comes from the sample, which Show has hidden.
    slot->SetActive(true);
    slot->Set(*lot, position, source);
    spawnedSlots.push_back(slot);
}

const EndlessOffer* EndlessOfferWindowView::LastPaidLot() const {
    const EndlessOffer* found = nullptr;
    // There is no early exit, so the paid lot furthest to the right wins. With free lots alone the
    // result is null.
    for (const Ref<EndlessWindowSlot>& slot : spawnedSlots)
        if (const EndlessOffer* lot = chain.LotAt(slot->Position()); lot && !lot->IsFree()) found = lot;
    return found;
}

void EndlessOfferWindowView::OnGained() {
    // A gain during a move is not lost: the running coroutine reads CurrentStep again before each
    // round.
    if (!isMoving) Run(OfferGained());
}

/// What was bought for money shows in a window of its own, all else pops up where it stands.
Task<> EndlessOfferWindowView::OfferGained() {
    isMoving = true;
    // Clears the flag however the coroutine ends. If it stayed set, OnGained would ignore all
    // later gains.
    AtEnd moved([this] { isMoving = false; });
    co_await NextFrame();
    if (awards.IsShowingRewards()) co_await awards.AwaitRewardingCompleted();
    else if (!spawnedSlots.empty()) spawnedSlots.front()->VisualizeRewarding();
    // With step at 4 and the chain at 6 this makes two rounds. A purchase that did not move the
    // chain makes none, and a chain that has ended stops the loop.
    while (step < chain.CurrentStep() && chain.IsRunning()) {
        {
            // The block ends with this scope, before the bar fills.
            InterfaceBlocker blocker;
            co_await RealSeconds(0.5);
            co_await MoveScroll();
        }
        co_await FillBar();
    }
}

Task<> EndlessOfferWindowView::MoveScroll() {
    ++step;
    // Step is already raised here: going from 3 to 4 with 4 slots adds position 7. Behind the end
    // of the chain nothing is added and the row gets shorter.
    SetLot(step + slotsInWindow - 1);
    spawnedSlots.erase(spawnedSlots.begin());
    // The front slot unlocks here, before the row slides, unless the chain is already further on
    // than this step.
    for (const Ref<EndlessWindowSlot>& slot : spawnedSlots) slot->SetView();
    Sound::Play(AudioEvent::FloretProgressbar);
    co_await content->MoveOn();
    if (!spawnedSlots.empty()) Tween::Punch(spawnedSlots.front()->node, 0.06f, 0.4f, 2).Play();
}

// Badges

void EndlessOfferWindowView::SetBar(int earned, const CashData& reward, int total) {
    barTotal = total;
    bar->Init(float(earned), float(total));
    barText->SetText(Format("{0}/{1}", earned, total));
    boxToFly->Set(reward);
}

/// First to its end as often as it was filled, then to what is left.
Task<> EndlessOfferWindowView::FillBar() {
    // With a total of 10, 8 badges and a lot that brings 5, the bar goes to 10/10, gives the
    // reward, starts again at 0 and ends at 3. Rewards that arrive during the animation join the
    // queue and are shown too.
    while (!rewards.empty()) {
        barText->SetText(Format("{0}/{0}", barTotal));
        co_await bar->InitAsync(float(barTotal), float(barTotal), BarSeconds);
        // Passed by value, since OnBadgesReward may add to the vector during the wait and move its
        // items.
        co_await GiveBadgesReward(rewards.front());
        rewards.erase(rewards.begin());
        if (const EndlessAdditionalReward* next = chain.GetAdditionalReward()) SetBar(0, next->Reward, next->TotalBadges);
        else barRoot->SetActive(false);
    }
    // The bar is hidden if no badges count or no reward is left.
    if (!barRoot->IsActive()) co_return;
    barText->SetText(Format("{0}/{1}", chain.EarnedBadges(), barTotal));
    co_await bar->InitAsync(float(chain.EarnedBadges()), float(barTotal), BarSeconds);
}

Task<> EndlessOfferWindowView::GiveBadgesReward(CashData reward) {
    Sound::Play(AudioEvent::ChestFull);
    co_await Tween::Shake(chest, {12, 6}, 0.6f).Play().Ended();
    co_await awards.GivingOutAwardAsync({.CashData = reward, .AnalyticsSource = "endless_offer_reward"});
}

// The window

void EndlessOfferWindow::Setup(std::string source) {
    EndlessOffersController& chain = Inject();
    // Settings() is null without a schedule, so this check also covers the use of Schedule()
    // below.
    if (!chain.IsRunning() || !chain.Settings()) throw std::runtime_error("no endless offer runs");
    const Ref<EndlessOfferWindowView> view = ShowLook<EndlessOfferWindowView>(chain, chain.Settings()->Window, "window_endless_def");
    view->Show(source);
    // Must follow Show, because it searches the slots made there.
    const EndlessOffer* told = view->LastPaidLot();
    OffersController& offers = Inject();
    // The statistics get the last paid lot in sight. If all are free, an offer is made up from the
    // id of the schedule.
    TellShown(told ? *offers.GetOfferById(told->OfferId) : Offer{.OfferId = chain.Schedule()->id, .OfferType = OfferType::EndlessOffer},
              source, {{"type", "endless_offer"}});
}

}
