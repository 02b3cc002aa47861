/*
 * Brings the player from an island back to a hotel and, if wanted, on to the next level. Both
 * public calls start the same coroutine and keep it in going, which together with the scene
 * loader's state turns away a second call.
 */
#include "expedition/lobby/ExpeditionReturnHotelCommand.h"
#include "core/ISceneLoader.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "engine/object/Container.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/scenes/BundleSceneManager.h"

namespace velmora {

static const Installer returnInstaller("ExpeditionReturnInstaller", [](Container& c) { c.Single<ExpeditionReturnHotelCommand>(); });

void ExpeditionReturnHotelCommand::GoHome() {
    if (going.IsDone() && !scenes.LoadingInProgress()) going = Go(false);
}

void ExpeditionReturnHotelCommand::Execute() {
    if (going.IsDone() && !scenes.LoadingInProgress()) going = Go(true);
}

/// Of the main line only the newest hotel brings energy, of the others each.
Task<> ExpeditionReturnHotelCommand::Go(bool isPlayWanted) {
    ProgressStrategy& here = progress.CurrentProgress();
    const std::string home = here.CurrentLocation()->Name;
    const std::string hotel = isPlayWanted && progress.TargetBranchIsCore() ? here.LastLocationName() : home;
    const SceneSingleton<MainMenuController> lobby;
    // Nothing is loaded if the main lobby of the wanted hotel is already there. If the fetch fails
    // the player stays where he is, and no level starts.
    if (!lobby || lobby->MenuType() != MainMenuType::Main || hotel != home) {
        if (!co_await hotels.Fetch<BundleLocSwitchPopup>(hotel)) co_return;
        co_await hotels.LoadHotelScene(hotel);
    }
    // The starter is looked up only now, because loading a hotel may have replaced the lobby it
    // belongs to.
    if (const SceneSingleton<LevelStarter> starter; isPlayWanted && starter) starter->StartFromMenu();
}

}
