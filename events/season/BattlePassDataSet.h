#pragma once
#include "meta/rewards/Pass.h"
#include "meta/rewards/RandomRewardProvider.h"
#include "shop/TicketWindow.h"
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

struct LevelInfo;

/// Where a level is played: in the newest hotel of its branch, or in one that the player has left behind.
ENUM(LocationType, Any, Actual, NotActual);
ENUM(LevelDifficulty, Any, Normal, Hard);

/// What a won level is worth. Of the rows that fit, the one with the highest priority counts.
struct BattlePassLevelScoreRequirements {
    int priority = 0, scoreReward = 0;
    int attemptsCount = 0;   // up to which attempt
    LocationType locationType = LocationType::Any;
    LevelDifficulty levelDifficulty = LevelDifficulty::Any;

    bool Fits(int attempt, const LevelInfo& level, LocationType place) const;
    void Describe(Fields& f) { f(FIELDS(priority, scoreReward, attemptsCount, locationType, levelDifficulty)); }
};

struct BattlePassRewardConfig {
    CashData reward;
    std::string randomRewardId;   // what is drawn besides; empty: nothing
    PassRewardType rewardType = PassRewardType::Common;
    bool availableByShowAds = false;
    void Describe(Fields& f) { f(FIELDS(reward, randomRewardId, rewardType, availableByShowAds)); }
};

struct BattlePassMilestoneConfig {
    int targetScore = 0;   // the whole score that reaches it
    BattlePassRewardConfig freeReward, paidReward, freeBonusReward;
    void Describe(Fields& f) { f(FIELDS(targetScore, freeReward, paidReward, freeBonusReward)); }
};

/// A column of the ticket's window.
struct BattlePassGoldenTicketRewardsConfig {
    std::vector<BattlePassGoldenTicketSlotsType> slots;
    void Describe(Fields& f) { f(FIELDS(slots)); }
};

/// What a season brings.
struct BattlePassEventInfo {
    std::string settingId;                                                // as the schedule names it
    std::vector<BattlePassMilestoneConfig> milestones;                    // the last one comes again and again
    std::vector<BattlePassGoldenTicketRewardsConfig> goldenTicketSlots;   // a column of the ticket's window each, all of one length
    void Describe(Fields& f) { f(FIELDS(settingId, milestones, goldenTicketSlots)); }
};

/// When the tile may say that presents wait.
struct BattlePassPendingRewardsWindowRequirements {
    int reachedMilestone = 0;
    std::int64_t cooldownAfterWinLevelSeconds = 0, cooldownAfterLoseLevelSeconds = 0, cooldownAfterStartSessionsSeconds = 0;
    void Describe(Fields& f) {
        f(FIELDS(reachedMilestone, cooldownAfterWinLevelSeconds, cooldownAfterLoseLevelSeconds, cooldownAfterStartSessionsSeconds));
    }
};

struct BattlePassDataSet : ConfigDataSet {
    std::string goldenTicketOrderId;   // the offer that sells the ticket
    std::vector<BattlePassLevelScoreRequirements> requirementVariants;
    int battlePassMaxLivesIncreaseValue = 0;
    CashData scoreExchangeReward;      // for so many points that come while no season runs
    int scoreExchangeRewardRate = 0;   // 0: for nothing
    BattlePassPendingRewardsWindowRequirements pendingRewardsWindowRequirements;
    int timeoutInDaysForDisplayingTutorial = 0;
    int daysAfterInstallToActivateBonusReward = 0;
    std::vector<BattlePassEventInfo> eventInfos;
    std::vector<RandomRewardConfig> randomRewards;   // one has the name of each look: what comes with the ticket at once
    ConditionContainers launchConditions;            // for a new season

    const BattlePassEventInfo* FindEventInfo(std::string_view settingId) const;
    const RandomRewardConfig* GetRandomRewardConfig(std::string_view id) const;
    /// What points become that no season takes.
    CashData Exchange(int points) const;
    void Describe(Fields& f);
    void Check() const;   // refuses a road that is empty or whose targets do not rise
};

}
