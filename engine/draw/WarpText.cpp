/*
 * Draws a text letter by letter along a curve. LettersIn cuts the pieces of the text's layout into
 * letters and notes how far along the text each one stands; HeightAt turns that share into a
 * height, with the slopes from SlopeAt; DrawText lifts and tilts each letter accordingly. The
 * points of the curve must stand in rising order of x, because they are found by binary search and
 * divided by their distances.
 */
#include "engine/draw/WarpText.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/TextLayout.h"

namespace velmora {

static constexpr float unitsForHeight = 10, baseline = 0.78f;   // the baseline is a share of a line's height
static constexpr float step = 0.001f;                           // along the curve, to see where it leads

struct WarpText::Letter {
    std::string text;
    Rect place;
    float size;
    Color ink;
    float share;   // how far along the text it stands
};

/// As from the point before to the one after.
float WarpText::SlopeAt(std::size_t point) const {
    // An end point stands in for its own missing neighbour. In the default curve the first slope
    // is 2 / 0.25 = 8, and that at the first peak is 0.
    const Vec2 before = VertexCurve[point > 0 ? point - 1 : 0], after = VertexCurve[std::min(point + 1, VertexCurve.size() - 1)];
    return (after.y - before.y) / (after.x - before.x);
}

float WarpText::HeightAt(float share) const {
    const std::vector<Size>& curve = VertexCurve;
    const std::size_t next = std::size_t(std::ranges::upper_bound(curve, share, {}, &Size::x) - curve.begin());
    if (curve.empty()) return 0;
    const float height = CurveScale * unitsForHeight;
    // Outside its points the curve runs on level, at the height of the nearest end.
    if (next == 0 || next == curve.size()) return height * curve[next == 0 ? 0 : next - 1].y;
    const Vec2 from = curve[next - 1], to = curve[next];
    const float length = to.x - from.x, t = (share - from.x) / length, rest = 1 - t;
    // A cubic that meets both points with their slopes, so that neighbouring stretches join
    // without a kink. In the default curve a share of 0.125 has t = 0.5: 1 from the point's height
    // and 0.25 from the slope make 1.25, times 10 is 12.5 units.
    return height * (from.y * rest * rest * (1 + 2 * t) + to.y * t * t * (1 + 2 * rest) +
                     length * t * rest * (SlopeAt(next - 1) * rest - SlopeAt(next) * t));
}

// Bytes of the form 10xxxxxx continue a UTF-8 character, so the two bytes of "é" stay together.
static std::size_t EndOfLetter(std::string_view text, std::size_t begin) {
    std::size_t end = begin + 1;
    while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;
    return end;
}

std::vector<WarpText::Letter> WarpText::LettersIn(Rect place, Color ink) const {
    const TextLayout& layout = TextLayout::Of(node->box.text, node->box.fontSize, place.w);
    const Vec2 corner = place.Centre() - layout.size * 0.5f;
    std::vector<Letter> letters;
    auto add = [&](const TextLayout::Piece& piece, std::string text, float x, float width) {
        const Rect at{corner.x + piece.x + x, corner.y + piece.y, width, piece.size * Fonts::lineHeight};
        // The share is taken at the letter's middle: one 20 wide at x 40 in a layout of 200 stands
        // at 0.25.
        letters.push_back({std::move(text), at, piece.size, piece.ink.a > 0 ? piece.ink : ink, (piece.x + x + width / 2) / layout.size.x});
    };
    for (const TextLayout::Piece& piece : layout.pieces) {
        // The markup goes back around a sprite's name, and before a heavy letter below, because
        // each is handed on as a text of its own.
        if (piece.isSprite) add(piece, "<sprite=" + piece.text + ">", 0, piece.width);
        for (std::size_t begin = 0, end; !piece.isSprite && begin < piece.text.size(); begin = end) {
            end = EndOfLetter(piece.text, begin);
            // Measured from the start of the piece, so that the letters' widths add up to its
            // whole width and a skipped space still moves what follows.
            const float x = Fonts::WidthOf(piece.text.substr(0, begin), piece.size);
            const std::string letter = piece.text.substr(begin, end - begin);
            if (letter != " ")
                add(piece, (piece.isHeavy ? "<b>" : "") + letter, x, Fonts::WidthOf(piece.text.substr(0, end), piece.size) - x);
        }
    }
    return letters;
}

void WarpText::DrawText(Canvas& canvas, Rect place, Color ink, Color edge) const {
    const std::vector<Letter> letters = LettersIn(place, ink);
    auto draw = [&](Color around) {
        for (const Letter& letter : letters) {
            const Vec2 foot{letter.place.Centre().x, letter.place.y + letter.place.h * baseline};
            const float height = HeightAt(letter.share), width = place.w;
            const float rise = (HeightAt(letter.share + step) - height) / (step * width);
            // Heights count upwards but y grows downwards, hence the minus signs: a rise of 1
            // gives -45 degrees. The factor turns radians into degrees.
            canvas.Push({0, -height}, {1, 1}, -std::atan(rise) * 57.29578f, foot, 1);
            canvas.Text(letter.place.Grown(letter.size), letter.text, letter.size, letter.ink, around);
            canvas.Pop();
        }
    };
    if (edge.a > 0) draw(edge);   // first, so that no edge lies on the letter before it
    draw({0, 0, 0, 0});
}

}
