/*
 * Turns the milestones of an event into the marks of a reward track, and keeps points and received
 * marks in the island's save. The marks are set once, in the constructor; adding points compares
 * them with the score before and after.
 */
#include "expedition/IslandPresents.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "expedition/Island.h"
#include <algorithm>

namespace velmora {

/// What chance decides is drawn once and kept.
IslandPresents::IslandPresents(Island& island) : island(island) {
    std::vector<CompendiumMilestone> milestones = island.data.milestones;
    std::ranges::stable_sort(milestones, {}, &CompendiumMilestone::Milestone);
    std::vector<TrackMark> marks;
    // A mark's number is its place after sorting, and the save remembers received presents by that
    // number.
    for (const CompendiumMilestone& each : milestones) {
        CashData reward = each.Reward;
        reward.CashId = each.EventId;
        const std::string key = island.data.id + each.RandomReward.id + std::to_string(each.Milestone);
        marks.push_back(
            {each.TargetScore, random.UniversalReward(reward, "ExpeditionRandomReward", key, each.RandomReward), int(marks.size())});
    }
    SetMarks(std::move(marks));
}

int IslandPresents::Score() const { return island.Saved().progressbar.OrNew().progress; }

void IslandPresents::AddEventPoints(int amount, const std::string& source) {
    int& score = island.Saved().progressbar.OrNew().progress;
    const int before = std::exchange(score, score + amount);
    StateChangedEvent::Fire();
    OnPointsAdded(amount, source);
    // Marks at or below the old score aren't announced again: coming from 40 points, a mark at 40
    // is skipped and one at 50 is asked.
    for (int mark = 0; mark < int(Marks().size()); ++mark)
        if (Marks()[mark].target > before && IsAvailableToReceive(mark)) OnRewardStatusChanged(mark);
}

bool IslandPresents::IsReceived(int mark) const { return island.Saved().progressbar.OrNew().receivedRewards.Contains(mark); }
void IslandPresents::SetReceived(int mark) { island.Saved().progressbar.OrNew().receivedRewards.Add(mark); }

}
