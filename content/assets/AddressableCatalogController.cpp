/*
 * Brings the content up to date once at start-up. Update asks the remote settings for the version
 * meant for this build, has the catalog loaded, reloads the required bundles if needed and reports
 * to analytics what is in use. If the catalog is not actual by then, fetching goes on in the
 * background while the game continues.
 */
#include "content/assets/AddressableCatalogController.h"
#include "content/assets/AddressableCatalogRemoteConfig.h"
#include "content/assets/ContentCatalog.h"
#include "content/bundles/RequiredBundlesLoader.h"
#include "core/BuildConfigsSettings.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"

namespace velmora {

static constexpr int maxBackgroundAttemptCount = 3;
static constexpr double delayBetweenBackgroundAttempt = 10;
static constexpr double downloadTimeout = 30;   // the player waits

// With the cached catalog only, neither the target of -1 nor the timeout of 0 comes into play.
Task<> AddressableCatalogController::LoadCachedCatalog() { co_await catalog.LoadCatalog(-1, true, 0); }

Task<> AddressableCatalogController::LoadActualCatalog() {
    if (isCatalogLoaded) co_return;
    // A caller that comes while Update runs waits for that same task instead of starting a second.
    if (update.IsDone()) update = Update();
    co_await update;
}

Task<> AddressableCatalogController::Update() {
    Log::Info("[AddressableCatalogController]. Start LoadActualCatalog.");
    int version = co_await FindTargetVersion();
    CatalogState state = co_await catalog.LoadCatalog(version, false, downloadTimeout);
    // With an unchanged catalog the bundles still have to be loaded if they are not yet.
    if (state.IsUpdated || !requiredBundles.IsRequiredBundlesLoaded()) {
        Log::Info("[AddressableCatalogController]. Reload bundles");
        co_await requiredBundles.ReloadRequiredBundles();
    }

    std::string name = catalog.GetCatalogName(catalog.CurrentCatalogInfo().CatalogVersion);
    analytics->SetUserProperty("cdn", Format("{0}|{1}|{2}", catalog.UsedCdnType(), build.bundleBuildNumber, name));
    analytics->SetUserPropertyForCrashReports("used_catalog_names", catalog.IsRemoteCatalogApplied() ? name : "built-in");
    // Set even when the catalog is not actual, so later calls return at once.
    isCatalogLoaded = true;
    Log::Info("[AddressableCatalogController]. End LoadActualCatalog.");
    // Not awaited: the caller goes on while up to three attempts run, with 10 seconds between
    // them.
    if (!state.IsActual) LoadActualCatalogToBackgroundAsync(version);
}

Task<int> AddressableCatalogController::FindTargetVersion() {
    AddressableCatalogRemoteConfig config;
    TryParse(co_await remoteSettings.GetStringAsync("AddressableCatalogRemoteConfig"), config);
    co_return config.GetCatalogVersion("Standalone", build.applicationVersion, build.buildNumber);
}

/// The next start applies it.
Task<> AddressableCatalogController::LoadActualCatalogToBackgroundAsync(int version) {
    for (int attempt = 0; attempt < maxBackgroundAttemptCount; ++attempt) {
        if (attempt > 0) co_await RealSeconds(delayBetweenBackgroundAttempt);
        if (co_await catalog.PreloadCatalogToBackgroundAsync(version)) co_return;
    }
}

}
