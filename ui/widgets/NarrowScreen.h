#pragma once
#include "engine/object/Component.h"
#include "engine/ui/OptionalParts.h"
#include <vector>

namespace velmora {

/// Makes what stands at the screen's side smaller, or moves it, where the screen is nearly as high as wide: there the house reaches below
/// it.
class NarrowScreen : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

private:
    void OnLateUpdate() override;

    float scale = 0.88f;
    float closer = 28;                // to the edge beside it
    bool isInCorner = false;          // it stays at the edge above or below as well
    std::vector<Ref<Node>> columns;   // in it; there all that they hold stands at the edge, not below the middle of the widest
};

}
