/*
 * Builds a quest's state from its save, changes its steps and turns it back into save data. Saving
 * and signals are left to the facade.
 */
#include "meta/quests/QuestRuntime.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/Log.h"

namespace velmora {

QuestRuntime::QuestRuntime(const QuestData& source, const QuestSaveData& saved)
    : ProgressStorage(ConditionProgressStorage::FromSaveData(saved.stepProgresses)),
      StartTimeData(saved.startTime),
      source(&source),
      status(saved.status),
      completedSteps(saved.completedSteps.begin(), saved.completedSteps.end()),
      isRewardClaimed(saved.isRewardClaimed) {}

// A finished entry holds no steps, so completedSteps stays empty even for a completed quest. Its
// reward is marked as claimed, so it can't be paid twice.
QuestRuntime::QuestRuntime(const QuestData& source, const FinishedQuestData& finished)
    : StartTimeData(New<state::common::TimeData>()),
      source(&source),
      status(finished.status),
      isRewardClaimed(finished.status == QuestStatus::Completed) {}

void QuestRuntime::Activate(DateTime now) {
    status = QuestStatus::Active;
    SetTime(StartTimeData, now);
}

bool QuestRuntime::ChangeStepStatus(int step, bool completed) {
    if (step < 0 || step >= int(source->steps.size())) {
        Log::Error("Invalid step index: {0}. ID: {1}", step, Id());
        return false;
    }
    // True only if the step was in the set, so undoing an open step reports no change.
    if (!completed) return completedSteps.erase(step);
    if (!completedSteps.insert(step).second) return false;
    // The set holds distinct valid indices, so equal sizes mean that all are done: with 3 steps, 0
    // and 2 give size 2 and the quest goes on.
    if (completedSteps.size() == source->steps.size()) status = QuestStatus::Completed;
    return true;
}

Shared<QuestSaveData> QuestRuntime::GetSaveData() {
    auto saved = New<QuestSaveData>();
    saved->id = Id();
    saved->status = status;
    saved->isRewardClaimed = isRewardClaimed;
    saved->stepProgresses = ProgressStorage.GetSaveData();
    saved->startTime = StartTimeData;
    for (int step : completedSteps) saved->completedSteps.Add(step);
    return saved;
}

}
