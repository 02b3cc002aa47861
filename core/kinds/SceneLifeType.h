#pragma once
#include "engine/record/Enum.h"

namespace velmora {

/// Which scenes a new one replaces: those of its own kind, or all for Single.
ENUM(SceneLifeType, None, UI, Hotel, Single, Headquarters);
ENUM(SceneState, None, NotLoaded, Loaded, InProcess);

}
