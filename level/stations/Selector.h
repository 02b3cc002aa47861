#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include "engine/ui/OptionalParts.h"
#include "engine/ui/PointerTarget.h"
#include <functional>

namespace velmora {

/// Shows over a place that the player may choose it, or that he may not.
class Selector : public Component, public PointerTarget, public OptionalParts {
public:
    void Describe(Fields& f) override;
    std::function<void()> onSelected;   // set by whoever offers the choice

    bool IsSelectable() const { return isSelectable; }
    void SetSelectable(bool selectable);
    Color AppropriateColor() const { return isSelectable ? availableColor : unavailableColor; }
    void Press(Vec2) override;

private:
    Ref<Node> greenSelector, redSelector;
    std::vector<Ref<Node>> highlighters;   // take the colour
    Color availableColor{0, 255, 0}, unavailableColor{255, 0, 0};
    bool isSelectable = true;
};

}
