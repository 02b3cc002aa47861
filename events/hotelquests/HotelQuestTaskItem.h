#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include "ui/items/ItemVisualData.h"
#include "ui/widgets/IFlyingResourceTarget.h"

namespace velmora {

class AnimatedProgressBar;
class Image;
class QuestRuntime;
class QuestTaskDescriptionText;
class Text;

/// One reward of a task.
class TaskRewardItemView : public Component {
public:
    void Describe(Fields& f) override;
    void Init(const ItemVisualData& item);
    const ItemVisualData& Item() const { return item; }

private:
    Ref<Text> rewardAmountText;
    Ref<Node> rewardImage;
    ItemVisualData item;
};

/// A line of the board: what to do, how far it is, and what it pays.
class HotelQuestTaskItem : public Component {
public:
    void Describe(Fields& f) override;
    void Initialize(const QuestRuntime& quest, std::string icon, int oldProgress, int target);
    const std::string& QuestId() const { return questId; }
    /// Goes on from what it shows. A completed one hands out its reward.
    Task<> UpdateUIAsync(int newProgress, int target, bool isCompleted);

private:
    Task<> PlayRewardAnimationsAsync();

    std::string questId;
    Ref<Node> icon, checkMarkIcon;
    Ref<TaskRewardItemView> pointRewardItemView, questRewardItemView;
    Ref<AnimatedProgressBar> progressBarView;
    Ref<QuestTaskDescriptionText> questTaskDescriptionText;
};

/// Where the points of completed tasks land.
class HotelQuestPointsTarget : public Component, public IFlyingResourceTarget {
public:
    bool Takes(std::string_view itemId) const override { return itemId == ItemIds::HotelQuestPoints; }
    Vec2 Position() const override;
    void Release(int amount) override;
};

}
