#pragma once
#include "engine/draw/Geometry.h"

namespace velmora {

/// Fired for each tap that nobody's finger made: that of a test, or of the automated player.
struct EmulatedTap {
    Vec2 At;
};

}
