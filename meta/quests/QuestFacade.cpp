/*
 * Runs quests from start to reward and keeps the player's save in step. Configs are joined by id
 * with saved quests into runtimes, and RunQuest starts further ones. Condition changes and timer
 * ticks then lead to ChangeStepStatus or FailQuest, which change the runtime, save it and only
 * then fire their signals. Listeners may call back in and remove or replace runtimes, so ids are
 * copied and quests are looked up again after such calls. A subclass says through Saved() where
 * the save is; with none there, nothing is written.
 */
#include "meta/quests/QuestFacade.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeDataExtensions.h"
#include "core/time/TimeLeft.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "state/conditions/ConditionComparer.h"
#include <algorithm>

namespace velmora {

// Completed counts even while the reward still waits; CanClaimReward tells the two cases apart.
static bool IsOver(QuestStatus status) { return status == QuestStatus::Completed || status == QuestStatus::Failed; }

void QuestFacade::SetQuestConfigs(const std::vector<const QuestData*>& given) {
    for (const QuestData* config : given) {
        // A config with a known id takes the place of the older one, so of two with the same id in
        // one call the later wins. Only pointers are kept, so the data must outlive its use here.
        std::erase_if(configs, [&](const QuestData* known) { return known->id == config->id; });
        configs.push_back(config);
    }
    if (const QuestCoreData* saved = Saved()) {
        // A saved quest without a config gets no runtime but stays in the save, so a later call
        // that brings its config can still pick it up.
        for (const QuestSaveData& quest : saved->quests)
            if (const QuestData* config = FindConfig(quest.id)) Add(std::make_unique<QuestRuntime>(*config, quest));
        for (const FinishedQuestData& quest : saved->finishedQuests)
            if (const QuestData* config = FindConfig(quest.id)) Add(std::make_unique<QuestRuntime>(*config, quest));
    }
    // Has to come before the check below, or progress from the time of rest could complete steps.
    SkipProgress();
    RefreshListener();
    CheckAllQuestsCondition();
    // Also pays for quests that were saved as completed with their reward still waiting.
    if (IsRewardTakenAtOnce())
        for (const std::string& id : Ids())
            if (QuestRuntime* quest = TryGetQuest(id); quest && quest->CanClaimReward()) ReceiveReward(id);
}

const QuestData* QuestFacade::FindConfig(std::string_view questId) const {
    auto* found = FindBy(configs, questId, &QuestData::id);
    return found ? *found : nullptr;
}

std::vector<QuestRuntime*> QuestFacade::GetAllQuests() const {
    std::vector<QuestRuntime*> all;
    for (const auto& quest : quests) all.push_back(quest.get());
    return all;
}

std::vector<QuestRuntime*> QuestFacade::GetQuestsByStatus(std::initializer_list<QuestStatus> status) const {
    std::vector<QuestRuntime*> all = GetAllQuests();
    std::erase_if(all, [&](QuestRuntime* quest) { return !std::ranges::count(status, quest->Status()); });
    return all;
}

QuestRuntime* QuestFacade::TryGetQuest(std::string_view questId) const {
    auto found = std::ranges::find_if(quests, [&](const auto& quest) { return quest->Id() == questId; });
    return found == quests.end() ? nullptr : found->get();
}

std::vector<std::string> QuestFacade::Ids() const {
    // Names instead of pointers, because a signal fired inside the caller's loop may destroy a
    // runtime. Callers look each id up again and skip those that are gone.
    std::vector<std::string> ids;
    for (const auto& quest : quests) ids.push_back(quest->Id());
    return ids;
}

bool QuestFacade::IsQuestCompletedOrFailed(std::string_view questId) const {
    const QuestCoreData* saved = Saved();
    if (!saved) return false;
    // Asks the save and not the runtimes, so it also knows quests whose config isn't loaded. A
    // completed quest whose reward waits is still in the running list, hence the second search.
    if (auto finished = saved->finishedQuests.Find([&](const FinishedQuestData& quest) { return quest.id == questId; }))
        return IsOver(finished->status);
    auto running = saved->quests.Find([&](const QuestSaveData& quest) { return quest.id == questId; });
    return running && IsOver(running->status);
}

bool QuestFacade::CanAddQuest(const QuestData& config) { return conditions.AreAllConditionsMet(config.unlockConditions.conditions); }
bool QuestFacade::AvailableQuestsConfig(const QuestData& config) {
    return !TryGetQuest(config.id) && !IsQuestCompletedOrFailed(config.id) && CanAddQuest(config);
}

TimeSpan QuestFacade::GetQuestRemainingTime(const QuestRuntime& quest) const {
    return LeftOf(ToDateTime(quest.StartTimeData), TimeSpan::FromSeconds(quest.SourceData().timer), time);
}

bool QuestFacade::IsTimeOver(const QuestRuntime& quest) const {
    // A timer of 0 means no limit, so it is ruled out before the time left is compared with zero.
    return quest.SourceData().timer > 0 && quest.Status() == QuestStatus::Active && GetQuestRemainingTime(quest) == TimeSpan();
}

ConditionAmount QuestFacade::GetQuestProgress(std::string_view questId, int step, int conditionIndex) {
    QuestRuntime* quest = TryGetQuest(questId);
    if (!quest || step < 0 || step >= int(quest->SourceData().steps.size()) || conditionIndex < 0) return {};
    int index = conditionIndex;
    for (const ConditionContainer& list : quest->SourceData().steps[step].conditions) {
        // Turns the index over all lists into one within a list. With lists of 2 and 3 conditions,
        // index 3 passes the first list, becomes 1 and picks the second condition of the second
        // list. The progress trackers below still go by the original index.
        if (index >= int(list.conditionList.size())) {
            index -= int(list.conditionList.size());
            continue;
        }
        const ConditionData& condition = list.conditionList[index];
        const double target = ConditionComparer::GetTargetAmount(condition);
        // A completed quest shows full progress, whatever its conditions would say now.
        if (quest->Status() == QuestStatus::Completed) return {target, target};
        if (!CanProgressQuest(questId)) return {target, 0};
        StepProgressStorage& storage = quest->ProgressStorage.GetStepProgressStorage(step);
        // At rest the stored number is shown and the condition isn't asked, so the display stands
        // still.
        if (IsResting()) return {target, double(storage.GetOrAddProgressTracker(conditionIndex).GetProgress())};
        ConditionAmount amount = conditions.GetConditionProgress(condition, &storage, conditionIndex);
        return {amount.target, std::max(0.0, amount.current)};
    }
    return {};
}

void QuestFacade::Add(std::unique_ptr<QuestRuntime> quest) {
    // A replacement keeps the old one's place in the order. It destroys the old runtime, so
    // pointers to that become invalid.
    auto known = std::ranges::find_if(quests, [&](const auto& other) { return other->Id() == quest->Id(); });
    if (known == quests.end()) quests.push_back(std::move(quest));
    else *known = std::move(quest);
}

void QuestFacade::RunQuest(const QuestData& config, bool forceAdd, bool restartQuest) {
    const std::string id = config.id;
    if (TryGetQuest(id)) return Log::Warning("Quest with ID {0} already exists.", id);
    if (IsQuestCompletedOrFailed(id)) return Log::Warning("Quest with ID {0} is already completed or failed, cannot add it.", id);
    QuestCoreData* saved = Saved();
    if (!saved) return;
    // A quest that is already in the save goes on with its progress and start time, and its unlock
    // conditions aren't asked again.
    if (auto running = saved->quests.Find([&](const QuestSaveData& quest) { return quest.id == id; }))
        Add(std::make_unique<QuestRuntime>(config, *running));
    else if (forceAdd || CanAddQuest(config)) {
        Add(std::make_unique<QuestRuntime>(config));
        TryGetQuest(id)->Activate(time.DateTimeNowUtc());
    } else return Log::Warning("Cannot start quest '{0}': conditions are not met.", id);
    RefreshListener();
    Save(*TryGetQuest(id));
    // May complete steps at once, so their signals can arrive before QuestAddedSignal.
    CheckQuestCondition(id);
    QuestAddedSignal(id, restartQuest);
}

bool QuestFacade::ChangeStepStatus(std::string_view questId, int step, bool completed) {
    QuestRuntime* quest = TryGetQuest(questId);
    if (!quest) return Log::Warning("Quest with ID {0} not found.", questId), false;
    const std::vector<QuestStep>& steps = quest->SourceData().steps;
    // Returns false when the step already stands as asked, so repeated checks neither save nor
    // signal again.
    if (step < 0 || step >= int(steps.size()) || quest->CompletedSteps().contains(step) == completed) return false;
    if (!completed && steps[step].rollbackType != ConditionRollbackType::Revertible) return false;
    // In a linear quest, step 2 can't change until step 1 is completed; step 0 has nothing to wait
    // for.
    const bool waits = quest->SourceData().orderType == QuestOrderType::Linear && step > 0 && !quest->CompletedSteps().contains(step - 1);
    if (waits || !quest->ChangeStepStatus(step, completed)) return false;

    // The given view may point into the quest's own data, which a listener could cause to go away,
    // so the signals get a copy.
    const std::string id(questId);
    // Read before the signals, since the runtime may be gone after them.
    const bool isDone = quest->Status() == QuestStatus::Completed;
    Save(*quest);
    QuestChangeStepStatusSignal(id, step, completed);
    if (!isDone) return true;
    QuestCompletedSignal(id);
    if (IsRewardTakenAtOnce()) ReceiveReward(id);
    return true;
}

void QuestFacade::CheckQuestCondition(std::string_view questId) {
    const std::string id(questId);
    QuestRuntime* quest = TryGetQuest(id);
    if (!quest || quest->Status() != QuestStatus::Active || IsResting()) return;
    // Time comes before conditions: a quest that has run out fails even if its steps would be met
    // now.
    if (IsTimeOver(*quest)) return FailQuest(id, QuestEndReason::TimeOver);
    const int steps = int(quest->SourceData().steps.size());
    const ConditionContainers& cancel = quest->SourceData().cancelConditions.conditions;
    if (!cancel.empty() && conditions.AreAllConditionsMet(cancel)) {
        // Goes upwards so that a linear quest lets each step through after the one before it. The
        // count was taken earlier because the last step's signals may remove the quest.
        for (int step = 0; step < steps; ++step) ChangeStepStatus(id, step, true);
        return;
    }
    // One pass can complete several steps in a row. The quest is looked up again for each, as the
    // signals of the step before may have ended or removed it.
    for (int step = 0; step < steps; ++step)
        if ((quest = TryGetQuest(id)) && quest->Status() == QuestStatus::Active) CheckStep(*quest, step);
}

void QuestFacade::CheckStep(QuestRuntime& quest, int index) {
    const std::string id = quest.Id();
    const QuestStep& step = quest.SourceData().steps[index];
    if (!CanProgressQuest(id)) return;
    // A completed step that can't be undone is settled; a revertible one is evaluated again and
    // may be taken back.
    if (quest.CompletedSteps().contains(index) && step.rollbackType != ConditionRollbackType::Revertible) return;
    const bool isMet = conditions.AreAllConditionsMet(step.conditions, &quest.ProgressStorage.GetStepProgressStorage(index));
    // A changed step has already been saved by ChangeStepStatus. When it returns false no signal
    // has been fired, so the reference still holds, and progress that moved without changing the
    // step is saved here.
    if (!ChangeStepStatus(id, index, isMet) && quest.ProgressStorage.NeedSave()) Save(quest);
}

void QuestFacade::CheckAllQuestsCondition() {
    for (const std::string& id : Ids()) CheckQuestCondition(id);
}

// Finds the active quests that use the changed condition, by its runtime id, and checks only
// those.
void QuestFacade::OnConditionChanged(ConditionBase& condition, std::string_view) {
    auto uses = [&](const ConditionContainers& lists) {
        return std::ranges::any_of(lists, [&](const ConditionContainer& list) {
            return std::ranges::any_of(list.conditionList,
                                       [&](const ConditionData& one) { return one.RuntimeId() == condition.RuntimeId; });
        });
    };
    for (const std::string& id : Ids()) {
        QuestRuntime* quest = TryGetQuest(id);
        if (!quest || quest->Status() != QuestStatus::Active) continue;
        const QuestData& data = quest->SourceData();
        const bool isInStep = std::ranges::any_of(data.steps, uses, &QuestStep::conditions);
        if (!isInStep && !uses(data.cancelConditions.conditions)) continue;
        CheckQuestCondition(id);
        // Cancel conditions cause a check but not this signal, which is about progress in the
        // steps. It is sent even if the check has just ended the quest.
        if (isInStep) QuestConditionChangedSignal(id);
    }
}

void QuestFacade::TickTimerUpdate() {
    for (const std::string& id : Ids())
        if (QuestRuntime* quest = TryGetQuest(id); quest && IsTimeOver(*quest)) FailQuest(id, QuestEndReason::TimeOver);
    OnTimerUpdateSignal();
}

void QuestFacade::FailQuest(std::string_view questId, QuestEndReason reason) {
    QuestRuntime* quest = TryGetQuest(questId);
    if (!quest) return Log::Warning("Quest with ID {0} not found.", questId);
    if (quest->Status() != QuestStatus::Active) return;   // a reward may still wait for the player
    const std::string id(questId);
    quest->Fail();
    Save(*quest);
    // Only active quests are watched, so this drops the failed one's conditions.
    RefreshListener();
    QuestFailedSignal(id, reason);
}

bool QuestFacade::ReceiveReward(std::string_view questId) {
    QuestRuntime* quest = TryGetQuest(questId);
    if (!quest || !quest->CanClaimReward()) return false;
    const std::string id(questId);
    const CashData reward = GetQuestReward(quest->SourceData());
    quest->ClaimReward();   // before the wallet tells anyone
    if (!wallet.Payroll(reward, GetRewardFlowMessage(reward))) {
        // Takes the claim back, so that the reward can be claimed again later.
        quest->isRewardClaimed = false;
        return Log::Error("[QuestSystem] Failed to payroll quest {0} reward!", id), false;
    }
    // Looked up again because paying out may have led to its removal. Saving now moves it to the
    // finished quests.
    if ((quest = TryGetQuest(id))) Save(*quest);
    QuestRewardClaimedSignal(id);
    return true;
}

void QuestFacade::ResetQuest(std::string_view questId) {
    const std::string id(questId);
    // The config stays, so RunQuest can start the quest afresh once its runtime and both kinds of
    // save entry are gone.
    std::erase_if(quests, [&](const auto& quest) { return quest->Id() == id; });
    RemoveSaved(id);
    RefreshListener();
    QuestResetSignal(id);
}

void QuestFacade::PurgeQuest(std::string_view questId) {
    // Copied first, as the view may point into a runtime that is erased below.
    const std::string id(questId);
    // Fails it while it still exists, so that listeners hear of the end; a quest that isn't active
    // goes without that signal.
    FailQuest(id, QuestEndReason::TimeOver);
    std::erase_if(quests, [&](const auto& quest) { return quest->Id() == id; });
    std::erase_if(configs, [&](const QuestData* config) { return config->id == id; });
    RemoveSaved(id);
    RefreshListener();
}

void QuestFacade::SkipProgress() {
    // Completed steps are left alone, as are quests that aren't active.
    for (QuestRuntime* quest : GetQuestsByStatus({QuestStatus::Active}))
        for (int step = 0; step < int(quest->SourceData().steps.size()); ++step)
            if (!quest->CompletedSteps().contains(step))
                conditions.SkipProgress(quest->SourceData().steps[step].conditions, quest->ProgressStorage.GetStepProgressStorage(step));
}

void QuestFacade::Clear() {
    // The save isn't touched and no signal is sent. SetQuestConfigs brings the quests back from
    // whatever save is then current.
    quests.clear();
    configs.clear();
    conditions.UnregisterListener(*this);
}

void QuestFacade::RemoveSaved(std::string_view questId) {
    QuestCoreData* saved = Saved();
    if (!saved) return;
    saved->quests.RemoveAll([&](const QuestSaveData& quest) { return quest.id == questId; });
    saved->finishedQuests.RemoveAll([&](const FinishedQuestData& quest) { return quest.id == questId; });
    StateChangedEvent::Fire();
}

void QuestFacade::Save(QuestRuntime& quest) {
    QuestCoreData* saved = Saved();
    if (!saved) return;
    // Taking out the old entry from both lists first keeps one entry for each quest, also when it
    // moves from running to finished.
    RemoveSaved(quest.Id());
    // A completed one whose reward waits is not over yet.
    if (quest.Status() != QuestStatus::Failed && !quest.IsRewardClaimed()) saved->quests.Add(quest.GetSaveData());
    else {
        // Only id and status are kept for a finished quest; its steps, progress and start time are
        // dropped.
        FinishedQuestData& finished = saved->finishedQuests.Add();
        finished.id = quest.Id();
        finished.status = quest.Status();
    }
}

void QuestFacade::RefreshListener() {
    ConditionContainers watched;
    // Gathers the conditions anew from all active quests. Completed steps are included, because a
    // revertible one must be noticed when its conditions stop holding.
    for (QuestRuntime* quest : GetQuestsByStatus({QuestStatus::Active})) {
        for (const QuestStep& step : quest->SourceData().steps)
            watched.insert(watched.end(), step.conditions.begin(), step.conditions.end());
        const ConditionContainers& cancel = quest->SourceData().cancelConditions.conditions;
        watched.insert(watched.end(), cancel.begin(), cancel.end());
    }
    conditions.RegisterListener(*this, watched);
}

}
