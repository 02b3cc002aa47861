/*
 * Moves one person about the house and plays what he does there. MoveTo splits a way into straight
 * walks, and Go does each by shifting node->position frame by frame. Spot adds that shift to the
 * laid-out rect, so one walk must end before the next is begun.
 */
#include "headquarters/staff/StaffUnitView.h"
#include "engine/animator/Animator.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/TouchEventTrigger.h"
#include "ui/people/Person.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<StaffUnitView>;

void StaffUnitView::Describe(Fields& f) { f(FIELDS(touch, person, moveSpeed)); }

Ref<Animator> StaffUnitView::Animator() const { return person->node->Get<velmora::Animator>(); }

Vec2 StaffUnitView::Spot() const {
    const Rect house = node->Parent()->rect;
    return Vec2{node->rect.Centre().x - house.x, node->rect.y + node->rect.h - house.y} + node->position;
}

void StaffUnitView::Face(bool right) {
    float& width = person->node->scale.x;
    width = right ? -std::abs(width) : std::abs(width);
}

Task<> StaffUnitView::Go(Vec2 spot) {
    // home is the spot without any shift. With home at 100 and a shift of 50, a walk to 400 ends
    // at a shift of 300, over a way of 250.
    const Vec2 home = Spot() - node->position, from = node->position, to = spot - home, way = to - from;
    const float length = std::hypot(way.x, way.y);
    if (length < 1) co_return;
    if (std::abs(way.x) > 1) Face(way.x > 0);
    Animator()->SetFloat("Speed", 3);
    for (float gone = 0; gone < length; gone += moveSpeed * float(Clock::Delta())) {
        node->position = from + way * (gone / length);
        co_await NextFrame();
    }
    node->position = to;
    Animator()->SetFloat("Speed", 0);
}

Task<> StaffUnitView::MoveTo(Vec2 spot, std::vector<float> floors, float stairs) {
    // floors must not be empty, as the nearest is dereferenced. With floors at 500 and 1200, a y
    // of 1262 gives 1200.
    const auto floorOf = [&](float y) { return *std::ranges::min_element(floors, {}, [y](float floor) { return std::abs(floor - y); }); };
    const float here = floorOf(Spot().y), there = floorOf(spot.y);
    if (here != there) {
        co_await Go({stairs, here});
        co_await Go({stairs, there});
    }
    co_await Go({spot.x, there});
}

Task<> StaffUnitView::Work(std::string deed, float seconds) {
    Animator()->SetTrigger(deed);
    co_await Seconds(seconds);
    if (deed == "Operating") Animator()->SetTrigger("OperatingOff");
}

}
