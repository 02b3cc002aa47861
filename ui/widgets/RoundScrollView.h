#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Curve.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

/// A strip of things that a finger pushes along. It gives way at its ends and springs back; at its right edge it bends away.
class RoundScrollView : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;

    void AddItem(const Ref<Node>& item);   // as the last; throws when it is there already
    void RemoveItem(const Ref<Node>& item);
    bool ContainsItem(const Ref<Node>& item) const;

    /// Its first things come into sight.
    void ScrollToRight() { SetContentAnchoredPosition(itemWidth * float(items.size())); }
    bool CanScrollLeft() const { return position > -Reach() + 1; }
    bool CanScrollRight() const { return position < Reach() - 1; }
    void SetContentAnchoredPosition(float newPosition);
    float Position() const { return position; }
    bool IsDragging() const { return isDragging; }

protected:
    void OnDisable() override { isDragging = false; }

private:
    void OnLateUpdate() override;
    bool TakesDrag() const override { return true; }
    void Drag(Vec2 at, Vec2 by) override;
    void Drop(Vec2 at) override { isDragging = false; }
    std::vector<Ref<Node>>::iterator Find(const Ref<Node>& item);
    float Reach() const;   // how far it can be pushed to either side
    void Place();

    float Elasticity = 0.1f;   // seconds in which it springs back
    float Inertia = 0.135f;    // the share of its speed that is left after a second; 0: it stops at once
    float itemWidth = 20;
    int virtualItems = 2;   // empty places behind the last thing
    Curve alphaCurve, scaleCurve, roundCurve;
    float roundEdge = 0;   // how wide the bend is

    std::vector<Ref<Node>> items;
    float position = 0, before = 0, speedX = 0;
    float start = 0, grip = 0;   // of the drag
    bool isDragging = false;
};

}
