#pragma once
#include "core/utils/ObjectPool.h"
#include "engine/tween/Curve.h"

namespace velmora {

class Image;
struct EmulatedTap;

/// Shows where the automated player taps.
class MouseClickVisualizer : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnTap(const EmulatedTap& tap);
    Ref<ObjectPool> clickMarkersPool;
};

/// One such mark. It fades, however the game's time runs, and goes back to its pool.
class ClickView : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnUpdate() override;

    float time = 0.6f;   // seconds
    Ref<Image> image;
    Curve alphaCurve, scaleCurve;
    double startTime = 0;
};

}
