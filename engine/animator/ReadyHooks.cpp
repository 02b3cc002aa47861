#include "engine/animator/Animator.h"
#include "engine/animator/StateHook.h"
#include "engine/record/Fields.h"

namespace velmora {

namespace {

/// What was triggered before the state began counts no more.
struct ClearTrigger : StateHook {
    void Describe(Fields& f) override { f(FIELDS(trigger)); }
    void OnEnter(Animator& animator) override { animator.ResetTrigger(trigger); }
    std::string trigger;
};

struct DisableSelf : StateHook {
    void Describe(Fields& f) override { f(FIELDS(onExit)); }
    void OnEnter(Animator& animator) override {
        if (!onExit) animator.SetActive(false);
    }
    void OnExit(Animator& animator) override {
        if (onExit) animator.SetActive(false);
    }
    bool onExit = false;
};

/// A number that the animator is given.
struct VariableValue {
    bool enabled = false;
    std::string variableName;
    int variableValue = 0;

    void Describe(Fields& f) { f(FIELDS(enabled, variableName, variableValue)); }
    void Set(Animator& animator) const {
        if (enabled) animator.SetInt(variableName, variableValue);
    }
};

/// Gives the animator a number as its state begins, and one as it ends.
class AnimatorStateSwitch : public StateHook {
public:
    void Describe(Fields& f) override { f(FIELDS(stateEnterVariableValue, stateExitVariableValue)); }
    void OnEnter(Animator& animator) override { stateEnterVariableValue.Set(animator); }
    void OnExit(Animator& animator) override { stateExitVariableValue.Set(animator); }

private:
    VariableValue stateEnterVariableValue, stateExitVariableValue;
};

/// After its state the animator rests until someone enables it.
class DisableAnimatorStateHook : public StateHook {
public:
    void OnExit(Animator& animator) override { animator.SetEnabled(false); }
};

const bool readyHooksAreKnown = (StateHooks::Add<AnimatorStateSwitch, ClearTrigger, DisableAnimatorStateHook, DisableSelf>(), true);
}

}
