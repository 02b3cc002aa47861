#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// A child of a group: how large it wants to be, and where its top left corner shall stand inside the group.
struct LayoutItem {
    Node* node;
    Vec2 size, at;
};
using LayoutItems = std::vector<LayoutItem>;

/// A component that gives the children of its node their places in a way of its own. Hidden and floating ones are not asked.
class LayoutGroup : public Component {
public:
    /// How much room they want together.
    virtual Vec2 SizeOf(const LayoutItems& items) const = 0;
    virtual void Place(LayoutItems& items, Vec2 room) = 0;

protected:
    void OnCreate() override { node->box.flow = Flow::Group; }
};

}
