/*
 * Answers where people may stand and how they get from floor to floor. Spots are pulled onto the
 * nearest floor open to the walker, and a route joins floors through lifts that touch both.
 * Without floors the map sets no limits: SamplePosition gives the spot back and FindPath draws a
 * straight line.
 */
#include "level/people/HotelMap.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include <cmath>
#include <limits>

namespace velmora {

template struct Components<HotelMap>;
static constexpr float infinity = std::numeric_limits<float>::infinity();


void HotelMap::Describe(Fields& f) { f(FIELDS(floors, lifts)); }
void HotelMap::Floor::Describe(Fields& f) { f(FIELDS(area, servantsOnly)); }
void HotelMap::Lift::Describe(Fields& f) { f(FIELDS(x, top, bottom, servantsOnly)); }

Vec2 HotelMap::Floor::Nearest(Vec2 spot) const {
    return {std::clamp(spot.x, area.x, area.x + area.w), std::clamp(spot.y, area.y, area.y + area.h)};
}

bool HotelMap::Lift::Reaches(const Floor& floor) const {
    // Edges count, and y grows downwards. A lift from 100 to 500 reaches a floor with y 480 and
    // height 60, since 100 <= 540 and 500 >= 480.
    return x >= floor.area.x && x <= floor.area.x + floor.area.w && top <= floor.area.y + floor.area.h && bottom >= floor.area.y;
}

/// Who comes out of a pool has no place in the layout yet; his parent's middle is where he will get it.
static Vec2 PlaceInParent(const Node& thing) {
    const Node* parent = thing.Parent();
    if (!parent || thing.box.isFloating || parent->box.flow != Flow::Free) return {thing.rect.Centre().x, thing.rect.y + thing.rect.h};
    // The box will be centred in its parent, so half its height further down lies its lower edge.
    return parent->rect.Centre() + Vec2{0, thing.box.size.y / 2};
}

Vec2 HotelMap::SpotOf(const Node& thing) const {
    const Vec2 inParent = PlaceInParent(thing) + thing.position;
    const Vec2 seen = thing.Parent() ? Layout::ToScreen(*thing.Parent())(inParent) : inParent;
    return Layout::ToScreen(*node).Back(seen) - Vec2{node->rect.x, node->rect.y};
}

const HotelMap::Floor* HotelMap::FloorAt(Vec2 spot, bool isServant) const {
    const Floor* nearest = nullptr;
    // On equal distance the earlier floor in the list wins.
    for (const Floor& floor : floors)
        if ((isServant || !floor.servantsOnly) &&
            (!nearest || Distance(floor.Nearest(spot), spot) < Distance(nearest->Nearest(spot), spot)))
            nearest = &floor;
    return nearest;
}

std::optional<Vec2> HotelMap::SamplePosition(Vec2 spot, float distance, bool isServant) const {
    if (floors.empty()) return spot;
    const Floor* floor = FloorAt(spot, isServant);
    if (!floor || Distance(floor->Nearest(spot), spot) > distance) return {};
    return floor->Nearest(spot);
}

/// Each round reaches what is one lift further away.
std::optional<HotelMap::Path> HotelMap::FindPath(Vec2 from, Vec2 to, bool isServant) const {
    if (floors.empty()) return Path{{from, to}, Distance(from, to)};
    const Floor *first = FloorAt(from, isServant), *last = FloorAt(to, isServant);
    if (!first || !last) return {};
    // Infinite length and no corners mark a floor that has not been reached.
    std::vector<Path> best(floors.size(), {{}, infinity});   // to each floor
    best[std::size_t(first - floors.data())] = {{from}, 0};
    // The flag is cleared as each round begins; a round that shortens nothing is the last.
    for (bool isShorter = true; std::exchange(isShorter, false);)
        for (std::size_t here = 0; here < floors.size(); ++here)
            for (const Lift& lift : lifts) {
                if (best[here].length == infinity || (lift.servantsOnly && !isServant) || !lift.Reaches(floors[here])) continue;
                for (std::size_t there = 0; there < floors.size(); ++there) {
                    if (there == here || (floors[there].servantsOnly && !isServant) || !lift.Reaches(floors[there])) continue;
                    // He boards and leaves at the middle height of a floor, at the lift's x.
                    const Vec2 in = floors[here].Nearest({lift.x, floors[here].area.Centre().y});
                    const Vec2 out = floors[there].Nearest({lift.x, floors[there].area.Centre().y});
                    const float length = best[here].length + Distance(best[here].corners.back(), in) + Distance(in, out);
                    // A gain must exceed 0.01, so that rounding cannot keep the rounds going. With
                    // 200 to the lift and 300 of riding, a floor still at infinity gets 500.
                    if (length >= best[there].length - 0.01f) continue;
                    best[there] = best[here];
                    best[there].corners.insert(best[there].corners.end(), {in, out});
                    best[there].length = length;
                    isShorter = true;
                }
            }
    Path& path = best[std::size_t(last - floors.data())];
    // The last floor has no corners when no chain of usable lifts leads to it.
    if (path.corners.empty()) return {};
    // Only the end is pulled onto a floor; the path starts at the given spot, even beside one.
    const Vec2 end = last->Nearest(to);
    path.length += Distance(path.corners.back(), end);
    path.corners.push_back(end);
    return path;
}

bool HotelMap::IsOnLift(Vec2 spot) const {
    // Floors come first: within one unit of a floor he counts as standing there, even inside a
    // shaft.
    for (const Floor& floor : floors)
        if (Distance(floor.Nearest(spot), spot) < 1) return false;
    for (const Lift& lift : lifts)
        if (std::abs(lift.x - spot.x) < 1 && spot.y > lift.top && spot.y < lift.bottom) return true;
    return false;
}

}
