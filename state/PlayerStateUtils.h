#pragma once
#include "core/IStateProvider.h"
#include "engine/time/DateTime.h"
#include <string>

namespace velmora {

class PlayerStateUtils {
public:
    /// A state whose progress is missing or damaged must not take the place of the one on the disk. `fault` tells what is wrong.
    static bool CheckIsLevelsProgressValid(const PlayerState& state, std::string& fault);
    /// How long the player has had the game. A clock that went wrong gives no time at all.
    static TimeSpan ElapsedSinceInstall(const PlayerState& state, DateTime now);
};

}
