#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// A row of columns that goes on: what is done leaves at the left, what comes next appears at the right.
/// Its node has the flow "Free"; more columns than `visible` wait unseen.
class SlidingColumns : public Component {
public:
    void Describe(Fields& f) override;
    float Width() const { return width; }   // with the room between two
    void Clear();
    /// The next column, with its middle at the middle of its place.
    Node& Add();
    /// Ends when all stand still again.
    Task<> MoveOn();

private:
    float PlaceOf(int column) const { return (float(column) - float(visible - 1) / 2) * width; }

    float width = 420;
    int visible = 3;
    std::vector<Ref<Node>> columns;
};

}
