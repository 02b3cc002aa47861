#include "meta/lessons/TutorHighlightView.h"
#include "core/SceneSingleton.h"
#include "engine/animator/Animator.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "meta/lessons/Teachable.h"
#include "ui/widgets/CanvasPin.h"
#include <algorithm>

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<TutorHighlightView>(), true);

void TutorHighlightView::Describe(Fields& f) { f(FIELDS(finger, dragFinger, outline)); }

static constexpr float roomForFinger = 210;

/// The hole is an oval: what is long needs more room at its sides than above.
Vec2 TutorHighlightView::ScaleAround(Rect thing) const {
    return {(thing.w * 1.12f + 30) / node->box.size.x, (thing.h * 1.3f + 30) / node->box.size.y};
}

/// Where the screen ends below, a finger from there would be cut off. However long the hole is, it keeps its shape.
void TutorHighlightView::PointFromAbove(bool isAbove) {
    const Vec2 hole = node->scale, usual{42, 60};   // from the middle, as in the template
    const float size = std::min(hole.x, hole.y), side = isAbove ? -size : size;
    finger->turn = isAbove ? 180 : 0;
    finger->scale = {size / hole.x, size / hole.y};
    finger->position = {usual.x * (side / hole.x - 1), usual.y * (side / hole.y - 1)};
}

void TutorHighlightView::Init(const HoleTarget& hole, const TutorScreenArgs& step) {
    target = hole.target;
    if (const Ref<Teachable> thing = target->Get<Teachable>(); thing && thing->FingerPoint()) target = thing->FingerPoint();
    needClickOnTarget = !step.NoFingers;
    isPassed = isDragging = false;
    drag = hole.HighlightParams;
    finger->SetActive(!step.NoFingers && !drag);
    dragFinger->SetActive(!step.NoFingers && drag && drag->MoveEndPoint);
    outline->SetActive(step.ShowOutline);
    node->scale = hole.size.x > 0 ? Vec2(hole.size) : ScaleAround(Layout::OnScreen(*target));
    const Rect screen = Layout::OnScreen(*node->Parent());
    PointFromAbove(Layout::OnScreen(*target).Centre().y > screen.y + screen.h - roomForFinger);
    auto& pin = *node->Get<CanvasPin>();
    pin.SetOffset(hole.offset);
    pin.SetTarget(target);
    SetActive(true);
    if (dragFinger->IsActive()) Run(DragAnim());
}

/// From the middle of the hole.
Vec2 TutorHighlightView::PlaceOf(const Node& there) const {
    const Vec2 way = Layout::OnScreen(there).Centre() - Layout::OnScreen(*node).Centre();
    return {way.x / node->scale.x, way.y / node->scale.y};
}

/// Shows the way again and again.
Task<> TutorHighlightView::DragAnim() {
    const Ref<Node> from = drag->MoveStartPoint ? drag->MoveStartPoint : target, to = drag->MoveEndPoint;
    dragFinger->alpha = 0;
    co_await NextFrame();   // now the hole has its place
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
    isPassed = true;
    node->Get<Animator>()->SetTrigger("Hide");
}

Rect TutorHighlightView::OnScreen() const { return Layout::OnScreen(*node); }

void TutorHighlightView::Press(Vec2 at) { pressedAt = at; }

Ref<PointerTarget> TutorHighlightView::Hearer() const {
    return needClickOnTarget && target ? target->Get<PointerTarget>() : Ref<PointerTarget>();
}

void TutorHighlightView::Click() {
    if (isPassed || drag || !target) return;
    isPassed = true;   // it hands on one tap at most
    if (Ref<PointerTarget> hears = Hearer()) {
        if (const Ref<Teachable> thing = target->Get<Teachable>()) thing->MakeRoom();
        hears->Press(pressedAt);
        if (hears) hears->Release(pressedAt);
        if (hears) hears->Click();
    }
    Complete();
}

void TutorHighlightView::Drag(Vec2 at, Vec2 by) {
    SceneSingleton<TutorScreen> screen;
    if (!std::exchange(isDragging, true)) {
        dragFinger->SetActive(false);
        if (screen) screen->OnDragStarted();
    }
    if (Ref<PointerTarget> hears = Hearer(); hears && hears->TakesDrag()) hears->Drag(at, by);
}

void TutorHighlightView::Drop(Vec2 at) {
    if (std::exchange(isPassed, true)) return;
    if (Ref<PointerTarget> hears = Hearer(); hears && hears->TakesDrag()) hears->Drop(at);
    Complete();
}

void TutorHighlightView::Complete() {
    SceneSingleton<TutorScreen> screen;
    if (screen) screen->OnActionCompleted(target);
}

}
