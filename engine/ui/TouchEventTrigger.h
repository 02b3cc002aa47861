#pragma once
#include "engine/object/Component.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

/// Tells all that the pointer does on its node, in canvas units: for what is more than a button.
class TouchEventTrigger : public Component, public PointerTarget {
public:
    CallbackList<Vec2> PointerDownEvent, PointerUpEvent;
    CallbackList<> PointerClickEvent;
    CallbackList<Vec2, Vec2> OnDrag;   // where, and how far since the last time
    CallbackList<Vec2> OnDrop;

    /// Without it nobody is told, and what is below stays covered.
    void SetInteractable(bool interactable) { isInteractable = interactable; }
    bool IsInteractable() const override { return isInteractable; }

private:
    void Press(Vec2 at) override { PointerDownEvent(at); }
    void Release(Vec2 at) override {
        if (isInteractable) PointerUpEvent(at);
    }
    void Click() override { PointerClickEvent(); }
    bool TakesDrag() const override { return isInteractable && !OnDrag.IsEmpty(); }
    void Drag(Vec2 at, Vec2 by) override { OnDrag(at, by); }
    void Drop(Vec2 at) override { OnDrop(at); }

    bool isInteractable = true;
};

}
