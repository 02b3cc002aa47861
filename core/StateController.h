#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <string_view>

namespace velmora {

/// What GameState drives: it starts when the state is loaded and runs in each frame.
class IStateControllerInterface {
public:
    virtual ~IStateControllerInterface() = default;
    virtual std::string_view DebugName() const = 0;
    virtual void Init() = 0;
    virtual void PostLoad() = 0;
    virtual void Update() = 0;
};

/// A feature's keeper of its own part of the saved state. It overrides only what it needs.
class StateControllerBase : public Object, public IStateControllerInterface {
public:
    std::string_view DebugName() const final;
    void Init() override {}
    void PostLoad() override {}
    void Update() override {}
};

}
