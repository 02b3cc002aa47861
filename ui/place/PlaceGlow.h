#pragma once
#include "engine/object/Component.h"
#include <vector>

namespace velmora {

/// Light around the things that the player could make new now. It lies in the layer of what hangs over them.
class PlaceGlow : public Component {
public:
    std::vector<Ref<Node>> things;

private:
    void OnDraw(Canvas& canvas) override;
};

}
