#include "engine/tween/Ease.h"
#include <cmath>
#include <numbers>

namespace velmora {

static constexpr float pi = std::numbers::pi_v<float>;

/// A ball that comes to rest, told backwards: four arcs, each half as wide as the next.
static float Bounce(float k) {
    struct Arc {
        float middle, half;
    };
    for (Arc arc : {Arc{0, 4}, Arc{6, 2}, Arc{9, 1}, Arc{10.5f, 0.5f}}) {
        float away = 11 * (1 - k) - arc.middle;
        if (away <= arc.half) return (arc.half * arc.half - away * away) / 16;
    }
    return 0;
}

/// The part that speeds up; Out is its mirror, InOut one after the other.
static float In(Ease family, float k) {
    switch (family) {
        case Ease::InSine: return 1 - std::cos(k * pi / 2);
        case Ease::InQuad: return k * k;
        case Ease::InCubic: return k * k * k;
        case Ease::InQuart: return k * k * k * k;
        case Ease::InExpo: return std::pow(2.0f, 10 * (k - 1));
        case Ease::InBack: return k * k * (2.7f * k - 1.7f);
        case Ease::InElastic: return -std::pow(2.0f, 10 * (k - 1)) * std::sin((k - 1.075f) * 2 * pi / 0.3f);
        case Ease::InBounce: return Bounce(k);
        case Ease::InFlash: return k * std::abs(std::sin(2.5f * pi * k));
        default: return k;
    }
}

float Eased(Ease ease, float passed) {
    if (passed <= 0) return 0;
    if (passed >= 1) return 1;
    if (ease == Ease::Linear) return passed;
    int way = (int(ease) - 1) % 3;
    Ease family = Ease(int(ease) - way);
    if (way == 0) return In(family, passed);
    if (way == 1) return 1 - In(family, 1 - passed);
    return passed < 0.5f ? In(family, passed * 2) / 2 : 1 - In(family, 2 - passed * 2) / 2;
}

}
