#pragma once
#include "engine/object/Inject.h"

namespace velmora {

class Animator;
class Fields;

/// Something that a state does to its animator, with settings of its own.
/// After `StateHooks::Add<AnimatorStateSwitch>()` a state says `"hooks": [{"type": "AnimatorStateSwitch", ...}]`.
class StateHook {
public:
    virtual ~StateHook() = default;
    virtual void Describe(Fields&) {}
    virtual void OnEnter(Animator&) {}
    virtual void OnUpdate(Animator&) {}
    virtual void OnExit(Animator&) {}
};

class StateHooks {
public:
    template <class... T> static void Add() {
        (Add(TypeName<T>(), []() -> StateHook* { return new T; }), ...);
    }
    /// None when nobody has added it.
    static StateHook* Make(std::string_view type);

private:
    static void Add(std::string_view type, StateHook* (*make)());
};

}
