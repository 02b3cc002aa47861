#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class HolidaysManager;
class Image;
class Text;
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

/// What the guests have brought for the holiday's hall.
class HolidayCurrencyLoseConfirmWindow : public DontGiveUpWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

private:
    Ref<Image> currencyImage;
    Ref<Text> currencyAmountLabel, loseCurrencyLabel;
    HolidaysManager& holidays = Inject();
};

class DontGiveUpWindowsManager {
public:
    /// False when nothing but the level would be lost: then nobody asks.
    bool ShowWindow();

private:
    WinStreakController& winStreakController = Inject();
    HolidaysManager& holidays = Inject();
    WindowManager& windows = Inject();
};

}
