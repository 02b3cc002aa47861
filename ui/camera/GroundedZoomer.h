#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// Shows its node from farther away as `offset` grows, while the ground at its lower edge stays where it is.
class GroundedZoomer : public Component {
public:
    void Describe(Fields& f) override;

    float offset = 0;   // of half the height of what is seen; an animation may change it

private:
    void OnLateUpdate() override;

    float centralValue = 540;   // half the height without an offset
    float centralY = 0;
};

}
