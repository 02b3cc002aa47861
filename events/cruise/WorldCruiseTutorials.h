#pragma once
#include "core/SceneSingleton.h"
#include "engine/task/Task.h"

namespace velmora {

class LevelStarter;
class MainMenuController;
class TutorialLimiterController;
class WindowManager;
class WorldCruiseFacade;
class WorldCruiseLobbyWindow;

/// Explains the cruise to who comes aboard, once in each, and leads on to a level.
class WorldCruiseStartingTutorial : public Object {
public:
    bool IsDue() const;
    Task<> Play(Ref<WorldCruiseLobbyWindow> deck);

private:
    WorldCruiseFacade& cruise = Inject();
    WindowManager& windows = Inject();
    SceneSingleton<MainMenuController> lobby;
    SceneSingleton<LevelStarter> starter;
};

/// Explains tickets when the first buoy was reached, once for all cruises. Who knows events like this one is spared it.
class WorldCruiseFirstProgressTutorial : public Object {
public:
    bool IsDue() const;
    Task<> Play(Ref<WorldCruiseLobbyWindow> deck);

private:
    WorldCruiseFacade& cruise = Inject();
    WindowManager& windows = Inject();
    TutorialLimiterController& limiter = Inject();
};

}
