/*
 * Keeps how far conditions have come within steps, and turns this into save data and back. The
 * storage finds steps by index, a step finds its trackers by index, and both lists grow on demand.
 * A tracker is fed whole values and counts only their rises, which mark it for saving; taking the
 * save data clears that mark.
 */
#include "state/conditions/ConditionProgress.h"
#include "engine/Random.h"
#include <algorithm>
#include <fmt/format.h>

namespace velmora {

// Puts random bits into the layout of a version 4 UUID, where the fixed digits 4 and a stand for
// version and variant.
static std::string NewId() {
    std::uint64_t high = Random::Shared().Bits(), low = Random::Shared().Bits();
    return fmt::format("{:08x}-{:04x}-4{:03x}-a{:03x}-{:012x}", std::uint32_t(high >> 32), std::uint16_t(high >> 16), high & 0xfff, low >> 52,
                       low & 0xffff'ffff'ffff);
}

ConditionProgressTracker::ConditionProgressTracker() : Id(NewId()), isNew(true) {}

ConditionProgressTracker::ConditionProgressTracker(const ConditionProgress& saved)
    : Id(saved.id.empty() ? NewId() : saved.id), startValue(saved.startValue), currentValue(saved.currentValue),
      lastRecordedValue(saved.currentValue) {}

// Falls do not lower the progress: begun at 10 and fed 13, 8 and 9, it goes to 13, stays there,
// then rises to 14.
void ConditionProgressTracker::UpdateProgress(int newValue) {
    // -1 means that no value is set yet, so the first one is taken whole.
    if (!UpdateProgressLocked && currentValue == -1) currentValue = newValue;
    else if (!UpdateProgressLocked && newValue > lastRecordedValue) {
        currentValue += newValue - lastRecordedValue;
        NeedSave = true;
    }
    lastRecordedValue = newValue;   // also of what does not count
}

void ConditionProgressTracker::Begin(int value) {
    startValue = currentValue = lastRecordedValue = value;
    isNew = false;
    NeedSave = true;
}

Shared<ConditionProgress> ConditionProgressTracker::GetSaveData() {
    NeedSave = false;
    auto saved = New<ConditionProgress>();
    // A tracker loaded from this holds 0 instead of -1, so its next value counts as a rise.
    saved->startValue = startValue == -1 ? 0 : startValue;
    saved->currentValue = currentValue == -1 ? 0 : currentValue;
    saved->id = Id;
    return saved;
}

StepProgressStorage::StepProgressStorage(const StepProgress& saved) {
    for (const ConditionProgress& progress : saved.progresses) progressTrackers.emplace_back(progress);
}

ConditionProgressTracker& StepProgressStorage::GetOrAddProgressTracker(int index) {
    if (index >= int(progressTrackers.size())) progressTrackers.resize(index + 1);
    // The lock is handed on at each access, so a change of it reaches a tracker when that is next
    // fetched.
    progressTrackers[index].UpdateProgressLocked = UpdateProgressLocked;
    return progressTrackers[index];
}

bool StepProgressStorage::NeedSave() const { return std::ranges::any_of(progressTrackers, &ConditionProgressTracker::NeedSave); }

Shared<StepProgress> StepProgressStorage::GetSaveData() {
    auto saved = New<StepProgress>();
    for (ConditionProgressTracker& tracker : progressTrackers) saved->progresses.Add(*tracker.GetSaveData());
    return saved;
}

ConditionProgressStorage ConditionProgressStorage::FromSaveData(const List<StepProgress>& saved) {
    ConditionProgressStorage storage;
    // Position is the only link between a saved step and its index, so the order must be kept.
    for (const StepProgress& step : saved) storage.steps.emplace_back(step);
    return storage;
}

StepProgressStorage& ConditionProgressStorage::GetStepProgressStorage(int step) {
    if (step >= int(steps.size())) steps.resize(step + 1);
    return steps[step];
}

bool ConditionProgressStorage::NeedSave() const { return std::ranges::any_of(steps, &StepProgressStorage::NeedSave); }

List<StepProgress> ConditionProgressStorage::GetSaveData() {
    List<StepProgress> saved;
    for (StepProgressStorage& step : steps) saved.Add(*step.GetSaveData());
    return saved;
}

}
