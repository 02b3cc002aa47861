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

const bool readyHooksAreKnown = (StateHooks::Add<ClearTrigger>(), true);
}

}
