/*
 * Lets scripts ask about the expedition's logbook and finds the rows and buttons that a lesson
 * points at. The conditions read the logbook's state. The two Wait steps run until the page is
 * open and has what they look for, while the step for the list of tasks looks once. What they find
 * goes into variables of the script, for later steps to use, and they write these only when they
 * succeed.
 */
#include "engine/ui/Button.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "expedition/logbook/ExpeditionBattlePassWindow.h"
#include "expedition/scripts/ScriptTask.h"
#include "expedition/windows/ExpeditionCompendiumWindow.h"
#include "meta/rewards/PassRoadView.h"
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
    // Without an active logbook the answer is no before its quests are asked.
    bool Holds() override { return logbook->IsActive() && logbook->InPlay().quests.AnyToCollect(); }
};

struct CheckBattlePassQuestIsAvailable : LogbookCondition {
    void Describe(Fields& f) override { f(FIELDS(questId)); }
    bool Holds() override {
        const ExpeditionBattlePassQuestModel& quests = logbook->InPlay().quests;
        return logbook->IsActive() && std::ranges::any_of(quests.All(), [&](const auto& quest) {
                   // Both must be true of the same task: the id, and stamps that can be collected.
                   // The variable holds an int, so it is converted before it is compared with the
                   // id.
                   return quest.task->Id == std::uint64_t(*questId) && quests.IsQuestAvailableForRewardCollection(quest);
               });
    }
    Var<int> questId{0};
};

/// What the logbook's page has, as soon as that page is open.
class LogbookPageTask : public WaitForPlayer {
protected:
    // Gives an empty Ref while the logbook's window isn't the current one, isn't shown yet or has
    // another page open. The steps take that as not yet and go on waiting.
    template <class Page> Ref<Page> Find() const {
        const Ref<ExpeditionBattlePassWindow> window = windows->CurrentWindow<ExpeditionBattlePassWindow>();
        return window && window->IsShown() ? window->node->Find<Page>(false) : Ref<Page>();
    }
    Lazy<WindowManager> windows = Inject();
    Lazy<ExpeditionBattlePassController> logbook = Inject();
};

/// The first task whose stamps wait. Ends also when the player has closed the book.
class WaitExpeditionBattlePassQuestTabData : public LogbookPageTask {
    void Describe(Fields& f) override { f(FIELDS(resultQuestView, resultQuestCollectButton)); }
    TaskStatus OnUpdate() override {
        // Asked before the page, because Find gives the same empty answer for a closed book as for
        // a page that is still to come. The window must therefore be open before this step starts,
        // or the step fails at its first update.
        if (windows->IsFree()) return TaskStatus::Failure;
        const Ref<ExpeditionBattlePassQuestsView> page = Find<ExpeditionBattlePassQuestsView>();
        if (!page) return TaskStatus::Running;
        const ExpeditionBattlePassQuestModel& quests = logbook->InPlay().quests;
        // The page's order decides, not the model's. If the rows are 7 and 3 and both have stamps
        // waiting, the row of 7 is taken, even where the model lists 3 first.
        for (const Ref<ExpeditionBattlePassQuestItemView>& row : page->QuestViews())
            for (const IslandTasks::Task& quest : quests.All())
                if (quest.task->Id == row->Quest() && quests.IsQuestAvailableForRewardCollection(quest)) {
                    *resultQuestView = row->node;
                    *resultQuestCollectButton = row->CollectButton()->node;
                    return TaskStatus::Success;
                }
        // A page without such a row isn't a Failure: the step waits until there is one or the
        // player closes the book.
        return TaskStatus::Running;
    }
    Var<Ref<Node>> resultQuestView, resultQuestCollectButton;
};

/// The road's first presents.
class WaitExpeditionBattlePassRewardTabData : public LogbookPageTask {
    void Describe(Fields& f) override { f(FIELDS(resultPaidRewardView, resultRewardCollectButton)); }
    TaskStatus OnUpdate() override {
        if (windows->IsFree()) return TaskStatus::Failure;
        const Ref<ExpeditionBattlePassRewardsContentView> page = Find<ExpeditionBattlePassRewardsContentView>();
        const PassRewardView* paid = page ? page->Road()->RewardAt(0, PassLine::Paid) : nullptr;
        PassRewardView* free = page ? page->Road()->RewardAt(0, PassLine::Free) : nullptr;
        // Both lines must have their first reward on the road before either variable is written,
        // so later steps never find one of the two without the other.
        if (!paid || !free) return TaskStatus::Running;
        *resultPaidRewardView = paid->node;
        *resultRewardCollectButton = free->TakeButton().node;
        return TaskStatus::Success;
    }
    Var<Ref<Node>> resultPaidRewardView, resultRewardCollectButton;
};

/// The road doesn't play again what the lesson has shown.
class EqualizeActualAndShownEBPTokens : public ScriptTask {
    // Sets the shown count to the present one: with 3 shown and 8 now, 8 count as shown and no
    // difference is left to play.
    void OnStart() override { logbook->InPlay().SetShown(logbook->InPlay().Now()); }
    Lazy<ExpeditionBattlePassController> logbook = Inject();
};

/// Finds the first task of the list whose points wait, or this one, for the steps that point at it.
class CentredOnQuestCompendiumWindow : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(QuestId, IsAnyFirstAvailableQuest, questView, questCollectButton)); }
    TaskStatus OnUpdate() override {
        const Ref<ExpeditionCompendiumWindow> window = windows->CurrentWindow<ExpeditionCompendiumWindow>();
        // Doesn't wait for the list to open: unless that window is the current one, the step fails
        // at once.
        if (!window) return TaskStatus::Failure;
        const auto tasks = OnIsland().story.Tasks();
        for (const Ref<EventQuestInfo>& row : window->Quests()) {
            const bool hasPoints =
                std::ranges::any_of(tasks, [&](const auto& each) { return each.task->Id == row->Id() && each.HasPoints(); });
            // With rows 4, 9 and 12, of which 9 and 12 have points, IsAnyFirstAvailableQuest takes
            // 9, and a QuestId of 12 takes 12. A QuestId of 4 finds nothing and the step fails.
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

// LogbookCondition and LogbookPageTask are left out, as they only carry what the others share.
const bool areLogbookTasksKnown =
    (TreeTasks::Add<CheckExpeditionBattlePassIsAvailable, CheckCompendiumIsAvailable, CheckAnyBattlePassQuestIsAvailable,
                    CheckBattlePassQuestIsAvailable, CentredOnQuestCompendiumWindow, WaitExpeditionBattlePassQuestTabData,
                    WaitExpeditionBattlePassRewardTabData, EqualizeActualAndShownEBPTokens>(),
     true);

}

}
