#pragma once
#include "engine/draw/Geometry.h"

namespace velmora {

/// A component that hears the pointer on its node and on all below it. Places are canvas units.
class PointerTarget {
public:
    virtual ~PointerTarget() = default;

    /// False: the pointer is stopped here, and nothing happens.
    virtual bool IsInteractable() const { return true; }
    virtual void Press(Vec2 at) {}
    virtual void Release(Vec2 at) {}   // also when the press became a drag of something else
    virtual void Click() {}            // released where it was pressed

    virtual bool TakesDrag() const { return false; }
    virtual void Drag(Vec2 at, Vec2 by) {}
    virtual void Drop(Vec2 at) {}

    /// By the wheel, smoothly, or as two fingers move.
    virtual bool TakesZoom() const { return false; }
    virtual void Zoom(Vec2 at, float factor, bool isSmooth) {}
};

}
