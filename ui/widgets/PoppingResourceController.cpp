/*
 * Shows collected items as short-lived pictures with a number. LaunchAsync goes through the list
 * and starts Pop for one item after another; Pop builds a separate node over the item's picture,
 * and its tween sequence removes that node at the end. The caller waits for the starts, not for
 * the animations.
 */
#include "ui/widgets/PoppingResourceController.h"
#include "core/Installer.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Layout.h"
#include "state/wallet/ItemIds.h"
#include "ui/widgets/ItemPicture.h"

namespace velmora {

static const Installer popping("PoppingResourceInstaller", [](Container& c) { c.Single<PoppingResourceController>(); });

static constexpr float between = 0.1f, growTime = 0.25f, stayTime = 0.9f, leaveTime = 0.4f;
static constexpr float rise = 90;   // while it leaves

// For buffs the count is a duration in seconds: 3900 becomes "+1h 5m".
std::string PoppingResourceController::CreatePlusCounterString(std::string_view itemId, int count) const {
    switch (ItemIds::GetItemType(itemId)) {
        case ItemIds::ItemType::WardrobeItem:
        case ItemIds::ItemType::Avatar:
        case ItemIds::ItemType::Pets: return "";
        case ItemIds::ItemType::Buffs: return "+" + ToPrettyLocalized(TimeSpan::FromSeconds(count), texts);
        default: return Format("+{0}", count);
    }
}

// The list is taken by value because the coroutine still reads it after its waits. An item without
// a picture is skipped and costs no time, so three that pop take 0.3 seconds.
Task<> PoppingResourceController::LaunchAsync(std::vector<PoppingResources> items) {
    for (const PoppingResources& item : items) {
        if (!item.PoppingImageTransform) continue;
        Pop(item);
        if (item.SourceRewardContainer) Tween::Fade(item.SourceRewardContainer, 0, between).Play();
        co_await RealSeconds(between);
    }
}

void PoppingResourceController::AddCounter(Node& picture, std::string_view itemId, int count) const {
    Box& counter = picture.AddChild("text").box;
    counter.isFloating = true;
    counter.anchor = {0.5f, 1};
    counter.shift = {0, 24};
    counter.skin = "caption";
    counter.fontSize = 66;
    counter.text = CreatePlusCounterString(itemId, count);
}

void PoppingResourceController::Pop(const PoppingResources& item) {
    // The place is read once and the popper stands under the kept node, so it does not fade along
    // with the source container.
    const Rect picture = Layout::OnScreen(*item.PoppingImageTransform);
    Node& popper = scenes.Kept().AddChild("PoppingResource");
    popper.box.flow = Flow::Stack;
    popper.box.isFloating = true;
    popper.box.size = {picture.w, picture.h};
    popper.box.shift = {picture.x, picture.y};
    popper.box.sprite = ItemPicture(item.ItemName);
    // The shorter side keeps the sprite within the picture: 200 by 120 gives 120.
    popper.box.spriteSize = std::min(picture.w, picture.h);
    AddCounter(popper, item.ItemName, item.ItemCount);

    // Starts at half size, so the whole takes 0.25 + 0.9 + 0.4 = 1.55 seconds, with rise and fade
    // together at the end.
    popper.scale = {0.5f, 0.5f};
    Sequence()
        .Append(Tween::Scale(&popper, 1.15f, growTime).Ease(Ease::OutBack))
        .Interval(stayTime)
        .Append(Tween::Move(&popper, {0, -rise}, leaveTime).Ease(Ease::InQuad))
        .Join(Tween::Fade(&popper, 0, leaveTime))
        .OnComplete([gone = Ref<Node>(&popper)] { gone->Destroy(); })
        .Play();
}

}
