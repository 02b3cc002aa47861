#pragma once
#include "engine/object/Component.h"
#include "engine/ui/Unread.h"

namespace velmora {

/// A row of columns that moves on: what is done leaves at the left, what comes next appears at the right.
/// Its node has the flow "Free". What has just come under the player's finger costs nothing for a moment, as he meant what stood there.
class SlidingColumns : public Component, public Unread {
public:
    void Describe(Fields& f) override;
    /// A new row, in the middle of which so many columns are seen. More of them wait at its right.
    void Begin(int visibleColumns);
    Node& Add();
    /// Ends when all stand still again.
    Task<> MoveOn();
    float Width() const { return width; }   // of a column, with the room beside it

private:
    float PlaceOf(int column) const { return (float(column) - float(visible - 1) / 2) * width; }

    float width = 420;
    Ref<Node> belt;   // a pattern that moves with them
    int visible = 0;
    std::vector<Ref<Node>> columns;
};

}
