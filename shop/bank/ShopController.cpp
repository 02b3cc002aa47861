/*
 * Downloads the bundles of the shop window ahead of need and remembers whether they are there.
 * Init starts a load, and so does a network that becomes reachable. Callers of
 * EnsureContentLoadedAsync share the task in loading, so downloads do not run side by side.
 */
#include "shop/bank/ShopController.h"
#include "content/bundles/BundlesController.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/SettingsEvents.h"
#include "core/network/NetworkController.h"
#include "engine/Log.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer shopControllerInstaller("ShopController",
                                               [](Container& c) { c.Single<ShopController>().As<IStateControllerInterface>(); });

static const std::string BundleKey = "shop_window";
static constexpr int DownloadAttempts = 3;
static constexpr double DelayBetweenDownloadAttempts = 1;   // seconds

void ShopController::Init() {
    Listen<&ShopController::OnConnectionChanged>();
    EnsureContentLoadedAsync();
}

void ShopController::OnConnectionChanged(const Network_ConnectionStatusChanged& event) {
    if (event.NetworkReachable) EnsureContentLoadedAsync();
}

Task<bool> ShopController::EnsureContentLoadedAsync() {
    // A new load starts if the content is missing and no load is running; a failed one can thus be
    // repeated by asking again.
    if (!isContentReady && loading.IsDone()) loading = LoadContentAsync();
    return loading;
}

Task<bool> ShopController::LoadContentAsync() {
    isContentReady = bundles.IsBundlesForKeyDownloaded(BundleKey);
    // The pause comes before the second and third attempt, so three failures cost two seconds of
    // waiting. Without a network the loop ends early.
    for (int attempt = 0; attempt < DownloadAttempts && !isContentReady && network.IsNetworkReachable(); ++attempt) {
        if (attempt > 0) co_await RealSeconds(DelayBetweenDownloadAttempts);
        isContentReady = co_await bundles.DownloadBundlesForKeyAsync(BundleKey);
    }
    // Being offline is not logged as an error, as OnConnectionChanged tries again later.
    if (!isContentReady && network.IsNetworkReachable()) Log::Error("[ShopController] DownloadBundles error! Group key {0}", BundleKey);
    co_return isContentReady;
}

}
