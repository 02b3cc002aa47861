#pragma once
#include "engine/object/Node.h"
#include "engine/ui/Button.h"

namespace velmora {

class ExternalBranchHotelFacadeBase;
class HotelMapNotificationController;
class HotelMapsScreenBase;
class HotelPreviewFacade;
class Image;
class ShowableTooltipWidget;
class Text;
class WindowManager;

/// The map's way to one line of hotels. A star and a word tell of a new one, a dot of what can be taken there.
class HotelMapsTab : public Button {
public:
    void Describe(Fields& f) override;

    const std::string& Id() const;
    const Ref<HotelMapsScreenBase>& HotelMapsScreen() const { return screen; }
    /// One that has not opened yet may still tell what opens it; else it is not there.
    void Init(bool isUnlocked);
    bool IsUnlocked() const { return isUnlocked; }
    /// Whether its screen shows.
    void Switch(bool on);
    /// A hotel is new there, or can be opened.
    bool HasNews() const;
    void ShowTooltip();

protected:
    void OnCreate() override;

private:
    void TabButtonClickedHandler();

    Ref<HotelMapsScreenBase> screen;
    Ref<Node> newsMark, notification, previewBack;
    Ref<ShowableTooltipWidget> tooltip;
    Ref<Text> tooltipText;
    bool isUnlocked = false;
    HotelMapNotificationController& notifications = Inject();
    HotelPreviewFacade& preview = Inject();
    WindowManager& windows = Inject();
};

/// How many keys of a branch the player has, and a word about where they come from.
class HotelMapsBonusKeysCounter : public Component {
public:
    void Describe(Fields& f) override;
    /// Null for the core game, which has none.
    void Init(ExternalBranchHotelFacadeBase* newBranch);

protected:
    void OnCreate() override;

private:
    void Refresh();
    void OnInfoButtonClicked();

    Ref<Text> keysCountText;
    Ref<Image> keyImage;
    Ref<Button> infoButton;
    ExternalBranchHotelFacadeBase* branch = nullptr;
};

}
