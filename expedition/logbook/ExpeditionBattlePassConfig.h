#pragma once
#include "expedition/ExpeditionEventData.h"

namespace velmora {

struct ExpeditionBattlePassSettings {
    bool IsActive = false;
    int FirstChestScore = 0;                // for the first chest after the last mark
    int PowAwards = 0, PowChestScore = 0;   // how fast its presents and its price grow, in hundredths
    void Describe(Fields& f) { f(FIELDS(IsActive, FirstChestScore, PowAwards, PowChestScore)); }
};

/// A mark of the road. Each of its presents is a fixed one, one that chance decides, or both.
struct BattlePassMilestonesItem {
    int MilestoneNumber = 0, TargetScore = 0;
    std::string FreeReward, RandomFreeReward, PaidReward, RandomPaidReward;
    bool FreeRewardBoxed = false, PaidRewardBoxed = false;   // it has a window of its own
    void Describe(Fields& f) {
        f(FIELDS(MilestoneNumber, TargetScore, FreeReward, RandomFreeReward, PaidReward, RandomPaidReward, FreeRewardBoxed,
                 PaidRewardBoxed));
    }
};

/// What is in the chest after the last mark, one after another, and then from the first again.
struct BattlePassCycledChestMilestone {
    int MilestoneNumber = 0;
    std::string Reward, RandomReward;
    void Describe(Fields& f) { f(FIELDS(MilestoneNumber, Reward, RandomReward)); }
};

struct BattlePassQuestData : IslandTask {
    bool AvailableByTicket = false;
    void Describe(Fields& f) {
        IslandTask::Describe(f);
        f(FIELDS(AvailableByTicket));
    }
};

struct BattlePassTokenShopItem {
    std::string Id, RewardId, PriceId;
    void Describe(Fields& f) { f(FIELDS(Id, RewardId, PriceId)); }
};

struct ExpeditionBattlePassOfferConfig {
    std::string offerId;
    CashData inApp, reward;
    void Describe(Fields& f) { f(FIELDS(offerId, inApp, reward)); }
};

/// The logbook of one expedition.
struct ExpeditionBattlePassConfig {
    std::string ExpeditionId;
    ExpeditionBattlePassSettings Settings;
    ExpeditionBattlePassOfferConfig GoldTicketOfferConfig;
    std::vector<BattlePassMilestonesItem> Milestones;
    std::vector<BattlePassCycledChestMilestone> CycledChestMilestones;
    std::vector<BattlePassQuestData> Quests;
    std::vector<BattlePassTokenShopItem> TokenShopItems;
    std::vector<CashData> Rewards, Prices;
    std::vector<RandomRewardConfig> RandomRewards;
    void Describe(Fields& f) {
        f(FIELDS(ExpeditionId, Settings, GoldTicketOfferConfig, Milestones, CycledChestMilestones, Quests, TokenShopItems));
        f(FIELDS(Rewards, Prices, RandomRewards));
    }
    void Check() const;   // refuses a road that does not go on

    // Null: there is none of that name.
    const CashData* FindReward(std::string_view id) const;
    const CashData* FindPrice(std::string_view id) const;
    const RandomRewardConfig* FindRandomReward(std::string_view id) const;

    /// So many points after the last mark the chest opens for the n-th time, from 0.
    int ChestTarget(int n) const;
    /// What an amount has become when all chests have come so many times.
    int GrownAmount(int amount, int rounds) const;
};

struct ExpeditionBattlePassConfigDataSet : ConfigDataSet {
    static constexpr std::string_view folder = "Configs";
    ExpeditionBattlePassConfig config;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(config));
    }
    void Check() const { config.Check(); }
};

struct ExpeditionBattlePassMainInfo {
    std::string ConfigPath, Spreadsheet, EventId, RemoteURL;
    void Describe(Fields& f) { f(FIELDS(ConfigPath, Spreadsheet, EventId, RemoteURL)); }
};

/// Which expeditions have a logbook.
struct ExpeditionBattlePassListDataSet : ConfigDataSet {
    std::vector<ExpeditionBattlePassMainInfo> mainInfos;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(mainInfos));
    }
};
struct TemporaryExpeditionBattlePassListDataSet : ExpeditionBattlePassListDataSet {};

/// All logbooks that there are, by their expeditions.
class ExpeditionBattlePassConfigProvider {
public:
    ExpeditionBattlePassConfigProvider();
    const ExpeditionBattlePassConfig* FindById(std::string_view expeditionId) const;   // null: that one has none
    std::vector<const ExpeditionBattlePassConfig*> main, temporary;

private:
    static std::vector<const ExpeditionBattlePassConfig*> Read(const ExpeditionBattlePassListDataSet& list);
};

}
