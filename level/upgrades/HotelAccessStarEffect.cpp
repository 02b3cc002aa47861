/*
 * Shows a burst of stars for new upgrades, then sends as many flying to their target. PlayEffect
 * makes the view, has Configure fill it, waits a second, destroys it and launches the flight.
 */
#include "level/upgrades/HotelAccessStarEffect.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "hotels/access/HotelAccessFacade.h"
#include "state/progress/LocationDataProvider.h"
#include "ui/widgets/ResourceFlyingController.h"

namespace velmora {

static const Installer hotelAccessStarEffectInstaller("HotelAccessStarEffect",
                                                      [](Container& c) { c.Single<HotelAccessStarEffectController>(); });

static constexpr double secondsToLook = 1;

void HotelAccessStarEffect::Describe(Fields& f) { f(FIELDS(prototype, holder)); }

void HotelAccessStarEffect::Configure(int starCount) {
    // The prototype is only a pattern and stays hidden, so each copy is activated by itself.
    prototype->SetActive(false);
    for (int i = 0; i < starCount; ++i) {
        Node& star = Templates::Copy(*prototype, *holder);
        star.SetActive(true);
        Tween::Punch(&star, 0.4f, 0.5f).Play();
    }
}

Task<> HotelAccessStarEffectController::PlayEffect(int upgradeCount, Vec2 spawnPoint) {
    // Without an upgrade, or where hotel access is not active, there is neither burst nor flight.
    if (upgradeCount < 1 || !access.IsActive(locations->GetCurrentLocationName())) co_return;
    const Ref<HotelAccessStarEffect> stars = &Templates::MakeView<HotelAccessStarEffect>(scenes.Kept());
    stars->Configure(upgradeCount);
    co_await RealSeconds(secondsToLook);
    // The view may have gone during the wait; the flight starts all the same.
    if (stars) stars->node->Destroy();
    flying.Launch("HotelAccessStar", upgradeCount, spawnPoint);
}

}
