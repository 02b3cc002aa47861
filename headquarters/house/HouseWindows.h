#pragma once
#include "engine/ui/OptionalParts.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Headquarters;
class Text;
class ShowableTooltipWidget;
class WindowManager;

/// What the house's coins are for, and where they come from.
class HeadquartersCoinInfoWindow : public WindowController {};
/// The same of its compliments.
class HeadquartersPrestigeInfoWindow : public WindowController {};

/// Where more compliments come from, with a way to the house's wishes.
class HQGainPrestigeInfoPopup : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void ShowWishes();

    Ref<Button> getPrestigeButton;
    WindowManager& windows = Inject();
};

/// What is still missing until the house opens.
class HeadquartersPreviewWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Task<> Watch();
    void Refresh();

    Ref<Node> levelBar, timeBar;
    Ref<Text> levelText, timeText, levelsLeft, hoursLeft;
    Ref<Node> levelDone, timeDone, timeLine;
    Headquarters& house = Inject();
};

}
