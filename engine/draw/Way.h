#pragma once
#include "engine/draw/Geometry.h"
#include <vector>

namespace velmora {

/// A smooth line through points: a road, a flight. Places on it are told by how far along it they are.
class Way {
public:
    Way() = default;
    explicit Way(const std::vector<Vec2>& through);

    float Length() const { return distances.empty() ? 0 : distances.back(); }
    /// How far along it one of the points stands that it goes through.
    float DistanceOf(int point) const { return distances[std::size_t(point) * steps]; }
    Vec2 At(float distance) const;
    /// Where it leads there, in degrees: 0 is to the right, 90 down.
    float TurnAt(float distance) const;

    /// The curve from b to c, on its way from a to d.
    static Vec2 Between(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float share);

private:
    static constexpr int steps = 24;   // from point to point
    std::vector<Vec2> line;
    std::vector<float> distances;   // of each of its points
};

}
