#pragma once
#include "state/conditions/ConditionData.h"
#include "state/wallet/CashData.h"

namespace velmora {

ENUM(QuestDifficulty, Easy, Medium, Hard);
ENUM(QuestOrderType, Linear, NonLinear);   // linear: a step waits for the one before it
ENUM(QuestPoolType, Free, Paid);
ENUM(ConditionRollbackType, NonRevertible, Revertible);   // revertible: undone when its conditions no longer hold
ENUM(QuestEndReason, Debug, UserCanceled, TimeOver, Completed, ResetPool);

struct QuestStep {
    std::string id, descriptionKey;
    ConditionContainers conditions;
    ConditionRollbackType rollbackType{};
    void Describe(Fields& f);
};

struct QuestUnlockConditionsData {
    ConditionContainers conditions;
    void Describe(Fields& f);
};

/// A quest as data. A feature's own quests derive from it.
struct QuestData {
    std::string id;
    std::string descriptionKey;
    std::string theme;   // a pool has so many of each
    std::string iconId;
    std::string transitionActionId;   // leads the player to where it is done
    QuestDifficulty difficulty{};
    QuestOrderType orderType{};
    QuestPoolType poolType{};
    std::vector<QuestStep> steps;
    double timer = 0;   // seconds; 0: as long as it takes
    CashData reward;
    QuestUnlockConditionsData unlockConditions;
    QuestUnlockConditionsData cancelConditions;   // when they hold, the quest counts as done

    /// Of a quest that has one condition; null and an error in the log when there is none.
    const ConditionData* GetSingleCondition() const;
    void Describe(Fields& f);
};

}
