#pragma once
#include "engine/draw/Geometry.h"
#include "engine/record/Enum.h"
#include <vector>

namespace velmora {

/// What is worth showing, from the widest view to the nearest.
ENUM(CameraLayer, General, Facade, Interior, Details);

struct LayerShare : Vec2 {
    void Describe(Fields& f);
};

/// A layer is seen while the view is wider or higher than this share of the whole.
class LayerZoomConfigs {
public:
    struct Range {
        Vec2 Min, Max;
    };
    Vec2 GetMinSizeMultiplier(CameraLayer layer) const { return layerMinSizeMultipliers[int(layer)]; }
    /// No layer ends before the next one does.
    void SetMinSizeMultiplier(CameraLayer layer, Vec2 share);
    /// From its own end to that of the layer before.
    Range GetLayerMultipliersRange(CameraLayer layer) const;

    void Describe(Fields& f);
    void Check() { layerMinSizeMultipliers.resize(count); }

private:
    static constexpr int count = int(CameraLayer::Details) + 1;
    std::vector<LayerShare> layerMinSizeMultipliers = std::vector<LayerShare>(count);
};

/// z: how fast half of the view's height grows.
struct CameraVelocity {
    float x = 0, y = 0, z = 0;
    float Length() const { return std::hypot(x, y, z); }
    void Describe(Fields& f);
};

/// What a hotel's camera may show, in the hotel's own units from its top left corner. An empty place means the whole hotel.
/// Zooms count from the widest view, which is 1: it never passes the hard ones, and comes to rest within the soft ones.
struct CameraConfig {
    Rect outerBounds;   // nothing beyond it is ever seen
    Rect hotelBounds;   // while a level is played
    Rect lobbyBounds;   // the lobby looks at its middle
    float minHardZoom = 1, minSoftZoom = 1.05f, maxSoftZoom = 2, maxHardZoom = 2.5f;
    LayerZoomConfigs layersZoomConfigs;
    float softBoundsOffset = 25;   // the view comes to rest so far from the outer edges
    CameraVelocity rubberMaxVelocity{300, 300, 300};

    void Describe(Fields& f);
    void Check();
};

}
