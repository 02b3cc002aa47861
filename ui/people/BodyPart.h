#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"

namespace velmora {

/// What someone shows at one place of the body: pictures over each other, with their middle at the joint. What lives has a template
/// instead: the picture "things/propeller" is assets/widgets/things/propeller.json.
class BodyPart : public Component {
public:
    void Describe(Fields& f) override;
    void Wear(std::string_view picture, Color color = {});
    void TakeOff();
    /// The asset key of the uppermost picture.
    std::string Top() const { return layers.empty() ? "" : layers.back().picture; }

    std::string place;   // which pieces of a look belong here

protected:
    void OnCreate() override { node->turn = turn; }

private:
    struct Layer {
        std::string picture;
        Color color;
        Vec2 size;
    };
    void OnDraw(Canvas& canvas) override;

    float turn = 0;       // at rest
    bool hangs = false;   // upright, however the body turns, with all below it
    std::vector<Layer> layers;
    std::vector<Ref<Node>> things;
};

}
