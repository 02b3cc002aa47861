#include "core/ILiveFeature.h"
#include "state/conditions/ConditionBase.h"

namespace velmora {
namespace {

ILiveFeature* FindFeature(All<ILiveFeature> features, std::string_view name) {
    for (ILiveFeature& feature : features)
        if (feature.FeatureName() == name) return &feature;
    return nullptr;
}

/// Whether the live feature runs that the argument names: {"type": "Event", "subtype": "Active", "argValue": "Floret"}.
/// Behind a colon may stand which of its events: "Expedition:winter". One that this game does not have meets nothing.
class EventStateCondition : public ConditionBase {
public:
    EventStateCondition() {
        for (ILiveFeature& feature : features) Listen<&EventStateCondition::OnActiveChanged>(feature.OnActiveChanged);
    }
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        const std::string_view argument = condition.argValue, name = argument.substr(0, argument.find(':'));
        const std::string_view which = argument.substr(std::min(name.size() + 1, argument.size()));
        const ILiveFeature* feature = FindFeature(features, name);
        return feature && feature->IsFeatureIn(condition.subtype, which);
    }

private:
    void OnActiveChanged() { NotifyConditionStatusChanged(); }
    All<ILiveFeature> features = Inject();
};

/// The player's points there: {"type": "Event", "subtype": "Score", "argValue": "Floret", "comparisonValues": ["5"], ...}.
class EventScoreCondition : public AmountConditionBase {
public:
    EventScoreCondition() {
        for (ILiveFeature& feature : features) Listen<&EventScoreCondition::OnScoreChanged>(feature.OnFeatureScoreChanged);
    }

private:
    int Amount(const ConditionData& condition) override {
        const ILiveFeature* feature = FindFeature(features, condition.argValue);
        return feature ? feature->FeatureScore() : 0;
    }
    void OnScoreChanged() { NotifyConditionStatusChanged(); }
    All<ILiveFeature> features = Inject();
};

const ConditionKind active("Event_Active", &ConditionKind::Make<EventStateCondition>),
    started("Event_Start", &ConditionKind::Make<EventStateCondition>),
    stopped("Event_Deactivate", &ConditionKind::Make<EventStateCondition>),
    completed("Event_Completed", &ConditionKind::Make<EventStateCondition>),
    score("Event_Score", &ConditionKind::Make<EventScoreCondition>);

}
}
