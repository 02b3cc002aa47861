#pragma once
#include "engine/draw/Geometry.h"
#include "engine/record/Enum.h"
#include <vector>

namespace velmora {

class Coverage;
class Shades;

/// Closed lines around what is to be filled.
class Outline {
public:
    static Outline Box(Rect place, float radius);
    static Outline Oval(Rect place) { return Box(place, 1e6f); }
    static Outline Polygon(std::vector<Vec2> points);
    /// Goes through the points in a curve.
    static Outline Blob(const std::vector<Vec2>& points);
    /// Goes along both sides of a line.
    static Outline Band(const std::vector<Vec2>& line, float width);

    /// What the other leaves of this one.
    Outline operator-(const Outline& hole) const;
    /// What of a shape without hollows lies above a height.
    Outline Above(float bottom) const;
    Outline Moved(const Transform& where) const;
    Rect Bounds() const;

private:
    friend class Painting;
    std::vector<std::vector<Vec2>> lines;
};

/// The way in which a shape's colours go over into each other.
ENUM(Shading, Down, Across, Outwards);

struct Paint {
    std::vector<Color> colors;
    Shading shading = Shading::Down;
    float blur = 0;   // how far its edge is smeared
};

/// A picture in the making, in pixels: shapes with smooth edges, each over the ones before.
class Painting {
public:
    Painting() = default;
    Painting(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height) {}
    /// From a library's picture; a row has so many bytes.
    Painting(const void* argb, int width, int height, int rowBytes, bool isMultiplied);

    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;   // ARGB, colours multiplied by their alpha

    void Fill(const Outline& outline, const Paint& paint);
    /// Another picture over this one, from a whole pixel on.
    void Put(const Painting& other, int x, int y, float alpha = 1);
    /// The same, wherever a transform takes it.
    void Put(const Painting& other, const Transform& where, float alpha = 1);

    /// Wider by repeating the column in its middle.
    Painting Widened(int newWidth) const;
    Painting Resized(int newWidth, int newHeight) const;
    /// As graphics devices want it: colours whole, alpha beside them.
    std::vector<std::uint32_t> Straight() const;
    bool IsOpaque() const;

private:
    void Blend(Coverage& coverage, const Shades& shades);
};

}
