/*
 * Answers what one sea holds and records what the player did there. Presents come from the
 * configuration and progress from the saved record; both are looked up again by eventId and number
 * on each call. A present is addressed by buoy index and line, and found by walking the rewards in
 * their order. New points wait in LocationScore until SetShown moves them to Score, so the sum
 * counts at once while the ship follows later.
 */
#include "events/cruise/WorldCruiseBlock.h"
#include "core/events/StateEvents.h"
#include "engine/Format.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "messages/WorldCruiseData.h"
#include "shop/ads/AdsController.h"
#include <algorithm>

namespace velmora {

static WorldCruiseBlockRewardType TypeOf(PassLine line) {
    return line == PassLine::Free   ? WorldCruiseBlockRewardType::Free
           : line == PassLine::Paid ? WorldCruiseBlockRewardType::Paid
                                    : WorldCruiseBlockRewardType::Ads;
}

const WorldCruiseEventBlockData* WorldCruiseBlock::Data() const { return cruise.FindBlockData(eventId, number); }
std::string WorldCruiseBlock::ReportId() const { return Format("world_cruise_{0}_{1}", eventId, number); }

// Only reads: null when the cruise or this block has no record yet. Saved() makes the record, so
// it is left to the methods that write.
WorldCruiseBlockData* WorldCruiseBlock::Find() const {
    const WorldCruiseEventData* event = cruise.FindSaved(eventId);
    return event ? event->Blocks.Find(number) : nullptr;
}
WorldCruiseBlockData& WorldCruiseBlock::Saved() const { return cruise.Saved(eventId).Blocks.OrNew(number); }

// The road

int WorldCruiseBlock::MarksCount() const {
    // Counts changes of target, not presents: targets 10, 10, 20 make 2 buoys. This needs equal
    // targets to stand side by side, which the rule that targets never fall ensures.
    int count = 0;
    if (const WorldCruiseEventBlockData* data = Data())
        for (int target = -1; const WorldCruiseBlockRewardData& present : data->rewards)
            if (std::exchange(target, present.targetScore) != present.targetScore) ++count;
    return count;
}

/// Presents of one target hang on one buoy.
const WorldCruiseBlockRewardData* WorldCruiseBlock::Present(int index, PassLine line) const {
    const WorldCruiseEventBlockData* data = Data();
    if (!data) return nullptr;
    // The same walk as in MarksCount, so both number the buoys alike: targets 10, 10, 20 lie on
    // buoys 0, 0, 1. Starting at -1 lets even a first target of 0 open buoy 0.
    for (int buoy = -1, target = -1; const WorldCruiseBlockRewardData& present : data->rewards) {
        if (std::exchange(target, present.targetScore) != present.targetScore) ++buoy;
        if (buoy == index && present.blockRewardType == TypeOf(line)) return &present;
    }
    return nullptr;
}

PassReward WorldCruiseBlock::RewardOf(int index, PassLine line) const {
    const WorldCruiseBlockRewardData* present = Present(index, line);
    return present ? PassReward{.reward = cruise.GetBlockReward(eventId, *present), .byAd = line == PassLine::Bonus} : PassReward();
}

PassMark WorldCruiseBlock::Mark(int index) const {
    // One past the last buoy is a fair question, and gets an empty mark.
    if (index < 0 || index >= MarksCount()) return {};
    // A buoy may lack a present on some line, so the first one found gives the target. Index -1
    // finds none and gives 0: with targets 10 and 20, mark 0 runs from 0 to 10 and mark 1 from 10
    // to 20.
    auto targetOf = [this](int buoy) {
        for (PassLine line : {PassLine::Free, PassLine::Paid, PassLine::Bonus})
            if (const WorldCruiseBlockRewardData* present = Present(buoy, line)) return present->targetScore;
        return 0;
    };
    return {.from = targetOf(index - 1),
            .target = targetOf(index),
            .free = RewardOf(index, PassLine::Free),
            .paid = RewardOf(index, PassLine::Paid),
            .bonus = RewardOf(index, PassLine::Bonus)};
}

int WorldCruiseBlock::Score() const {
    const WorldCruiseBlockData* saved = Find();
    const WorldCruiseEventBlockData* data = Data();
    // Saved points may pass the top, the answer may not: 95 shown and 10 new of at most 100 give
    // 100.
    return saved && data ? std::clamp(saved->Score + saved->LocationScore, 0, data->maxScore) : 0;
}

bool WorldCruiseBlock::HasTicket() const { return Find() && Find()->HasTicket; }
bool WorldCruiseBlock::IsFull() const { return !Data() || Score() >= Data()->maxScore; }

/// The last target that was taken speaks for all before it; what is taken out of turn is noted by itself.
bool WorldCruiseBlock::IsTaken(int index, PassLine line) const {
    const WorldCruiseBlockData* saved = Find();
    const WorldCruiseBlockRewardData* present = Present(index, line);
    // Where no present hangs on this line there is nothing left to take, so gaps count as taken. A
    // present without any saved record is not.
    if (!saved || !present) return !present;
    const int* last = saved->ReceivedRewards.Find(int(TypeOf(line)));
    return (last && *last >= present->targetScore) || saved->ReceivedRewardIds.Contains(present->id);
}

void WorldCruiseBlock::SetTaken(int index, PassLine line) {
    // The present must exist, as it is used without a check.
    const WorldCruiseBlockRewardData& present = *Present(index, line);
    // Presents for ads are noted by id, whatever their order. On the other lines the last target
    // moves only if all earlier ones are taken: with 10, 20 and 30, taking 30 while 20 is open
    // notes the id of 30, or 20 would pass for taken too.
    bool isInTurn = line != PassLine::Bonus;
    for (int before = 0; before < index; ++before) isInTurn = isInTurn && IsTaken(before, line);
    if (isInTurn) Saved().ReceivedRewards[int(TypeOf(line))] = present.targetScore;
    else Saved().ReceivedRewardIds.Add(present.id);
    cruise.OnReceivedReward(present.milestone);
}

/// Without a ticket one must be able to see the ad.
bool WorldCruiseBlock::IsOffered(int, PassLine line) const { return line != PassLine::Bonus || HasTicket() || !ads->AreOff(); }

WalletFlowMessage WorldCruiseBlock::RewardSource(int index, PassLine line) const {
    return {"world_cruise", Present(index, line)->rewardId};
}

// Paid presents count only with a ticket, so buying one can turn this back to false. A sea without
// data has no buoys and gives true.
bool WorldCruiseBlock::AreAllRewardsTaken() const {
    for (int index = 0; index < MarksCount(); ++index)
        for (PassLine line : {PassLine::Free, PassLine::Paid, PassLine::Bonus})
            if (!IsTaken(index, line) && (line != PassLine::Paid || HasTicket())) return false;
    return true;
}

int WorldCruiseBlock::ReceivedFreeCount() const {
    int count = 0;
    // Present is asked first because IsTaken is also true for a buoy without a free present.
    for (int index = 0; index < MarksCount(); ++index) count += Present(index, PassLine::Free) && IsTaken(index, PassLine::Free);
    return count;
}

// Where the ship is

PassSeen WorldCruiseBlock::Shown() const {
    const WorldCruiseBlockData* saved = Find();
    return {saved ? saved->Score : 0, HasTicket() && Flag(ShownUnlockPaidRewards)};
}

void WorldCruiseBlock::SetShown(PassSeen seen) {
    // Must be read before Score is written, as it is the sum of both parts. With 30 shown and 20
    // new, seeing 40 leaves 40 and 10; the sum stays 50.
    const int whole = Score();
    Saved().Score = std::min(seen.score, whole);
    Saved().LocationScore = whole - Saved().Score;
    if (seen.hasTicket) SetFlag(ShownUnlockPaidRewards);
    StateChangedEvent::Fire();
}

void WorldCruiseBlock::AddScore(int points) {
    // Goes to the new points only, so Shown() stays behind until SetShown.
    Saved().LocationScore += points;
    StateChangedEvent::Fire();
    OnPassChanged();
}

void WorldCruiseBlock::SetHasTicket(bool has) {
    Saved().HasTicket = has;
    // A ticket that comes later is then shown as new again.
    if (!has) SetFlag(ShownUnlockPaidRewards, false);
    StateChangedEvent::Fire();
    OnPassChanged();
}

bool WorldCruiseBlock::Flag(const std::string& name) const {
    const bool* flag = Find() ? Find()->Flags.Find(name) : nullptr;
    return flag && *flag;
}

void WorldCruiseBlock::SetFlag(const std::string& name, bool value) {
    // Clearing a flag that was never set makes no record and fires no event.
    if (Flag(name) == value) return;
    Saved().Flags[name] = value;
    StateChangedEvent::Fire();
}

}
