/*
 * Tells whether the current hotel has an upgrade ready to collect, stopping at the first one it
 * finds.
 */
#include "state/progress/DeliveryInfoProvider.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeController.h"
#include "messages/UpgradeState.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

bool DeliveryInfoProvider::HasAvailableDelivery() {
    ProgressStrategy& current = progress.CurrentProgress();
    LevelId level = current.CurrentLevelId();
    auto* upgrades = current.GetUpgrades(level.region, level.location);
    if (!upgrades) return false;
    // A packed upgrade counts at once; otherwise it needs a timer that has run out by the present
    // UTC time.
    for (auto [name, upgrade] : *upgrades)
        if (upgrade.packed > 0 || (upgrade.timer && OffTimerDataUtils::IsComplete(*upgrade.timer, time.DateTimeNowUtc()))) return true;
    return false;
}

}
