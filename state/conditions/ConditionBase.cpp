/*
 * Answers conditions of two shapes: a value that can be read at any time, and events that are
 * added up. Inside a step, the amount of a Local condition passes through the step's tracker
 * before ConditionComparer judges it. RecordAmount only adds to the totals and notifies the
 * provider; what is new for a condition is worked out when it is asked. Asking therefore changes
 * state, as it moves cursors and trackers.
 */
#include "state/conditions/ConditionBase.h"
#include "state/conditions/ConditionComparer.h"
#include "state/conditions/ConditionProvider.h"
#include <algorithm>

namespace velmora {

ConditionAmount ConditionBase::GetTargetAndCurrentAmount(const ConditionData& condition, ConditionProgressReference step) {
    bool counts = step && condition.valueScopeType == ValueScopeType::Local;
    return {ConditionComparer::GetTargetAmount(condition), counts ? double(step.Tracker().GetProgress()) : 0};
}

void ConditionBase::NotifyConditionStatusChanged(std::string_view argument) { provider->OnConditionStatusChanged(*this, argument); }

int ConditionBase::GetOrInitializeProgress(const ConditionData& condition, ConditionProgressReference step, int amount) {
    if (!step || condition.valueScopeType == ValueScopeType::Global) return amount;
    ConditionProgressTracker& tracker = step.Tracker();
    // The first look fixes the value from which the step starts; later ones only report changes.
    if (tracker.isNew) tracker.Begin(amount);
    else tracker.UpdateProgress(amount);
    return tracker.GetProgress();
}

int ConditionBase::AddToProgress(const ConditionData& condition, ConditionProgressReference step, int increment) {
    if (!step || condition.valueScopeType == ValueScopeType::Global) return increment;
    ConditionProgressTracker& tracker = step.Tracker();
    // A tracker that has not begun holds -1, which counts as 0 here: a first event of 3 gives 3,
    // not 2.
    if (increment > 0) tracker.UpdateProgress(std::max(0, tracker.currentValue) + increment);
    // A locked tracker at 4 that is fed 7 stays at 4 but remembers 7. Without this line a later
    // event of 2, fed as 6, would be lost after unlocking.
    tracker.lastRecordedValue = tracker.currentValue;
    return tracker.GetProgress();
}

bool AmountConditionBase::IsMet(const ConditionData& condition, ConditionProgressReference step) {
    return ConditionComparer::Compare(condition, GetOrInitializeProgress(condition, step, Amount(condition)));
}

ConditionAmount AmountConditionBase::GetTargetAndCurrentAmount(const ConditionData& condition, ConditionProgressReference step) {
    return {ConditionComparer::GetTargetAmount(condition), double(GetOrInitializeProgress(condition, step, Amount(condition)))};
}

bool AccumulatingConditionBase::IsMet(const ConditionData& condition, ConditionProgressReference step) {
    return ConditionComparer::Compare(condition, GetDeltaAndAdvance(condition, step));
}

ConditionAmount AccumulatingConditionBase::GetTargetAndCurrentAmount(const ConditionData& condition, ConditionProgressReference step) {
    return {ConditionComparer::GetTargetAmount(condition), double(GetDeltaAndAdvance(condition, step))};
}

void AccumulatingConditionBase::RecordAmount(int amount, std::string_view name) {
    if (amount <= 0) return;
    totals[std::string(name)] += amount;
    NotifyConditionStatusChanged(name);
}

void AccumulatingConditionBase::ClearProgress() {
    // Kept so that a condition looked at only later can still count from the break onwards.
    totalsAtStreakStart = totals;
    ++streak;
    NotifyConditionStatusChanged();
}

bool AccumulatingConditionBase::Counts(const ConditionData& condition, std::string_view name) const {
    return condition.argValue.empty() || std::ranges::count(ConditionStringUtils::ParseReasons(condition.argValue), name);
}

int AccumulatingConditionBase::Sum(const Totals& of, const ConditionData& condition) const {
    int sum = 0;
    for (const auto& [name, amount] : of)
        if (Counts(condition, name)) sum += amount;
    return sum;
}

int AccumulatingConditionBase::GetDeltaAndAdvance(const ConditionData& condition, ConditionProgressReference step) {
    const Cursor now{Sum(totals, condition), streak};
    // On the first look the cursor is set to the present, so the difference is 0 and earlier
    // events do not count.
    auto [found, isFirstLook] = progressCursors.try_emplace(step ? step.Tracker().Id : condition.argValue, now);
    Cursor before = std::exchange(found->second, now);
    if (before.streak != streak) {
        // With 10 at the break and 12 now, 2 are new, wherever the old cursor stood.
        before.total = Sum(totalsAtStreakStart, condition);
        if (step && !step.Tracker().UpdateProgressLocked) step.Tracker().Begin(0);
    }
    return AddToProgress(condition, step, now.total - before.total);
}

bool ConditionKind::IsTypeKnown(std::string_view type) {
    // Compares what stands before the first underscore: "Wallet_Amount" makes "Wallet" known.
    return std::ranges::any_of(All(), [type](const Entry& kind) { return kind.name.substr(0, kind.name.find('_')) == type; });
}

}
