/*
 * Draws a row of the quest board and plays its progress. Initialize sets the row to the old
 * progress, then UpdateUIAsync moves the bar on and, for a completed quest, hands out the reward
 * and fades the row. HotelQuestPointsTarget tells where flying points land and punches its node on
 * their release.
 */
#include "events/hotelquests/HotelQuestTaskItem.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "meta/quests/QuestRuntime.h"
#include "meta/quests/QuestTaskDescriptionText.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/PoppingResourceController.h"
#include "ui/widgets/ResourceFlyingController.h"

namespace velmora {

template struct Components<HotelQuestPointsTarget>;
static constexpr float animationShowDuration = 0.6f;

void TaskRewardItemView::Describe(Fields& f) { f(FIELDS(rewardAmountText, rewardImage)); }

void TaskRewardItemView::Init(const ItemVisualData& newItem) {
    item = newItem;
    rewardAmountText->SetText(std::to_string(item.ItemCount));
    rewardImage->box.sprite = item.SpriteSmall;
    SetActive(true);
}

void HotelQuestTaskItem::Describe(Fields& f) {
    f(FIELDS(icon, checkMarkIcon, pointRewardItemView, questRewardItemView, progressBarView, questTaskDescriptionText));
}

void HotelQuestTaskItem::Initialize(const QuestRuntime& quest, std::string sprite, int oldProgress, int target) {
    const QuestData& data = quest.SourceData();
    questId = data.id;
    icon->box.sprite = std::move(sprite);
    checkMarkIcon->SetActive(false);
    questTaskDescriptionText->UpdateView(data);
    // A target of 0 or less becomes 1, so the bar's range is never empty.
    progressBarView->Init(float(oldProgress), float(std::max(target, 1)));
    // Both views are switched off first because Init switches on just those that have a reward;
    // the animations later ask IsActive for the same reason.
    pointRewardItemView->SetActive(false);
    questRewardItemView->SetActive(false);
    UICashDataProvider& visuals = Inject();
    for (const ItemVisualData& item : visuals.GetItemsVisualData(data.reward))
        (item.ItemName == ItemIds::HotelQuestPoints ? pointRewardItemView : questRewardItemView)->Init(item);
}

Task<> HotelQuestTaskItem::UpdateUIAsync(int newProgress, int target, bool isCompleted) {
    // The bar must have reached its new value before the reward starts.
    co_await progressBarView->InitAsync(float(newProgress), float(std::max(target, 1)), animationShowDuration);
    if (isCompleted) co_await PlayRewardAnimationsAsync();
}

Task<> HotelQuestTaskItem::PlayRewardAnimationsAsync() {
    checkMarkIcon->SetActive(true);
    checkMarkIcon->scale = {};
    Tween::Scale(checkMarkIcon, 1, animationShowDuration).Ease(Ease::OutBack).Play();
    ResourceFlyingController& flying = Inject();
    PoppingResourceController& popping = Inject();
    // The points' flight is not awaited, so it overlaps the popping reward below, which is.
    if (pointRewardItemView->IsActive())
        flying.Launch(ItemIds::HotelQuestPoints, pointRewardItemView->Item().ItemCount,
                      Layout::OnScreen(*pointRewardItemView->node).Centre());
    if (questRewardItemView->IsActive())
        co_await popping.LaunchAsync(
            {{questRewardItemView->node, questRewardItemView->Item().ItemName, questRewardItemView->Item().ItemCount, {}}});
    // Waits 1.2 seconds, twice 0.6, which gives the check mark's 0.6 second tween, not awaited
    // above, time to end before the fade.
    co_await RealSeconds(animationShowDuration * 2);
    // The row ends invisible but is neither switched off nor removed here.
    co_await Tween::Fade(node, 0, 0.25f).Play().Ended();
}

Vec2 HotelQuestPointsTarget::Position() const { return Layout::OnScreen(*node).Centre(); }

void HotelQuestPointsTarget::Release(int) { Tween::Punch(node, 0.2f, 0.25f).Play(); }

}
