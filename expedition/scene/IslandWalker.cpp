/*
 * Moves and animates a figure on the island: it walks, jumps with a fade, and works with a tool or
 * bare hands. Changes of position go through PlaceAt, which keeps the logical spot, the node's
 * shift and its draw order in step. Walk, Jump and Work are tasks that run over many frames; Walk
 * raises a flag that the late update turns into the animator's speed, while Work tells its
 * listeners of each stroke.
 */
#include "expedition/scene/IslandWalker.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/animator/Animator.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/people/Person.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<IslandWalker>;

namespace {

constexpr struct {
    std::string_view deed, tool;
    float drawn, struck;   // the tool's turns
} swings[] = {
    {"Shovel", "shovel", -12, -46}, {"Pickaxe", "pickaxe", 28, -58}, {"Axe", "axe", 28, -58},
    {"Hammer", "hammer", 24, -50},  {"Build", "hammer", 24, -50},    {"Water", "watering_can", 4, -30},
};
constexpr float swingTime = 0.16f;

}

void IslandWalker::Describe(Fields& f) { f(FIELDS(person, body, grip, tool, moveSpeed)); }

Ref<Animator> IslandWalker::Animator() const { return person->node->Get<velmora::Animator>(); }

void IslandWalker::SetSize(float height) {
    for (const Ref<Node>& each : {node, body, person->node}) each->box.size = {height * 0.55f, height};
}

void IslandWalker::PlaceAt(Vec2 spot) {
    place = spot;
    // The size is read here, so after SetSize the shift is right only once PlaceAt has run again.
    // With size 55 by 100, the spot (100, 200) gives the shift (72.5, 103): centred across, with
    // the lower edge at 203.
    const Vec2 size = node->box.size;
    node->box.shift = {spot.x - size.x / 2, spot.y + 3 - size.y};
    node->box.order = spot.y + 1;
}

void IslandWalker::Face(Vec2 spot) {
    // A sideways difference of 1 or less keeps the old facing, so a walk straight up or down
    // doesn't flip the figure.
    if (std::abs(spot.x - place.x) > 1) body->scale.x = spot.x > place.x ? -1 : 1;
}

Task<> IslandWalker::Walk(Vec2 spot) {
    AtEnd stands([this] { isWalking = false; });
    isWalking = true;
    const Vec2 from = place;
    const float length = Distance(from, spot);
    Face(spot);
    // At length 0 the loop is skipped, which also avoids dividing by zero. A length of 600 at
    // speed 300 takes about two seconds.
    for (float gone = 0; gone < length; gone += moveSpeed * float(Clock::Delta())) {
        PlaceAt(from + (spot - from) * (gone / length));
        co_await NextFrame();
    }
    // The last step of the loop falls short of the goal, so the exact spot is set here.
    PlaceAt(spot);
}

/// Her legs go on from one cell to the next.
void IslandWalker::OnLateUpdate() { Animator()->SetFloat("Speed", isWalking ? 3 : 0); }

Task<> IslandWalker::Jump(Vec2 spot) {
    co_await Tween::Fade(node, 0, 0.15f).Play().Ended();
    PlaceAt(spot);
    co_await Tween::Fade(node, 1, 0.3f).Play().Ended();
}

Task<> IslandWalker::Work(std::string deed, float seconds) {
    const auto* swing = std::ranges::find(swings, deed, [](const auto& each) { return each.deed; });
    if (swing == std::end(swings)) {
        Animator()->SetTrigger("Operating");
        AtEnd rests([animator = Animator()] {
            if (animator) animator->SetTrigger("OperatingOff");
        });
        // Time is rounded up to whole strokes: 1 second gives three, at 0.4, 0.8 and 1.2.
        for (float worked = 0; worked < seconds; worked += 0.4f) {
            co_await Seconds(0.4);
            OnStruck();
        }
        co_return;
    }
    tool->box.sprite = Format("pictures/island/tools/{0}", swing->tool);
    grip->SetActive(true);
    AtEnd putAway([grip = grip] {
        if (grip) grip->SetActive(false);
    });
    grip->turn = 0;
    // One round lasts 2.5 * 0.16 = 0.4 seconds, 0.24 to draw back and 0.16 to strike, the same
    // beat as work without a tool.
    for (float worked = 0; worked < seconds; worked += 2.5f * swingTime) {
        co_await Tween::Turn(grip, swing->drawn, swingTime * 1.5f).Ease(Ease::OutQuad).Scaled().Play().Ended();
        co_await Tween::Turn(grip, swing->struck, swingTime).Ease(Ease::InQuad).Scaled().Play().Ended();
        OnStruck();
    }
}

}
