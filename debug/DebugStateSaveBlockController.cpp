/*
 * Turns a tester's lock into a blocker of saving, with this controller as the blocker's identity,
 * so that unlocking names the same one that locking added.
 */
#include "debug/DebugStateSaveBlockController.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "state/files/StateSaveBlockHolder.h"

namespace velmora {

static const Installer debugStateSaveBlockControllerInstaller("DebugStateSaveBlockController",
                                                              [](Container& c) { c.Single<DebugStateSaveBlockController>(); });

void DebugStateSaveBlockController::SetLocked(bool locked) {
    isLocked = locked;
    if (locked) saveBlocks.AddBlocker(this);
    else saveBlocks.RemoveBlocker(this);
}

}
