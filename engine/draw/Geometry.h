#pragma once
#include <cstdint>

namespace velmora {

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

struct Rect {
    float x = 0, y = 0, w = 0, h = 0;
    Vec2 Centre() const { return {x + w / 2, y + h / 2}; }
    bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
    bool operator==(const Rect&) const = default;
};

struct Color {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Color&) const = default;
};

}
