#pragma once
#include "engine/draw/Geometry.h"
#include <string_view>

namespace velmora {

class Node;

/// Draws in canvas units. What Push and Clip begin, Pop ends.
class Canvas {
public:
    void Push(Vec2 move, Vec2 scale, float turn, Vec2 around, float alpha);
    void Clip(Rect inside, float radius);
    void Pop();

    /// A panel in the colours of a skin: "green", "window", "card". `fill` shows only that share of it, from the left.
    void Panel(Rect place, std::string_view skin, float radius, float fill = 1);
    /// A picture by asset key, or a glyph; keeps its proportions inside the place.
    void Sprite(Rect place, std::string_view sprite, Color tint = {}, float fill = 1);
    /// Text with markup, centred in the place, broken into lines where it is too narrow.
    void Text(Rect place, std::string_view text, float fontSize, Color ink, bool hasShadow = false);
    void Shape(Rect place, float radius, Color top, Color bottom);

    /// Draws a node with all below it.
    void Draw(Node& root);
};

Vec2 MeasureText(std::string_view text, float fontSize, float maxWidth = 0);

}
