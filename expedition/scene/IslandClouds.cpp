/*
 * Covers the closed zones of an island with clouds and sends them off when a zone opens. Show
 * rebuilds the list from the map but keeps clouds of zones that are being lifted; Lift notes the
 * time and gives the zone's clouds staggered starts. OnDraw derives the whole movement from those
 * times, and OnUpdate removes what has left. Lift has to come before the Show that sees the zone
 * open, or its clouds vanish at once.
 */
#include "expedition/scene/IslandClouds.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Pictures.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandPlaces.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<IslandClouds>;

static constexpr float wakes = 0.7f, between = 0.06f, leaves = 2.4f;   // seconds
static constexpr float apart = 430;                                    // those with a face

void IslandClouds::Describe(Fields& f) { f(FIELDS(kind, hasLegs)); }

void IslandClouds::Show(const Island& island) {
    // Clouds on their way out survive a rebuild; the others are made again below.
    std::erase_if(clouds, [&](const Cloud& cloud) { return !lifted.contains(cloud.zone); });
    if (kind.empty()) return;
    const std::string picture = "pictures/island/" + kind;
    const Cell size = island.map.Size();
    middle = IslandPlaces::SizeOf(island.map).x / 2;
    const auto isOpen = [&](Cell cell) {
        const char zone = island.map.ZoneAt(cell);
        return zone != ' ' && island.Status(zone) == MapObjectStatusEnum::Open;
    };
    // True if the cell or one of its eight neighbours holds part of a thing in an open zone that
    // is not scenery. Such a cloud gets no face, since faces are drawn in front.
    const auto hides = [&](Cell cell) {   // something that the player is looking for
        return std::ranges::any_of(island.map.Things(), [&](const Thing& thing) {
            return thing.kind->is != ThingType::scenery && isOpen(thing.cells[0]) &&
                   std::ranges::any_of(thing.cells, [&](Cell at) { return std::abs(at.x - cell.x) <= 1 && std::abs(at.y - cell.y) <= 1; });
        });
    };
    for (int y = 0; y < size.y; ++y)
        for (int x = 0; x < size.x; ++x) {
            const Cell cell{x, y};
            const char zone = island.map.ZoneAt(cell);
            if (zone == ' ' || isOpen(cell) || lifted.contains(zone)) continue;
            const unsigned chance = IslandPlaces::ChanceAt(cell, 9);
            bool isNear = false;
            // Looks one and two cells away in a straight line: from (5, 5) with (6, 5) beside it,
            // the second is (7, 5).
            for (const Cell beside : Beside(cell)) isNear |= isOpen(beside) || isOpen({2 * beside.x - x, 2 * beside.y - y});
            const Vec2 foot = IslandPlaces::FootOf(cell);
            const bool hasFace = isNear && !hides(cell) && std::ranges::none_of(clouds, [&](const Cloud& other) {
                                     return other.hasFace && !lifted.contains(other.zone) && Distance(other.foot, foot) < apart;
                                 });
            // Roughly one cell in four without a face stays bare.
            if (!hasFace && chance / 7 % 4 == 3) continue;
            Cloud& cloud = clouds.emplace_back();
            cloud.zone = zone;
            // One number per cell decides the shift, picture, size and pace. The shift runs from a
            // third of a cell left, for remainder 0, to a third right, for remainder 4.
            cloud.foot = foot + Vec2{(float(chance % 5) / 2 - 1) * IslandPlaces::cellSize.x / 3, 0};
            cloud.picture = picture + (hasFace ? "_asleep" : chance % 3 == 0 ? "" : chance % 3 == 1 ? "_2" : "_3");
            cloud.size = 0.92f + float(chance % 11) * 0.02f;
            cloud.pace = 0.6f + float(chance % 7) * 0.08f;
            cloud.hasFace = hasFace;
            cloud.density = island.Status(zone) == MapObjectStatusEnum::Unlocked && !hasFace ? 0.5f : 1;
        }
    // Sorted by foot, so nearer clouds cover farther ones; the added 10000 brings those with a
    // face to the front. Lift staggers the departures in this order too.
    std::ranges::stable_sort(clouds, {}, [](const Cloud& cloud) { return cloud.foot.y + (cloud.hasFace ? 10000.f : 0.f); });
}

AudioEvent IslandClouds::LiftSound() const {
    if (kind.empty()) return AudioEvent::SandRises;
    return hasLegs ? AudioEvent::SheepWakes : AudioEvent::CloudWakes;
}

// Departures are counted from the opening: the zone's first cloud starts at 0.7 seconds, the
// second at 0.76, the third at 0.82.
void IslandClouds::Lift(char zone) {
    lifted[zone] = Clock::RealNow();
    float next = wakes;
    for (Cloud& cloud : clouds) {
        if (cloud.zone != zone) continue;
        if (cloud.hasFace || hasLegs) cloud.picture = "pictures/island/" + kind + (hasLegs ? "_up" : "_awake");
        cloud.leavesAt = next;
        next += between;
    }
}

void IslandClouds::Nudge(Cell cell) {
    const Vec2 foot = IslandPlaces::FootOf(cell);
    for (Cloud& cloud : clouds)
        if (Distance(cloud.foot, foot) < IslandPlaces::cellSize.x) cloud.nudged = Clock::RealNow();
}

void IslandClouds::OnUpdate() {
    if (lifted.empty()) return;
    const double now = Clock::RealNow();
    std::erase_if(clouds, [&](const Cloud& cloud) {
        const auto opened = lifted.find(cloud.zone);
        return opened != lifted.end() && now > opened->second + cloud.leavesAt + leaves;
    });
    // A zone is forgotten once its last cloud is gone; until then Show builds no new clouds on it.
    std::erase_if(
        lifted, [&](const auto& zone) { return std::ranges::none_of(clouds, [&](const Cloud& each) { return each.zone == zone.first; }); });
}

/// Of clouds that pass high above.
void IslandClouds::DrawShadows(Canvas& canvas) const {
    constexpr int count = 6;
    const Rect whole = node->rect;
    for (int i = 0; i < count; ++i) {
        // Wraps around beyond the width, starting left of the edge. Multiplying by 5 modulo 6
        // gives the six shadows the rows 0, 5, 4, 3, 2, 1, so no two share one.
        const float way = float(std::fmod(Clock::RealNow() * (14 + i % 3 * 5) + i * 977, whole.w + 700));
        const float size = 1 + 0.2f * float(i % 3);
        canvas.Sprite({whole.x + way - 650, whole.y + whole.h * (float(i * 5 % count) + 0.3f) / count, 600 * size, 280 * size},
                      "pictures/island/cloud_shadow");
    }
}

void IslandClouds::OnDraw(Canvas& canvas) {
    DrawShadows(canvas);
    const double now = Clock::RealNow();
    for (const Cloud& cloud : clouds) {
        std::string picture = cloud.picture;
        const Vec2 size = Pictures::SizeOf(picture) * cloud.size;
        Vec2 foot = cloud.foot + Vec2{node->rect.x, node->rect.y};
        foot.y += 6 * std::sin(float(now) * cloud.pace + cloud.foot.x);
        float grown = 1, alpha = cloud.density;
        // A nudge shakes the cloud sideways for one second, dying down evenly.
        if (const float ago = float(now - cloud.nudged); ago < 1) {
            foot.x += 14 * std::sin(ago * 25) * (1 - ago);
            grown = 1 + 0.06f * (1 - ago);
        }
        if (const auto opened = lifted.find(cloud.zone); opened != lifted.end()) {
            // Runs from 0 to 1 over the 2.4 seconds of leaving and stays 0 while the cloud waits
            // for its start.
            const float age = std::clamp((float(now - opened->second) - cloud.leavesAt) / leaves, 0.f, 1.f);
            if (hasLegs && age > 0) {   // over a fence that isn't there
                // 12.6 is about four times pi, so a departure has four hops.
                const float hop = std::abs(std::sin(age * 12.6f));
                foot.y -= 130 * hop;
                picture = "pictures/island/" + kind + (hop > 0.3f ? "_hop" : "_up");
            }
            // Clouds left of the middle go left, the others right, slowly at first because the age
            // is squared. The rise of 90 is reached halfway, where the fading begins.
            foot += Vec2{(cloud.foot.x < middle ? -1.f : 1.f) * 900 * age * age, -90 * std::sin(std::min(1.f, age * 2) * 1.5708f)};
            grown = 1 + 0.15f * std::min(1.f, age * 3);
            alpha *= std::min(1.f, (1 - age) * 2);
        }
        const Rect place{foot.x - size.x / 2, foot.y + 40 * cloud.size - size.y, size.x, size.y};
        if (alpha <= 0 || !canvas.Shows(place.Grown(40))) continue;
        if (grown != 1) canvas.Push({}, {grown, grown}, 0, place.Centre(), 1);
        canvas.Sprite(place, picture, {255, 255, 255, std::uint8_t(255 * alpha)});
        if (grown != 1) canvas.Pop();
    }
}

}
