#pragma once
#include "engine/object/Component.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

/// Tells all that the pointer does on its node, in canvas units: for what is more than a button.
class TouchArea : public Component, public PointerTarget {
public:
    CallbackList<Vec2> OnPress, OnRelease;
    CallbackList<> OnClick;
    CallbackList<Vec2, Vec2> OnDrag;   // where, and how far since the last time
    CallbackList<Vec2> OnDrop;

private:
    void Press(Vec2 at) override { OnPress(at); }
    void Release(Vec2 at) override { OnRelease(at); }
    void Click() override { OnClick(); }
    bool TakesDrag() const override { return !OnDrag.IsEmpty(); }
    void Drag(Vec2 at, Vec2 by) override { OnDrag(at, by); }
    void Drop(Vec2 at) override { OnDrop(at); }
};

}
