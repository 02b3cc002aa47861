#pragma once
#include "core/SceneSingleton.h"
#include "core/events/LevelEvents.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/BackButtonController.h"

namespace velmora {

class EventLobby;
class MainMenuController;
class WindowManager;

/// The top window knows what the back key does in it.
class WindowsHandler : public BackButtonHandler {
public:
    WindowsHandler() : BackButtonHandler(BackKeyTurn::Window) {}
    std::function<void()> GetCommand() override;

private:
    WindowManager& windows = Inject();
};

/// From the lobby of an event the player returns to his hotel.
class BackCoreLobbyHandler : public BackButtonHandler {
public:
    BackCoreLobbyHandler() : BackButtonHandler(BackKeyTurn::EventLobby) {}
    std::function<void()> GetCommand() override;

private:
    Lazy<EventLobby> eventLobby = Inject();
    SceneSingleton<MainMenuController> lobby;
};

/// In the lobby the question waits for its turn, so that nothing else pops up beside it.
class ShowQuitWindow : public RequiredStep {
public:
    ShowQuitWindow() { Listen<Level_Prepare, &ShowQuitWindow::Cancel>(); }

protected:
    Task<> Activity() override;
};

/// Where nothing else is to be left, the player leaves the game, if he says so.
class EmptyMenuHandler : public BackButtonHandler {
public:
    EmptyMenuHandler() : BackButtonHandler(BackKeyTurn::Lobby) {}
    std::function<void()> GetCommand() override;

private:
    WindowManager& windows = Inject();
    ShowQuitWindow& showQuitWindow = Inject();
    SceneSingleton<MainMenuController> lobby;
};

}
