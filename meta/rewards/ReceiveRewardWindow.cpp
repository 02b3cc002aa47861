/*
 * Shows free and paid rewards without a chest, on one page or, with PaidRewardPreview, on two:
 * first the free items, then what a ticket would bring. Setup stores the model and Configure turns
 * it into a page for the base window, whose overridden hooks fill the slots, time their landing
 * and bring up the button. RewardReceived starts the second page by running Configure and Present
 * again. showingPaid tells the pages apart, and whether getBtn is active tells landing from
 * waiting for the player.
 */
#include "meta/rewards/ReceiveRewardWindow.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/ProgressStrategy.h"
#include "ui/widgets/BalancePlates.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<ReceiveRewardWindow> receive;

static constexpr float landingDelayBetweenPlaceholders = 0.05f;
static constexpr double intervalBetweenLandingAndFlipping = 0.6;   // seconds

void FreeOrPaidChestRewardPlaceHolder::Describe(Fields& f) {
    RewardSlot::Describe(f);
    f(FIELDS(freeGlow, paidGlow));
}

void FreeOrPaidChestRewardPlaceHolder::SetItemVisualData(const ItemVisualData& item) {
    ItemVisualData shown = item;
    if (item.ItemName == ItemIds::Crystals) shown.CounterText = Format("x{0}", item.ItemCount);
    RewardSlot::SetItemVisualData(shown);
}

// Only a paid item without a ticket gets a lock; type None looks like a free one.
void FreeOrPaidChestRewardPlaceHolder::Init(FreeOrPaidRewardType type, bool hasTicket) {
    const bool isPaid = type == FreeOrPaidRewardType::Paid;
    SetLocked(isPaid && !hasTicket);
    freeGlow->SetActive(!isPaid);
    paidGlow->SetActive(isPaid);
}

// The lock node must stay active until its animation has played, so it is switched off last. A
// slot without a lock is done at once.
Task<> FreeOrPaidChestRewardPlaceHolder::OpenAsyncTask() {
    if (!IsLocked()) co_return;
    co_await Animator::PlayToEnd(lock->Get<Animator>(), "Open");
    SetLocked(false);
}

void ReceiveRewardWindow::Describe(Fields& f) {
    PurchaseSuccessPresentWindow::Describe(f);
    f(FIELDS(freeOrPaidSample));
}

void ReceiveRewardWindow::Setup(FreeOrPaidRewardDisplayingModel reward) {
    // Thrown before any field changes, so the model of an earlier call survives.
    if (reward.Rewards.empty()) throw std::invalid_argument("cashData == null!");
    rewards = std::move(reward);
    showingPaid = false;
    Configure();
}

// Runs once for each page. CashData stays empty here, since SetRewards takes the items from
// `rewards`.
void ReceiveRewardWindow::Configure() {
    RewardDisplayingModel page{.NeedSkipChest = true, .BranchId = std::string(progress.CurrentProgress().Id()), .Receipt = rewards.Receipt};
    if (rewards.HotelTourHasTicket && !rewards.HotelTourIsEnable) page.SubTitleKey = "Windows/ReceiveReward/TourIsOver";
    if (showingPaid) {
        page.TitleLocalizeKey = "Windows/ReceiveReward/WithTicket";
        page.SubTitleKey = "Windows/ReceiveReward/BuyTicketDescription";
        page.OkButtonLocalizeKey = "Windows/ReceiveReward/BuyTicket";
        page.IsLockedRewards = true;
        // The preview credits nothing, so it carries the ticket wish in place of the reward's
        // receipt.
        page.Receipt = rewards.TicketWish;
    }
    PurchaseSuccessPresentWindow::Setup(std::move(page));
    getBtn->node->box.skin = showingPaid ? "gold" : "green";
    // Hidden until ShowGetBtn, also when the second page follows the first.
    HideButton->SetActive(false);
}

CashData ReceiveRewardWindow::MergeReward(FreeOrPaidRewardType type) const {
    CashData sum;
    for (const FreeOrPaidReward& reward : rewards.Rewards)
        if (reward.RewardType == type) sum.Add(reward.Reward);
    return sum;
}

void ReceiveRewardWindow::SetRewards() {
    using enum FreeOrPaidRewardType;
    freeOrPaidSample->SetActive(false);
    for (FreeOrPaidRewardType type : {None, Free, Paid}) {
        // A preview shows one type on each page and leaves out None; otherwise all three types
        // share one page in this order.
        if (rewards.PaidRewardPreview && type != (showingPaid ? Paid : Free)) continue;
        // AddSlots appends, so Init must start here or it would give earlier slots the wrong type.
        const std::size_t first = slots.size();
        AddSlots(MergeReward(type), *freeOrPaidSample);
        for (std::size_t i = first; i < slots.size(); ++i)
            slots[i]->node->Get<FreeOrPaidChestRewardPlaceHolder>()->Init(type, rewards.HotelTourHasTicket && !ShowUnlockAnim());
    }
    // Only the plates to which something will fly. Each keeps its place, over the same one of the screen below.
    for (BalanceWidget* plate : {static_cast<BalanceWidget*>(&*balanceCoinsWidget), static_cast<BalanceWidget*>(&*balanceCrystalWidget)}) {
        // A locked item flies nowhere, unless its lock is about to open. On the preview page no
        // plate is shown.
        const bool isShown = std::ranges::any_of(slots, [&](const Ref<RewardSlot>& slot) {
            return (!slot->IsLocked() || ShowUnlockAnim()) && !showingPaid && plate->Counts(slot->VisualData().ItemName, {model.BranchId});
        });
        // Made transparent rather than inactive, to hold its place; its buttons must then be
        // switched off separately.
        plate->node->alpha = isShown;
        for (const Ref<Button>& button : plate->node->FindAll<Button>()) button->SetInteractable(isShown);
    }
}

Sequence ReceiveRewardWindow::CreateLanding(bool fromChest) {
    // The empty callback makes the landing last at least until DelayOf of the full count, so the
    // last item gets its time too.
    return PurchaseSuccessPresentWindow::CreateLanding(fromChest).Insert(DelayOf(int(slots.size())), [] {});
}

// With a ShowRewardsDelay of 0.2, four slots land at 0, 0.25, 0.5 and 0.95 seconds: DelayOf gives
// 0.2, 0.4 and 0.8 for slots 1 to 3, and each adds 0.05 per slot. The landing then lasts until
// DelayOf(4), 1.4 seconds.
float ReceiveRewardWindow::LandsAt(int slot) const { return slot ? landingDelayBetweenPlaceholders * float(slot) + DelayOf(slot) : 0; }

/// The more there are, the longer each is looked at.
float ReceiveRewardWindow::DelayOf(int slotCount) const { return rewards.ShowRewardsDelay * (1 + float(slotCount * (slotCount - 1)) / 2); }

Task<> ReceiveRewardWindow::ShowGetBtn() {
    co_await RealSeconds(intervalBetweenLandingAndFlipping);
    // Not awaited: the tokens go on counting while locks open and the button appears.
    Run(FlipTokens());
    if (ShowUnlockAnim()) {
        Sound::Play(AudioEvent::BPTicketUnlock);
        std::vector<Task<>> opening;
        for (const Ref<RewardSlot>& slot : slots) opening.push_back(slot->node->Get<FreeOrPaidChestRewardPlaceHolder>()->OpenAsyncTask());
        for (Task<>& lock : opening) co_await lock;
    }
    // From here on a tap or the back key no longer skips the landing, so this has to wait for the
    // locks.
    getBtn->SetActive(true);
    HideButton->SetActive(showingPaid);
}

void ReceiveRewardWindow::RewardReceived() {
    if (!rewards.PaidRewardPreview) return Hide();
    // Must be set before Configure, which reads it for the texts, the receipt and the button.
    showingPaid = true;
    Configure();
    Run(Present());
}

void ReceiveRewardWindow::BackgroundClicked() {
    if (getBtn->IsActive()) PurchaseSuccessPresentWindow::BackgroundClicked();
    else SkipAnimHandler();
}

/// The back key takes what is his, but buys nothing.
std::function<void()> ReceiveRewardWindow::CreateCommand() {
    // The same test as in BackgroundClicked: without the button, items are still on their way.
    if (!getBtn->IsActive()) return [this] { SkipAnimHandler(); };
    if (showingPaid) return [this] { Hide(); };
    return PurchaseSuccessPresentWindow::CreateCommand();
}

}
