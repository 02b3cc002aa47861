/*
 * Lays a smooth curve through points as many short straight strides, and stores beside each place
 * how far along it stands. At finds a place by binary search in these distances, which cannot
 * shrink from one to the next; TurnAt compares two such places.
 */
#include "engine/draw/Way.h"
#include <algorithm>
#include <cmath>

namespace velmora {

Vec2 Way::Between(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float t) {
    // A Catmull-Rom curve: t = 0 gives b, and t = 1 gives c.
    return b + (c - a + (a * 2 - b * 5 + c * 4 - d + ((b - c) * 3 + d - a) * t) * t) * (t / 2);
}

Way::Way(const std::vector<Vec2>& through) {
    const int last = int(through.size()) - 1;
    auto point = [&](int i) { return through[std::clamp(i, 0, last)]; };
    // Three points give 24 + 24 + 1 places, so point i stands at index i * 24, as DistanceOf
    // expects.
    for (int i = 0; i <= last; ++i)
        for (int step = 0; step < (i < last ? steps : 1); ++step) {
            const Vec2 next = Between(point(i - 1), point(i), point(i + 1), point(i + 2), float(step) / float(steps));
            const Vec2 stride = line.empty() ? Vec2() : next - line.back();
            distances.push_back(Length() + std::hypot(stride.x, stride.y));
            line.push_back(next);
        }
}

Vec2 Way::At(float distance) const {
    if (line.empty()) return {};
    const std::size_t next = std::ranges::lower_bound(distances, distance) - distances.begin();
    if (next == 0) return line.front();
    if (next == line.size()) return line.back();
    // Above zero even where points coincide, as the search found the first distance not below the
    // wanted one.
    const float stride = distances[next] - distances[next - 1];
    return line[next - 1] + (line[next] - line[next - 1]) * ((distance - distances[next - 1]) / stride);
}

float Way::TurnAt(float distance) const {
    // Near an end the window of 20 units slides inwards: at 95 of 100 it spans 80 to 100.
    const float from = std::clamp(distance - 10, 0.f, std::max(Length() - 20, 0.f));
    const Vec2 stride = At(from + 20) - At(from);
    return std::atan2(stride.y, stride.x) * 57.29578f;
}

}
