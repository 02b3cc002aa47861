/*
 * Scales its node by centralValue / (centralValue + offset): at 540 and offset 540 the scale is
 * 0.5, and y moves by a quarter of the height.
 */
#include "ui/camera/GroundedZoomer.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<GroundedZoomer>;

void GroundedZoomer::Describe(Fields& f) { f(FIELDS(offset, centralValue, centralY)); }

void GroundedZoomer::OnLateUpdate() {
    const float seen = std::max(centralValue + offset, 1.f), scale = centralValue / seen;
    node->scale = {scale, scale};
    node->position.y = centralY + node->rect.h / 2 * (1 - scale);   // a node is scaled around its middle
}

}
