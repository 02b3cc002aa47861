/*
 * Counts the finished tasks of a day and opens chests at fixed numbers of them. Only reached
 * chests that still wait are saved, so a chest that is reached and doesn't wait counts as
 * received. CountTask puts them on that list, taking them takes them off, and BeginDay empties it
 * together with the count.
 */
#include "events/fashion/FashionFeverDailyQuestsMilestonesModel.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "messages/FashionFeverProfileData.h"

namespace velmora {

FashionFeverDailyQuestsMilestonesModel::FashionFeverDailyQuestsMilestonesModel() {
    std::vector<TrackMark> marks;
    // The position in the list is the chest's number in the save. The targets have to rise, since
    // CountTask takes the last one for the highest.
    for (const auto& chest : event.Data().dailyQuestsMilestonesOrdered)
        marks.push_back({chest.targetCompletedQuestsCount, chest.reward, int(marks.size())});
    SetMarks(std::move(marks));
}

FashionFeverDailyQuestsModelData& FashionFeverDailyQuestsMilestonesModel::Saved() const { return event.Saved().dailyQuests.OrNew(); }

int FashionFeverDailyQuestsMilestonesModel::Score() const { return Saved().completedQuestsCount; }

bool FashionFeverDailyQuestsMilestonesModel::IsReceived(int mark) const {
    return IsReached(mark) && !Saved().pendingMilestoneRewards.Contains(mark);
}

CashData FashionFeverDailyQuestsMilestonesModel::RewardOf(int mark) const {
    // The flag outlives BeginDay, so the special reward isn't offered again on the next day.
    const bool isFirstEver = mark == 0 && !Saved().milestoneTutorRewardReceived;
    return isFirstEver ? event.Data().questsMilestoneTutorReward : RewardTrack::RewardOf(mark);
}

void FashionFeverDailyQuestsMilestonesModel::SetReceived(int mark) {
    Saved().pendingMilestoneRewards.Remove(mark);
    if (mark == 0) Saved().milestoneTutorRewardReceived = true;
}

void FashionFeverDailyQuestsMilestonesModel::CountTask() {
    // Counting ends at the last chest. With targets 3 and 6 a seventh task changes nothing.
    if (Marks().empty() || Score() >= Marks().back().target) return;
    ++Saved().completedQuestsCount;
    for (int mark = 0; mark < int(Marks().size()); ++mark) {
        // The count grows by one, so comparing for equality misses no target and meets each just
        // once a day.
        if (Marks()[mark].target != Score()) continue;
        // Before the listeners are called: until it waits here, IsReceived would call the new
        // chest received.
        Saved().pendingMilestoneRewards.Add(mark);
        AnalyticsController& analytics = Inject();
        analytics.SendEvent("event_milestone", {{"type", "fashion_fever_mission"}, {"milestone_id", mark}});
        OnRewardStatusChanged(mark);
    }
    StateChangedEvent::Fire();
}

void FashionFeverDailyQuestsMilestonesModel::BeginDay() {
    Saved().pendingMilestoneRewards.clear();
    Saved().completedQuestsCount = 0;
    StateChangedEvent::Fire();
}

}
