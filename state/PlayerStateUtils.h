#pragma once
#include "core/IStateProvider.h"
#include <string>

namespace velmora {

class PlayerStateUtils {
public:
    /// A state whose progress is missing or damaged must not take the place of the one on the disk. `fault` tells what is wrong.
    static bool CheckIsLevelsProgressValid(const PlayerState& state, std::string& fault);
};

}
