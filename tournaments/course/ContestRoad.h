#pragma once
#include "engine/draw/Way.h"
#include "engine/object/Component.h"

namespace velmora {

/// The way of a contest, as wide as the land around it: a road, or marks on the sea. It also shows what vehicles leave behind.
class ContestRoad : public Component {
public:
    void Describe(Fields& f) override;

    const Way& Route();
    float Start() { return Route().DistanceOf(startPoint); }
    float Top() { return Route().DistanceOf(topPoint); }
    /// Dust, or foam.
    void Raise(Vec2 at);

private:
    struct Puff {
        Vec2 at, drift;
        float size = 1, age = 0;
    };
    struct Band {
        float width = 0;
        Color color;
        float down = 0;   // moved by this
        void Describe(Fields& f);
    };
    void OnDraw(Canvas& canvas) override;
    void OnUpdate() override;

    std::vector<float> way;             // x, y, x, y, ..., from the middle
    int startPoint = 0, topPoint = 1;   // of the way: without points, and with the most
    std::vector<Band> bands;            // what it looks like, from the lowest
    Color dash, puff;                   // the marks in its middle, and what rises behind who drives

    Way route;
    std::vector<std::vector<Vec2>> pieces;   // as it is drawn
    std::vector<Puff> puffs;
};

}
