#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>

namespace velmora {

class Fields;

/// Canvas units: the screen is 1920 by 1080 of them, from the top left, whatever the window's size.
struct Vec2 {
    float x = 0, y = 0;
    Vec2 operator+(Vec2 b) const { return {x + b.x, y + b.y}; }
    Vec2 operator-(Vec2 b) const { return {x - b.x, y - b.y}; }
    Vec2 operator*(float k) const { return {x * k, y * k}; }
    Vec2 operator*(Vec2 b) const { return {x * b.x, y * b.y}; }
    Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    bool operator==(const Vec2&) const = default;
};

inline float Distance(Vec2 a, Vec2 b) { return std::hypot(b.x - a.x, b.y - a.y); }

struct Rect {
    float x = 0, y = 0, w = 0, h = 0;
    Vec2 Centre() const { return {x + w / 2, y + h / 2}; }
    bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
    bool Touches(Rect b) const { return x < b.x + b.w && b.x < x + w && y < b.y + b.h && b.y < y + h; }
    Rect Grown(float by) const { return {x - by, y - by, w + 2 * by, h + 2 * by}; }
    /// The part that both share; without width or height when there is none.
    Rect Within(Rect b) const;
    bool operator==(const Rect&) const = default;
    void Describe(Fields& f);
};

/// In data: "#RRGGBB" or "#RRGGBBAA".
struct Color {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;
    void DescribeValue(Fields& f);
    bool operator==(const Color&) const = default;
};

/// The colour that lies so far on the way.
Color Mix(Color from, Color to, float way);
/// What can't be read is refused with its text.
Color ToColor(std::string_view text);
std::string ToText(Color color);

/// Where a point comes to stand after all moves, scales and turns above it.
struct Transform {
    Vec2 right{1, 0}, down{0, 1}, start;

    Vec2 operator()(Vec2 p) const { return right * p.x + down * p.y + start; }
    /// First the inner one, then this.
    Transform operator*(const Transform& inner) const {
        return {right * inner.right.x + down * inner.right.y, right * inner.down.x + down * inner.down.y, (*this)(inner.start)};
    }
    /// Where a point on the screen was before.
    Vec2 Back(Vec2 p) const;
    bool IsUpright() const { return right.y == 0 && down.x == 0 && right.x > 0 && down.y > 0; }
    /// How much larger it makes things, at most.
    float Scale() const { return std::max(std::hypot(right.x, right.y), std::hypot(down.x, down.y)); }
    Rect Bounds(Rect place) const;

    static Transform Of(Vec2 move, Vec2 scale, float turn, Vec2 around);
};

}
