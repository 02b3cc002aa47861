#include "ui/lobby/EventLobby.h"
#include "core/EventManager.h"
#include "core/ISceneLoader.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/lobby/GameController.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/scenes/ScenesStaticData.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer eventLobbyInstaller("EventLobbyInstaller", [](Container& c) { c.Single<EventLobby>(); });

bool EventLobby::IsInside() const { return lobby && lobby->MenuType() != MainMenuType::Main; }

void EventLobby::Enter(MainMenuType wanted) {
    if (going.IsDone()) going = Go(wanted);
}

Task<bool> EventLobby::MayLeave() {
    auto isLevelBegun = [this] { return GameController::IsPlayingToGame() || (starter && starter->IsStarting()); };
    co_await Until([this, isLevelBegun] { return windows.IsFree() || isLevelBegun(); });
    co_return lobby && !isLevelBegun();
}

Task<> EventLobby::Go(MainMenuType wanted) {
    if (!co_await MayLeave() || lobby->MenuType() == wanted) co_return;
    if (wanted == MainMenuType::Main) EventManager::Fire(velmora::ExitToCore());
    else if (!progress->TargetBranchIsCore()) progress->SwitchProgressStrategy("Core");
    if (wanted == MainMenuType::Main && !game) co_return co_await hotels->LoadCurrentHotel();   // from an island one has to travel
    co_await scenes.LoadScene(ScenesStaticData::LobbySceneName(wanted));
    co_await NextFrame();   // the lobby before it has gone
    if (game) game->StartMenu(true);
}

}
