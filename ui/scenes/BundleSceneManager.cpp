/*
 * Turns a hotel, given by progress, by number or by name, into a scene name and has that scene
 * loaded. The calls end in LoadHotelSceneInsteadOf, which also notes the hotel that was asked for
 * when another is opened. The lobby step at the top reads that note later and shows the window
 * about it.
 */
#include "ui/scenes/BundleSceneManager.h"
#include "content/bundles/BundlesController.h"
#include "core/ISceneLoader.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyStep.h"
#include "ui/scenes/BundleNotActualHotelPopup.h"

namespace velmora {

struct ShowBundleNotActualHotel : LobbyStep {
    bool IsWanted() const override { return hotels.IsInAnother(); }
    Task<> Show() override { return hotels.TellWhy(); }
    BundleSceneManager& hotels = Inject();
};
static const LobbySteps<ShowBundleNotActualHotel> steps;

Task<> BundleSceneManager::LoadCurrentHotel() { return LoadHotelScene(progress->CurrentProgress().CurrentLocation()->Name); }

Task<> BundleSceneManager::LoadHotelScene(int regionNum, int locationNum) {
    LocationInfoRef location = hotels->LocationInfosProvider().GetLocationInfo(regionNum, locationNum, true);
    // This is no coroutine, so the exception leaves the call itself and not the awaited task.
    if (!location) throw std::runtime_error(Format("Location info not found: {0}-{1}", regionNum, locationNum));
    return LoadHotelScene(location->Name);
}

Task<> BundleSceneManager::LoadHotelScene(std::string locationName) { return LoadHotelSceneInsteadOf("", std::move(locationName)); }

Task<> BundleSceneManager::LoadHotelSceneInsteadOf(std::string actual, std::string locationName) {
    // Noted before the load begins, so that it is in place when the new scene's lobby asks
    // IsInAnother.
    SetActualHotel(std::move(actual));
    return sceneLoader->LoadScene(hotels->LocationInfosProvider().GetLocationName(locationName));
}

DownloadBundlesListenerRef BundleSceneManager::FindMissing(const std::string& locationName) {
    // The same name serves as the scene's name and as the key of its content.
    const std::string key = hotels->LocationInfosProvider().GetLocationName(locationName);
    // An empty reference means that nothing is missing; Fetch then answers true without opening a
    // window.
    if (bundles->IsBundlesForKeyDownloaded(key)) return {};
    // Looked up for the analytics alone: an unknown hotel still gets a listener, with default
    // data.
    const LocationInfoRef location = hotels->LocationInfosProvider().GetLocationInfo(locationName);
    return bundles->CreateBundlesListener(
        key, location ? BundleAnalyticsData{BundleAnalyticsType::Any, location->Main.RegionIndex, location->Main.LocationIndex}
                      : BundleAnalyticsData());
}

Task<> BundleSceneManager::TellWhy() {
    // The name is taken out of the member as it is handed to the window, so the same case is not
    // told twice.
    return windows->ShowWindowCoroutine<BundleNotActualHotelPopup>("", std::exchange(actualHotel, ""));
}

}
