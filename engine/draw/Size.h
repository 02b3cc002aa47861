/*
 * Passes a Vec2 through Fields as a list of x and y, and throws when the list that comes back
 * hasn't exactly two numbers.
 */
#pragma once
#include "engine/draw/Geometry.h"
#include "engine/record/Fields.h"
#include <stdexcept>

namespace velmora {

/// A place or size that data may name: [100, 40].
struct Size : Vec2 {
    Size(float x = 0, float y = 0) : Vec2{x, y} {}
    void DescribeValue(Fields& f) {
        std::vector<float> both{x, y};
        f.Value(both);
        if (both.size() != 2) throw std::runtime_error("a place or size has two numbers");
        x = both[0], y = both[1];
    }
};

}
