#pragma once
#include "hotels/map/HotelMapNotificationController.h"
#include "state/progress/HotelsId.h"
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class BundlesController;
class ExternalBranchHotelFacadeBase;
class HotelLocationInfosFacade;
class HotelMapsFeatureController;
class HotelMapsSaveProvider;
class IStateProvider;
class ProgressControllerFacade;
class ShowHotelChooserWindow;
class ShowableTooltipWidget;
class Text;
class WindowManager;
struct Tutor_LockState_Changed;

/// The lobby's way to the other hotels. It appears when the player has been shown the map, and tells of special hotels,
/// and of a new one that has to be fetched.
class HotelChooserWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;
    void ShowHotelTooltip(std::string term, float seconds);

protected:
    Task<> Answer() override;
    bool HasPresent() override { return false; }
    bool HasDot() override { return IsNewestHotelMissing(); }
    void OnCreate() override;
    void OnEnable() override;

private:
    void ShowWhenKnown();
    void TellNews();
    bool IsNewestHotelMissing();
    Task<> TellOfMissingHotel();
    void OnTutorial(const Tutor_LockState_Changed& event);

    Ref<ShowableTooltipWidget> bonusHotelTooltip;
    Ref<Text> tooltipText;
    bool isTutorialRunning = false;
    const ExternalBranchHotelFacadeBase* toldOf = nullptr;   // in this visit
    HotelMapNotificationController& notifications = Inject();
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    BundlesController& bundles = Inject();
    WindowManager& windows = Inject();
    HotelMapsSaveProvider& saved = Inject();
    IStateProvider& state = Inject();
    ShowHotelChooserWindow& map = Inject();
    HotelMapsFeatureController& feature = Inject();
};

}
