#pragma once
#include "messages/ConditionProgress.h"
#include "messages/QuestSaveData.h"
#include <string>
#include <vector>

namespace velmora {

/// How far one condition of a quest's step has come: what has been counted less where it began.
struct ConditionProgressTracker {
    ConditionProgressTracker();
    explicit ConditionProgressTracker(const ConditionProgress& saved);

    int GetProgress() const { return currentValue == -1 ? 0 : currentValue - startValue; }
    /// Only rises count: spending 50 coins and earning 30 counts 30.
    void UpdateProgress(int newValue);
    /// Counts from this value on.
    void Begin(int value);
    Shared<ConditionProgress> GetSaveData();

    std::string Id;   // kept across saves
    int startValue = 0, currentValue = 0;
    int lastRecordedValue = 0;
    bool NeedSave = false;
    bool UpdateProgressLocked = false;
    bool isNew = false;   // nobody has looked yet
};

/// The conditions of one step, numbered over all of its lists.
class StepProgressStorage {
public:
    StepProgressStorage() = default;
    explicit StepProgressStorage(const StepProgress& saved);

    /// Made when it is missing. Valid until the next one is asked for.
    ConditionProgressTracker& GetOrAddProgressTracker(int index);
    bool NeedSave() const;
    Shared<StepProgress> GetSaveData();

    bool UpdateProgressLocked = false;   // what happens now does not count

private:
    std::vector<ConditionProgressTracker> progressTrackers;
};

/// What a quest has counted, step by step.
class ConditionProgressStorage {
public:
    ConditionProgressStorage() = default;
    static ConditionProgressStorage FromSaveData(const List<StepProgress>& saved);

    StepProgressStorage& GetStepProgressStorage(int step);
    bool NeedSave() const;
    List<StepProgress> GetSaveData();

private:
    std::vector<StepProgressStorage> steps;
};

/// Where a condition that is part of a quest's step counts. Without a step it answers for the whole game.
struct ConditionProgressReference {
    StepProgressStorage* StepProgress = nullptr;
    int ProgressIndex = 0;

    explicit operator bool() const { return StepProgress; }
    ConditionProgressTracker& Tracker() const { return StepProgress->GetOrAddProgressTracker(ProgressIndex); }
};

}
