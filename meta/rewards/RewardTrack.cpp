/*
 * Works out which marks of a score track are reached, groups them into milestones and pays their
 * rewards. Milestones are rebuilt from the marks and the current score at each call, so nothing
 * has to be kept in step. Receive is the one place here that pays, and ReceiveRewardsAbove goes
 * through it.
 */
#include "meta/rewards/RewardTrack.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

// std::clamp needs an upper bound not below the lower one, hence the max.
int EventMilestone::EarnedScore() const { return std::clamp(earnedTotalScore - startTotalScore, 0, std::max(TargetScore(), 0)); }

bool RewardTrack::IsAvailableToReceive(int mark) const {
    return mark >= 0 && mark < int(marks.size()) && !marks[mark].reward.IsEmpty() && IsReached(mark) && !IsReceived(mark);
}

CashData RewardTrack::AvailableRewards() const {
    CashData sum;
    for (int mark = 0; mark < int(marks.size()); ++mark)
        if (IsAvailableToReceive(mark)) sum.Add(RewardOf(mark));
    return sum;
}

std::vector<EventMilestone> RewardTrack::Milestones() const {
    std::vector<EventMilestone> all;
    const int score = Score();
    for (int mark = 0; mark < int(marks.size()); ++mark) {
        // Only neighbours are compared, so marks of one milestone must stand together. Targets 5,
        // 10 and 20 with milestones 1, 1 and 2 give one from 0 to 10 and one from 10 to 20.
        if (mark == 0 || marks[mark].milestone != marks[mark - 1].milestone)
            all.push_back({int(all.size()), mark, mark, mark > 0 ? marks[mark - 1].target : 0, 0, score});
        all.back().lastMark = mark;
        all.back().targetTotalScore = marks[mark].target;
    }
    return all;
}

int RewardTrack::CompletedMilestoneIndex() const {
    int completed = -1;
    for (const EventMilestone& milestone : Milestones()) {
        // Stops at the first gap: a later milestone doesn't count before the earlier ones.
        if (!milestone.IsReached()) break;
        completed = milestone.index;
    }
    return completed;
}

int RewardTrack::ProgressMilestoneIndex() const {
    const int next = CompletedMilestoneIndex() + 1;
    // -1 when all are complete or there are none.
    return next < int(Milestones().size()) ? next : -1;
}

bool RewardTrack::Receive(int mark) {
    if (mark < 0 || mark >= int(marks.size()))
        return Log::Error("The milestone index is out or range! Input: {0}, milestonesCount: {1}", mark, marks.size()), false;
    const CashData reward = RewardOf(mark);
    if (reward.IsEmpty()) return Log::Error("Couldn't receive the reward because it's empty!"), false;
    if (!IsReached(mark)) return Log::Error("Couldn't receive the reward because it's locked by score!"), false;
    if (IsReceived(mark)) return Log::Error("Couldn't receive the reward because it has been received!"), false;
    // Paid before it is marked, so a refused reward can still be received later.
    if (!wallet.Payroll(reward, RewardSource(mark))) return Log::Error("The reward of mark {0} was refused", mark), false;
    SetReceived(mark);
    StateChangedEvent::Fire();
    OnRewardStatusChanged(mark);
    return true;
}

/// The last one may end what the track belongs to.
void RewardTrack::ReceiveRewardsAbove(int score) {
    // Size and availability are read anew each round, because Receive notifies listeners that may
    // change them. A target equal to `score` is left out.
    for (int mark = 0; mark < int(marks.size()); ++mark)
        if (marks[mark].target > score && IsAvailableToReceive(mark)) Receive(mark);
}

}
