/*
 * Puts its node over another node's centre plus an offset, on each late update, by way of screen
 * coordinates.
 */
#include "ui/widgets/CanvasPin.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"

namespace velmora {

template struct Components<CanvasPin>;

void CanvasPin::Describe(Fields& f) { f(FIELDS(worldOffset)); }

void CanvasPin::SetTarget(const Ref<Node>& target) {
    pinnedTo = target;
    UpdatePosition();
}

void CanvasPin::UpdatePosition() {
    if (!pinnedTo) return;
    const Vec2 seen = Layout::ToScreen(*pinnedTo)(pinnedTo->rect.Centre() + worldOffset);
    const Node& parent = *node->Parent();
    const Vec2 middle = Layout::ToScreen(parent).Back(seen);
    node->box.isFloating = true;
    node->box.anchor = {0.5f, 0.5f};
    // The anchor is the parent's middle, so a point at 450 in a parent centred on 400 needs a
    // shift of 50.
    node->box.shift = middle - parent.rect.Centre();
}

}
