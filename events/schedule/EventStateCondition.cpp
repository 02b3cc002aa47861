#include "core/ILiveFeature.h"
#include "state/conditions/ConditionBase.h"

namespace velmora {
namespace {

/// Whether the live feature runs that the argument names: {"type": "Event", "subtype": "Active", "argValue": "Floret"}.
/// "Start" asks only whether the game has it at all. One that it does not have meets nothing.
class EventStateCondition : public ConditionBase {
public:
    EventStateCondition() {
        for (ILiveFeature& feature : features) Listen<&EventStateCondition::OnActiveChanged>(feature.OnActiveChanged);
    }
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        const std::string_view name = std::string_view(condition.argValue).substr(0, condition.argValue.find(':'));
        for (ILiveFeature& feature : features)
            if (feature.FeatureName() == name)
                return condition.subtype == "Start" || feature.IsFeatureActive() == (condition.subtype == "Active");
        return false;
    }

private:
    void OnActiveChanged() { NotifyConditionStatusChanged(); }
    All<ILiveFeature> features = Inject();
};

const ConditionKind active("Event_Active", &ConditionKind::Make<EventStateCondition>),
    started("Event_Start", &ConditionKind::Make<EventStateCondition>),
    stopped("Event_Deactivate", &ConditionKind::Make<EventStateCondition>),
    completed("Event_Completed", &ConditionKind::Make<EventStateCondition>);

}
}
