#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// Its panel is only seen: the pointer reaches what lies below, unless that costs something.
struct LetsThrough : Component {};

}
