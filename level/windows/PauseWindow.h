/*
 * Declares two windows that work in turn: one rests a level, the other asks before it is given up.
 * PauseWindow opens LevelExitWindow through OpenExit, and both guard their leaving button with a
 * flag against a second click. The level and the game are reached as scene singletons, which the
 * code tests before use.
 */
#pragma once
#include "core/SceneSingleton.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class CheaterInfoProvider;
class DontGiveUpWindowsManager;
class GameController;
class LevelController;
class PauseController;
class ProgressControllerFacade;
class SettingsController;
class SuperHardLevelController;
class Text;
class Toggle;
class WindowManager;

/// The level rests. The player goes on, or leaves.
class PauseWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void ShowDifficulty(bool isPlaying);
    void Continue() { Hide(); }
    void Quit();
    void OpenExit();
    void ReleaseQuit() { quitClicked = false; }
    void SwitchCheats(bool on);
    Task<> AskForCheats();

    Ref<Text> title;
    // Seen by difficulty, as ShowDifficulty decides from the level being played.
    std::vector<Ref<Node>> onlyHardObjects, onlySuperHardObjects;
    Ref<Button> continueButton, quitButton;
    // Set by the first click on quitButton, cleared when the window opens and when a window
    // disappears.
    bool quitClicked = false;
    Ref<Node> developerTools;
    Ref<Toggle> cheatEnabler;
    SettingsController& settings = Inject();
    CheaterInfoProvider& cheaters = Inject();
    ProgressControllerFacade& progress = Inject();
    SuperHardLevelController& superHardLevelController = Inject();
    PauseController& pause = Inject();
    DontGiveUpWindowsManager& dontGiveUpWindowsManager = Inject();
    WindowManager& windows = Inject();
    SceneSingleton<GameController> game;
    SceneSingleton<LevelController> level;
};

/// Whoever leaves a level has lost it.
class LevelExitWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void ReturnToMenu();
    void Stay() { Hide(); }

    Ref<Button> exitButton, stayButton;
    // Cleared on opening alone: once leaving has begun there is no way back.
    bool quitOnce = false;
    WindowManager& windows = Inject();
    SceneSingleton<GameController> game;
    SceneSingleton<LevelController> level;
};

}
