#pragma once
#include "state/progress/LevelId.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class BundleSceneManager;
class HotelLocationInfosFacade;
class HotelMapsContentController;
class HotelMapsFeatureController;
class Image;
class ProgressControllerFacade;
class Text;
class TouchEventTrigger;

/// What has opened the next hotel: the levels of the one before, or the stars of its upgrades.
ENUM(HotelUnlockType, None, Linear, Stars);

/// Congratulates: this hotel's story is told, and the next one waits. From here the player walks in, by the map.
class LocSwitchWindow : public WindowController {
public:
    void Setup(HotelUnlockType unlockType = HotelUnlockType::Linear);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnCloseButtonClicked();
    void OnBackgroundClicked() {
        if (CanHide()) OnCloseButtonClicked();   // not by the second of two quick taps, of which the first has opened it
    }
    void HideInNewHotel() { Hide(); }
    void TryLoadNextLocation();
    Task<> LoadNextLocation();
    void ShowSpecialHotels();
    Opt<LevelId> NextLocation();

    Ref<Text> title, text, buttonText;
    Ref<Image> hotel, lights;
    Ref<Button> getBtn;
    Ref<TouchEventTrigger> backgroundContinueButton;

    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    HotelMapsContentController& content = Inject();
    HotelMapsFeatureController& map = Inject();
    BundleSceneManager& scenes = Inject();
    WindowManager& windows = Inject();
};

}
