#pragma once
#include "state/wallet/CashData.h"
#include "state/wallet/WalletFlowMessage.h"
#include "tournaments/local/RewardMania.h"

namespace velmora {

class WalletController;
namespace state::tournaments::grand_prix {
struct GrandPrixLevelsWinsData;
}

struct PersonalRewardConfig {
    int winsRequirement = 0;   // points beyond the one before it
    CashData mainReward, rewardManiaReward;
    CashData maxUpgradeMainReward, maxUpgradeRewardManiaReward;   // for who has the whole house; empty: the same

    void Describe(Fields& f);
};

struct PersonalRewardsPack {
    std::string packId;   // for people
    std::vector<PersonalRewardConfig> rewards;

    void Describe(Fields& f);
    void Check() const;
};

struct OrderedPersonalRewardsConfig {
    std::vector<PersonalRewardsPack> orderedRewards;   // one after another
    std::vector<PersonalRewardsPack> cycledRewards;    // and then these, for ever
    PersonalRewardsPack tutorRewards;                  // before all others

    void Describe(Fields& f);
};

/// Decides which presents come after those of the last pack. The same question always has the same answer.
class IPersonalRewardsPackProvider {
public:
    static constexpr int None = -1, TutorPackIndex = -10;

    virtual ~IPersonalRewardsPackProvider() = default;
    virtual int GetRewardsPackIndex(std::string_view tournamentId, int lastRewardIndex, bool tutorPackUsed) const = 0;
    virtual const PersonalRewardsPack* Pack(int index) const = 0;   // null for None
};

class OrderedRewardPackProvider : public IPersonalRewardsPackProvider {
public:
    explicit OrderedRewardPackProvider(const OrderedPersonalRewardsConfig& config) : config(config) {}
    int GetRewardsPackIndex(std::string_view tournamentId, int lastRewardIndex, bool tutorPackUsed) const override;
    const PersonalRewardsPack* Pack(int index) const override;
    /// The player has gone on beyond the packs that come only once.
    bool IsMainRewardReceived(int lastRewardIndex) const { return lastRewardIndex >= int(config.orderedRewards.size()); }
    /// The last present of those; null when there is none.
    const CashData* GetMainReward() const;

private:
    const OrderedPersonalRewardsConfig& config;
};

/// Never the same pack twice in a row.
class RandomPersonalRewardPackProvider : public IPersonalRewardsPackProvider {
public:
    RandomPersonalRewardPackProvider(const PersonalRewardsPack& tutor, const std::vector<PersonalRewardsPack>& variants)
        : tutor(tutor), variants(variants) {}
    int GetRewardsPackIndex(std::string_view tournamentId, int lastRewardIndex, bool tutorPackUsed) const override;
    const PersonalRewardsPack* Pack(int index) const override;

private:
    const PersonalRewardsPack& tutor;
    const std::vector<PersonalRewardsPack>& variants;
};

/// A road of presents beside a tournament, for the player's own points: pack after pack, without an end. While the mania lasts, each
/// present brings a second one.
///
/// A mode derives its own, says where it is saved and which tournament it belongs to, and hands on its points. Milestones are those of
/// the pack that is on its way, from 0.
class PersonalRewardsModel : public Object {
public:
    PersonalRewardsModel(const IPersonalRewardsPackProvider& packs, PersonalRewardManiaConfig mania);

    const std::string& TournamentId() const;   // to which all this belongs
    int GetScore() const;
    int IterationStartScore() const;   // at which the pack began
    int IterationNum() const;          // how many are behind the player
    int GetMilestonesCount() const;
    int GetTargetScore(int milestone) const;   // the whole score that reaches it; -1: there is none
    CashData GetPersonalReward(int milestone) const;
    CashData GetRewardManiaReward(int milestone) const;   // what the mania adds
    bool IsRewardReceived(int milestone) const;
    bool IsRewardAvailable(int milestone) const;   // reached, and all before it are taken

    /// Credits it, notes that, and tells. The last one of a pack begins the next. Gives what came, which may be two presents.
    CashData ReceiveReward(int milestone);
    /// What is reached and not taken, in all packs; and takes it.
    CashData Waiting() const;
    CashData ReceiveAll();

    /// Points of the tournament that runs.
    void HandleScoreEarned(int count);
    void DebugSetScore(int score);
    /// Its tournament is known now, or another one. What the last one had brought is credited first.
    void Refresh();

    CallbackList<> OnDataUpdated;
    CallbackList<int> OnRewardsIterationCompleted;   // its number, from 0
    PersonalRewardManiaModel& Mania() { return mania; }
    const PersonalRewardManiaModel& Mania() const { return mania; }

protected:
    using Record = state::tournaments::grand_prix::GrandPrixLevelsWinsData;
    virtual PersonalTournament Tournament() const = 0;
    virtual Record& Saved() const = 0;
    virtual RewardManiaProfile SavedMania() const = 0;
    virtual CashData GetPersonalReward(const PersonalRewardConfig& reward) const { return reward.mainReward; }
    virtual CashData GetRewardManiaReward(const PersonalRewardConfig& reward) const { return reward.rewardManiaReward; }
    virtual std::string MainRewardSource() const { return "grandprix_private_goals"; }
    virtual std::string RewardManiaRewardSource() const { return "reward_mania"; }

private:
    int PackIndex(const Record& at) const;
    const std::vector<PersonalRewardConfig>& Milestones(const Record& at) const;
    int TargetScore(const Record& at, int milestone) const;
    int Next(const Record& at) const;   // the milestone after the last one that was taken
    bool IsNextReached(const Record& at) const;
    bool GoOn(Record& at) const;
    void BeginPack(Record& at) const;
    void Reset(std::string tournamentId);

    const IPersonalRewardsPackProvider& packs;
    PersonalRewardManiaModel mania;
    WalletController& wallet = Inject();
};

}
