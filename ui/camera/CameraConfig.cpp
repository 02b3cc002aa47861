/*
 * Keeps the shares at which layers end and the zoom limits of a camera, and describes their fields
 * for reading and writing.
 */
#include "ui/camera/CameraConfig.h"
#include "engine/record/Fields.h"

namespace velmora {

static constexpr float leastZoom = 0.01f;

void LayerShare::Describe(Fields& f) { f(FIELDS(x, y)); }
void LayerZoomConfigs::Describe(Fields& f) { f(FIELDS(layerMinSizeMultipliers)); }
void CameraVelocity::Describe(Fields& f) { f(FIELDS(x, y, z)); }

void LayerZoomConfigs::SetMinSizeMultiplier(CameraLayer layer, Vec2 share) {
    layerMinSizeMultipliers[int(layer)] = {share};
    for (int i = 0; i + 1 < count; ++i) {
        LayerShare &wider = layerMinSizeMultipliers[i], &nearer = layerMinSizeMultipliers[i + 1];
        wider = {{std::max(wider.x, nearer.x), std::max(wider.y, nearer.y)}};
    }
}

// With 0.8 for General and 0.7 for Facade, Facade reaches from 0.7 to 0.8. General has no layer
// before it and ends at the whole, 1.
LayerZoomConfigs::Range LayerZoomConfigs::GetLayerMultipliersRange(CameraLayer layer) const {
    const bool isWidest = layer == CameraLayer::General;
    return {GetMinSizeMultiplier(layer), isWidest ? Vec2{1, 1} : GetMinSizeMultiplier(CameraLayer(int(layer) - 1))};
}

void CameraConfig::Describe(Fields& f) {
    f(FIELDS(outerBounds, hotelBounds, lobbyBounds, minHardZoom, minSoftZoom, maxSoftZoom, maxHardZoom));
    f(FIELDS(layersZoomConfigs, softBoundsOffset, rubberMaxVelocity));
}

// Views are the widest one divided by a zoom, so zero or less would give no usable size: -1
// becomes 0.01.
void CameraConfig::Check() {
    for (float* zoom : {&minHardZoom, &minSoftZoom, &maxSoftZoom, &maxHardZoom}) *zoom = std::max(*zoom, leastZoom);
}

}
