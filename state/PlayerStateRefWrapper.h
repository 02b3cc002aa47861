#pragma once
#include "core/IStateProvider.h"
#include "messages/PlayerState.h"

namespace velmora {

/// Holds the one state of the player. It is complete whenever someone looks at it.
class PlayerStateRefWrapper : public IStateProvider {
public:
    PlayerStateRefWrapper() { ResetProgress(); }

    PlayerState& State() override { return state; }
    /// Takes another one in its place, and completes it.
    void Replace(const PlayerState& other);
    /// Begins anew.
    void ResetProgress() { Replace(PlayerState()); }

private:
    PlayerState state;
};

}
