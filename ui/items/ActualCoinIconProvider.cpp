/*
 * Finds the sprite of a coin from what is already on the device, and never makes the caller wait.
 * A hotel's own coin is tried first, then that of its region, then that of region 0. Asking for a
 * group that isn't here starts its download in the background, and OnCoinsLoaded fires when it has
 * come, so whoever shows a coin should ask again then.
 */
#include "ui/items/ActualCoinIconProvider.h"
#include "content/bundles/BundlesController.h"
#include "core/Installer.h"
#include "core/network/NetworkController.h"
#include "core/utils/StubbornAsync.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "engine/object/Container.h"
#include "state/progress/HotelLocationInfosProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/HotelActualCoinProvider.h"

namespace velmora {

static const Installer uiInstaller("UiInstaller", [](Container& c) { c.Single<ActualCoinIconProvider>(); });

static constexpr int mostAttempts = 3;
static constexpr const char *hotelCoinsGroup = "hotel_soft_unique_common", *anyHotelsCoin = "Coin_Default";

std::string ActualCoinIconProvider::GetCoinSprite(CoinSpriteResource type) {
    return GetCoinSprite(type, (*purses)[progress.CurrentProgress().Id()]->GetCoin(int(ItemIds::CoinsRegionsConstants::Current), true));
}

std::string ActualCoinIconProvider::GetCoinSprite(CoinSpriteResource type, const HotelCoin& coin) {
    const std::string own = GetHotelCoinSprite(type, coin.hotel);
    // Empty also while the hotel coins are still being fetched, so the region's coin stands in
    // until then.
    return own.empty() ? GetCoinSprite(type, coin.region) : own;
}

std::string ActualCoinIconProvider::GetHotelCoinSprite(CoinSpriteResource type, const std::string& hotel) {
    if (hotel.empty() || !IsHere(hotelCoinsGroup)) return "";
    const DataFile<CoinsResourcesAsset> coin(hotel), any(anyHotelsCoin);
    // A hotel without a file of its own takes the shared one; without that too, the empty answer
    // sends the caller on to the region.
    return coin ? coin->GetSprite(type) : any ? any->GetSprite(type) : "";
}

std::string ActualCoinIconProvider::GetCoinSprite(CoinSpriteResource type, int region) {
    if (region > HotelLocationInfosProvider::LastRegion) region = 0;   // hotels of events pay with the first coin
    // Region 0 and below never ask for a download. With region 3 not here yet, its fetch starts
    // and file 0 answers this time.
    const bool isKnown = region <= 0 || IsHere(CoinsResourcesAsset::GetBundleKey(region));
    const DataFile<CoinsResourcesAsset> coin(Format("{0}", isKnown ? std::max(0, region) : 0));
    return coin ? coin->GetSprite(type) : "";
}

/// What is missing is fetched.
bool ActualCoinIconProvider::IsHere(const std::string& group) {
    if (assets.DownloadSize(group) == 0) return true;
    // The insert succeeds only for the first to ask, so coins drawn over and over don't start the
    // same download twice.
    if (onTheirWay.insert(group).second) Download(group);
    return false;
}

// The group is taken by value, because the coroutine can outlive the caller's string.
Task<> ActualCoinIconProvider::Download(std::string group) {
    // Runs on every way out, so a group that failed can be tried again at the next request.
    AtEnd ended([this, group] { onTheirWay.erase(group); });
    StubbornAsync attempts;
    // At most three tries, with a pause before the second and third. Without a network the loop
    // ends at once and only the warning follows.
    for (int attempt = 0; attempt < mostAttempts && network->IsNetworkReachable(); ++attempt) {
        if (attempt > 0) co_await attempts.Pause();
        // Listeners run while the group is still marked as on its way.
        if (co_await bundles->DownloadBundlesForKeyAsync(group)) co_return OnCoinsLoaded();
    }
    Log::Warning("[ActualCoinIconProvider] The coins of {0} can't be had", group);
}

}
