#pragma once
#include "engine/object/Node.h"

namespace velmora {

/// Gives each node its place: measures from the leaves, arranges from the root, as the boxes say.
class Layout {
public:
    static void Arrange(Node& root, Rect place);
    /// How large it wants to be.
    static Vec2 SizeOf(Node& node, float room);
    /// From where the layout puts what stands in the node to where the player sees it.
    static Transform ToScreen(const Node& node);
    /// Where the player sees it, with all moves and scales above it.
    static Rect OnScreen(const Node& node);
    /// Puts it below another node, and leaves it where the player sees it.
    static void Move(Node& node, Node& newParent);
    static bool Holds(Rect outer, Rect inner);   // to a unit
    /// Scrolls whatever holds the node until it is in sight, and arranges the root again.
    static void Reveal(Node& node, Node& root);

private:
    struct Line;

    static void Measure(Node& node, float room);
    static Vec2 MeasureChildren(Node& node, float room, Vec2 size);
    static Vec2 MeasureLines(const Node& node, float room);
    static void Place(Node& node, Rect place);
    static void PlaceRow(Node& node, Rect inside, Vec2 own, bool isRow);
    static void PlaceLines(Node& node, Rect inside);
    static void PlaceStack(Node& node, Rect inside);
    static void PlaceFree(Node& node, Rect inside);
    static void PlaceFloating(Node& node);
    static Line TakeLine(const Node& node, std::size_t& next, float room);
    static bool TakesRoom(const Node& node);
};

}
