#pragma once
#include "engine/draw/Geometry.h"
#include "engine/tween/Ease.h"
#include <vector>

namespace velmora {

/// How a value goes from key to key, as data: {"at": [0, 0.25, 1], "to": [0, 2, 0]}. What nobody changes gives back what it gets.
struct Curve {
    void Describe(Fields& f);
    void Check() const;   // throws when the keys are wrong

    /// Before the first key and after the last it stands still.
    float operator()(float place) const;
    std::size_t KeyAt(float place) const;   // the last that it has passed

    std::vector<float> at{0, 1}, to{0, 1};
    std::vector<Ease> ease;   // into each key after the first; the last one serves the rest; none: Linear
};

/// The same for colours: {"at": [0, 1], "to": ["#FF0000", "#00FF00"]}.
struct Gradient {
    void Describe(Fields& f);
    void Check() const;
    Color operator()(float place) const;

    std::vector<float> at{0};
    std::vector<Color> to{Color()};
};

}
