#pragma once
#include "core/SceneSingleton.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class GameController;
class IProgressControllerFacade;
class LevelController;
class Text;
class WindowManager;

/// The level rests. The player goes on, or leaves.
class PauseWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Continue() { Hide(); }
    void Quit();

    Ref<Text> title;
    Ref<Button> continueButton, quitButton;
    IProgressControllerFacade& progress = Inject();
    WindowManager& windows = Inject();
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
    bool quitOnce = false;
    WindowManager& windows = Inject();
    SceneSingleton<GameController> game;
    SceneSingleton<LevelController> level;
};

}
