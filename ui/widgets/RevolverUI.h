#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

class Button;

/// Cards in a ring: one in the middle, its neighbours smaller beside it. Arrows, a finger or a tap on a neighbour turn it.
/// Two cards stand beside each other.
class RevolverUI : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;
    Ref<Node> elements;   // whoever shows it puts them in there
    void Setup(int centralElement);
    int CentralElementIndex() const;
    Task<> SwitchToElement(int element, float seconds = 0.6f);
    CallbackList<int> ElementCentered;

    bool TakesDrag() const override { return true; }
    void Press(Vec2 at) override { pressedAt = at; }
    void Click() override;
    void Drag(Vec2 at, Vec2 by) override;
    void Drop(Vec2 at) override;

protected:
    void OnEnable() override;

private:
    int Count() const;
    bool IsRing() const { return Count() > 2; }
    float Away(int element) const;   // from the middle, in cards
    void Place();
    void Turn(int by);
    void Previous() { Turn(-1); }
    void Next() { Turn(1); }
    Task<> TurnTo(float wanted, float seconds);

    Ref<Button> previousArrowButton, nextArrowButton;
    float step = 360, sideScale = 0.82f, switchDuration = 0.35f;
    float position = 0;   // of the middle; it goes on beyond the last
    Vec2 pressedAt;
    Tween turning;
};

}
