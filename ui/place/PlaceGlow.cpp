/*
 * Draws a light and a ring around each listed node, all breathing in step; nodes that are gone or
 * inactive are skipped.
 */
#include "ui/place/PlaceGlow.h"
#include "engine/draw/Canvas.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include <cmath>

namespace velmora {

template struct Components<PlaceGlow>;

void PlaceGlow::OnDraw(Canvas& canvas) {
    static constexpr float radius = 21;
    // Runs between 0 and 1, which takes the alpha from 20 to 70. The remainder keeps the number
    // small enough for a float's precision.
    const float breath = 0.5f + 0.5f * std::sin(float(std::fmod(Clock::RealNow(), 1000) * 2.6));
    const Color light{255, 238, 150, std::uint8_t(20 + 50 * breath)};
    for (const Ref<Node>& thing : things) {
        if (!thing || !thing->IsActive()) continue;
        const Rect place = Layout::OnScreen(*thing);
        canvas.Push({}, {1, 1}, 0, place.Centre(), 0.45f + 0.55f * breath);
        canvas.Shape(place, radius, light, light);
        canvas.Panel(place, "ring", radius);
        canvas.Pop();
    }
}

}
