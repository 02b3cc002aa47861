#pragma once
#include "core/SceneSingleton.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

class AutoBot;
class Button;
class CheaterInfoProvider;
class DebugScreen;
class DebugStateSaveBlockController;
class GameState;
class SettingsController;

/// The testers' button above everything, and the screen that it opens and closes.
class DebugScreenVisibilityController : public Component {
public:
    void Describe(Fields& f) override;

    bool IsScreenEnabled() const { return screen && screen->IsActiveSelf(); }
    void ShowScreen();
    void HideScreen();
    /// This one alone, before there is a game. Ends when it was closed.
    Task<> ShowPage(std::string name);

protected:
    void OnCreate() override;

private:
    void OnUpdate() override;
    void SetScreenActive(bool active);
    void UpdateBotImage();

    Ref<Button> debugButton, hidePanelButton;
    Ref<Node> botImage;               // the game plays itself
    Ref<Node> screenParent, screen;   // made when first shown
    AutoBot& bot = Inject();
    SettingsController& settings = Inject();
    DebugStateSaveBlockController& saveBlocks = Inject();
    GameState& state = Inject();
    SceneSingleton<ILevelSession> level;
};

/// Puts the testers' button above the game, once, where the game may be tested.
class ScreenVisibilityControllerSpawner : public Component {
protected:
    void OnCreate() override;

private:
    void CheckDebugPanel();

    Scenes& scenes = Inject();
    CheaterInfoProvider& cheaters = Inject();
};

}
