#pragma once
#include "engine/object/Component.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

class BoundedCamera;

/// The player's hand on the camera beside it: he drags the hotel, and zooms with the wheel, with two fingers or two taps.
/// In levels it stays where it is.
class CameraInputManager : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;
    /// While anyone holds it, the player's hand does nothing.
    void Lock(Object& locker);
    void Unlock(Object& locker);
    bool IsLocked() const;
    void SetDefaultPoint(const Ref<Node>& point) { defaultPoint = point; }

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnUpdate() override;

    bool IsInteractable() const override { return !IsLocked(); }
    void Press(Vec2 at) override;
    void Click() override;
    bool TakesDrag() const override { return !IsLocked(); }
    void Drag(Vec2 at, Vec2 by) override;
    void Drop(Vec2 at) override;
    bool TakesZoom() const override { return !IsLocked(); }
    void Zoom(Vec2 at, float factor, bool isSmooth) override;

    void Stop();
    void ShowDefaultPoint();
    void MoveTo(Vec2 at, float orthographicSize, float time);
    Vec2 PivotAt(Vec2 at) const;

    Ref<BoundedCamera> camera;
    Ref<Node> defaultPoint;   // what the camera shows whenever the player comes
    std::vector<Ref<Object>> lockers;
    float targetOrthographicSize = 0;   // where the wheel has led so far
    bool isHeld = false, isArriving = false;
    Vec2 speed, pressedAt;
    double draggedAt = 0, clickedAt = -1;
};

}
