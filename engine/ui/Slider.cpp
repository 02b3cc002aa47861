/*
 * Keeps a share between 0 and 1, passes it on to the fill node, and calls OnChange only for moves
 * made with the pointer.
 */
#include "engine/ui/Slider.h"
#include "engine/record/Fields.h"
#include "engine/ui/Layout.h"
#include <algorithm>

namespace velmora {

void Slider::Describe(Fields& f) { f(FIELDS(value, isInteractable, fill)); }

void Slider::SetValue(float newValue) {
    value = std::clamp(newValue, 0.f, 1.f);
    if (fill) fill->box.fill = value;
}

void Slider::Drag(Vec2 at, Vec2) {
    const Rect bar = Layout::OnScreen(*node);
    // A bar without width has no share to work out, and the division below would fail.
    if (bar.w <= 0) return;
    SetValue((at.x - bar.x) / bar.w);
    OnChange(value);
}

}
