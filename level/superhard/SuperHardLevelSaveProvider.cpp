/*
 * Reads and writes the flags of the super-hard lessons in the player's state, announcing each
 * write with a state change.
 */
#include "level/superhard/SuperHardLevelSaveProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/SuperHardLevelState.h"

namespace velmora {

static const Installer superHardLevelSaveProviderInstaller("SuperHardLevelSaveProvider",
                                                           [](Container& c) { c.Single<SuperHardLevelSaveProvider>(); });

// A lesson without an entry counts as not shown; Find adds none, whereas the index in SetShown
// creates it.
bool SuperHardLevelSaveProvider::IsShown(const char* id) const {
    const bool* shown = state.State().superHardLevelData.OrNew().flags.Find(id);
    return shown && *shown;
}

void SuperHardLevelSaveProvider::SetShown(const char* id) {
    state.State().superHardLevelData.OrNew().flags[id] = true;
    StateChangedEvent::Fire();
}

}
