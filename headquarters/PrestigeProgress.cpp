/*
 * Makes a reward track out of the milestones of the last open floor and remembers which of them
 * were taken. Follow copies them into the marks of the track, in their order, so one index means
 * the same in Marks and in Described. Points and received presents live in the save of the house;
 * only the floor id is kept here, and the received list is valid only together with the floor id
 * saved beside it.
 */
#include "headquarters/PrestigeProgress.h"
#include "headquarters/Headquarters.h"
#include "messages/HeadquartersData.h"
#include "messages/HeadquartersPrestigePointData.h"
#include "messages/HeadquartersPrestigeProgressData.h"

namespace velmora {

const std::vector<PrestigeMilestoneData>& PrestigeProgress::Described() const {
    static const std::vector<PrestigeMilestoneData> none;
    const std::vector<PrestigeMilestoneData>* milestones = house.data.FindMilestones(floorId);
    return milestones ? *milestones : none;
}

// Builds the marks anew only when the floor has changed. Without an open floor the id is empty.
void PrestigeProgress::Follow() {
    const FloorData* floor = house.LastAvailableFloor();
    if (floorId == (floor ? floor->id : "")) return;
    floorId = floor ? floor->id : "";
    std::vector<TrackMark> marks;
    for (const PrestigeMilestoneData& milestone : Described())
        marks.push_back({milestone.targetPoints, milestone.reward, int(marks.size())});
    SetMarks(std::move(marks));
}

int PrestigeProgress::Score() const { return house.Saved().prestigePointData.OrNew().count; }

bool PrestigeProgress::IsFinalMilestone(int mark) const {
    return !house.data.floors.empty() && floorId == house.data.floors.back().id && mark == int(Marks().size()) - 1;
}

bool PrestigeProgress::IsFinished() const { return IsFinalMilestone(int(Marks().size()) - 1) && Score() >= MaxProgress(); }

// Three kinds of marks: one without a reward counts as received once its points are reached, one
// that holds a floor once that floor is open, and the rest are looked up in the save.
bool PrestigeProgress::IsReceived(int mark) const {
    if (Marks().at(mark).reward.IsEmpty()) return Score() >= Marks()[mark].target;
    for (const auto& [id, amount] : Marks().at(mark).reward.Items())
        if (house.data.FindFloor(id)) return house.IsOpen(id);
    const auto& received = house.Saved().prestigePointData.OrNew().prestigeProgressData.OrNew();
    return received.floorId == floorId && received.receivedMilestoneRewards.Contains(Described().at(mark).milestoneIndex);
}

void PrestigeProgress::SetReceived(int mark) {
    auto& received = house.Saved().prestigePointData.OrNew().prestigeProgressData.OrNew();
    // The exchange stores the new floor and hands back the old one. If they differ, the list
    // belongs to another floor and is emptied before the first entry of this one.
    if (std::exchange(received.floorId, floorId) != floorId) received.receivedMilestoneRewards.clear();
    received.receivedMilestoneRewards.Add(Described().at(mark).milestoneIndex);
}

void PrestigeProgress::ForgetAbove(int points) {
    auto& received = house.Saved().prestigePointData.OrNew().prestigeProgressData.OrNew();
    // A target equal to the points stays received: with 30 points left, a mark at 30 is kept and
    // one at 31 is forgotten.
    for (const PrestigeMilestoneData& milestone : Described())
        if (milestone.targetPoints > points) received.receivedMilestoneRewards.Remove(milestone.milestoneIndex);
}

WalletFlowMessage PrestigeProgress::RewardSource(int mark) const { return {"headquarters", Described().at(mark).id}; }

}
