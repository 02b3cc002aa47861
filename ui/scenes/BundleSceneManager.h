#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "ui/scenes/HotelDownloadPopup.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class BundlesController;
class HotelLocationInfosFacade;
class ISceneLoader;
class ProgressControllerFacade;

/// Opens hotels. When the player came to another one than was asked for, the lobby says so.
class BundleSceneManager : public Object {
public:
    Task<> LoadCurrentHotel();
    Task<> LoadHotelScene(int regionNum, int locationNum);
    Task<> LoadHotelScene(std::string locationName);
    /// Before the player goes to a hotel: whether its content is here. What is missing comes while he watches; false when he has
    /// not waited for it.
    template <std::derived_from<HotelDownloadPopup> Popup> Task<bool> Fetch(std::string locationName) {
        const auto hasArrived = std::make_shared<bool>(false);
        const DownloadBundlesListenerRef missing = FindMissing(locationName);
        if (!missing) co_return true;
        co_await windows->ShowWindowCoroutine<Popup>("", missing, hasArrived);
        co_return *hasArrived;
    }
    /// In place of the one that was asked for, whose content is missing.
    Task<> LoadHotelSceneInsteadOf(std::string actualHotel, std::string locationName);

    /// This one was asked for, and the player is in another.
    void SetActualHotel(std::string hotel) { actualHotel = std::move(hotel); }

    bool IsInAnother() const { return !actualHotel.empty(); }
    Task<> TellWhy();

private:
    DownloadBundlesListenerRef FindMissing(const std::string& locationName);

    std::string actualHotel;   // until the player has been told

    Lazy<ISceneLoader> sceneLoader = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    Lazy<WindowManager> windows = Inject();
    Lazy<BundlesController> bundles = Inject();
};

}
