#pragma once
#include "engine/draw/Painting.h"
#include <memory>
#include <string_view>

namespace velmora {

struct Asset;

/// How letters look, in pixels.
struct Letters {
    float size = 26;
    bool isHeavy = false;
    Color ink;
    Color edge{0, 0, 0, 0};   // around them, where they stand on colour; clear: none
};

/// The letters and the emoji of the system's fonts, opened when first needed.
class Fonts {
public:
    /// One more font, for texts with letters that those before it lack.
    static void Add(std::shared_ptr<const Asset> font);

    /// Grows evenly with the size, so that what is measured in canvas units holds for all windows.
    static float WidthOf(std::string_view text, float size);
    static constexpr float lineHeight = 1.22f;
    /// How far the edge and its shadow reach out.
    static float EdgeOf(float size);

    /// `at` is the top left corner of the line.
    static void Write(Painting& painting, std::string_view text, Vec2 at, const Letters& letters);
    /// As large as fits. Empty when no font has it.
    static Painting Glyph(std::string_view glyph, int width, int height);
};

}
