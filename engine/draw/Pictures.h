#pragma once
#include "engine/draw/Painting.h"
#include <string_view>

namespace velmora {

/// Pictures that stand as data in assets/KEY.json: layers of shapes, glyphs and words, painted for the size in which they are seen.
/// Also finds plain picture files, assets/KEY.png.
class Pictures {
public:
    /// Whether a sprite's name means a picture; else it is a glyph.
    static bool IsPicture(std::string_view sprite);
    /// In canvas units; nothing for one that is missing.
    static Vec2 SizeOf(std::string_view key);
    /// Without the empty space around what is painted.
    static Rect SeenPartOf(std::string_view key);
    /// Covers the whole size: what is too wide or too high for it is cut on both sides.
    static Painting Paint(std::string_view key, int width, int height);
    /// The middle of a PNG as a square one, with corners as round. Empty when it can't be read.
    static std::string Rounded(std::string_view png, int side, float radius);
};

}
