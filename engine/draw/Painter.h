#pragma once
#include "engine/draw/Canvas.h"

namespace velmora {

struct Box;

/// Where the sprite and the text of a box stand inside it: side by side, both in the middle. The layout asks for the size,
/// the painter for the places.
struct BoxContent {
    BoxContent(const Box& box, Rect place);
    static Vec2 SizeOf(const Box& box, float maxWidth);

    Rect sprite, text;
};

/// Draws nodes as their boxes say, and lets their components add to it.
class Painter {
public:
    explicit Painter(Canvas& canvas) : canvas(canvas) {}
    void Draw(Node& node);

private:
    void DrawPlaced(Node& node);
    void DrawBox(Node& node);
    void DrawScrollBar(const Node& node);

    Canvas& canvas;
    Color ink{104, 62, 38}, inkEdge{0, 0, 0, 0};   // as the panel below wants them
};

/// Its children from the lowest to the topmost: floating ones above the others, then by their order, then as they stand.
std::vector<Node*> ChildrenAsDrawn(const Node& node);

/// How a node stands away from where the layout put it.
Transform TransformOf(const Node& node);

}
