/*
 * Waits a random time and then starts two tasks side by side: a bolt copied from the prefab, which
 * goes after a second, and a glow whose strength follows a curve. The wait starts at 0, so the
 * first update flashes.
 */
#include "level/night/LightningRain.h"
#include "engine/Random.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"

namespace velmora {

static constexpr float boltTime = 1;   // seconds

template struct Components<LightningRain>;

void LightningRain::Describe(Fields& f) {
    f(FIELDS(lightningGroup, lightningPrefab, lightningGlow, lightningGlowCurve, lightningIntervalMin, lightningIntervalMax, screenWidth,
             showLightning));
}

/// What was left of a flash when the storm was last over is gone.
void LightningRain::OnEnable() {
    ShowGlow(0);
    if (!lightningGroup) return;
    // Walks a copy of the list, as Destroy may change the original. The prefab can stand among the
    // bolts and is spared, because Bolt copies it.
    for (Node* bolt : std::vector(lightningGroup->Children()))
        if (!(lightningPrefab == Ref<Node>(bolt))) bolt->Destroy();
}

void LightningRain::OnUpdate() {
    // OnEnable does not reset this wait, so a storm switched off and on goes on where it was.
    if (nextLightningTime > 0) {
        nextLightningTime -= Clock::Delta();
        return;
    }
    nextLightningTime = Random::Shared().Float(lightningIntervalMin, lightningIntervalMax);
    if (showLightning && lightningGroup && lightningPrefab) Run(Bolt());
    Run(Glow());
}

Task<> LightningRain::Bolt() {
    Ref<Node> bolt = &Templates::Copy(*lightningPrefab, *lightningGroup);
    bolt->position = {Random::Shared().Float(-screenWidth, screenWidth), 0};
    bolt->SetActive(true);
    co_await Seconds(boltTime);
    // The bolt may be gone already, since OnEnable clears the group.
    if (bolt) bolt->Destroy();
}

Task<> LightningRain::Glow() {
    // The last key of the curve sets how long the glow lasts, so the curve needs at least one key.
    for (float time = 0; time < lightningGlowCurve.at.back(); time += Clock::Delta()) {
        ShowGlow(lightningGlowCurve(time));
        co_await NextFrame();
    }
    // The curve may end above 0, so the glow is put out here.
    ShowGlow(0);
}

void LightningRain::ShowGlow(float strength) const {
    if (!lightningGlow) return;
    lightningGlow->alpha = strength;
    lightningGlow->SetActive(strength > 0);
}

}
