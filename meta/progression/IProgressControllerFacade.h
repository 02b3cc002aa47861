#pragma once
#include "state/progress/LevelId.h"

namespace velmora {

/// How far the player is in each hotel branch: "Core", "Bonus", "Alternative", "Renovation".
class IProgressControllerFacade {
public:
    virtual ~IProgressControllerFacade() = default;
    virtual bool IsLevelReached(LevelId level, std::string_view branch) const = 0;
};

}
