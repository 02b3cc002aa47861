/*
 * Lays a lit hole with a pointing hand over a thing, and hands on what the player does there. Init
 * takes over the step; until the hole is passed, each late update fits it again, so it follows a
 * thing that scrolls. A tap is kept by Press and handed on whole by Click, while Drag and Drop
 * hand on a movement as it happens. Click and Drop both end in Complete, which tells the
 * TutorScreen above.
 */
#include "meta/lessons/TutorHighlightView.h"
#include "engine/animator/Animator.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "meta/lessons/Teachable.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static constexpr float stationSize = 200;
static constexpr float room = 18, smallest = 110, mostRadius = 60, fromEdge = 6;   // around a thing
static constexpr float handSize = 160;                                             // from its tip on

template struct Components<TutorHighlightView>;

void TutorHighlightView::Describe(Fields& f) { f(FIELDS(hand, finger, dragFinger, outline)); }

void TutorHighlightView::Init(const HoleTarget& hole, const TutorScreenArgs& step) {
    target = hole.target;
    // The point named by the thing replaces it altogether: the hole is fitted to it, and it is the
    // one asked to hear the tap.
    if (const Ref<Teachable> thing = target->Get<Teachable>(); thing && thing->FingerPoint()) target = thing->FingerPoint();
    // Without fingers a tap still completes the step, but the thing hears nothing of it.
    needClickOnTarget = !step.NoFingers;
    isPassed = isDragging = false;
    drag = hole.HighlightParams;
    finger->SetActive(!step.NoFingers && !drag);
    dragFinger->SetActive(!step.NoFingers && drag && drag->MoveEndPoint);
    outline->SetActive(step.ShowOutline);
    size = hole.size;
    offset = hole.offset;
    Fit();
    SetActive(true);
    if (dragFinger->IsActive()) Run(DragAnim());
}

void TutorHighlightView::OnLateUpdate() {
    // Once passed, the hole stays where it is while it hides, wherever the tap has sent the thing.
    if (!isPassed) Fit();
    TurnHand();
}

/// Over the thing, as large as the step says or as the thing itself. Nothing of it lies beyond the screen.
void TutorHighlightView::Fit() {
    if (!target) return;
    const Node& screen = *node->Parent();
    const Rect thing = Layout::OnScreen(*target), limits = screen.rect.Grown(-fromEdge);
    // The offset is in the thing's own units, so it is added before going to the screen and back
    // into the parent's space.
    const Vec2 middle = Layout::ToScreen(screen).Back(Layout::ToScreen(*target)(target->rect.Centre() + offset));
    // Without a size a thing of 60 by 200 gets 110 by 236: 60 + 36 is below the smallest. A size
    // of {1, 1} gives 200 by 200.
    const Vec2 wanted = size == Vec2{} ? Vec2{std::max(thing.w + 2 * room, smallest), std::max(thing.h + 2 * room, smallest)}
                                       : Vec2{size.x * stationSize, size.y * stationSize};
    Rect hole{middle.x - wanted.x / 2, middle.y - wanted.y / 2, wanted.x, wanted.y};
    // Cut to the screen only while at least 55 is left each way. A thing further out keeps its
    // whole hole.
    if (const Rect seen = hole.Within(limits); seen.w >= smallest / 2 && seen.h >= smallest / 2) hole = seen;
    Box& box = node->box;
    box.isFloating = true;
    box.anchor = {0.5f, 0.5f};
    box.shift = hole.Centre() - screen.rect.Centre();
    // The hand stays on the middle of the thing, also where the hole has been cut and has its
    // middle elsewhere.
    hand->position = middle - hole.Centre();
    // Changes of up to 2, width and height together, are let go, so a thing that moves a little in
    // size doesn't keep resizing the hole.
    if (std::abs(hole.w - box.size.x) + std::abs(hole.h - box.size.y) > 2) box.size = {hole.w, hole.h};
    outline->box.radius = Radius();
}

/// Round where it was given a size; what it fits keeps its corners.
float TutorHighlightView::Radius() const {
    const float half = std::min(node->box.size.x, node->box.size.y) / 2;
    // A hole of 300 by 200 gets a radius of 100 if the step gave its size, and 60 if it was
    // fitted.
    return size == Vec2{} ? std::min(half, mostRadius) : half;
}

/// It comes from below on the right, and from another side where there is no room.
void TutorHighlightView::TurnHand() {
    const Rect stage = Layout::OnScreen(*node->Parent());
    const Vec2 tip = Layout::OnScreen(*hand).Centre();
    // On a stage 1000 high a tip at 900 would need 1060, so the hand is turned over. In the lower
    // right corner both are true, and the half turn alone already brings it from the upper left.
    const bool fromAbove = tip.y + handSize > stage.y + stage.h;
    const bool fromLeft = tip.x + handSize > stage.x + stage.w;
    hand->turn = fromAbove ? 180.f : 0;
    hand->scale.x = fromAbove == fromLeft ? 1.f : -1.f;   // upside down its sides have changed
}

/// From the middle of the hole.
Vec2 TutorHighlightView::PlaceOf(const Node& there) const { return Layout::OnScreen(there).Centre() - Layout::OnScreen(*node).Centre(); }

/// Shows the way again and again.
Task<> TutorHighlightView::DragAnim() {
    // Without a start of its own the way begins at the thing.
    const Ref<Node> from = drag->MoveStartPoint ? drag->MoveStartPoint : target, to = drag->MoveEndPoint;
    dragFinger->alpha = 0;
    co_await NextFrame();   // now the hole has its place
    // Both ends are checked again for each round and their places read anew, so the finger follows
    // a list that has moved.
    while (from && to) {
        dragFinger->position = PlaceOf(*from);
        co_await Tween::Fade(dragFinger, 1, 0.2f).Play().Ended();
        co_await Tween::Scale(dragFinger, 0.8f, 0.25f).Play().Ended();
        co_await Tween::Move(dragFinger, PlaceOf(*to), 1).Ease(Ease::InOutSine).Play().Ended();
        co_await Tween::Scale(dragFinger, 1, 0.25f).Play().Ended();
        co_await Tween::Fade(dragFinger, 0, 0.2f).Play().Ended();
    }
}

void TutorHighlightView::HideView() {
    // From here on a tap or a drop on the fading hole does nothing.
    isPassed = true;
    node->Get<Animator>()->SetTrigger("Hide");
}

Rect TutorHighlightView::OnScreen() const { return Layout::OnScreen(*node); }

// Worked out from the box that Fit has set, not from the last layout, so it holds at once. The
// margin is taken off again: a thing 200 wide has a hole of 236 and is lit for 200.
Rect TutorHighlightView::Lit() const {
    const Box& box = node->box;
    const Vec2 middle = node->Parent()->rect.Centre() + box.shift;
    return Rect{middle.x - box.size.x / 2, middle.y - box.size.y / 2, box.size.x, box.size.y}.Grown(-room);
}

// The thing hears nothing yet. Only the place is kept, for Click to hand on press, release and
// click together.
void TutorHighlightView::Press(Vec2 at) { pressedAt = at; }

Ref<PointerTarget> TutorHighlightView::Hearer() const {
    if (!needClickOnTarget || !target) return {};
    // A drag may be taken by something above the thing, a tap only by the thing itself.
    return drag ? target->FindAbove<PointerTarget>() : target->Get<PointerTarget>();
}

void TutorHighlightView::Click() {
    if (isPassed || !target) return;
    isPassed = true;   // it hands on one tap at most
    if (Ref<PointerTarget> hears = Hearer()) {
        // Before the press, so that the tap finds the staff free for it.
        if (const Ref<Teachable> thing = target->Get<Teachable>()) thing->MakeRoom();
        hears->Press(pressedAt);
        // Asked again after each call, as the press or the release may already have destroyed who
        // hears it.
        if (hears) hears->Release(pressedAt);
        if (hears) hears->Click();
    }
    Complete();
}

void TutorHighlightView::Drag(Vec2 at, Vec2 by) {
    Ref<PointerTarget> hears = Hearer();
    // Only the first movement gets in here: the showing finger goes, the screen is told, and the
    // thing is pressed at its middle, wherever the player took hold.
    if (!std::exchange(isDragging, true)) {
        dragFinger->SetActive(false);
        if (const Ref<TutorScreen> screen = node->FindAbove<TutorScreen>()) screen->OnDragStarted();
        if (hears) hears->Press(Layout::OnScreen(*target).Centre());
    }
    if (hears && hears->TakesDrag()) hears->Drag(at, by);
}

void TutorHighlightView::Drop(Vec2 at) {
    // A drop after the hole was passed is ignored, so the step can't complete twice.
    if (std::exchange(isPassed, true)) return;
    if (Ref<PointerTarget> hears = Hearer(); hears && hears->TakesDrag()) hears->Drop(at);
    // Completes wherever it was dropped; whether that was the right place isn't asked here.
    Complete();
}

/// Also when the tap has led into another scene.
void TutorHighlightView::Complete() {
    if (const Ref<TutorScreen> screen = node->FindAbove<TutorScreen>()) screen->OnActionCompleted(target);
}

}
