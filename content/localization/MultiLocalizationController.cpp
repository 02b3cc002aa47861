/*
 * Picks the wording in which the texts are read and brings it in. Choose finds the id, LoadVariant
 * fetches its folder if needed and hands the id to Texts, and LocalizationController then fetches
 * the remaining texts of the language. A failed download delays PrepareFeature but does not make
 * it return false.
 */
#include "content/localization/MultiLocalizationController.h"
#include "content/bundles/BundlesController.h"
#include "content/localization/LocalizationController.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/debug/TesterSetting.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/asset/Texts.h"

namespace velmora {

static const std::string Main = "Main";
static constexpr int MaxRemoteLocalizationAttempts = 3;
static constexpr double DelayBetweenRemoteLocalizationAttempts = 1, MostSecondsForTexts = 30;
static const TesterSetting<std::string> overrideLocalizationId("OverrideLocalizationId", "");

namespace {

struct LocalizationRemoteData {
    std::string LocalizationId = Main;
    void Describe(Fields& f) { f(FIELDS(LocalizationId)); }
};

}

Task<std::string> MultiLocalizationController::Choose() {
    const std::string chosen = overrideLocalizationId.Get();
    if (!chosen.empty()) co_return chosen;
    LocalizationRemoteData remote;
    // An answer that names no id leaves the default, so the result is Main.
    TryParse(co_await remoteSettings.GetStringAsync("LocalizationRemoteData"), remote);
    co_return remote.LocalizationId;
}

Task<> MultiLocalizationController::LoadVariant(std::string id) {
    const std::string folder = "localizations/" + id + "/";
    if (id == Main) co_return;
    if (!assets.Has(folder)) co_return Log::Error("Localization config with id {0} not found", id);
    // The outcome is not looked at: the variant is set with whatever files have come.
    if (assets.DownloadSize(folder) > 0) co_await bundles.DownloadBundleForKeyWithTimeLimitAsync(folder, MostSecondsForTexts);
    texts.SetVariant(id);
}

/// What has not come after three attempts is read in the words that came with the game.
Task<bool> MultiLocalizationController::PrepareFeature() {
    co_await LoadVariant(localizationId = co_await Choose());
    // Failures one and two are each followed by a second's wait; the third leaves the loop without
    // waiting.
    for (int attempt = 1; !co_await localization.LoadRemoteTexts(); ++attempt) {
        if (attempt == MaxRemoteLocalizationAttempts) {
            Log::Warning("Remote localization was not loaded during startup. Continuing with local localization only.");
            break;
        }
        co_await Seconds(DelayBetweenRemoteLocalizationAttempts);
    }
    co_return true;
}

}
