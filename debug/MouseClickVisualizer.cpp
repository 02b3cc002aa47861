/*
 * Puts a pooled marker where an emulated tap lands; the marker then runs its alpha and scale
 * curves on the real clock and hands itself back to the pool.
 */
#include "debug/MouseClickVisualizer.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/EmulatedTap.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

namespace velmora {

template struct Components<MouseClickVisualizer, ClickView>;

void MouseClickVisualizer::Describe(Fields& f) { f(FIELDS(clickMarkersPool)); }
void MouseClickVisualizer::OnEnable() { Listen<&MouseClickVisualizer::OnTap>(); }

void MouseClickVisualizer::OnTap(const EmulatedTap& tap) {
    Node& marker = clickMarkersPool->Get(*node);
    const Rect own = Layout::OnScreen(*node);
    marker.box.shift = tap.At - Vec2{own.x, own.y};
    marker.SetIndex(0);   // newer ones lie beneath
    marker.SetActive(true);
}

void ClickView::Describe(Fields& f) { f(FIELDS(time, image, alphaCurve, scaleCurve)); }

void ClickView::OnEnable() {
    startTime = Clock::RealNow();
    // Sets the look at once, since a marker taken from the pool again still carries the alpha and
    // scale its last run ended with.
    OnUpdate();
}

void ClickView::OnUpdate() {
    const float share = float(Clock::RealNow() - startTime) / time;
    image->node->alpha = alphaCurve(share);
    image->node->scale = Vec2{1, 1} * scaleCurve(share);
    if (share >= 1) ReturnToPool(*node);
}

}
