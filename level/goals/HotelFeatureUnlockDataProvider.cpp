/*
 * Decides whether a kind of objective is open to the player, first by the configured locks and
 * then by the tutorials recorded in the progress.
 */
#include "level/goals/HotelFeatureUnlockDataProvider.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "state/configs/LocksController.h"

namespace velmora {

static const Installer hotelFeatureUnlockDataProviderInstaller("HotelFeatureUnlockDataProvider",
                                                               [](Container& c) { c.Single<HotelFeatureUnlockDataProvider>(); });

bool HotelFeatureUnlockDataProvider::IsObjectiveUnlocked(ObjectiveType type) const {
    if (!locks.IsLocked("ObjectiveType" + std::string(ToText(type)))) return true;
    const auto& progress = state.State().progress;
    // No progress, no entry for this type and an entry of false all mean that it has not been
    // explained.
    const bool* isExplained = progress ? progress->objectivesTutors.Find(int(type)) : nullptr;
    return isExplained && *isExplained;
}

}
