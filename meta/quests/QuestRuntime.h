/*
 * Holds the changing state of one quest beside a pointer to its fixed data. Others may read it,
 * while status and steps change through private methods that QuestFacade calls, so that it can
 * save and signal each change.
 */
#pragma once
#include "engine/time/DateTime.h"
#include "messages/TimeData.h"
#include "meta/quests/QuestData.h"
#include "state/conditions/ConditionProgress.h"
#include <set>

namespace velmora {

/// How one quest stands.
class QuestRuntime {
public:
    explicit QuestRuntime(const QuestData& source) : source(&source) {}
    QuestRuntime(const QuestData& source, const QuestSaveData& saved);
    /// One that is over: when it was completed, its reward has been taken.
    QuestRuntime(const QuestData& source, const FinishedQuestData& finished);

    const std::string& Id() const { return source->id; }
    const QuestData& SourceData() const { return *source; }
    QuestStatus Status() const { return status; }
    int CurrentProgress() const { return int(completedSteps.size()); }
    const std::set<int>& CompletedSteps() const { return completedSteps; }
    bool IsRewardClaimed() const { return isRewardClaimed; }
    // Stays true from completion until the claim, the time in which the facade still saves the
    // quest as running.
    bool CanClaimReward() const { return status == QuestStatus::Completed && !isRewardClaimed; }
    Shared<QuestSaveData> GetSaveData();

    ConditionProgressStorage ProgressStorage;
    Shared<state::common::TimeData> StartTimeData;   // none before it has begun

private:
    friend class QuestFacade;
    void Activate(DateTime now);
    bool ChangeStepStatus(int step, bool completed);
    void ClaimReward() { isRewardClaimed = true; }
    void Fail() { status = QuestStatus::Failed; }

    // Not owned: the data must live as long as this object.
    const QuestData* source;
    QuestStatus status{};
    // Indices into the source's steps, from 0.
    std::set<int> completedSteps;
    bool isRewardClaimed = false;
};

}
