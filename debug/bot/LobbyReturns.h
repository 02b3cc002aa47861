#pragma once
#include "core/SceneSingleton.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <map>
#include <string>
#include <vector>

namespace velmora {

class ActivitiesController;
class MainMenuController;
class WindowManager;
struct Window_Show;

/// What comes between a player and his next level, each time that he returns to the lobby: windows that open by themselves, and the time
/// in which he can only look on.
class LobbyReturns : public Object {
public:
    LobbyReturns();
    /// "the last 30 returns to the lobby: 20 windows, 2.1 seconds (median) without one"
    std::string Tell(std::size_t most) const;

private:
    struct Return {
        std::vector<std::string> windows;
        double secondsWithout = 0;
        std::map<std::string, double> heldBy;   // of these
        bool isOnHisOwn = false;                // has opened something himself
    };
    void OnLobby();
    void OnLevel() { isInLobby = wasOnIsland = false; }
    void OnWindow(const Window_Show& event);
    Task<> Watch();

    std::vector<Return> returns;
    bool isInLobby = false, wasOnIsland = false;   // since the last level
    Task<> watching;
    SceneSingleton<MainMenuController> lobby;
    Lazy<ActivitiesController> activities = Inject();
    Lazy<WindowManager> windows = Inject();
};

}
