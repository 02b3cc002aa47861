/*
 * Draws a potted flower whose whole shape follows from one number, life, which is growth divided
 * by stages. SetSkin sets the colours and the number of stages and has to come before the stage
 * calls, which clamp to that number. SetGrowthStage jumps to a stage and PlayGrowthAnim glides
 * there, while joy fades from 1 to 0 and makes the plant shake. OnDraw keeps no state of its own:
 * each frame is worked out from life, joy and the clock, and painted from back to front.
 */
#include "events/flower/FloretView.h"
#include "core/sound/Sound.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<FloretView>;
static constexpr float Pi = 3.14159265f;

void FlowerLook::Describe(Fields& f) { f(FIELDS(petals, innerPetals, heart, leaves, petalsCount)); }

void FloretView::SetSkin(const std::string& skinId, int stagesCount) {
    // An empty id keeps the present look, and a look that is already there is not loaded again.
    if (!skinId.empty() && look.Name() != skinId) look = DataFile<FlowerLook>(skinId);
    // At least 1, because OnDraw divides by it.
    stages = float(std::max(stagesCount, 1));
}

void FloretView::SetGrowthStage(int stage) {
    // A tween still under way would go on writing growth and joy over the values set below.
    Tweens::Kill(*this);
    growth = std::clamp(float(stage), 0.f, stages);
    joy = 0;
}

Task<> FloretView::PlayGrowthAnim(int stage) {
    Sound::Play(AudioEvent::FloretFlowerGrowing);
    joy = 1;
    Tween::To(this, joy, 0, 1.6f).Ease(Ease::InQuad).Play();
    // Only the growth is awaited: the caller goes on after 1.1 seconds, while the shaking fades
    // for another half second. OutBack overshoots, so life may pass 1 for a moment.
    co_await Tween::To(this, growth, std::clamp(float(stage), 0.f, stages), 1.1f).Ease(Ease::OutBack).Play().Ended();
}

/// How far something has come that begins and ends at these shares of the flower's life.
static float Part(float life, float begin, float end) {
    // The clamped share is then smoothed so that it starts and stops gently: a quarter of the way
    // gives 0.16, half gives 0.5. begin and end must differ.
    const float t = std::clamp((life - begin) / (end - begin), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}

/// Puts pictures where their foot is, and leans them. Each is painted in one size and then stretched.
struct FloretView::Brush {
    Canvas& canvas;
    void Put(std::string_view picture, Vec2 foot, Vec2 size, float turn, Color tint = {}) const {
        constexpr float Painted = 100;
        if (size.x < 1 || size.y < 1) return;
        // The foot is the middle of the lower edge and stays in place under scaling and turning. A
        // leaf of 44 by 92 is the 100 by 100 picture scaled by 0.44 and 0.92.
        canvas.Push({}, size * (1 / Painted), turn, foot, 1);
        canvas.Sprite({foot.x - Painted / 2, foot.y - Painted, Painted, Painted}, picture, tint);
        canvas.Pop();
    }
};

/// Closed petals stand together like a bud; open ones form a circle.
void FloretView::DrawBlossom(const Brush& brush, Vec2 at, float turn, float size, float opened) const {
    const float length = size * (0.62f + 0.38f * opened);
    for (int ring = 0; ring < 2; ++ring) {
        // The inner ring has one petal fewer, and neither ring has fewer than three.
        const int count = std::max(look->petalsCount - ring, 3);
        const float reach = length * (ring ? 0.7f : 1), width = size * (ring ? 0.34f : 0.42f) * (0.8f + 0.2f * opened);
        for (int i = 0; i < count; ++i) {
            // Nine petals are painted as 0, 8, 1, 7, 2, 6, 3, 5, 4, so the middle one lies on top.
            const int petal = i % 2 ? count - 1 - i / 2 : i / 2;   // from the sides to the middle
            // Divided by count and not by count - 1, so that the first and last petal do not meet
            // in an open circle: nine petals reach from -160 to 160 degrees, which leaves the same
            // 40 between those two.
            const float side = (float(petal) - float(count - 1) / 2) / float(count);
            const float angle = side * (44 + (360 - 44) * opened) + float(ring) * 14 * opened;
            brush.Put("pictures/flowers/petal", at, {width, reach}, turn + angle, ring ? look->innerPetals : look->petals);
        }
    }
    const float heart = size * 0.44f * opened;
    // Put takes the foot, so half the height is added to centre the heart. In a closed bud its
    // size is 0 and Put skips it.
    brush.Put("pictures/flowers/heart", {at.x, at.y + heart / 2}, {heart, heart}, 0, look->heart);
    if (opened < 0.6f) brush.Put("pictures/flowers/calyx", {at.x, at.y + size * 0.1f}, {size * 0.42f, size * 0.3f}, turn, look->leaves);
}

void FloretView::OnDraw(Canvas& canvas) {
    if (!look) return;
    const Rect place = node->rect;
    // unit fits a drawing of 270 by 350 into the place without distortion. The clock is wrapped
    // because a large float would lose the fractions the swaying needs.
    const float unit = std::min(place.w / 270, place.h / 350), life = growth / stages, now = float(std::fmod(Clock::RealNow(), 1e4));
    const Brush brush{canvas};
    const Vec2 ground{place.x + place.w / 2, place.y + place.h - 88 * unit};

    // The stem leans with the wind, the more the higher.
    const float height = unit * (38 + 130 * Part(life, 0, 0.75f) + 10 * life);
    const float wind = unit * (5 + 9 * life) * (std::sin(now * 1.3f) + joy * 1.6f * std::sin(now * 9));
    auto along = [&](float t) { return Vec2{ground.x + wind * t * t, ground.y - height * t}; };
    // The angle follows the slope of the curve in along: sideways 2 * wind * t against a steady
    // height. So the pieces lie along the bent stem.
    auto lean = [&](float t) { return std::atan2(2 * wind * t, height) * 180 / Pi; };

    const float bloom = Part(life, 0.45f, 0.9f), glow = Part(life, 0.9f, 1) * (0.75f + 0.25f * std::sin(now * 2));
    if (glow > 0) {
        const float size = 330 * unit;
        canvas.Push({}, {1, 1}, now * 8, along(1), glow);
        canvas.Sprite({along(1).x - size / 2, along(1).y - size / 2, size, size}, "pictures/sunburst");
        canvas.Pop();
    }
    constexpr int Pieces = 9;
    for (int i = 0; i < Pieces; ++i) {
        const float t = float(i) / Pieces;
        // Each piece is 1.35 times as long as its share, so neighbours overlap and no gap shows
        // when the stem bends.
        brush.Put("pictures/flowers/stem", along(t), {unit * (9 + 5 * life), height / Pieces * 1.35f}, lean(t), look->leaves);
    }
    // A leaf takes 0.22 of life to unfold. The first begins at -0.1, so a flower at stage 0
    // already shows it at about 43 percent of its size.
    constexpr struct { float at, side, begin; } leaves[] = {{0.16f, 1, -0.1f}, {0.3f, -1, 0.1f}, {0.46f, 1, 0.24f}, {0.62f, -1, 0.38f}};
    for (const auto& leaf : leaves) {
        const float size = Part(life, leaf.begin, leaf.begin + 0.22f) * unit;
        const float turn = lean(leaf.at) + leaf.side * (62 + 5 * std::sin(now * 1.7f + leaf.at * 9));
        brush.Put("pictures/flowers/leaf", along(leaf.at), {44 * size, 92 * size}, turn, look->leaves);
        const float small = Part(life, 0.6f + leaf.begin * 0.5f, 0.8f + leaf.begin * 0.4f) * unit;
        // Only the three upper leaves get a side blossom, on the opposite side of the stem. The
        // last of them is full grown at a life of about 0.95.
        if (leaf.at > 0.25f && small > 0)
            DrawBlossom(brush, {along(leaf.at).x - leaf.side * 36 * small, along(leaf.at).y - 26 * small}, -leaf.side * 30, 40 * small,
                        bloom);
    }
    DrawBlossom(brush, along(1), lean(1), unit * (34 * Part(life, 0.12f, 0.4f) + 58 * Part(life, 0.4f, 0.95f)), bloom);

    const float pot = 170 * unit * (1 + 0.05f * joy * std::sin(now * 14));
    // Painted after the stem, so that it covers the stem's foot.
    canvas.Sprite({ground.x - pot / 2, ground.y - 20 * unit, pot, 106 * unit}, "pictures/flowers/pot");
    // Two butterflies half a turn apart, on a path like a lying eight. They come only when the
    // last stage is reached.
    for (int i = 0; i < 2 && life >= 1; ++i) {
        const float round = now * 0.9f + float(i) * Pi, size = 34 * unit;
        canvas.Sprite(
            {along(1).x + 118 * unit * std::cos(round) - size / 2, along(1).y + 52 * unit * std::sin(round * 2) - size / 2, size, size},
            "pictures/things/butterfly");
    }
}

}
