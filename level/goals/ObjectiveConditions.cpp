/*
 * Makes objectives usable in configured conditions and counters. Two conditions compare their
 * argument with the level's score objective or with the unlocked kinds, and ask to be checked
 * again when events may have changed the answer. A counter adds up what the player gains of the
 * chosen kinds. The constants register each of them under the name that configs use.
 */
#include "core/events/LevelEvents.h"
#include "core/events/TutorialEvents.h"
#include "level/goals/HotelFeatureUnlockDataProvider.h"
#include "level/goals/ObjectivesController.h"
#include "state/conditions/Counting.h"

namespace velmora {

namespace {

/// What the current level's score is made of: "Gold".
class HotelScoreObjectiveTypeCondition : public ConditionBase {
public:
    HotelScoreObjectiveTypeCondition() {
        Listen<Level_Started, &HotelScoreObjectiveTypeCondition::OnChanged>();
        Listen<Level_End, &HotelScoreObjectiveTypeCondition::OnChanged>();
    }
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        return condition.argValue == ToText(objectives.ScoreObjective.Type());
    }

private:
    void OnChanged() { NotifyConditionStatusChanged(); }
    ObjectivesController& objectives = Inject();
};
const ConditionKind score("Hotel_ScoreObjective", &ConditionKind::Make<HotelScoreObjectiveTypeCondition>);

class IsObjectiveAvailableCondition : public ConditionBase {
public:
    // The end of a level may move the progress past a lock, and the end of a tutorial may record
    // an explanation.
    IsObjectiveAvailableCondition() {
        Listen<Level_End, &IsObjectiveAvailableCondition::OnChanged>();
        Listen<TutorialEnd, &IsObjectiveAvailableCondition::OnChanged>();
    }
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        ObjectiveType type{};
        // A text that names no objective type leaves the condition unmet, and the provider is not
        // asked.
        return FromText(condition.argValue, type) && unlocks.IsObjectiveUnlocked(type);
    }

private:
    void OnChanged() { NotifyConditionStatusChanged(); }
    HotelFeatureUnlockDataProvider& unlocks = Inject();
};
const ConditionKind available("Hotel_IsObjectiveAvailable", &ConditionKind::Make<IsObjectiveAvailableCondition>);

/// "Smile"
struct ObjectiveFilter {
    explicit ObjectiveFilter(const CountingFilter& filter) : types(filter.Values<ObjectiveType>("")) {}
    std::vector<ObjectiveType> types;
};
// Adds the difference and not the new total: a change from 3 to 5 of a wanted type counts 2, and
// one of another type counts 0.
const Counting counted("ObjectiveCounter", [](const Objective_CountChanged& e, const ObjectiveFilter& wanted) {
    return std::ranges::count(wanted.types, e.Type) ? e.NewCount - e.OldCount : 0;
});

}

}
