#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class Image;
class WinStreakController;
class WinStreakTray;

/// Asks who wants to leave a level whether he knows what he would lose.
class DontGiveUpWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnReturnClick() { Hide(); }
    void OnGiveUpClick();

    Ref<Button> giveUpButton, returnButton;
};

/// A streak of won levels.
class StreakLoseConfirmWindow : public DontGiveUpWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

private:
    Ref<WinStreakTray> tray;
    Ref<Image> rewardImage;
    WinStreakController& winStreakController = Inject();
};

/// What else would be lost with the level. A feature binds one, `.As<IGiveUpWarning>()`.
class IGiveUpWarning {
public:
    virtual ~IGiveUpWarning() = default;
    /// Opens a DontGiveUpWindow. False: it has nothing to lose.
    virtual bool Show() = 0;
};

class DontGiveUpWindowsManager {
public:
    /// False when nothing but the level would be lost: then nobody asks.
    bool ShowWindow();

private:
    WinStreakController& winStreakController = Inject();
    All<IGiveUpWarning> others = Inject();
    WindowManager& windows = Inject();
};

}
