/*
 * Lays items out in a strip around a scroll position, where 0 centres the strip and Reach limits
 * both sides. Drag sets the position from the finger, with growing resistance beyond the ends.
 * OnLateUpdate measures the speed meanwhile, and after the release it springs back or glides on.
 * Place turns the position into place, alpha and scale for each item.
 */
#include "ui/widgets/RoundScrollView.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace velmora {

template struct Components<RoundScrollView>;

static constexpr float giving = 0.55f;   // how far it follows a finger beyond its end
static constexpr float grasp = 10;       // how fast a drag becomes its speed, each second
static constexpr float slowest = 1;

void RoundScrollView::Describe(Fields& f) {
    f(FIELDS(Elasticity, Inertia, itemWidth, virtualItems, alphaCurve, scaleCurve, roundCurve, roundEdge));
}

std::vector<Ref<Node>>::iterator RoundScrollView::Find(const Ref<Node>& item) {
    const auto found = std::ranges::find(items, item);
    if (found == items.end()) throw std::out_of_range("the strip does not hold this");
    return found;
}

bool RoundScrollView::ContainsItem(const Ref<Node>& item) const { return std::ranges::find(items, item) != items.end(); }

void RoundScrollView::AddItem(const Ref<Node>& item) {
    if (ContainsItem(item)) throw std::invalid_argument("the strip holds this already");
    item->SetParent(*node);
    items.push_back(item);
}

// The node only leaves the list: it stays a child here and keeps its last look. An unknown item
// throws.
void RoundScrollView::RemoveItem(const Ref<Node>& item) { items.erase(Find(item)); }

float RoundScrollView::Reach() const {
    // 8 items and 2 empty places of 20 span 180 between the first and last centre; in a width of
    // 100 that leaves 40 to each side. A strip that fits gives 0.
    const float length = float(int(items.size()) + virtualItems - 1) * itemWidth;
    return std::max(0.f, length - node->rect.w) / 2;
}

void RoundScrollView::SetContentAnchoredPosition(float newPosition) {
    // Values beyond Reach are accepted; the next late updates bring them back unless a drag goes
    // on.
    position = newPosition;
    Place();
}

void RoundScrollView::Drag(Vec2 at, Vec2 by) {
    // The first call of a drag takes the finger's place before this movement, so the movement
    // itself isn't lost.
    if (!std::exchange(isDragging, true)) start = position, grip = at.x - by.x, speedX = 0;
    const float wanted = start + at.x - grip, inside = std::clamp(wanted, -Reach(), Reach()), beyond = wanted - inside;
    const float width = std::max(1.f, node->rect.w);
    // The excess nears the width but doesn't reach it: 100 beyond the end of a strip 400 wide
    // shows as about 48.
    SetContentAnchoredPosition(inside + std::copysign((1 - 1 / (std::abs(beyond) * giving / width + 1)) * width, beyond));
}

/// Comes to rest at the target without swinging.
static float SmoothDamp(float from, float to, float& speed, float seconds, float passed) {
    const float rate = 2 / seconds, way = rate * passed, left = from - to;
    // The fraction stands in for the exponential decay of a critically damped spring, so long
    // frames stay stable too.
    const float decay = 1 / (1 + way + 0.48f * way * way + 0.235f * way * way * way), push = (speed + rate * left) * passed;
    speed = (speed - rate * push) * decay;
    return to + (left + push) * decay;
}

void RoundScrollView::OnLateUpdate() {
    const float passed = Clock::UnscaledDelta();
    if (passed <= 0) return;
    const float inside = std::clamp(position, -Reach(), Reach());
    // The measured speed is smoothed: at 60 frames a second it moves a sixth of the way to the
    // newest value, so one uneven frame hardly changes the throw.
    if (isDragging) speedX += ((position - before) / passed - speedX) * std::min(1.f, grasp * passed);
    else if (std::abs(position - inside) > 0.1f) position = SmoothDamp(position, inside, speedX, Elasticity, passed);
    else {
        // The power makes the glide independent of the frame rate: with 0.135, about 0.37 of the
        // speed is left after half a second.
        speedX *= Inertia > 0 ? std::pow(Inertia, passed) : 0;
        if (std::abs(speedX) < slowest) speedX = 0;
        position = inside + speedX * passed;
    }
    before = position;
    Place();
}

void RoundScrollView::Place() {
    const float half = node->rect.w / 2, bend = half - roundEdge;
    // Without a width the share below would divide by zero.
    if (half <= 0) return;
    float x = position - float(int(items.size()) + virtualItems - 1) * itemWidth / 2;
    for (const Ref<Node>& item : items) {
        // Runs from 0 at the left edge to 1 at the right; items outside keep the value of their
        // edge.
        const float share = (half + std::clamp(x, -half, half)) / (2 * half);
        float seen = x;
        if (roundEdge > 0 && x > bend) {
            const float angle = roundCurve(std::min(1.f, (x - bend) / roundEdge)) * std::numbers::pi_v<float> / 2;
            // Where the curve gives 0 the item stays at x; where it gives 1 the cosine is 0 and
            // draws it back to the start of the bend.
            seen = bend + (x - bend) * std::cos(angle);
        }
        item->position = {seen, 0};
        item->alpha = alphaCurve(share);
        item->scale = Vec2{1, 1} * scaleCurve(share);
        x += itemWidth;
    }
}

}
