#include "ui/lobby/ProgressControllerExtension.h"
#include "core/SceneSingleton.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/lobby/MainMenuController.h"

namespace velmora {

bool ProgressControllerExtension::IsInCoreHotel(ProgressControllerFacade& progress) {
    SceneSingleton<MainMenuController> lobby;
    if (!progress.IsReady() || !progress.TargetBranchIsCore() || !lobby) return false;
    MainMenuType menu = lobby->MenuType();
    return menu == MainMenuType::Main || menu == MainMenuType::LunaPark || menu == MainMenuType::WorldCruise;
}

bool ProgressControllerExtension::IsActualCoreLevelForRewarding(ProgressControllerFacade& progress) {
    if (!IsInCoreHotel(progress)) return false;
    ProgressStrategy& core = progress.CurrentProgress();
    return core.IsOnLastLocation() || core.LevelJustCompleted().WasOnLastLocation;
}

}
