/*
 * Takes the player into a hotel behind the loading screen: content first, then coins and texts,
 * then the scene and its lobby. When the wanted hotel can't be fetched or its scene can't be
 * opened, another one takes its place. The scenes that failed are remembered for the length of one
 * Load, and both the search and the download skip them, so the fallback doesn't return to them.
 * Load is the entry; it allows one run at a time and announces the beginning and the end.
 */
#include "ui/scenes/HotelLoader.h"
#include "content/bundles/BundlesController.h"
#include "core/events/ProgressEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/StateEvents.h"
#include "core/utils/StubbornAsync.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/asset/Texts.h"
#include "engine/object/Scenes.h"
#include "messages/LocationState.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "ui/items/CoinsResourcesAsset.h"
#include "ui/loading/LoadingScreen.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/scenes/ILobbyStarter.h"
#include "ui/scenes/SceneStateProvider.h"

namespace velmora {

// How far the bar has come when the interface and the hotel's content are here.
static constexpr float interfaceShare = 0.65f, bundleShare = 0.775f;
// Counts rounds, not downloads: one round may try the wanted hotel and then another.
static constexpr int mostAttempts = 3;
static constexpr double longestWaitForTexts = 10;   // seconds

// The result is the scene's name, the content's key and the entry in failedScenes, so all
// comparisons are made on it and not on the hotel's name.
std::string HotelLoader::SceneOf(const std::string& hotel) const { return hotels->LocationInfosProvider().GetLocationName(hotel); }

Task<> HotelLoader::Load(std::string name) {
    // Comes before the check for a loaded scene: a call during a load throws, even for a hotel
    // that is already there.
    if (isLoading) throw std::runtime_error("[HotelLoader] scene already loading");
    const std::string scene = SceneOf(name);
    if (sceneStates.IsLoaded(scene)) co_return;
    isLoading = true;
    failedScenes.clear();
    // Runs when the coroutine ends by an exception too; otherwise one failed load would block all
    // later ones.
    AtEnd ended([this] { isLoading = false; });
    loadingScreen.Show(scene);
    EventManager::Fire(OnHotelChangeStart());
    EventManager::Fire(LoadingHotelStart());
    Log::Info("[HotelLoader] LoadLocationScene()");
    // The hotel that the scene belongs to goes before the given name, which serves when none is
    // found.
    LocationInfoRef hotel = sceneStates.GetHotelOf(scene);
    co_await LoadLocation(hotel ? hotel->Name : name);
    // Reached only once a lobby has started. An exception from LoadLocation skips the event and
    // the visit mark below.
    loadingScreen.Hide();
    EventManager::Fire(LoadingHotelComplete());
    MarkHotelAsVisited();
}

Task<> HotelLoader::LoadLocation(std::string wanted) {
    // Each turn returns, throws or adds a scene to failedScenes. If A is wanted and its scene
    // fails, the next turn refuses A at once and tries another, B. If B fails as well and nothing
    // else is left, B's error goes to the caller.
    for (;;) {
        std::string hotel = co_await LoadSomeLocationBundle(wanted), scene = SceneOf(hotel);
        // Progress moves before the scene is loaded, so the scene finds its own hotel as the
        // current one. A replacement overwrites this in the next turn.
        if (LocationInfoRef location = hotels->LocationInfosProvider().GetLocationInfo(hotel))
            progress->CurrentProgress().SetCurrentLocation(*location);
        Log::Info("[HotelLoader] load location {0}", hotel);
        co_await LoadAddressableRegionCoinsAsync(hotel);
        co_await AwaitRemoteLocalizationForRemoteHotelsIfNeeded(hotel);
        try {
            co_return co_await LoadLocationScene(scene);
        } catch (const std::exception& error) {
            // A server may have published more than this game can show.
            scenes.Unload(scene);
            // Must come before the search below, which would otherwise offer the scene that has
            // just failed.
            failedScenes.insert(scene);
            if (!FindOtherHotel(wanted)) throw;
            Log::Error("[HotelLoader] {0} gives way to another hotel: {1}", hotel, error.what());
        }
    }
}

/// Gives the hotel whose content has come: the wanted one or, when that can't be had, another.
Task<std::string> HotelLoader::LoadSomeLocationBundle(std::string wanted) {
    StubbornAsync attempts;
    for (int attempt = 0; attempt < mostAttempts; ++attempt) {
        // The pause lies between rounds; the first begins at once.
        if (attempt > 0) co_await attempts.Pause();
        if (co_await LoadLocationBundle(wanted)) co_return wanted;
        // Searched anew in each round. It may need a download itself, when it is the starting
        // hotel.
        LocationInfoRef other = FindOtherHotel(wanted);
        if (other && co_await LoadLocationBundle(other->Name)) {
            // Only a replacement is noted, so that the lobby can tell the player which hotel he
            // didn't get.
            bundleScenes->SetActualHotel(wanted);
            co_return other->Name;
        }
    }
    throw std::runtime_error("[HotelLoader] There is no hotel whose content can be had");
}

LocationInfoRef HotelLoader::FindOtherHotel(const std::string& wanted) {
    LocationInfoRef other = FindAvailableHotel();
    // With nothing downloaded, the starting hotel is the last resort.
    if (!other) other = hotels->LocationInfosProvider().GetLocationInfo(LevelId::Start, true);
    // A replacement must lead to a different scene than the wanted one and must not have failed
    // already; otherwise there is none.
    return other && SceneOf(other->Name) != SceneOf(wanted) && !failedScenes.contains(SceneOf(other->Name)) ? other : nullptr;
}

// Answers whether the content is here, fetching it if need be. An error of the download is logged
// and gives false, so the caller can choose another hotel.
Task<bool> HotelLoader::LoadLocationBundle(std::string hotel) {
    // Asked before the content: a scene that would not open is refused even though its content is
    // complete.
    if (failedScenes.contains(SceneOf(hotel))) co_return false;
    if (bundles.IsBundlesForKeyDownloaded(SceneOf(hotel))) co_return true;
    BundleAnalyticsData data;
    if (LocationInfoRef location = hotels->LocationInfosProvider().GetLocationInfo(hotel))
        data = {BundleAnalyticsType::Any, location->Main.RegionIndex, location->Main.LocationIndex};
    DownloadBundlesListenerRef listener = bundles.CreateBundlesListener(SceneOf(hotel), data);
    listener->StartLoadBundle();
    while (!listener->IsDownloadCompleted()) {
        // The download fills the bar's stretch from 0.65 to 0.775; half of it stands at 0.7125.
        loadingScreen.SetProgress(interfaceShare + (bundleShare - interfaceShare) * listener->DownloadProgress());
        co_await NextFrame();
    }
    const BundleErrorInfo& error = listener->ErrorInfo();
    if (!error.IsError()) co_return true;
    Log::Error("Can't load bundle: Key={0}; ErrorType={1}; ErrorMessage={2};", listener->Key, error.ErrorType, error.ErrorMessage);
    co_return false;
}

// Walks back from the furthest region the player has reached and takes the first hotel whose
// content is already here. It starts no download, and gives null when there is none.
LocationInfoRef HotelLoader::FindAvailableHotel() {
    HotelLocationInfosProvider& known = hotels->LocationInfosProvider();
    ProgressStrategy& reached = progress->CurrentProgress();
    for (Opt<LevelId> at = reached.GetCurrentLocationLevelId(reached.MaxRegionIndex(), -1); at; at = known.TryGetPrevLocationNum(*at)) {
        LocationInfoRef location = known.GetLocationInfo(*at);
        // A number without a known location is stepped over; the walk goes on to the one before
        // it.
        if (!location) continue;
        const std::string scene = SceneOf(location->Name);
        if (!failedScenes.contains(scene) && bundles.IsBundlesForKeyDownloaded(scene)) return location;
    }
    return nullptr;
}

/// The pictures of a region's coins. The first region's come with the game, and a hotel goes on without them.
Task<> HotelLoader::LoadAddressableRegionCoinsAsync(std::string hotel) {
    LocationInfoRef location = hotels->LocationInfosProvider().GetLocationInfo(hotel);
    if (!location || location->Main.RegionIndex == 0 || location->Main.RegionIndex > HotelLocationInfosProvider::LastRegion) co_return;
    HotelActualCoinStrategy* ownCoins = (*coins)[progress->CurrentProgress().Id()];
    // A hotel with a coin of its own needs no pictures of the region's coins.
    if (!ownCoins || ownCoins->HasHotelUniqueCoin(hotel)) co_return;
    const std::string key = CoinsResourcesAsset::GetBundleKey(location->Main.RegionIndex);
    // A failure is only logged, so it doesn't set off the change to another hotel.
    if (co_await bundles.DownloadBundlesForKeyAsync(key))
        Log::Info("[HotelRegionCoinAddressableLoader] Successfully loaded bundles for key: {0}", key);
    else Log::Error("[HotelRegionCoinAddressableLoader] Failed to download bundles. Bundle key: {0}", key);
}

/// What comes from a server may be here before its texts. Without them it opens all the same.
Task<> HotelLoader::AwaitRemoteLocalizationForRemoteHotelsIfNeeded(std::string hotel) {
    // The limit is a moment, not a count of frames: the wait ends when the hotel's name is among
    // the texts or after 10 seconds, whichever comes first.
    const double latest = Clock::RealNow() + longestWaitForTexts;
    co_await Until([this, name = "Hotels/" + SceneOf(hotel) + "/Name", latest] { return texts.Has(name) || Clock::RealNow() >= latest; });
}

// Loads the scene and hands over to its lobby. What is thrown here reaches LoadLocation, which
// unloads the scene and looks for another hotel.
Task<> HotelLoader::LoadLocationScene(std::string scene) {
    Ref<Node> hotel = co_await scenes.Load(scene, false);
    Log::Info("[HotelLoader] loaded scenes {0}", scene);
    loadingScreen.SetProgress(1);
    // Lets the bar reach its end before the lobby starts. The second condition keeps the load from
    // waiting on a screen that isn't shown.
    co_await Until([this] { return loadingScreen.IsBarFull() || !loadingScreen.IsVisible(); });
    Ref<ILobbyStarter> lobby = hotel ? hotel->Find<ILobbyStarter>() : nullptr;
    if (!lobby) throw std::runtime_error("[HotelLoader] The scene " + scene + " has no way to the lobby");
    lobby->StartMenu(true);
    // Gives the lobby one frame before Load hides the loading screen.
    co_await NextFrame();
}

void HotelLoader::MarkHotelAsVisited() {
    ProgressStrategy& current = progress->CurrentProgress();
    LocationInfoRef location = current.CurrentLocation();
    RegionState* region = location ? current.Progress().regionsMap.Find(location->Main.RegionIndex) : nullptr;
    // The saved state may have no entry for this region or may hold fewer locations than the game
    // knows; then nothing is marked.
    if (!region || location->Main.LocationIndex >= int(region->locations.size())) return;
    LocationState& state = region->locations[location->Main.LocationIndex];
    // Sets the mark and learns the old one in a single step, so the change is announced on the
    // first visit alone.
    if (std::exchange(state.hasVisitedHotelLobby, true)) return;
    StateChangedEvent::Fire();
}

}
