#pragma once
#include "engine/draw/Geometry.h"
#include "engine/ui/PointerTarget.h"
#include "meta/lessons/TutorScreen.h"

namespace velmora {

/// A hole in the dark over something that the player shall tap, or drag elsewhere. It hands on what he does.
class TutorHighlightView : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;

    void Init(const HoleTarget& hole, const TutorScreenArgs& step);
    void HideView();
    Rect OnScreen() const;
    Rect Lit() const;       // where it will be, without its edge
    float Radius() const;   // of its corners

    bool IsInteractable() const override { return !isPassed && !drag; }
    void Press(Vec2 at) override;
    void Click() override;
    bool TakesDrag() const override { return drag && drag->MoveEndPoint && !isPassed; }
    void Drag(Vec2 at, Vec2 by) override;
    void Drop(Vec2 at) override;

private:
    Ref<PointerTarget> Hearer() const;
    void Complete();
    Task<> DragAnim();
    Vec2 PlaceOf(const Node& there) const;
    void OnLateUpdate() override;
    void Fit();
    void TurnHand();

    Ref<Node> hand, finger, dragFinger, outline, target;
    Size size;
    Vec2 offset;
    std::optional<HighlightParams> drag;
    bool needClickOnTarget = false, isPassed = false, isDragging = false;
    Vec2 pressedAt;
};

}
