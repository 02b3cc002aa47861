/*
 * Scatters coloured scraps when the node is enabled, and draws them by the real time that has
 * passed since. A scrap keeps only its starting values: OnDraw works out its place anew, so
 * nothing has to be updated between frames.
 */
#include "ui/widgets/Confetti.h"
#include "engine/Random.h"
#include "engine/draw/Canvas.h"
#include "engine/object/Node.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include <cmath>

namespace velmora {

template struct Components<Confetti>;
static constexpr Color colors[] = {{255, 201, 58}, {255, 92, 128}, {88, 196, 255}, {123, 224, 74}, {190, 120, 255}, {255, 255, 255}};

void Confetti::OnEnable() {
    start = Clock::RealNow();
    // The fixed seed gives the same scatter at each showing.
    Random random(7);
    scraps.clear();
    for (int i = 0; i < count; ++i)
        scraps.push_back({.place = {random.Float(0, 1), random.Float(-0.15f, 0)},
                          .late = random.Float(0, 0.5f) * seconds,
                          .speed = random.Float(0.8f, 1.4f),
                          .sway = random.Float(15, 60),
                          .spin = random.Float(-400, 400),
                          .size = random.Float(18, 36),
                          .color = random.Int(0, int(std::size(colors)))});
}

/// Each turns as it falls, and shows its narrow side now and then.
void Confetti::OnDraw(Canvas& canvas) {
    const Rect sky = node->rect;
    const float now = float(Clock::RealNow() - start);
    for (const Scrap& scrap : scraps) {
        // way is the height as a share of the node. With seconds 3, a scrap from 0 at speed 1
        // reaches the bottom after 2.5 seconds of its own time.
        const float time = (now - scrap.late) * scrap.speed, way = scrap.place.y + 1.2f * time / seconds;
        if (time < 0 || way > 1.1f) continue;
        const Vec2 at{sky.x + sky.w * scrap.place.x + scrap.sway * std::sin(3 * time + scrap.late), sky.y + sky.h * way};
        // The cosine narrows the width to nothing and mirrors it.
        canvas.Push({}, {std::cos(5 * time + scrap.sway), 1}, scrap.spin * time, at, 1);
        canvas.Shape({at.x - scrap.size / 2, at.y - scrap.size / 3, scrap.size, scrap.size / 1.5f}, 3, colors[scrap.color],
                     colors[scrap.color]);
        canvas.Pop();
    }
}

}
