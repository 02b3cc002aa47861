#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "state/progress/LocationInfo.h"
#include <set>

namespace velmora {

class BundleSceneManager;
class BundlesController;
class HotelActualCoinProvider;
class HotelLocationInfosFacade;
class LoadingScreen;
class ProgressControllerFacade;
class SceneStateProvider;
class Scenes;
class Texts;
struct BundleAnalyticsData;

/// Brings a hotel in: its content, its scene and its lobby. One whose content is missing, or is more than this game can show,
/// gives way to the newest hotel that the device has.
class HotelLoader : public Object {
public:
    /// Ends when the player stands in the lobby; throws when no hotel could be loaded, or when another one is on its way.
    Task<> Load(std::string name);
    bool IsLoading() const { return isLoading; }

    /// The newest hotel that the player has reached and the device has. There may be none.
    LocationInfoRef FindAvailableHotel();

private:
    Task<> LoadLocation(std::string hotel);
    Task<std::string> LoadSomeLocationBundle(std::string wanted);
    LocationInfoRef FindOtherHotel(const std::string& wanted);
    Task<bool> LoadLocationBundle(std::string hotel);
    Task<> LoadAddressableRegionCoinsAsync(std::string hotel);
    Task<> AwaitRemoteLocalizationForRemoteHotelsIfNeeded(std::string hotel);
    Task<> LoadLocationScene(std::string scene);
    void MarkHotelAsVisited();

    std::string SceneOf(const std::string& hotel) const;

    BundlesController& bundles = Inject();
    SceneStateProvider& sceneStates = Inject();
    Scenes& scenes = Inject();
    LoadingScreen& loadingScreen = Inject();
    Texts& texts = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    Lazy<BundleSceneManager> bundleScenes = Inject();
    Lazy<HotelActualCoinProvider> coins = Inject();
    std::set<std::string> failedScenes;   // since this load began
    bool isLoading = false;
};

}
