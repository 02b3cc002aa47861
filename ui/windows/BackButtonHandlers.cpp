#include "ui/windows/BackButtonHandlers.h"
#include "core/ISceneLoader.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/progress/LocationInfo.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/lobby/GameController.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/windows/Prompts.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const LobbyGenerator quit("ShowQuitWindow", &LobbyGenerator::Service<ShowQuitWindow>);

std::function<void()> WindowsHandler::GetCommand() {
    Ref<WindowController> top = windows.CurrentWindow();
    return top ? top->CreateCommand() : nullptr;
}

static constexpr MainMenuType eventLobbies[] = {MainMenuType::GrandPrix, MainMenuType::FashionFever, MainMenuType::July4,
                                                MainMenuType::DodozTreasures, MainMenuType::WorldCruise};

std::function<void()> BackCoreLobbyHandler::GetCommand() {
    if (!lobby || lobby->PauseActivities() || GameController::IsPlayingToGame()) return {};
    if (std::ranges::find(eventLobbies, lobby->MenuType()) == std::end(eventLobbies)) return {};
    LocationInfoRef hotel = (*progress)["Core"]->CurrentLocation();
    if (!hotel) return {};
    return [this, name = hotel->Name] { scenes->LoadScene(name); };
}

Task<> ShowQuitWindow::Activity() { return windows.ShowWindowCoroutine<QuitGameWindow>("lobby"); }

std::function<void()> EmptyMenuHandler::GetCommand() {
    if (windows.IsBusy()) return {};
    if (!lobby) return [this] { windows.ShowWindow<QuitGameWindow>("menu"); };
    if (!lobby->IsActive()) return {};
    return [this] { showQuitWindow.Require(false); };
}

}
