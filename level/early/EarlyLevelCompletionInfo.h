#pragma once
#include "level/goals/ObjectivesRewardController.h"

namespace velmora {

/// What those who need not be served any more would have brought besides coins: likes, smiles, keys.
class MissedLevelBonuses {
public:
    static bool IsBonusObjective(ObjectiveType type);
    /// Anything else is left out.
    void Add(ObjectiveType type, int amount);
    int GetBonusAmount(ObjectiveType type) const { return amounts.Get(type); }
    const OrderedMap<ObjectiveType, int>& Enumerate() const { return amounts; }

private:
    OrderedMap<ObjectiveType, int> amounts;
};

/// What one order would have earned: "lifecycle/MoveIn/MoveInStandard".
struct EarlyLevelCompletionBonusContribution {
    std::string Source;
    OrderReward Reward;

    std::string Kind() const;   // "MoveIn"
    std::string ToString() const;
};

/// What a level pays for the work that is left when its goal has been reached.
struct EarlyLevelCompletionInfo {
    int BonusCoins = 0;
    int BonusGold = 0;   // the same before a booster doubles it
    bool DoubleIncomeApplied = false;
    bool IsEarlyVictory = false;
    MissedLevelBonuses MissedBonuses;
    RewardOrderStats OrderStats;
    std::vector<EarlyLevelCompletionBonusContribution> BonusBreakdown;

    /// All of it, for the log.
    std::string ToString() const;
};

}
