/*
 * Holds a lesson about one item while a reward window shows it. Explain waits for the item's slot,
 * plays the steps one by one and gives up with false when the slot goes or a step fails. Through
 * staysFull it also keeps the slot's token bar from turning into a booster too early.
 */
#include "meta/rewards/RewardLesson.h"
#include "engine/AtEnd.h"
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

Task<bool> RewardLesson::Explain(std::string itemId, std::string lessonId, std::vector<LessonStep> steps, int untilBooster) {
    const double end = Clock::RealNow() + longestWait;
    co_await Until([this, itemId, end] { return FindSlot(itemId) || Clock::RealNow() > end; });
    // Searched again, since the wait also ends when time runs out.
    const Ref<RewardSlot> slot = FindSlot(itemId);
    if (!slot) co_return false;
    // Runs on every way out. A flag left set would keep the slot's counting waiting for good.
    const AtEnd counts([slot] {
        if (slot) slot->staysFull = false;
    });
    slot->staysFull = untilBooster > 0;
    Lesson lesson(lessonId);
    co_await RealSeconds(1);   // now everything has landed
    for (LessonStep step : steps) {
        if (!slot || !slot->IsActive()) co_return false;   // its window has gone
        if (!step.at.empty()) step.at = {slot->node};
        if (!co_await lesson.Step(step)) co_return false;
        // With 2, the bar is released after the second step. With 0 the count goes negative and
        // never meets zero.
        if (--untilBooster == 0 && slot) slot->staysFull = false;
    }
    lesson.End();
    co_return true;
}

}
