#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// Makes what stands at the screen's side smaller, or moves it, where the screen is nearly as high as wide: there the house reaches below
/// it.
class NarrowScreen : public Component {
public:
    void Describe(Fields& f) override;

private:
    void OnLateUpdate() override;

    float scale = 0.88f;
    float closer = 28;   // to the edge beside it
    bool isInCorner = false;   // it stays at the edge above or below as well
};

}
