#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class HotelLocationInfosFacade;
class IProgressControllerFacade;
class ISceneLoader;
class WindowManager;

/// Opens hotels. When the player came to another one than was asked for, the lobby says so.
class BundleSceneManager : public Object, public LegacyActivityBase {
public:
    Task<> LoadCurrentHotel();
    Task<> LoadHotelScene(int regionNum, int locationNum);
    Task<> LoadHotelScene(std::string locationName);
    /// In place of the one that was asked for, whose content is missing.
    Task<> LoadHotelSceneInsteadOf(std::string actualHotel, std::string locationName);

    /// This one was asked for, and the player is in another.
    void SetActualHotel(std::string hotel) { actualHotel = std::move(hotel); }

    std::string ActivityId() const override { return "ShowBundleNotActualHotel"; }
    FocusActivity TryGetActivity() override;

private:
    Task<> ShowNotActualHotelWindow();

    std::string actualHotel;   // until the player has been told

    Lazy<ISceneLoader> sceneLoader = Inject();
    Lazy<IProgressControllerFacade> progress = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    Lazy<WindowManager> windows = Inject();
};

}
