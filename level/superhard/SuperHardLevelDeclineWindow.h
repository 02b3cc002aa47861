/*
 * Declares the window that asks before a super-hard level is given up: one button merely hides it,
 * the other skips the level through the controller and closes all windows.
 */
#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class PlayButtonWidgetControllerProvider;
class SuperHardLevelController;
class WindowManager;

/// The player doesn't want the super-hard level. It won't come again.
class SuperHardLevelDeclineWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Stay() { Hide(); }
    void Decline();

    Ref<Button> stayButton, declineButton;
    SuperHardLevelController& superHardLevelController = Inject();
    PlayButtonWidgetControllerProvider& playButton = Inject();
    WindowManager& windows = Inject();
};

}
