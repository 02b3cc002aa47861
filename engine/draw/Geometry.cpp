/*
 * Does the arithmetic for places, colours and transforms. A transform holds where the two axes
 * point and where the origin lands; building, undoing and bounding all work on these three
 * vectors. Colours turn into hexadecimal text and back.
 */
#include "engine/draw/Geometry.h"
#include "engine/record/Fields.h"
#include <algorithm>
#include <charconv>
#include <stdexcept>

namespace velmora {

void Rect::Describe(Fields& f) { f(FIELDS(x, y, w, h)); }

Rect Rect::Within(Rect b) const {
    float left = std::max(x, b.x), top = std::max(y, b.y);
    return {left, top, std::max(0.f, std::min(x + w, b.x + b.w) - left), std::max(0.f, std::min(y + h, b.y + b.h) - top)};
}

Color ToColor(std::string_view text) {
    std::uint32_t value = 0;
    const char* end = text.data() + text.size();
    bool isWhole = (text.size() == 7 || text.size() == 9) && text[0] == '#';
    // Parsing stops at the first character that is no hexadecimal digit, so "#12G456" ends early
    // and is refused.
    if (!isWhole || std::from_chars(text.data() + 1, end, value, 16).ptr != end)
        throw std::runtime_error("a colour is written #RRGGBB or #RRGGBBAA, not " + std::string(text));
    // Six digits mean opaque: 102030 becomes 102030FF.
    if (text.size() == 7) value = value << 8 | 255;
    return {std::uint8_t(value >> 24), std::uint8_t(value >> 16), std::uint8_t(value >> 8), std::uint8_t(value)};
}

std::string ToText(Color color) {
    std::string text = "#";
    for (int part : {color.r, color.g, color.b, color.a}) {
        // Only alpha can come at length 7, and it is left out when opaque.
        if (text.size() == 7 && part == 255) break;
        text += "0123456789ABCDEF"[part / 16];
        text += "0123456789ABCDEF"[part % 16];
    }
    return text;
}

void Color::DescribeValue(Fields& f) {
    std::string text = ToText(*this);
    f.Value(text);
    if (f.IsReading()) *this = ToColor(text);
}

Vec2 Transform::Back(Vec2 p) const {
    // The determinant is 0 when an axis is scaled away. Then no way back exists, and the origin is
    // returned.
    float area = right.x * down.y - right.y * down.x;
    if (area == 0) return {};
    p = p - start;
    return {(p.x * down.y - p.y * down.x) / area, (p.y * right.x - p.x * right.y) / area};
}

Rect Transform::Bounds(Rect place) const {
    Vec2 a = (*this)({place.x, place.y}), across = right * place.w, along = down * place.h;
    // Each side that runs left or up moves the least corner. Turned by 90 degrees, a place of 10
    // by 4 runs 4 to the left and 10 down, so its bounds are 4 by 10.
    Vec2 least{a.x + std::min(across.x, 0.f) + std::min(along.x, 0.f), a.y + std::min(across.y, 0.f) + std::min(along.y, 0.f)};
    return {least.x, least.y, std::abs(across.x) + std::abs(along.x), std::abs(across.y) + std::abs(along.y)};
}

Transform Transform::Of(Vec2 move, Vec2 scale, float turn, Vec2 around) {
    float angle = turn * 3.14159265f / 180, cosine = turn == 0 ? 1 : std::cos(angle), sine = turn == 0 ? 0 : std::sin(angle);
    Transform t{{cosine * scale.x, sine * scale.x}, {-sine * scale.y, cosine * scale.y}, {}};
    // The start is still zero here, so this sets it such that `around` lands on itself plus the
    // move. Scaling by 2 around x = 10 gives a start of -10, and 10 stays 10.
    t.start = around + move - t(around);
    return t;
}

Color Mix(Color from, Color to, float way) {
    // Clamped, so that a way outside 0 to 1 can't wrap around in a byte: from 0 to 255, a way of
    // 1.5 gives 255.
    auto mix = [way](int a, int b) { return std::uint8_t(std::clamp(std::lround(float(a) + float(b - a) * way), 0L, 255L)); };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

}
