#pragma once

namespace velmora {

namespace state {
struct PlayerState;
}
using state::PlayerState;

/// The player's saved state as it is now. Ask for it, and for its parts, anew each time: a reload replaces them.
class IStateProvider {
public:
    virtual ~IStateProvider() = default;
    virtual PlayerState& State() = 0;
};

}
