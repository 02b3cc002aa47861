/*
 * Fills a debug page with quests and buttons that act on them through the facade. Each quest falls
 * into one of three groups: in progress or with a reward waiting, over, or configured but without
 * a runtime.
 */
#include "meta/quests/QuestRows.h"
#include "core/debug/DebugRows.h"
#include "meta/quests/QuestFacade.h"

namespace velmora {

static void Complete(QuestFacade& quests, const QuestData& quest) {
    // Goes upwards because a linear quest refuses a step whose predecessor isn't completed.
    for (int step = 0; step < int(quest.steps.size()); ++step) quests.ChangeStepStatus(quest.id, step, true);
}

static void ListSteps(DebugRows& rows, QuestFacade& quests, const QuestRuntime& quest) {
    for (int step = 0; step < int(quest.SourceData().steps.size()); ++step) {
        // Shows the first condition of the step only, as the condition index is left at 0.
        const ConditionAmount amount = quests.GetQuestProgress(quest.Id(), step);
        const bool isDone = quest.CompletedSteps().contains(step);
        DebugRow& row = rows.Text("    step {0}: {1}/{2}", step + 1, amount.current, amount.target);
        // The id is copied, so a later press doesn't depend on the runtime. The wanted state is
        // fixed when the row is built.
        const auto change = [&quests, id = quest.Id(), step, isDone] { quests.ChangeStepStatus(id, step, !isDone); };
        // A completed step that can't be undone gets no button, since the facade would refuse the
        // change.
        if (!isDone) row.Button("Do", change);
        else if (quest.SourceData().steps[step].rollbackType == ConditionRollbackType::Revertible) row.Button("Undo", change);
    }
}

static void ListRunning(DebugRows& rows, QuestFacade& quests, const QuestRuntime& quest) {
    const std::string id = quest.Id();
    DebugRow& row = rows.Text("{0}: {1}, {2}", id, quest.Status(), quest.SourceData().difficulty);
    if (quest.CanClaimReward()) row.Button("Claim", [&quests, id] { quests.ReceiveReward(id); });
    // Captures the config data and not the runtime, which may be replaced before the button is
    // pressed.
    if (quest.Status() == QuestStatus::Active)
        row.Button("Complete", [&quests, &data = quest.SourceData()] { Complete(quests, data); })
            .Button("Check", [&quests, id] { quests.CheckQuestCondition(id); })
            .Button("Fail", [&quests, id] { quests.FailQuest(id, QuestEndReason::Debug); });
    ListSteps(rows, quests, quest);
}

void ListQuests(DebugRows& rows, QuestFacade& quests) {
    const std::vector<QuestRuntime*> all = quests.GetAllQuests();
    for (const QuestRuntime* quest : all)
        if (quest->Status() == QuestStatus::Active || quest->CanClaimReward()) ListRunning(rows, quests, *quest);
    // A completed quest whose reward waits was listed above, so it is left out here.
    for (const QuestRuntime* quest : all)
        if (quests.IsQuestCompletedOrFailed(quest->Id()) && !quest->CanClaimReward())
            rows.Text("{0}: {1}", quest->Id(), quest->Status()).Button("Reset", [&quests, id = quest->Id()] { quests.ResetQuest(id); });
    for (const QuestData* quest : quests.QuestConfigs()) {
        if (quests.TryGetQuest(quest->id)) continue;
        // When the conditions don't hold, the button passes true for forceAdd and the quest starts
        // regardless.
        const bool canStart = quests.CanAddQuest(*quest);
        rows.Text("{0}: {1}, {2}", quest->id, quest->poolType, quest->difficulty)
            .Button(canStart ? "Start" : "Force", [&quests, quest, canStart] { quests.RunQuest(*quest, !canStart); });
    }
}

}
