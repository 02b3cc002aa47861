#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include <vector>

namespace velmora {

/// Leaves, splinters, dust: small pictures that fly out of a place on the island and fall to the ground.
class IslandBits : public Component {
public:
    void Throw(const std::string& kind, Rect from, int count);

private:
    struct Bit {
        std::string picture;
        Vec2 from, speed;
        float ground = 0, size = 0, turn = 0, spin = 0;
        double born = 0;
    };
    void OnDraw(Canvas& canvas) override;

    std::vector<Bit> bits;
};

}
