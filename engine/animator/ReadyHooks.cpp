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

const bool areKnown = (StateHooks::Add<ClearTrigger, DisableSelf>(), true);

}

}
