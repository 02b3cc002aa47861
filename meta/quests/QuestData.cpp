/*
 * Names the fields through which quest data is described, and gets the condition of a quest that
 * has just one.
 */
#include "meta/quests/QuestData.h"
#include "engine/Log.h"

namespace velmora {

void QuestStep::Describe(Fields& f) { f(FIELDS(id, descriptionKey, conditions, rollbackType)); }
void QuestUnlockConditionsData::Describe(Fields& f) { f(FIELDS(conditions)); }

void QuestData::Describe(Fields& f) {
    f(FIELDS(id, descriptionKey, theme, iconId, transitionActionId, difficulty, orderType, poolType, steps, timer, reward, unlockConditions,
             cancelConditions));
}

const ConditionData* QuestData::GetSingleCondition() const {
    // Each level is checked before it is indexed; only the first list of the first step is looked
    // at.
    if (!steps.empty() && !steps[0].conditions.empty() && !steps[0].conditions[0].conditionList.empty())
        return &steps[0].conditions[0].conditionList[0];
    Log::Error("[QuestData]: {0} has no condition", id);
    return nullptr;
}

}
