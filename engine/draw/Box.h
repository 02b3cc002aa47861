#pragma once
#include "engine/draw/Fill.h"
#include "engine/draw/Geometry.h"
#include "engine/record/Enum.h"
#include <string>

namespace velmora {

/// How a node's children stand: one below the other, beside each other, in lines, over each other, or free around its middle.
ENUM(Flow, Column, Row, Wrap, Stack, Free);

/// What a node looks like and how much room it wants. All of it can stand in a template.
struct Box {
    Flow flow = Flow::Column;
    float gap = 10;                      // between children
    Vec2 pad;                            // around them, each side
    Vec2 size;                           // at least this large
    float maxWidth = 0, maxHeight = 0;   // 0: no limit; what is higher scrolls
    float grow = 0;                      // its share of the parent's spare room
    Vec2 align{0.5f, 0.5f};              // where children stand in spare room
    float lift = 0;                      // sticks out at the top by this much
    bool isFloating = false;             // takes no room: stands at `anchor` of the parent, moved by `shift`
    Vec2 anchor, shift;

    std::string skin;   // a panel's colours and edge, by name: "green", "window", "card"
    float radius = 20;
    std::string sprite;     // a picture by asset key, or a glyph: "🏨"
    float spriteSize = 0;   // 0: as large as the text's letters; a picture without text fills the box
    std::string text;       // with markup
    float fontSize = 26;
    Color ink{0, 0, 0, 0};   // of the text, or of a sprite without one; clear: what the skin says
    float fill = 1;          // how much of the picture or panel shows
    FillFrom fillFrom = FillFrom::Left;
    bool isMask = false;   // children show only inside
    float order = 0;       // siblings with more of it are drawn above the others
};

}
