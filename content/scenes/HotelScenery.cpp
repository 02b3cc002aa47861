/*
 * Scales the node evenly by the larger ratio so that it covers its parent: 1920x1080 in 2400x1080
 * gives 1.25, not 1.
 */
#include "content/scenes/HotelScenery.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<HotelScenery>(), true);

void HotelScenery::OnLateUpdate() {
    const Rect screen = node->Parent()->rect, own = node->rect;
    if (own.w <= 0 || own.h <= 0) return;
    const float scale = std::max(screen.w / own.w, screen.h / own.h);
    node->scale = {scale, scale};
}

}
