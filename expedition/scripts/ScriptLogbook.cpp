#include "engine/ui/Button.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "expedition/scripts/ScriptTask.h"
#include "expedition/windows/ExpeditionCompendiumWindow.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

struct LogbookCondition : ScriptCondition {
    Lazy<ExpeditionBattlePassController> logbook = Inject();
};

struct CheckExpeditionBattlePassIsAvailable : LogbookCondition {
    bool Holds() override { return logbook->IsActive(); }
};

/// An expedition without a logbook has a list of tasks instead.
struct CheckCompendiumIsAvailable : LogbookCondition {
    bool Holds() override { return !logbook->IsActive(); }
};

struct CheckAnyBattlePassQuestIsAvailable : LogbookCondition {
    bool Holds() override { return logbook->IsActive() && logbook->InPlay().quests.AnyToCollect(); }
};

struct CheckBattlePassQuestIsAvailable : LogbookCondition {
    void Describe(Fields& f) override { f(FIELDS(questId)); }
    bool Holds() override {
        const ExpeditionBattlePassQuestModel& quests = logbook->InPlay().quests;
        return logbook->IsActive() && std::ranges::any_of(quests.All(), [&](const auto& quest) {
                   return quest.task->Id == std::uint64_t(*questId) && quests.IsQuestAvailableForRewardCollection(quest);
               });
    }
    Var<int> questId{0};
};

/// Finds the first task of the list whose points wait, or this one, for the steps that point at it.
class CentredOnQuestCompendiumWindow : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(QuestId, IsAnyFirstAvailableQuest, questView, questCollectButton)); }
    TaskStatus OnUpdate() override {
        const Ref<ExpeditionCompendiumWindow> window = windows->CurrentWindow<ExpeditionCompendiumWindow>();
        if (!window) return TaskStatus::Failure;
        const auto tasks = OnIsland().story.Tasks();
        for (const Ref<EventQuestInfo>& row : window->Quests()) {
            const bool hasPoints =
                std::ranges::any_of(tasks, [&](const auto& each) { return each.task->Id == row->Id() && each.HasPoints(); });
            if (!hasPoints || (!IsAnyFirstAvailableQuest && row->Id() != QuestId)) continue;
            *questView = row->node;
            *questCollectButton = row->CollectButton->node;
            return TaskStatus::Success;
        }
        return TaskStatus::Failure;
    }
    std::uint64_t QuestId = 0;
    bool IsAnyFirstAvailableQuest = false;
    Var<Ref<Node>> questView, questCollectButton;
    Lazy<WindowManager> windows = Inject();
};

const bool areLogbookTasksKnown =
    (TreeTasks::Add<CheckExpeditionBattlePassIsAvailable, CheckCompendiumIsAvailable, CheckAnyBattlePassQuestIsAvailable,
                    CheckBattlePassQuestIsAvailable, CentredOnQuestCompendiumWindow>(),
     true);

}

}
