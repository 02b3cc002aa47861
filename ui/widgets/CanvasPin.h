#pragma once
#include "engine/draw/Size.h"
#include "engine/object/Component.h"

namespace velmora {

/// Keeps its node over something in the hotel, wherever the camera shows that.
class CanvasPin : public Component {
public:
    void Describe(Fields& f) override;
    void SetTarget(const Ref<Node>& target);
    void SetOffset(Vec2 fromTarget) { worldOffset = {fromTarget.x, fromTarget.y}; }
    void ClearTarget() { pinnedTo = {}; }   // it stays where it is
    void UpdatePosition();

protected:
    void OnEnable() override { UpdatePosition(); }

private:
    void OnLateUpdate() override { UpdatePosition(); }

    Ref<Node> pinnedTo;
    Size worldOffset;   // from the target's middle, in the hotel's own units
};

}
