#pragma once
#include "hotels/map/HotelMapNotificationController.h"
#include "state/progress/HotelsId.h"
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class HotelMapsSaveProvider;
class HotelMapsFeatureController;
class IStateProvider;
class ShowHotelChooserWindow;
class ShowableTooltipWidget;
class Text;
class WindowManager;
struct Tutor_LockState_Changed;

/// The lobby's way to the other hotels. It appears when the player has been shown the map, and tells of special hotels.
class HotelChooserWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;
    void ShowHotelTooltip(std::string term, float seconds);

protected:
    Task<> Answer() override;
    bool HasNews() override { return !notifications.ActiveBranch().empty() || notifications.HasAdReward(HotelsId::AlternativeHotelId); }
    void OnCreate() override;
    void OnEnable() override;

private:
    void ShowWhenKnown();
    void TellNews();
    void OnTutorial(const Tutor_LockState_Changed& event);

    Ref<ShowableTooltipWidget> bonusHotelTooltip;
    Ref<Text> tooltipText;
    bool isTutorialRunning = false;
    HotelMapNotificationController& notifications = Inject();
    WindowManager& windows = Inject();
    HotelMapsSaveProvider& saved = Inject();
    IStateProvider& state = Inject();
    ShowHotelChooserWindow& map = Inject();
    HotelMapsFeatureController& feature = Inject();
};

}
