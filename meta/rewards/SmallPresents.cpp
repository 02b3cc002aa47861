/*
 * Shows a small present without a window: its pictures pop up in a row, stay for a moment, and
 * then fly off or pop while the receipt is signed. IsSmall tells whether a present qualifies and
 * Fly plays it. Fly does not check this itself, so that is up to its caller.
 */
#include "meta/rewards/SmallPresents.h"
#include "core/EventManager.h"
#include "core/events/TutorialEvents.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/object/Scenes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Layout.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/BalanceWidgetRetainedStorage.h"
#include "ui/widgets/PoppingResourceController.h"
#include "ui/widgets/ResourceFlyingController.h"

namespace velmora {

static constexpr float itemSize = 180, itemGap = 60, growTime = 0.25f;
static constexpr double stayTime = 0.6;   // seconds until they take off
static constexpr int mostItems = 5;

static bool IsSmallItem(std::string_view item) {
    const ItemIds::ItemType type = ItemIds::GetItemType(item);
    return item == ItemIds::Crystals || HotelActualCoinProvider::IsCoin(item) || type == ItemIds::ItemType::Boosters ||
           type == ItemIds::ItemType::Buffs;
}

bool SmallPresents::IsSmall(const RewardDisplayingModel& present) {
    if (!present.SubTitleKey.empty() || present.IsLockedRewards || present.NeedSale) return false;
    int items = 0;
    // Counts before it looks, so a sixth item is refused whatever it is. With no items at all the
    // answer is true.
    for (const auto& [item, count] : present.CashData.Items())
        if (++items > mostItems || !IsSmallItem(item)) return false;
    return true;
}

Task<> SmallPresents::Fly(RewardDisplayingModel present) {
    HeldBack heldBack;
    if (!present.Receipt->IsOpen()) heldBack.Hold(present.CashData);

    const Ref<Node> row = &scenes.Kept().AddChild("SmallPresent");
    // Takes the row and its pictures away however the task ends. They must last until the popping
    // at the end is over, since it uses them.
    AtEnd isGone([row] {
        if (row) row->Destroy();
    });
    row->box.flow = Flow::Row;
    row->box.isFloating = true;
    row->box.anchor = {0.5f, 0.5f};
    row->box.gap = itemGap;
    std::vector<PoppingResources> items;
    for (const ItemVisualData& item : visuals.GetItemsInShowingOrder(present.CashData, present.BranchId)) {
        Node& picture = row->AddChild();
        picture.box.size = {itemSize, itemSize};
        picture.box.sprite = item.SpriteBig;
        picture.box.spriteSize = itemSize;
        picture.scale = {};
        Tween::Scale(&picture, 1, growTime).Ease(Ease::OutBack).Play();
        popping.AddCounter(picture, item.ItemName, item.ItemCount);
        items.push_back({&picture, item.ItemName, item.ItemCount, &picture});
    }
    Sound::Play(AudioEvent::ChestlootFly);
    co_await RealSeconds(stayTime);

    heldBack.Release();
    // If signing throws, the pictures still take off.
    Log::Guarded([&] { present.Receipt->Sign(); });
    EventManager::Fire(Game_PresentReceived{});
    // What cannot be launched, or has lost its picture, stays in the list for `popping`. A
    // launched picture is hidden, as the flying one takes its place.
    std::erase_if(items, [&](const PoppingResources& item) {
        const Ref<Node>& picture = item.PoppingImageTransform;
        if (!picture || !flying.Launch(item.ItemName, item.ItemCount, Layout::OnScreen(*picture).Centre(), {present.BranchId}))
            return false;
        picture->SetActive(false);
        return true;
    });
    co_await popping.LaunchAsync(std::move(items));
}

}
