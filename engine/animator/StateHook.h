#pragma once
#include "engine/record/OneOf.h"

namespace velmora {

class Animator;

/// Something that a state does to its animator, with settings of its own.
/// After `StateHooks::Add<ClearTrigger>()` a state says `"hooks": [{"type": "ClearTrigger", "trigger": "Tap"}]`.
class StateHook {
public:
    virtual ~StateHook() = default;
    virtual void Describe(Fields&) {}
    virtual void OnEnter(Animator&) {}
    virtual void OnUpdate(Animator&) {}
    virtual void OnExit(Animator&) {}
};

using StateHooks = Kinds<StateHook>;

}
