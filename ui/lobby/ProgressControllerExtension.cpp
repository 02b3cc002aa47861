/*
 * Tells whether the player is in a core hotel, and whether a level there counts for rewards. Both
 * answers need the lobby in the scene, because its menu type is part of the test; without it they
 * are false.
 */
#include "ui/lobby/ProgressControllerExtension.h"
#include "core/SceneSingleton.h"
#include "state/progress/IProgressControllerFacade.h"
#include "ui/lobby/MainMenuController.h"

namespace velmora {

bool ProgressControllerExtension::IsInCoreHotel(IProgressControllerFacade& progress) {
    SceneSingleton<MainMenuController> lobby;
    if (!progress.IsReady() || !progress.TargetBranchIsCore() || !lobby) return false;
    MainMenuType menu = lobby->MenuType();
    return menu == MainMenuType::Main || menu == MainMenuType::LunaPark || menu == MainMenuType::WorldCruise;
}

bool ProgressControllerExtension::IsActualCoreLevelForRewarding(IProgressControllerFacade& progress) {
    if (!IsInCoreHotel(progress)) return false;
    IProgressStrategy& core = progress.CurrentProgress();
    // A win may already have moved the progress off the last location, so the level that just
    // ended is asked too.
    return core.IsOnLastLocation() || core.LevelJustCompleted().WasOnLastLocation;
}

}
