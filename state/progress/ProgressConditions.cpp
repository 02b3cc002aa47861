/*
 * Defines the conditions that ask about hotel progress: streaks and second chances, the level
 * where the player stands, and whether a branch is unlocked. The static ConditionKind objects tie
 * each class to its name. The classes share a base that listens to progress events and reports a
 * possible change; the answer itself is worked out anew from the facade at each question.
 */
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "state/conditions/ConditionBase.h"
#include "state/conditions/ConditionComparer.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

namespace {

class ProgressConditionBase : public ConditionBase {
public:
    // These events can change an answer: a level's end, the first initialization, a switch of
    // branch and a move to another hotel. A condition that depends on more adds its own listener,
    // as ProgressCondition does.
    ProgressConditionBase() {
        Listen<Level_End, &ProgressConditionBase::OnChanged>();
        Listen<OnProgressInit, &ProgressConditionBase::OnChanged>();
        Listen<OnProgressBranchSwitch, &ProgressConditionBase::OnChanged>();
        Listen<ProgressLocationUpdated, &ProgressConditionBase::OnChanged>();
    }

protected:
    void OnChanged() { NotifyConditionStatusChanged(); }
    ProgressControllerFacade& progress = Inject();
};

/// Levels won or lost in a row, and second chances ever used: as it is now, and not since a step began.
class ProgressCondition : public ProgressConditionBase {
public:
    ProgressCondition() { Listen<Game_SecondChanceUsed, &ProgressCondition::OnChanged>(); }
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        return ConditionComparer::Compare(condition, Amount(condition));
    }
    ConditionAmount GetTargetAndCurrentAmount(const ConditionData& condition, ConditionProgressReference) override {
        return {ConditionComparer::GetTargetAmount(condition), double(Amount(condition))};
    }

private:
    // Second chances are counted over the main progress record, wins and fails in the branch being
    // played. Before progress is ready, and for an unknown argument, the amount is 0 and is still
    // compared, so a condition that accepts 0 can hold then.
    int Amount(const ConditionData& condition) {
        if (!progress.IsReady()) return 0;
        if (condition.argValue == "SecondChance") return state.State().progress.OrNew().usedSecondChancesCount;
        if (condition.argValue == "Fail") return progress.CurrentProgress().FailCount();
        return condition.argValue == "Win" ? progress.CurrentProgress().WinCount() : 0;
    }

    IStateProvider& state = Inject();
};
const ConditionKind streak("Hotel_Progress", &ConditionKind::Make<ProgressCondition>);

/// Where the player stands. An argument that asks for nothing else always holds.
class HotelLevelCondition : public ProgressConditionBase {
public:
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        // Unlike ProgressCondition, this one fails outright until progress is ready, even for an
        // argument that would otherwise always hold.
        if (!progress.IsReady()) return false;
        const LevelId level = Level(condition.argValue);
        return level.IsUnknown() || ConditionComparer::LevelCompare(condition, level);
    }

private:
    LevelId Level(std::string_view which) {
        if (which == "JustComplete") return progress.CurrentProgress().LevelJustCompleted().PreviousLevelId;
        if (which == "CurrentLevel") return progress.CurrentProgress().CurrentLevelId();
        // Reads the main branch even while the player is in a special one. The lookup by id also
        // initializes that branch if this hasn't happened yet.
        if (which == "CoreLevel" || which == "CoreJustComplete") return progress["Core"]->CurrentLevelId();
        return LevelId::Unknown;
    }
};
const ConditionKind level("Hotel_Level", &ConditionKind::Make<HotelLevelCondition>);

class ProgressBranchAvailableCondition : public ProgressConditionBase {
public:
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        // With no comparison value, false is expected, so the condition then holds while the
        // branch is locked. Event branches are left out of the list and so count as not available,
        // even when they are unlocked.
        const bool expected = !condition.comparisonValues.empty() && ConditionStringUtils::ParseBool(condition.comparisonValues[0]);
        return (std::ranges::count(progress.GetAllUnlockStrategiesId(), condition.argValue) > 0) == expected;
    }
};
const ConditionKind branch("Hotel_ProgressBranchAvailable", &ConditionKind::Make<ProgressBranchAvailableCondition>);

}

}
