#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include "engine/record/Fields.h"
#include <vector>

namespace velmora {

/// Scraps of coloured paper rain over the node, from the moment when it shows.
class Confetti : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(count, seconds)); }

protected:
    void OnEnable() override;

private:
    struct Scrap {
        Vec2 place;   // where it starts, as a share of the node
        float late = 0, speed = 1, sway = 0, spin = 0, size = 0;
        int color = 0;
    };
    void OnDraw(Canvas& canvas) override;

    int count = 140;
    float seconds = 3;   // in which a scrap falls through the node
    double start = 0;
    std::vector<Scrap> scraps;
};

}
