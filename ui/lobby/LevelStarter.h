#pragma once
#include "core/SceneSingleton.h"
#include "engine/task/Task.h"
#include "ui/lobby/IDonatedLives.h"

namespace velmora {

class GameController;
class LivesController;
class MainMenuController;
class SuperHardLevelController;
class WindowManager;

/// Asked before a level starts, such as by a window that shows what it will want. A no leaves the player in the lobby.
class ILevelStartQuestion {
public:
    virtual ~ILevelStartQuestion() = default;
    virtual Task<bool> Ask() = 0;
};

/// Turns the press on Play into a running level. It waits for its turn among the lobby's activities, and holds them back while it runs.
class LevelStarter : public Component {
public:
    /// The player has pressed Play. When that leads nowhere, the log says why.
    void StartFromMenu();
    /// Without waiting for a turn. Nothing happens while another start runs.
    Task<> LevelStartTask(bool isRetryLevel = false);
    void RetryLevel();
    bool IsPressed() const { return startFromMenu; }
    /// Play was pressed, and no level runs yet.
    bool IsStarting() const { return startFromMenu || isRunning; }

protected:
    void OnEnable() override;

private:
    Task<bool> CanStart();
    void Forget();
    Task<> Start(bool isRetryLevel);
    Task<> WatchStart();

    LivesController& lives = Inject();
    WindowManager& windows = Inject();
    Lazy<SuperHardLevelController> superHardLevel = Inject();
    All<ILevelStartQuestion> questions = Inject();
    SceneSingleton<GameController> game;
    SceneSingleton<MainMenuController> lobby;
    SceneSingleton<IDonatedLives> donated;
    Task<> starting, watching;
    bool startFromMenu = false, isRunning = false;
};

}
