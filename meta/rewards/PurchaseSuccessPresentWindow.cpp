/*
 * Shows a reward as a row of slots, from a chest or without one, and sends the items to the
 * balance plates when the player takes them. Setup fills the slots and everything that depends on
 * them. Enabling the window then runs Present: the chest opens, the items land, the button
 * appears. The button leads to Collect, which ends in RewardReceived once nothing flies any more.
 * The slots carry the data throughout: grid, plates and flight all read them.
 */
#include "meta/rewards/PurchaseSuccessPresentWindow.h"
#include "core/EventManager.h"
#include "core/events/TutorialEvents.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/BranchedItems.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/BalancePlates.h"
#include "ui/widgets/PoppingResourceController.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<PurchaseSuccessPresentWindow> present;
static const WindowClass<ChestWindow> toBeOpened;
static const WindowClass<ChestWindowWithCongrats> congrats;
static const WindowClass<DoubleChestWindow> twoChests;

static constexpr float landingTime = 0.35f, landingDelay = 0.08f, flyTime = 0.45f, flyDelay = 0.06f;
static constexpr double untilTokensTurn = 0.6, betweenTokens = 0.2;   // seconds

/// From this many items on they stand in so many columns, and so small, that all can be seen.
struct ItemPresent {
    int itemCount, constraintCount;
    float rewardScale, shift;   // down, below the title
};
// Sorted by item count, since the last row that fits is taken.
static constexpr ItemPresent itemPresents[] = {{0, 5, 1, 0}, {5, 5, 0.85f, 60}, {11, 6, 0.8f, 60}, {13, 6, 0.6f, 75}};
static constexpr float columnWidth = 300;

void PurchaseSuccessPresentWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(titleText, subTitleText, okButtonText, tapText, chest, chestPicture, getBtn, itemsLayout, pages, rays, sample,
             balanceCoinsWidget, balanceCrystalWidget));
}

void PurchaseSuccessPresentWindow::Setup(RewardDisplayingModel reward) {
    model = std::move(reward);
    WithBackground = !model.HideBg;
    titleText->SetTerm(model.TitleLocalizeKey);
    okButtonText->SetTerm(model.OkButtonLocalizeKey);
    subTitleText->SetActive(!model.SubTitleKey.empty());
    if (!model.SubTitleKey.empty()) subTitleText->SetTerm(model.SubTitleKey, model.SubTitleLocalizeParams);
    chestPicture->box.sprite = model.ChestPicture;
    // The list is emptied before the nodes go, so it never holds a destroyed slot.
    for (const Ref<RewardSlot>& slot : std::exchange(slots, {})) Object::Destroy(&*slot->node);
    sample->SetActive(false);
    // The slots must come first: the grid counts them, and the balance and the retained amounts go
    // by their items.
    SetRewards();
    SetItemsGridLayout();
    ShowBalance();
    RetainReward();
    MarkPage();
    // With nothing to open, Present goes straight to the items.
    isChestOpened = model.NeedSkipChest || model.IsLockedRewards;
    getButtonClicked = false;
}

void PurchaseSuccessPresentWindow::SetRewards() {
    CashData reward = model.CashData;
    // Doubles the crystals in a copy: the slots show and fly the double amount, the model keeps
    // the single one.
    if (model.NeedSale) reward.SetItemAmount(ItemIds::Crystals, reward.GetCrystals() * 2);
    AddSlots(reward, *sample);
    for (const Ref<RewardSlot>& slot : slots) slot->SetLocked(model.IsLockedRewards);
}

void PurchaseSuccessPresentWindow::SetItemsGridLayout() {
    ItemPresent chosen = itemPresents[0];
    // 12 items take the row from 11: 6 columns, 1800 wide, at scale 0.8 and 60 lower. 5 items get
    // scale 0.85 but fit in one line, so they aren't shifted.
    for (const ItemPresent& present : itemPresents)
        if (int(slots.size()) >= present.itemCount) chosen = present;
    itemsLayout->box.maxWidth = columnWidth * float(chosen.constraintCount);
    itemsLayout->scale = {chosen.rewardScale, chosen.rewardScale};
    itemsLayout->position = {0, int(slots.size()) > chosen.constraintCount ? chosen.shift : 0};
}

void PurchaseSuccessPresentWindow::AddSlots(const CashData& reward, RewardSlot& sampleSlot) {
    for (const ItemVisualData& item : visuals.GetItemsInShowingOrder(reward, model.BranchId)) {
        slots.push_back(&Templates::Copy(sampleSlot, *itemsLayout));
        slots.back()->SetItemVisualData(item);
    }
}

/// The plate counts the coins that the reward brings: of several regions the newest one's, else the current one's, else the first.
void PurchaseSuccessPresentWindow::ShowBalance() {
    using enum ItemIds::CoinsRegionsConstants;
    int shown = 0;
    for (const Ref<RewardSlot>& slot : slots) {
        const BranchedItemInfo item = GetDeCodedOrDefaultItemInfo(slot->VisualData().ItemName, model.BranchId);
        const std::optional<int> region = ItemIds::TryGetCoinsRegion(item.deBranchedItemName);
        HotelActualCoinStrategy* purse = region ? coins[item.branch] : nullptr;
        if (!purse) continue;
        const int index = purse->GetRegionIndex(*region);
        const bool isNewest = index == purse->GetRegionIndex(int(Actual)), isCurrent = index == purse->GetRegionIndex(int(Current));
        const int rank = isNewest ? 3 : isCurrent ? 2 : 1;
        // Only a higher rank replaces the choice, so of two equals the first stays. A current
        // region followed by the newest sets the plate twice, and the newest remains.
        if (rank > std::exchange(shown, std::max(shown, rank))) balanceCoinsWidget->UpdateOverrideRegion(item.branch, index);
    }
    const LevelInfo* next = levels.FindCurrentLevelInfo();
    balanceCoinsWidget->SetActive(shown > 0 || !next || !next->IsGrandPrix);   // at a race nobody buys anything
}

/// What the player has already, he sees on the plates when it has flown there.
void PurchaseSuccessPresentWindow::RetainReward() {
    for (BalanceWidget* plate : {static_cast<BalanceWidget*>(&*balanceCoinsWidget), static_cast<BalanceWidget*>(&*balanceCrystalWidget)}) {
        // Setup can run again, and what an earlier reward held back must not add up.
        plate->ClearRetained();
        // Only what is already in the balance is held back: with 30 crystals credited the plate
        // shows 30 fewer until Collect lets them go.
        if (!IsCredited()) continue;
        for (const Ref<RewardSlot>& slot : slots)
            if (!slot->IsLocked() && plate->Counts(slot->VisualData().ItemName, {model.BranchId}))
                plate->Retain(slot->VisualData().ItemCount);
    }
}

void PurchaseSuccessPresentWindow::MarkPage() {
    // Goes over a copy, because destroying a child can change the list.
    for (Node* old : std::vector(pages->Children())) Object::Destroy(old);
    for (int page = 1; page <= model.PaginationModel.PageCount; ++page) {
        Box& dot = pages->AddChild().box;
        const bool isThis = page == model.PaginationModel.CurrentPage;
        dot.skin = isThis ? "gold" : "glass";
        dot.size = isThis ? Vec2{60, 30} : Vec2{30, 30};
        dot.radius = 15;
    }
}

void PurchaseSuccessPresentWindow::OnEnable() {
    Listen<&PurchaseSuccessPresentWindow::OpenChest>(chest->OnClick);
    Listen<&PurchaseSuccessPresentWindow::OnGetBtnClicked>(getBtn->OnClick);
    Run(Present());
}

Task<> PurchaseSuccessPresentWindow::Present() {
    const bool hasChest = !isChestOpened;
    chest->SetActive(hasChest);
    // Asks for a tap only if the chest would wait for ever. One that opens by itself needs no
    // hint.
    tapText->SetActive(hasChest && std::isinf(ChestOpensAfter()));
    itemsLayout->SetActive(false);
    getBtn->SetActive(false);
    if (hasChest) co_await Open();
    itemsLayout->SetActive(true);
    // Scaled to nothing but active, so that the layout gives them places unseen. The landing needs
    // those places, hence the frame's wait below.
    for (const Ref<RewardSlot>& slot : slots) slot->SetActive(true), slot->node->scale = {};
    co_await NextFrame();   // now the items have their places
    landing = CreateLanding(hasChest).Play();
    Sound::Play(AudioEvent::ChestlootFly);
    co_await landing.Ended();
    co_await ShowGetBtn();
}

Task<> PurchaseSuccessPresentWindow::ShowGetBtn() {
    // The button is there before the tokens turn, so nobody has to wait for them.
    getBtn->SetActive(true);
    co_await RealSeconds(untilTokensTurn);
    co_await FlipTokens();
}

/// A tap beside the items takes them, but buys no ticket.
void PurchaseSuccessPresentWindow::BackgroundClicked() {
    if (getBtn->IsActive() && !model.IsLockedRewards && !IsUnread()) OnGetBtnClicked();
}

Task<> PurchaseSuccessPresentWindow::FlipTokens() {
    // Setup may replace the slots between two tokens. The copy keeps the loop valid, and the check
    // passes over slots that are gone.
    for (const Ref<RewardSlot>& slot : std::vector(slots))
        if (slot && slot->IsToken() && !slot->IsLocked()) slot->TurnOverAndCount(IsCredited()), co_await RealSeconds(betweenTokens);
}

Task<> PurchaseSuccessPresentWindow::Open() {
    const double opensAt = Clock::RealNow() + ChestOpensAfter();
    // An endless delay makes the time infinite, and then only a tap opens it.
    co_await Until([this, opensAt] { return isChestOpened || Clock::RealNow() >= opensAt; });
    tapText->SetActive(false);
    Sound::Play(AudioEvent::ChestOpened);
    co_await Sequence()
        .Append(Tween::Scale(chest->node, {1.25f, 0.75f}, 0.12f))
        .Append(Tween::Scale(chest->node, {0.85f, 1.3f}, 0.1f))
        .Append(Tween::Scale(chest->node, 0, 0.15f).Ease(Ease::InBack))
        .Play()
        .Ended();
    chest->SetActive(false);
    // The animation ended at zero, so the scale is put back for the next chest.
    chest->node->scale = {1, 1};
}

Sequence PurchaseSuccessPresentWindow::CreateLanding(bool fromChest) {
    Sequence all;
    for (int i = 0; i < int(slots.size()); ++i) {
        Node& item = *slots[std::size_t(i)]->node;
        // The position is an offset from the item's place in the layout. It starts on the chest's
        // centre, or 60 below its place without a chest, and ends at zero offset.
        item.position = fromChest ? chest->node->rect.Centre() - item.rect.Centre() : Vec2{0, 60};
        // Slot 3 sets off after 0.24 seconds and lands at 0.59.
        all.Insert(LandsAt(i), Tween::Move(&item, {}, landingTime).Ease(Ease::OutBack));
        all.Insert(LandsAt(i), Tween::Scale(&item, 1, landingTime).Ease(Ease::OutBack));
    }
    return all;
}

float PurchaseSuccessPresentWindow::LandsAt(int slot) const { return landingDelay * float(slot); }

std::function<void()> PurchaseSuccessPresentWindow::CreateCommand() {
    // One command for both steps: it opens the chest until the button shows, and from then on
    // takes the reward.
    if (!getBtn->IsActive()) return [this] { OpenChest(); };
    return [this] { OnGetBtnClicked(); };
}

void PurchaseSuccessPresentWindow::OnGetBtnClicked() {
    // The order matters: a press while the window can't hide isn't counted, so a later one still
    // works. After the first that counts, the rest are ignored.
    if (!CanHide() || std::exchange(getButtonClicked, true)) return;
    if (model.Receipt) Log::Guarded([this] { model.Receipt->Sign(); });   // collected all the same
    // Locked items aren't the player's, so the window closes without the event and without a
    // flight.
    if (model.IsLockedRewards) return Hide();
    EventManager::Fire(Game_PresentReceived{});
    Run(Collect());
}

/// The items fly off to where the player keeps them. What no plate counts pops up where it is.
Task<> PurchaseSuccessPresentWindow::Collect() {
    getBtn->SetActive(false);
    // Released before the flight, so that the plates can count up what arrives.
    balanceCoinsWidget->ClearRetained();
    balanceCrystalWidget->ClearRetained();
    float at = 0;
    Sequence flying;
    std::vector<PoppingResources> uncounted;
    for (const Ref<RewardSlot>& slot : slots) {
        if (slot->IsLocked()) continue;
        // An item that no plate takes isn't shrunk here and doesn't delay the next: the third that
        // flies starts to shrink at 0.12 seconds.
        if (!resources.Launch(slot->VisualData().ItemName, slot->VisualData().ItemCount, Layout::OnScreen(*slot->node).Centre(),
                              {model.BranchId})) {
            uncounted.push_back({slot->RewardImage()->node, slot->VisualData().ItemName, slot->VisualData().ItemCount, slot->node});
            continue;
        }
        flying.Insert(at, Tween::Scale(slot->node, 0, flyTime).Ease(Ease::InBack));
        at += flyDelay;
    }
    // Started before the wait for the flight, so both run side by side. RewardReceived comes only
    // after the shrinking, the popping and the last arrival.
    Task<> popping = poppingResources.LaunchAsync(std::move(uncounted));
    co_await flying.Play().Ended();
    co_await popping;
    co_await Until([this] { return !resources.IsFlying(); });
    RewardReceived();
}

void DoubleChestWindow::Setup(RewardDisplayingModel reward, CashData itsSecond) {
    // Must be set before the base Setup, which calls SetRewards and so already reads it.
    second = std::move(itsSecond);
    ChestWindow::Setup(std::move(reward));
}

void DoubleChestWindow::SetRewards() {
    ChestWindow::SetRewards();
    // Both chests share one grid, which is chosen after this: 4 and 3 items are laid out as 7.
    AddSlots(second, *sample);
}

}
