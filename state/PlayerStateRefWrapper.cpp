/*
 * Registers the holder of the player's state as the one IStateProvider, and swaps in whole states
 * by copy.
 */
#include "state/PlayerStateRefWrapper.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "state/PlayerStateInitializer.h"

namespace velmora {

static const Installer playerStateRefWrapperInstaller("PlayerStateRefWrapper",
                                                      [](Container& c) { c.Single<PlayerStateRefWrapper>().As<IStateProvider>(); });

void PlayerStateRefWrapper::Replace(const PlayerState& other) {
    state = other;
    // Must follow the copy, which may have brought a state with parts missing.
    PlayerStateInitializer::InitializeEmptyFields(state);
}

}
