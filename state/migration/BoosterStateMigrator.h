#pragma once

namespace velmora {

namespace state {
struct PlayerState;
}
using state::PlayerState;

class BoosterStateMigrator {
public:
    /// Lessons about boosters and objectives count as shown to a player who is past their level.
    static void BoostersAvailability(PlayerState& state);
};

}
