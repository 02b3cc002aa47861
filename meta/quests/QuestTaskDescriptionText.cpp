/*
 * Fills a quest's task text from the description key of its first step, with the target of its
 * single condition as the amount, or 0 when it has none.
 */
#include "meta/quests/QuestTaskDescriptionText.h"
#include "engine/Format.h"
#include "engine/ui/ComponentTypes.h"
#include "meta/quests/QuestData.h"
#include "state/conditions/ConditionComparer.h"

namespace velmora {

template struct Components<QuestTaskDescriptionText>;

void QuestTaskDescriptionText::UpdateView(const QuestData& quest) {
    const ConditionData* condition = quest.GetSingleCondition();
    std::string amount;
    AppendNumber(amount, condition ? ConditionComparer::GetTargetAmount(*condition) : 0.0);
    SetTerm(quest.steps.empty() ? "" : quest.steps[0].descriptionKey, {{"amount", amount}});
}

}
