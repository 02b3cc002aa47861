#pragma once
#include "engine/draw/Fonts.h"
#include <string>
#include <vector>

namespace velmora {

/// A text broken into lines. Markup: <b>, <color=#RRGGBB>, <size=N>, <sprite=🏨>, each until its end, <br>, and <align=left> for all.
class TextLayout {
public:
    /// What stands together in one look; the place is counted from the text's top left corner.
    struct Piece {
        std::string text;
        bool isSprite = false, isHeavy = false;
        float size = 0, x = 0, y = 0, width = 0;
        Color ink{0, 0, 0, 0};   // clear: the ink of the whole text
        std::size_t line = 0;
    };
    std::vector<Piece> pieces;
    Vec2 size;

    /// Kept for a while, since the layout and the drawing ask for the same texts again and again.
    static const TextLayout& Of(std::string_view text, float fontSize, float maxWidth);

    /// The whole text as a picture, with room for the letters' edge on all sides.
    Painting Paint(float scale, Color ink, Color edge) const;
    static float Margin(float fontSize) { return Fonts::EdgeOf(fontSize); }

private:
    friend class TextBreaker;
    float fontSize = 0;
};

}
