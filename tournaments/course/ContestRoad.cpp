/*
 * Draws the course of a contest as coloured bands with dashes along the middle, and the puffs that
 * rise behind vehicles. Route turns the flat list of numbers into a curve once and cuts it into
 * pieces, which OnDraw strokes for each band. Raise adds a puff, OnUpdate ages it, and OnDraw
 * moves, grows and fades it by that age.
 */
#include "tournaments/course/ContestRoad.h"
#include "engine/Random.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<ContestRoad>;
static constexpr float secondsOfPuff = 1.1f, piece = 420, step = 15, betweenDashes = 90;

void ContestRoad::Band::Describe(Fields& f) { f(FIELDS(width, color, down)); }
void ContestRoad::Describe(Fields& f) { f(FIELDS(way, startPoint, topPoint, bands, dash, puff)); }

const Way& ContestRoad::Route() {
    if (!pieces.empty()) return route;
    std::vector<Vec2> through;
    for (std::size_t i = 0; i + 1 < way.size(); i += 2) through.push_back({way[i], way[i + 1]});
    route = Way(through);
    for (float from = 0; from < route.Length(); from += piece) {
        pieces.emplace_back();
        // Each piece runs one step into the next: the first covers 0 to 435 while the second
        // begins at 420, so no gap shows where two strokes meet.
        for (float at = from; at <= from + piece + step; at += step) pieces.back().push_back(route.At(at));
    }
    return route;
}

void ContestRoad::Raise(Vec2 at) {
    Random& random = Random::Shared();
    puffs.push_back({at + Vec2{0, random.Float(18, 36)}, {random.Float(-54, -12), random.Float(-42, -9)}, random.Float(0.6f, 1.2f)});
}

void ContestRoad::OnUpdate() {
    for (Puff& one : puffs) one.age += Clock::UnscaledDelta() / secondsOfPuff;
    std::erase_if(puffs, [](const Puff& one) { return one.age >= 1; });
}

void ContestRoad::OnDraw(Canvas& canvas) {
    const Vec2 middle = node->rect.Centre();
    for (const Band& band : bands)
        for (const std::vector<Vec2>& line : pieces) canvas.Line(middle + Vec2{0, band.down}, line, band.width, band.color);
    for (float at = 0; at < route.Length(); at += betweenDashes) {
        const Vec2 place = middle + route.At(at);
        if (!canvas.Shows({place.x - 30, place.y - 30, 60, 60})) continue;
        canvas.Push({}, {1, 1}, route.TurnAt(at), place, 1);
        canvas.Shape({place.x - 21, place.y - 4, 42, 8}, 4, dash, dash);
        canvas.Pop();
    }
    for (const Puff& one : puffs) {
        const Vec2 place = middle + one.at + one.drift * one.age;
        // Age runs from 0 to 1, so a puff of size 1 grows from 0.4 to 1.4. OnUpdate drops it at 1,
        // which keeps the alpha below from going negative.
        const float size = one.size * (0.4f + one.age);
        canvas.Push({}, {size, size}, 0, place, 1);
        canvas.Sprite({place.x - 42, place.y - 42, 84, 84}, "pictures/puff",
                      {puff.r, puff.g, puff.b, std::uint8_t(float(puff.a) * (1 - one.age))});
        canvas.Pop();
    }
}

}
