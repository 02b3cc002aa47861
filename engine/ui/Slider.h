#pragma once
#include "engine/object/Component.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

/// A bar that shows a share, and that the player may drag where `isInteractable` says so.
class Slider : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;

    CallbackList<float> OnChange;   // by the player

    float Value() const { return value; }   // 0 to 1
    void SetValue(float value);
    bool IsInteractable() const override { return isInteractable; }

protected:
    void OnCreate() override { SetValue(value); }

private:
    bool TakesDrag() const override { return isInteractable; }
    void Press(Vec2 at) override { Drag(at, {}); }
    void Drag(Vec2 at, Vec2 by) override;

    float value = 0;
    bool isInteractable = false;
    Ref<Node> fill;   // shows that share of itself
};

}
