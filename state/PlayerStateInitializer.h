#pragma once
#include "core/IStateProvider.h"

namespace velmora {

/// Gives a state every part that it lacks: all of them to a new player, the latest ones to a state from an older game.
class PlayerStateInitializer {
public:
    static void InitializeEmptyFields(PlayerState& state);
};

}
