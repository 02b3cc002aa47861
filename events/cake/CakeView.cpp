/*
 * Draws a cake of several tiers from one number, height: its whole part counts finished tiers, its
 * fraction says how far the next one is. SetHeight jumps there, PlayHeight lets it grow or hands a
 * lower target to Drop, and OnDraw reads the tweened fields anew on each drawing. During a drop,
 * height is already the new value, while fallen and slide describe the piece on its way down.
 */
#include "events/cake/CakeView.h"
#include "core/sound/Sound.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace velmora {

template struct Components<CakeView>;

static constexpr float Pi = 3.14159265f;
static constexpr float Width = 640, Rim = 34;   // of the stand; how high an edge looks that runs around
static constexpr float TierHeight = 138, Foot = 126, Top = 96;
// From the bottom up. The heights add up to TierHeight, 50 + 19 + 50 + 19 = 138, so that the next
// tier stands exactly on this one; change them together.
static constexpr struct {
    const char* picture;
    float height;
} layers[] = {{"pictures/cakes/sponge", 50}, {"pictures/cakes/cream", 19}, {"pictures/cakes/sponge", 50}, {"pictures/cakes/cream", 19}};
static constexpr float Leaning = 0.12f;   // of its way down, while one still hopes
static constexpr float Baked = 0.8f;      // the share of a tier's points that its layers take; then comes the icing

void CakeLook::Describe(Fields& f) { f(FIELDS(sponge, cream, icing, dabs, fruit)); }

void CakeView::Describe(Fields& f) { f(FIELDS(height, tiers)); }

void CakeView::SetSkin(const std::string& skinId, int count) {
    if (!skinId.empty() && look.Name() != skinId) look = DataFile<CakeLook>(skinId);
    // At least one tier, or an empty cake of height 0 would count as whole and get its candles.
    tiers = std::max(count, 1);
}

void CakeView::SetHeight(float to) {
    // Running tweens write to height, joy and slide, and would overwrite the values set here.
    Tweens::Kill(*this);
    height = std::clamp(to, 0.f, float(tiers));
    joy = slide = fallen = 0;
}

Task<> CakeView::PlayHeight(float to) {
    to = std::clamp(to, 0.f, float(tiers));
    if (to < height) co_return co_await Drop(to);
    joy = 1;
    Tween::To(this, joy, 0, 1.4f).Ease(Ease::InQuad).Play();
    // A longer way takes longer: from 1.5 to 3 it is 0.5 + 0.5 * 1.5 = 1.25 seconds. The joy tween
    // beside it is not waited for.
    co_await Tween::To(this, height, to, 0.5f + 0.5f * (to - height)).Ease(Ease::InOutSine).Play().Ended();
}

Task<> CakeView::Drop(float to) {
    // The remaining cake is drawn at its new height at once; the old height is kept to draw the
    // piece that falls.
    fallen = std::exchange(height, to);
    co_await Tween::To(this, slide, Leaning, 0.7f).Ease(Ease::InOutSine).Play().Ended();
    // The component may have stopped during the wait; then neither the sound nor the second half
    // follows.
    if (!IsRunning()) co_return;
    Sound::Play(AudioEvent::InventoryTrash);
    co_await Tween::To(this, slide, 1, 0.9f).Ease(Ease::InQuad).Play().Ended();
    // With fallen back at 0, OnDraw no longer finds a piece above height.
    fallen = slide = 0;
}

/// Where things stand, in canvas units.
struct CakeView::Table {
    Canvas& canvas;
    Vec2 plate;   // the middle of its upper side
    float unit, now;

    // Each tier is narrower than the one below: with four tiers 500, 417.5, 335 and 252.5 units.
    // Counting at least three keeps a cake of two from tapering too fast: its second tier is 390
    // wide.
    float WidthOf(int tier, int tiers) const { return unit * (500 - 330 * float(tier) / float(std::max(tiers, 3))); }
    float FootOf(float tier) const { return plate.y - unit * TierHeight * tier; }
    void Put(std::string_view picture, Vec2 foot, Vec2 size, Color tint = {}, Fill fill = {}) const {
        canvas.Sprite({foot.x - size.x / 2, foot.y - size.y, size.x, size.y}, picture, tint, fill);
    }
};

void CakeView::DrawTier(const Table& table, int tier, float done) const {
    const float unit = table.unit, width = table.WidthOf(tier, tiers);
    float foot = table.FootOf(float(tier));
    for (int i = 0; i < 4; ++i) {
        // Each layer takes a quarter of the baked share. At done = 0.5 this is 2.5 - i: two layers
        // lie, the third is half there and the fourth has not begun.
        const float there = std::clamp(done / Baked * 4 - float(i), 0.f, 1.f);
        // Leaving here skips the icing too, which is right: a layer that has not begun means done
        // is at most 0.6.
        if (there <= 0) return;
        const bool isCream = i % 2;
        const float above = (1 - there) * (1 - there) * 70 * unit;   // it comes from above
        table.canvas.Push({0, -above}, {1, 1}, 0, {}, std::min(there * 2, 1.f));
        // Cream reaches 8 units further down over the sponge and is a little wider; as its picture
        // is also 8 higher, its upper edge stays in place.
        table.Put(layers[i].picture, {table.plate.x, foot + unit * (Rim / 2 + (isCream ? 8 : 0))},
                  {width * (isCream ? 1.02f : 1), unit * (layers[i].height + Rim + (isCream ? 8 : 0))},
                  isCream ? look->cream : look->sponge);
        table.canvas.Pop();
        // Goes up by the layer without its Rim, so the pictures overlap by that much.
        foot -= unit * layers[i].height;
    }
    // At done = 0.9 half of the icing has run down, and 0.25 + 0.75 * 0.5 = 0.625 of its picture
    // is filled from the top.
    const float flown = (done - Baked) / (1 - Baked);
    if (flown > 0)
        table.Put("pictures/cakes/icing", {table.plate.x, foot - unit * (Rim / 2 + 8) + unit * 160}, {width * 1.04f, unit * 160},
                  look->icing, {0.25f + 0.75f * std::min(flown, 1.f), FillFrom::Top});
}

/// Dabs of cream around the near edge, with fruit on every second one.
void CakeView::DrawTopping(const Table& table, int tier, float done) const {
    const float size = std::clamp((done - 0.93f) / 0.07f, 0.f, 1.f) * table.unit;
    if (size <= 0) return;
    const float width = table.WidthOf(tier, tiers), edge = table.FootOf(float(tier + 1));
    // Made odd, so that one dab sits in the middle: a width of 500 gives 9, 417.5 gives 8 and so
    // 9, 335 gives 6 and so 7.
    const int count = int(width / table.unit / 52) | 1;
    for (int i = 0; i < count; ++i) {
        // Of 9 dabs the order is 0, 8, 1, 7 and so on to 4, so those nearer the middle overlap
        // their outer neighbours.
        const int dab = i % 2 ? count - 1 - i / 2 : i / 2;   // from the sides to the middle
        const float angle = Pi * (float(dab) + 0.5f) / float(count);
        const Vec2 foot{table.plate.x - std::cos(angle) * (width / 2 - 26 * table.unit),
                        edge + (std::sin(angle) * Rim / 2 + 8) * table.unit};
        table.Put("pictures/cakes/dab", foot, {58 * size, 54 * size}, look->dabs);
        // Compares with the parity of the middle dab, which therefore has fruit: of 9 dabs the
        // even ones, of 7 dabs 1, 3 and 5.
        if (dab % 2 == (count / 2) % 2) table.Put(look->fruit, {foot.x, foot.y - 26 * size}, {52 * size, 56 * size});
    }
}

void CakeView::DrawCandles(const Table& table) const {
    const float unit = table.unit;
    for (int i = 0; i < 3; ++i) {
        const Vec2 foot{table.plate.x + float(i - 1) * 42 * unit, table.FootOf(float(tiers)) - unit * (i == 1 ? 6 : 0)};
        // Two sines of different speed, shifted for each candle, keep the flames from moving
        // alike. The result stays within 0.82 and 1.18.
        const float flicker = 1 + 0.12f * std::sin(table.now * 11 + float(i) * 2) + 0.06f * std::sin(table.now * 23 + float(i));
        table.Put("pictures/cakes/candle", foot, {22 * unit, 74 * unit});
        table.canvas.Push({}, {1 / flicker, flicker}, 5 * std::sin(table.now * 3 + float(i)), {foot.x, foot.y - 58 * unit}, 1);
        table.Put("pictures/cakes/flame", {foot.x, foot.y - 54 * unit}, {34 * unit, 50 * unit});
        table.canvas.Pop();
    }
}

// Toppings come after all the tiers, or an upper tier would cover the dabs around its foot; from
// the top down, the nearer lower ones lie in front. A to of 2.5 draws tiers 0 and 1 whole and tier
// 2 half.
void CakeView::DrawTiers(const Table& table, int from, float to) const {
    for (int tier = from; float(tier) < to; ++tier) DrawTier(table, tier, std::min(to - float(tier), 1.f));
    if (to >= float(tiers)) DrawCandles(table);
    for (int tier = int(to); tier >= from; --tier) DrawTopping(table, tier, std::min(to - float(tier), 1.f));
}

void CakeView::DrawCrumbs(const Table& table) const {
    for (int i = 0; i < 14; ++i) {
        // Sines of the index serve as fixed random numbers, so each crumb keeps its own path from
        // one drawing to the next.
        const float t = slide * 1.2f, way = std::sin(float(i) * 12.9f) * 230 + 90, up = 90 + 70 * std::sin(float(i) * 7.1f);
        const Vec2 at{table.plate.x + way * t * table.unit, table.FootOf(height) + (-up * 4 * t * (1 - t) + 260 * t * t) * table.unit};
        const float size = (16 + 10 * std::sin(float(i) * 3.3f)) * table.unit * (1 - slide * 0.5f);
        table.canvas.Push({}, {1, 1}, float(i) * 40 + slide * 300, at, std::min(1.f, (1 - slide) * 4));
        table.Put("pictures/cakes/crumb", {at.x, at.y + size / 2}, {size * 1.3f, size}, i % 3 ? look->sponge : look->cream);
        table.canvas.Pop();
    }
}

void CakeView::OnDraw(Canvas& canvas) {
    if (!look) return;
    const Rect place = node->rect;
    // Canvas units for one unit of the design, from whichever side is tighter. Four tiers need 126
    // + 96 + 552 = 774 in height, so a place of 640 by 774 gives 1.
    const float whole = Foot + Top + TierHeight * float(tiers), unit = std::min(place.w / Width, place.h / whole);
    const Table table{canvas, {place.Centre().x, place.y + place.h - Foot * unit}, unit, float(std::fmod(Clock::RealNow(), 1e4))};

    if (height >= float(tiers)) {
        const float size = 900 * unit;
        canvas.Push({}, {1, 1}, table.now * 8, place.Centre(), 0.7f);
        canvas.Sprite({place.Centre().x - size / 2, place.Centre().y - size / 2, size, size}, "pictures/sunburst");
        canvas.Pop();
    }
    table.Put("pictures/cakes/stand", {table.plate.x, table.plate.y + Foot * unit}, {Width * unit, 170 * unit});

    // Drawn before the real cake, which then covers it, and from the foot of the unfinished tier
    // on.
    if (height < float(tiers)) {   // as it will be one day
        canvas.Push({}, {1, 1}, 0, {}, 0.16f);
        DrawTiers(table, int(height), float(tiers));
        canvas.Pop();
    }
    const float wobble = joy * 0.03f * std::sin(table.now * 16);
    canvas.Push({}, {1 - wobble, 1 + wobble}, 0, table.plate, 1);
    DrawTiers(table, 0, height);
    canvas.Pop();
    if (fallen <= height) return;
    const int rest = int(height);
    const Vec2 corner{table.plate.x + table.WidthOf(rest, tiers) / 2, table.FootOf(height)};
    // The piece turns around the right end of the edge where it breaks off. The shift goes with
    // the square of slide, so at Leaning it has moved by barely 3 and 6 units but turned by over
    // 11: it tips first and drops later.
    canvas.Push(Vec2{190, 420} * (slide * slide * unit), {1, 1}, slide * 95, corner, std::min(1.f, (1 - slide) * 3));
    DrawTiers(table, rest, fallen);
    canvas.Pop();
    if (slide > Leaning) DrawCrumbs(table);
}

}
