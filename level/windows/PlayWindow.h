#pragma once
#include "ui/lobby/LevelStarter.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class BoosterButton;
class BoostersController;
class IProgressControllerFacade;
class LocksController;
class ObjectivesController;
class ObjectivesWidgetView;
class Text;

/// Shows the next level and what it wants. The level starts with its button.
class PlayWindow : public WindowController {
public:
    void Setup() { playButtonClicked = false; }
    void Describe(Fields& f) override;
    bool WasPlayPressed() const { return playButtonClicked; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Play();

    Ref<Node> softHeader, hardHeader;
    Ref<Text> softHeaderText, hardHeaderText;
    Ref<ObjectivesWidgetView> objectivesWidget;
    std::vector<Ref<BoosterButton>> boosterButtons;
    Ref<Button> playButton;
    bool playButtonClicked = false;
    IProgressControllerFacade& progress = Inject();
    ObjectivesController& objectives = Inject();
    BoostersController& boosters = Inject();
};

/// Until the window is open to the player, Play starts the level at once.
class PlayWindowUnlockController : public Object, public ILevelStartQuestion {
public:
    bool IsLocked() const;
    Task<bool> Ask() override;

private:
    LocksController& locks = Inject();
    WindowManager& windows = Inject();
    ObjectivesController& objectives = Inject();
};

}
