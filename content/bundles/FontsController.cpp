/*
 * Brings in the game's fonts in two stages and tells which languages they can show. LoadFontsSet
 * waits a limited time for the remote fonts, applies what is there, and only then lets
 * TryLoadRemoteFonts work. If the remote part did not come, that method tries in the background,
 * at once and again when the network returns. A late success runs ApplyFonts once more, so
 * listeners of OnFontsApplied must bear being called repeatedly.
 */
#include "content/bundles/FontsController.h"
#include "content/bundles/BundlesController.h"
#include "core/events/SettingsEvents.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "engine/draw/Fonts.h"
#include <algorithm>

namespace velmora {

static constexpr const char* fontsSetKey = "fonts/FontsSet";
static constexpr const char* fontsRemoteKey = "fontsRemote";
static constexpr double mostSecondsAtStart = 5;

struct FontsSet {
    std::vector<std::string> supportedLanguages;
    void Describe(Fields& f) { f(FIELDS(supportedLanguages)); }
};

FontsController::FontsController() { Listen<&FontsController::OnNetwork>(); }

Task<> FontsController::LoadFontsSet(std::function<void(float)> onProgress) {
    Log::Info("[FontsController] Load remote asset: {0} started; {1};", fontsRemoteKey, Clock::RealNow());
    isFontsRemoteLoaded = co_await bundles.DownloadBundleForKeyWithTimeLimitAsync(fontsRemoteKey, mostSecondsAtStart, onProgress);
    Log::Info("[FontsController] Load remote asset: {0} completed: {1}; {2};", fontsRemoteKey, isFontsRemoteLoaded, Clock::RealNow());
    ApplyFonts();
    Log::Info("[FontsController] LoadFontsSet complete: {0}; {1};", fontsSetKey, Clock::RealNow());
    // Must be set before TryLoadRemoteFonts, which does nothing until then. So a network event
    // during the first wait starts no second download.
    isMainFontsLoadFinished = true;
    if (onProgress) onProgress(1);
    TryLoadRemoteFonts();
}

void FontsController::ApplyFonts() {
    FontsSet set;
    if (AssetRef file = assets.LoadNow(fontsSetKey)) TryParse(*file, set);
    supportedLanguages = std::move(set.supportedLanguages);
    for (const std::string& address : assets.Find("fonts/", true))
        if (address.ends_with(".ttf") || address.ends_with(".otf")) Fonts::Add(assets.LoadNow(address));
    OnFontsApplied();
}

bool FontsController::IsLanguageSupported(const std::string& language) const {
    // Once the remote fonts are here the list no longer counts.
    return isFontsRemoteLoaded || supportedLanguages.empty() || std::ranges::find(supportedLanguages, language) != supportedLanguages.end();
}

void FontsController::OnNetwork(const Network_ConnectionStatusChanged& event) {
    if (event.NetworkReachable) TryLoadRemoteFonts();
}

void FontsController::TryLoadRemoteFonts() {
    // A download that still runs is left alone, so repeated network events don't pile up.
    if (isMainFontsLoadFinished && !isFontsRemoteLoaded && remoteFonts.IsDone()) remoteFonts = LoadRemoteFontsAsync();
}

Task<> FontsController::LoadRemoteFontsAsync() {
    Log::Info("[FontsController] Load remote fonts after start; {0};", Clock::RealNow());
    // The flag is read again after the wait, as LoadFontsSet may have set it meanwhile.
    if (!co_await bundles.DownloadBundlesForKeyAsync(fontsRemoteKey) || isFontsRemoteLoaded) co_return;
    isFontsRemoteLoaded = true;
    ApplyFonts();
    Log::Info("[FontsController] Remote fonts applied; {0};", Clock::RealNow());
}

}
