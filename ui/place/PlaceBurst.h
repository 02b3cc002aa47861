#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include <vector>

namespace velmora {

/// Sparks and a cloud of dust fly out of the node's box, more of them out of a large one. It ends by itself, with its node.
class PlaceBurst : public Component {
public:
    static constexpr float seconds = 1.1f, covered = 0.16f;   // until then the dust hides what is behind it

protected:
    void OnEnable() override;

private:
    struct Spark {
        Vec2 from, way;
        float size = 0, late = 0, spin = 0;
        Color color;
        bool isDust = false;
    };
    void OnUpdate() override;
    void OnDraw(Canvas& canvas) override;

    double start = 0;
    std::vector<Spark> sparks;   // from the node's middle, in its units
};

}
