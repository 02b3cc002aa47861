#pragma once
#include "engine/object/Component.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

/// Yields under the finger and tells when it was clicked.
class Button : public Component, public PointerTarget {
public:
    static constexpr PartLook look = PartLook::Button;
    void Describe(Fields& f) override;

    CallbackList<> OnClick;
    /// Any button, just before its own listeners: the game's sound hears it.
    static inline CallbackList<Ref<Button>> OnAnyClick;

    bool IsInteractable() const override { return isInteractable; }
    virtual void SetInteractable(bool interactable);
    void SetSkin(std::string skin);
    void SetSprite(std::string sprite);
    void Click() override;
    /// Whether anyone hears a click.
    virtual bool HasAnswer() const { return !OnClick.IsEmpty(); }

    /// It pays, spends or gives up what the player would miss: a finger must meet it well, and only once he has seen it (Unread).
    bool costs = false;

protected:
    void Press(Vec2) override { isPressed = true; }
    void Release(Vec2) override { isPressed = false; }

private:
    void OnUpdate() override;

    bool isInteractable = true, isPressed = false;
    float depth = 0;    // how far it is pushed in, 0 to 1
    std::string skin;   // while it can't be pressed
};

}
