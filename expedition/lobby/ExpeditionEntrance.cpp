/*
 * Carries the player from the lobby to an expedition's scene as one task that waits, fetches
 * bundles if they are missing, and loads. Each wait gives the world time to change, so the
 * conditions are tested again after it.
 */
#include "expedition/lobby/ExpeditionEntrance.h"
#include "core/ISceneLoader.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "expedition/Expedition.h"
#include "expedition/map/ExpeditionBundlesController.h"
#include "ui/lobby/GameController.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer entranceInstaller("ExpeditionEntranceInstaller", [](Container& c) { c.Single<ExpeditionEntrance>(); });

void ExpeditionEntrance::Enter(Expedition& expedition) {
    // A second tap while a trip or a scene load is under way is ignored, so two trips can't
    // overlap.
    if (!IsGoing() && !scenes.LoadingInProgress()) going = Go(&expedition);
}

Task<> ExpeditionEntrance::Go(Ref<Expedition> expedition) {
    auto isLevelBegun = [this] { return GameController::IsPlayingToGame() || (starter && starter->IsStarting()); };
    co_await Until([this, isLevelBegun] { return windows.IsFree() || isLevelBegun(); });
    if (isLevelBegun() || !expedition->IsActive()) co_return;
    const std::string skin = expedition->SkinId();
    if (!bundles.IsBundlesReady(skin) && !co_await bundles.DownloadBundles(skin)) co_return;
    // A download can take long: meanwhile a level may have begun or the expedition ended or gone,
    // and loading the scene would then be wrong.
    if (!isLevelBegun() && expedition && expedition->IsActive()) co_await scenes.LoadScene(expedition->SkinId());
}

}
