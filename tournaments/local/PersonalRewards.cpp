/*
 * Leads the player along a road of presents, pack after pack, paid for with the points of a
 * tournament. A provider says which pack follows; the model keeps points, the start of the pack
 * and the last present taken in a saved record. The current pack is not saved but worked out again
 * from that record, so a provider must give the same answer for the same record. Points come in
 * through HandleScoreEarned, presents go out through ReceiveReward or ReceiveAll, and Refresh
 * changes over to a new tournament. The private methods take the record as an argument, so they
 * can also try things on a copy.
 */
#include "tournaments/local/PersonalRewards.h"
#include "core/events/StateEvents.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "messages/GrandPrixData.h"
#include "meta/rewards/KnownFaces.h"
#include "state/wallet/WalletController.h"

namespace velmora {

static constexpr int MostScore = 1'000'000;   // a damaged save has no endless road

void PersonalRewardConfig::Describe(Fields& f) {
    f(FIELDS(winsRequirement, mainReward, rewardManiaReward, maxUpgradeMainReward, maxUpgradeRewardManiaReward));
}

void PersonalRewardsPack::Describe(Fields& f) { f(FIELDS(packId, rewards)); }

// Presents that cost nothing would be reached at once, and a cycle of them would have no end.
void PersonalRewardsPack::Check() const {
    for (const PersonalRewardConfig& reward : rewards)
        if (reward.winsRequirement < 1) throw std::runtime_error("a present of the pack '" + packId + "' costs no points");
}

void OrderedPersonalRewardsConfig::Describe(Fields& f) { f(FIELDS(orderedRewards, cycledRewards, tutorRewards)); }

// Which pack comes next

int OrderedRewardPackProvider::GetRewardsPackIndex(std::string_view, int last, bool tutorPackUsed) const {
    if (!tutorPackUsed && !config.tutorRewards.rewards.empty()) return TutorPackIndex;
    const int ordered = int(config.orderedRewards.size()), cycled = int(config.cycledRewards.size());
    // A fresh record has -1 here and begins with pack 0.
    const int next = std::max(last + 1, 0);
    // With 3 ordered and 2 cycled packs the indices go 0, 1, 2, 3, 4 and then 3, 4 again. Without
    // cycled packs the road ends after the ordered ones.
    return next < ordered + cycled ? next : cycled > 0 ? ordered : None;
}

const PersonalRewardsPack* OrderedRewardPackProvider::Pack(int index) const {
    if (index == TutorPackIndex) return &config.tutorRewards;
    const int ordered = int(config.orderedRewards.size());
    if (index < 0 || index >= ordered + int(config.cycledRewards.size())) return nullptr;
    // Cycled packs are numbered on after the ordered ones: with 3 ordered packs, index 4 is
    // cycledRewards[1].
    return index < ordered ? &config.orderedRewards[index] : &config.cycledRewards[index - ordered];
}

const CashData* OrderedRewardPackProvider::GetMainReward() const {
    if (config.orderedRewards.empty() || config.orderedRewards.back().rewards.empty()) return nullptr;
    return &config.orderedRewards.back().rewards.back().mainReward;
}

int RandomPersonalRewardPackProvider::GetRewardsPackIndex(std::string_view tournamentId, int last, bool tutorPackUsed) const {
    if (!tutorPackUsed && !tutor.rewards.empty()) return TutorPackIndex;
    // There is no choice to make: one variant gives index 0, none gives -1, for which Pack has
    // nothing.
    if (variants.size() < 2) return int(variants.size()) - 1;
    // The seed comes from the last pack and the tournament's id alone, so the draw can be repeated
    // at every call. For -1 and the id "a" it is 31 * 31 + 97 = 1058.
    std::uint64_t seed = std::uint64_t(last) & 31;
    for (const unsigned char letter : tournamentId) seed = seed * 31 + letter;
    Random random(seed);
    // Begins with the last pack so that the loop draws at least once, and goes on until another
    // comes. That needs two variants or more.
    int drawn = last;
    while (drawn == last) drawn = random.Int(0, int(variants.size()));
    return drawn;
}

const PersonalRewardsPack* RandomPersonalRewardPackProvider::Pack(int index) const {
    if (index == TutorPackIndex) return &tutor;
    return index >= 0 && index < int(variants.size()) ? &variants[index] : nullptr;
}

// The road

PersonalRewardsModel::PersonalRewardsModel(const IPersonalRewardsPackProvider& packs, PersonalRewardManiaConfig mania)
    : packs(packs),
      mania(
          mania, [this] { return Tournament(); }, [this] { return SavedMania(); }) {}

int PersonalRewardsModel::PackIndex(const Record& at) const {
    return packs.GetRewardsPackIndex(at.tournamentId, at.lastRewardsPackIndex, at.tutorPackUsed);
}

const std::vector<PersonalRewardConfig>& PersonalRewardsModel::Milestones(const Record& at) const {
    // Lives on, because the method gives a reference also when there is no tournament or no pack.
    static const std::vector<PersonalRewardConfig> none;
    const PersonalRewardsPack* pack = at.tournamentId.empty() ? nullptr : packs.Pack(PackIndex(at));
    return pack ? pack->rewards : none;
}

int PersonalRewardsModel::TargetScore(const Record& at, int milestone) const {
    const std::vector<PersonalRewardConfig>& milestones = Milestones(at);
    if (milestone < 0 || milestone >= int(milestones.size())) return -1;
    // Requirements add up from the start of the pack. With a start of 10 and presents for 3 and 5
    // points, the targets are 13 and 18.
    int target = std::clamp(at.iterationStartScore, 0, MostScore);
    for (int i = 0; i <= milestone; ++i) target += milestones[i].winsRequirement;
    return target;
}

int PersonalRewardsModel::Next(const Record& at) const {
    // A saved index outside the pack is brought back into it. With 3 presents, -1 gives 0 and 2
    // gives 3, which is past the end and has no target.
    return std::clamp(at.receivedRewardMilestoneIndex, -1, int(Milestones(at).size()) - 1) + 1;
}

bool PersonalRewardsModel::IsNextReached(const Record& at) const {
    const int target = TargetScore(at, Next(at));
    // The points are cut as the start of a pack is. A pack that starts at 1,000,000 asks for at
    // least one more, so loops over reached presents come to an end.
    return target >= 0 && std::min(at.completedLevelsCount, MostScore) >= target;
}

/// The next present is taken. True when it was the last one of its pack.
bool PersonalRewardsModel::GoOn(Record& at) const {
    at.receivedRewardMilestoneIndex = Next(at);
    if (Next(at) < int(Milestones(at).size())) return false;
    BeginPack(at);
    return true;
}

// The order matters: the end of the old pack becomes the new start, and both it and PackIndex have
// to be read while the record still points to the old pack. Points beyond that end count for the
// next pack.
void PersonalRewardsModel::BeginPack(Record& at) const {
    at.iterationStartScore = TargetScore(at, int(Milestones(at).size()) - 1);
    at.lastRewardsPackIndex = PackIndex(at);
    at.tutorPackUsed |= at.lastRewardsPackIndex == IPersonalRewardsPackProvider::TutorPackIndex;
    at.receivedRewardMilestoneIndex = -1;
    ++at.iterationNum;
}

const std::string& PersonalRewardsModel::TournamentId() const { return Saved().tournamentId; }
int PersonalRewardsModel::GetScore() const { return Saved().completedLevelsCount; }
int PersonalRewardsModel::IterationStartScore() const { return Saved().iterationStartScore; }
int PersonalRewardsModel::IterationNum() const { return Saved().iterationNum; }
int PersonalRewardsModel::GetMilestonesCount() const { return int(Milestones(Saved()).size()); }
int PersonalRewardsModel::GetTargetScore(int milestone) const { return TargetScore(Saved(), milestone); }

// Presents

CashData PersonalRewardsModel::GetPersonalReward(int milestone) const {
    const std::vector<PersonalRewardConfig>& milestones = Milestones(Saved());
    return milestone >= 0 && milestone < int(milestones.size()) ? WithoutKnownFaces(GetPersonalReward(milestones[milestone])) : CashData();
}

CashData PersonalRewardsModel::GetRewardManiaReward(int milestone) const {
    const std::vector<PersonalRewardConfig>& milestones = Milestones(Saved());
    return milestone >= 0 && milestone < int(milestones.size()) ? GetRewardManiaReward(milestones[milestone]) : CashData();
}

bool PersonalRewardsModel::IsRewardReceived(int milestone) const {
    return !Saved().tournamentId.empty() && Saved().receivedRewardMilestoneIndex >= milestone;
}

// Presents are taken strictly in their order.
bool PersonalRewardsModel::IsRewardAvailable(int milestone) const { return milestone == Next(Saved()) && IsNextReached(Saved()); }

CashData PersonalRewardsModel::ReceiveReward(int milestone) {
    if (!IsRewardAvailable(milestone)) return Log::Error("The reward for milestone '{0}' is not available!", milestone), CashData();
    // The record may still belong to a tournament that is over. Its presents are paid, but without
    // the second reward.
    const bool isRunning = Saved().tournamentId == Tournament().id;
    const std::string place = Format("milestone_{0}", milestone);
    CashData credited = GetPersonalReward(milestone);
    const CashData second = isRunning && mania.IsActive() ? GetRewardManiaReward(milestone) : CashData();
    // A refusal leaves before GoOn, so the present stays available. If only the second reward is
    // refused, the present still counts as taken.
    if (!wallet.Payroll(credited, {MainRewardSource(), place})) return {};
    if (!second.IsEmpty() && wallet.Payroll(second, {RewardManiaRewardSource(), place})) credited.Add(second);
    // Read before GoOn, which raises it with the last present of a pack.
    const int iteration = IterationNum();
    const bool isPackOver = GoOn(Saved());
    if (isRunning) mania.HandlePersonalRewardReceived();
    StateChangedEvent::Fire();
    if (isPackOver) OnRewardsIterationCompleted(iteration);
    OnDataUpdated();
    return credited;
}

CashData PersonalRewardsModel::Waiting() const {
    CashData sum;
    // Walks on with a copy of the record, across packs too, so nothing is taken.
    for (Record at = Saved(); IsNextReached(at); GoOn(at)) sum.Add(WithoutKnownFaces(GetPersonalReward(Milestones(at)[Next(at)])));
    return sum;
}

CashData PersonalRewardsModel::ReceiveAll() {
    CashData sum;
    while (IsNextReached(Saved())) {
        const int pack = IterationNum(), next = Next(Saved());
        sum.Add(ReceiveReward(next));
        // A taken present shows in one of two ways: it counts as received, or, if it was the last
        // of its pack, IterationNum has risen. When neither holds, the same present would come up
        // forever.
        if (IterationNum() == pack && !IsRewardReceived(next)) break;   // the wallet refuses it
    }
    return sum;
}

// Points

void PersonalRewardsModel::HandleScoreEarned(int count) {
    if (Tournament().id.empty() || count < 1) return;
    // Pays what is left of an earlier tournament and begins a new record, so the points go to the
    // right one.
    Refresh();
    // Cut before the addition, so the sum can't grow from call to call.
    Saved().completedLevelsCount = std::min(GetScore(), MostScore) + count;
    StateChangedEvent::Fire();
    OnDataUpdated();
}

/// Packs before a lower score count as taken.
void PersonalRewardsModel::DebugSetScore(int score) {
    if (Tournament().id.empty()) return Log::Error("Can't set score because the tournament is not active now!");
    score = std::max(score, 0);
    Refresh();
    if (score < GetScore() && score < IterationStartScore()) {
        Reset(Tournament().id);
        // Skips packs that end below the score. With ends at 8 and 16, a score of 10 lands in the
        // second pack; a score of 8 stays in the first, whose presents can be taken again.
        for (int last; (last = GetTargetScore(GetMilestonesCount() - 1)) >= 0 && last < score;) BeginPack(Saved());
    }
    Saved().completedLevelsCount = score;
    StateChangedEvent::Fire();
    OnDataUpdated();
}

void PersonalRewardsModel::Refresh() {
    const PersonalTournament tournament = Tournament();
    if (!tournament.isKnown) return;
    // With no tournament running, the old record stays, and its presents can still be fetched.
    if (!tournament.id.empty() && tournament.id != Saved().tournamentId) {
        // Has to come before Reset, which wipes the points that these presents are paid for with.
        ReceiveAll();
        SavedMania().extraRewardsUnlocked = false;
        Reset(tournament.id);
    }
    // Its pack has become shorter than what he has taken of it.
    if (const int count = GetMilestonesCount(); count > 0 && Next(Saved()) >= count) BeginPack(Saved());
    mania.Refresh();
}

void PersonalRewardsModel::Reset(std::string tournamentId) {
    Record fresh;
    fresh.tournamentId = std::move(tournamentId);
    // Nothing taken and no pack before: -1 for both, as 0 would mean the first one.
    fresh.receivedRewardMilestoneIndex = fresh.lastRewardsPackIndex = -1;
    Saved() = fresh;
    StateChangedEvent::Fire();
    OnDataUpdated();
}

}
