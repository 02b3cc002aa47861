/*
 * Shows a list of presents and lets the player take them with one button. Setup turns the model
 * into slots copied from a sample; it must run before the button is of use, as the click works on
 * the stored model and slots. The click signs the receipt first, then either hides the window or
 * sends the presents flying and hides it after the last of them. The helpers above the class merge
 * and order the presents before any slot is made.
 */
#include "meta/rewards/BonusesWindowController.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<BonusesWindowController> bonuses;

// Seconds of real time.
static constexpr double betweenFlights = 0.1, untilHidden = 0.4;

/// Three presents or fewer are shown larger.
static constexpr std::size_t fewItems = 3;
static constexpr float scaleOfFew = 1.3f;
static constexpr Vec2 roomForFew{33, 36};

// The lower number comes first. Single items are tested before their types, so Immortality gets 3
// while other buffs get 4.
static int Priority(const ItemVisualData& item) {
    if (item.ItemName == ItemIds::Crystals) return 1;
    if (ItemIds::TryGetBuffName(item.ItemName) == BuffName::Immortality) return 3;
    if (ItemIds::TryGetCurrencyName(item.ItemName) == CurrencyName::SecondChanceCoupon) return 2;
    switch (item.ItemType) {
        case ItemIds::ItemType::WardrobeItem: return 0;
        case ItemIds::ItemType::Buffs: return 4;
        case ItemIds::ItemType::Boosters: return 5;
        case ItemIds::ItemType::Tokens: return 6;
        case ItemIds::ItemType::Avatar: return 7;
        case ItemIds::ItemType::Coins: return 8;
        default: return 9;
    }
}

/// The most precious first; the others keep their order.
static void SortByPriority(std::vector<ItemVisualData>& items) {
    std::vector<ItemVisualData> sorted;
    // upper_bound finds the spot behind all of equal priority, which keeps their order: 5, 4, 5
    // becomes 4, 5, 5 with the first 5 still ahead. The priority is read before insert moves the
    // item.
    for (ItemVisualData& item : items) sorted.insert(std::ranges::upper_bound(sorted, Priority(item), {}, &Priority), std::move(item));
    items = std::move(sorted);
}

/// Tokens of all kinds are one thing here.
static void MergeTokens(std::vector<ItemVisualData>& items) {
    // The first token item collects the counts and the others are set to 0, so 3 and 2 become one
    // "x5" that keeps the first one's looks. `first` points into the vector, so erasing has to
    // wait until its text is written.
    ItemVisualData* first = nullptr;
    for (ItemVisualData& item : items) {
        if (item.ItemType != ItemIds::ItemType::Tokens) continue;
        if (first) first->ItemCount += std::exchange(item.ItemCount, 0);
        else first = &item;
    }
    if (!first) return;
    first->CounterText = Format("x{0}", first->ItemCount);
    std::erase_if(items, [](const ItemVisualData& item) { return item.ItemType == ItemIds::ItemType::Tokens && item.ItemCount == 0; });
}

void BonusesWindowController::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(titleLabel, bodyLabel, buttonLabel, gainRewardButton, rewardsLayout, sample));
}

void BonusesWindowController::Setup(BonusesWindowModel newModel) {
    model = std::move(newModel);
    // Lets a window that is set up again take a new click.
    isGained = false;
    titleLabel->SetTerm(model.Title);
    bodyLabel->SetTerm(model.Body);
    buttonLabel->SetTerm(model.Button);
    for (const Ref<RewardSlot>& slot : std::exchange(slots, {})) Object::Destroy(&*slot->node);
    sample->SetActive(false);
    std::vector<ItemVisualData> items = visuals.GetItemsVisualData(model.Items);
    MergeTokens(items);
    SortByPriority(items);
    // Added after merging and sorting, so the extra items stand last, in the order given, and
    // their tokens aren't summed.
    items.insert(items.end(), model.ExtraItems.begin(), model.ExtraItems.end());
    for (const ItemVisualData& item : items) {
        slots.push_back(&Templates::Copy(*sample, *rewardsLayout));
        slots.back()->SetItemVisualData(item);
        slots.back()->SetLocked(false);
        slots.back()->SetActive(true);
        // The extras count too: two items and one extra are enlarged, a fourth item ends that.
        if (items.size() > fewItems) continue;
        slots.back()->node->scale = {scaleOfFew, scaleOfFew};
        slots.back()->node->box.pad = roomForFew;
    }
}

void BonusesWindowController::OnEnable() { Listen<&BonusesWindowController::OnGainRewardButtonClick>(gainRewardButton->OnClick); }

void BonusesWindowController::OnGainRewardButtonClick() {
    // A second click, during the flights for instance, must not sign or launch again.
    if (std::exchange(isGained, true)) return;
    if (model.Receipt) Log::Guarded([this] { model.Receipt->Sign(); });
    if (!model.LaunchFlyingResources) return Hide();
    Run(LaunchResourcesAndHide());
}

// Waits only after a launch that succeeded, so items that can't fly cost no time. Three flights
// take 0.1 + 3 * 0.1 + 0.4 = 0.8 seconds.
Task<> BonusesWindowController::LaunchResourcesAndHide() {
    co_await RealSeconds(betweenFlights);
    for (const Ref<RewardSlot>& slot : slots)
        if (!slot->VisualData().ItemName.empty() &&
            resources.Launch(slot->VisualData().ItemName, slot->VisualData().ItemCount, Layout::OnScreen(*slot->node).Centre()))
            co_await RealSeconds(betweenFlights);
    co_await RealSeconds(untilHidden);
    Hide();
}

}
