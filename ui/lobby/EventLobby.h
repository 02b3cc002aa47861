#pragma once
#include "core/SceneSingleton.h"
#include "core/kinds/MainMenuType.h"
#include "engine/task/Task.h"

namespace velmora {

class BundleSceneManager;
class GameController;
class ISceneLoader;
class LevelStarter;
class MainMenuController;
class ProgressControllerFacade;
class WindowManager;

/// Leads to the lobby that an event has for itself, and back to the hotel's. Such a lobby stands before the newest hotel, so the player
/// goes on with his levels there. An event with hotels of its own, in a line of its name, has it in the one where he is.
///
///     eventLobby.Enter(MainMenuType::WorldCruise);
///
/// Both ways wait until no window is open, and give up when a level begins meanwhile. A second press while one goes on changes nothing.
/// Nobody can await them: whoever calls has gone with his scene by then.
class EventLobby : public Object {
public:
    void Enter(MainMenuType wanted);
    void ExitToCore() { Enter(MainMenuType::Main); }
    bool IsInside() const;

private:
    Task<> Go(MainMenuType wanted);
    Task<> GoToHotelOf(std::string event);
    Task<bool> MayLeave();

    ISceneLoader& scenes = Inject();
    WindowManager& windows = Inject();
    Lazy<BundleSceneManager> hotels = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    SceneSingleton<GameController> game;
    SceneSingleton<LevelStarter> starter;
    SceneSingleton<MainMenuController> lobby;
    Task<> going;
};

}
