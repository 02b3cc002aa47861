/*
 * Keeps a list of short-lived pictures, each with its start, speed and birth time, and computes
 * its place from its age when drawing, so nothing is moved step by step. Throw adds to the list;
 * OnDraw drops what is older than its life and paints the rest.
 */
#include "expedition/scene/IslandBits.h"
#include "engine/Random.h"
#include "engine/draw/Canvas.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>

namespace velmora {

template struct Components<IslandBits>;

static constexpr float life = 0.9f, gravity = 1500;

void IslandBits::Throw(const std::string& kind, Rect from, int count) {
    if (kind.empty()) return;
    Random& chance = Random::Shared();
    const double now = Clock::RealNow();
    // Places are relative to this node's corner, which OnDraw adds. Births are spread over 0.06
    // seconds, so a bit may not be born yet when it is first drawn.
    for (int i = 0; i < count; ++i)
        bits.push_back({.picture = "pictures/island/bits/" + kind,
                        .from = {from.x + from.w * chance.Float(0.2f, 0.8f), from.y + from.h * chance.Float(0.3f, 0.85f)},
                        .speed = {chance.Float(-260, 260), chance.Float(-620, -260)},
                        .ground = from.y + from.h - 40 + chance.Float(-14, 22),
                        .size = chance.Float(26, 44),
                        .turn = chance.Float(0, 360),
                        .spin = chance.Float(-400, 400),
                        .born = now + chance.Float(0, 0.06f)});
}

void IslandBits::OnDraw(Canvas& canvas) {
    const double now = Clock::RealNow();
    std::erase_if(bits, [&](const Bit& bit) { return now > bit.born + life; });
    for (const Bit& bit : bits) {
        const float age = float(now - bit.born);
        if (age < 0) continue;
        Vec2 at = bit.from + bit.speed * age;
        // A bit stops at its ground, or at its starting height if the ground lies above that, as
        // it can under a low picture.
        at.y = std::min(at.y + gravity / 2 * age * age, std::max(bit.ground, bit.from.y));
        // Full until 0.65 seconds, then fading to nothing at 0.9.
        const float alpha = std::min(1.f, (life - age) * 4);
        const Rect place{node->rect.x + at.x - bit.size / 2, node->rect.y + at.y - bit.size / 2, bit.size, bit.size};
        if (!canvas.Shows(place.Grown(bit.size))) continue;
        canvas.Push({}, {1, 1}, bit.turn + bit.spin * age, place.Centre(), 1);
        canvas.Sprite(place, bit.picture, {255, 255, 255, std::uint8_t(255 * alpha)});
        canvas.Pop();
    }
}

}
