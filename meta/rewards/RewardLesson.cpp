#include "meta/rewards/RewardLesson.h"
#include "meta/rewards/PurchaseSuccessPresentWindow.h"
#include "meta/rewards/RewardSlot.h"
#include "state/wallet/BranchedItems.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static constexpr double longestWait = 20;   // for the window and its chest, in seconds

/// Also one that is meant for another hotel.
Ref<RewardSlot> RewardLesson::FindSlot(const std::string& itemId) const {
    const Ref<PurchaseSuccessPresentWindow> window = windows.CurrentWindow<PurchaseSuccessPresentWindow>();
    if (!window || !window->IsShown()) return {};
    for (const Ref<RewardSlot>& slot : window->node->FindAll<RewardSlot>())
        if (slot->IsActive() && GetDeCodedOrDefaultItemInfo(slot->VisualData().ItemName, "Core").deBranchedItemName == itemId) return slot;
    return {};
}

Task<bool> RewardLesson::Explain(std::string itemId, std::string lessonId, std::vector<LessonStep> steps) {
    const double end = Clock::RealNow() + longestWait;
    co_await Until([this, itemId, end] { return FindSlot(itemId) || Clock::RealNow() > end; });
    co_await RealSeconds(1);   // now everything has landed
    if (!FindSlot(itemId)) co_return false;
    Lesson lesson(lessonId);
    for (LessonStep step : steps) {
        const Ref<RewardSlot> slot = FindSlot(itemId);
        if (!slot) co_return false;   // its window has gone
        if (!step.at.empty()) step.at = {slot->node};
        if (!co_await lesson.Step(step)) co_return false;
    }
    lesson.End();
    co_return true;
}

}
