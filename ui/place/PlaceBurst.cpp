/*
 * Throws out all its puffs and sparks at once when it is enabled, then works out each position
 * afresh from the time since that start. Drawing changes nothing in the list, so a slow frame only
 * skips part of the flight. When the time is over the whole node goes, not just this component.
 */
#include "ui/place/PlaceBurst.h"
#include "engine/Random.h"
#include "engine/draw/Canvas.h"
#include "engine/object/Node.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<PlaceBurst>;
static constexpr Color sparkColors[] = {{255, 201, 58}, {255, 255, 255}, {255, 146, 92}, {255, 233, 150}};
static constexpr Color dustColors[] = {{255, 250, 238}, {250, 238, 216}, {255, 255, 255}};

void PlaceBurst::OnEnable() {
    start = Clock::RealNow();
    const Vec2 half{node->box.size.x / 2, node->box.size.y / 2};
    const float area = half.x * half.y;
    // The area is a quarter of the box's. A box of 400 by 400 gives 40000, so 28 puffs and 22
    // sparks; one of 200 by 200 falls below both lower limits and gets 14 and 18.
    const int dust = std::clamp(int(area / 1400), 14, 60), all = dust + std::clamp(int(area / 1800), 18, 50);
    Random random(int(start * 1000));
    for (int i = 0; i < all; ++i) {
        // The dust comes first in the list, so the sparks are drawn over it.
        const bool isDust = i < dust;
        const Vec2 from{random.Float(-half.x, half.x), random.Float(-half.y, half.y)};
        const float away = isDust ? random.Float(0.15f, 0.5f) : random.Float(0.5f, 1.3f);
        sparks.push_back({.from = from,
                          .way = {from.x * away + random.Float(-40, 40), from.y * away - (isDust ? 20.0f : 70.0f)},
                          .size = isDust ? random.Float(70, 150) : random.Float(12, 30),
                          .late = random.Float(0, isDust ? 0.05f : 0.25f),
                          .spin = random.Float(-300, 300),
                          .color = isDust ? dustColors[random.Int(0, 3)] : sparkColors[random.Int(0, 4)],
                          .isDust = isDust});
    }
}

void PlaceBurst::OnUpdate() {
    if (Clock::RealNow() - start > seconds) node->Destroy();
}

void PlaceBurst::OnDraw(Canvas& canvas) {
    const float now = float(Clock::RealNow() - start);
    for (const Spark& spark : sparks) {
        // The latest spark may set off 0.25 s after the start, so each flight takes 0.85 s and the
        // last is over by 1.1 s, when the node goes.
        const float age = (now - spark.late) / (seconds - 0.25f);
        if (age <= 0 || age >= 1) continue;
        const float gone = 1 - (1 - age) * (1 - age);   // quick at first
        const Vec2 at = node->rect.Centre() +
                        Vec2{spark.from.x + spark.way.x * gone, spark.from.y + spark.way.y * gone + 160 * age * age * !spark.isDust};
        const float scale = spark.isDust ? 0.6f + gone : 1 - age * age, size = spark.size;
        const Rect place{at.x - size / 2, at.y - size / 2, size, size};
        Color color = spark.color;
        // Opaque for the first 0.44 or so of the flight, then it fades evenly. The minimum keeps
        // the value within a byte.
        if (spark.isDust) color.a = std::uint8_t(255 * std::min(1.0f, 1.8f * (1 - age)));
        canvas.Push({}, {scale, scale}, spark.spin * age, at, 1);
        if (spark.isDust) canvas.Sprite(place, "pictures/puff", color);
        else canvas.Shape(place, size / 5, color, color);
        canvas.Pop();
    }
}

}
