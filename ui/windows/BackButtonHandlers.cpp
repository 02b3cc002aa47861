/*
 * Gives three answers to the back key, an empty function meaning none: the top window's own
 * command, the way out of an event's lobby, and the question whether to quit.
 */
#include "ui/windows/BackButtonHandlers.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/EventLobby.h"
#include "ui/lobby/GameController.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/windows/Prompts.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

std::function<void()> WindowsHandler::GetCommand() {
    Ref<WindowController> top = windows.CurrentWindow();
    return top ? top->CreateCommand() : nullptr;
}

std::function<void()> BackCoreLobbyHandler::GetCommand() {
    if (!lobby || lobby->PauseActivities() || GameController::IsPlayingToGame() || !eventLobby->IsInside()) return {};
    return [this] { eventLobby->ExitToCore(); };
}

Task<> ShowQuitWindow::Activity() { return windows.ShowWindowCoroutine<QuitGameWindow>("lobby"); }

std::function<void()> EmptyMenuHandler::GetCommand() {
    if (windows.IsBusy()) return {};
    // Without a lobby the question is shown at once; with one it is only required here, and
    // ShowQuitWindow::Activity shows it when the step's turn comes.
    if (!lobby) return [this] { windows.ShowWindow<QuitGameWindow>("menu"); };
    if (!lobby->IsActive() || GameController::IsPlayingToGame()) return {};
    return [this] { showQuitWindow.Require(false); };
}

}
