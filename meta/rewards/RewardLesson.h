#pragma once
#include "meta/lessons/Lesson.h"
#include "meta/rewards/GivingOutAwardsController.h"

namespace velmora {

class RewardSlot;

/// Explains an item when a reward holds it for the first time.
class RewardLesson : public Object, public IRewardDisplayCustomizer {
protected:
    /// As soon as it has landed before the player's eyes. Steps that point at anything point at the item. True: he has seen them all.
    /// Tokens become a booster after so many steps.
    Task<bool> Explain(std::string itemId, std::string lessonId, std::vector<LessonStep> steps, int untilBooster = 0);

private:
    Ref<RewardSlot> FindSlot(const std::string& itemId) const;
    WindowManager& windows = Inject();
};

}
