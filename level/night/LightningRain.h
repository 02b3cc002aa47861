#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Curve.h"
#include "engine/ui/OptionalParts.h"

namespace velmora {

/// A thunderstorm far away: now and then a bolt, and the sky glows.
class LightningRain : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnUpdate() override;
    Task<> Bolt();
    Task<> Glow();
    void ShowGlow(float strength) const;

    Ref<Node> lightningGroup, lightningPrefab;   // where the bolts stand, and a hidden one that each is made like
    Ref<Node> lightningGlow;                     // a light in the sky
    Curve lightningGlowCurve;                    // its strength, by the seconds since the flash
    float lightningIntervalMin = 0.5f, lightningIntervalMax = 2;
    float screenWidth = 1;   // how far to each side a bolt may come down
    bool showLightning = true;
    float nextLightningTime = 0;
};

}
