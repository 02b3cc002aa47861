/*
 * Switches the language of the game and fetches its texts. A wanted language goes through
 * ResolveSupportedLanguage first, then its folder is downloaded within a time limit, then Texts is
 * told to use it. ChangeLocalizationLanguageAsync and LoadRemoteTexts take turns on one semaphore;
 * ReloadLastLocalLocalizationAsync takes no turn and downloads nothing.
 */
#include "content/localization/LocalizationController.h"
#include "content/assets/ContentLog.h"
#include "content/bundles/BundlesController.h"
#include "content/bundles/FontsController.h"
#include "core/device/DeviceInfo.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/file/Preferences.h"

namespace velmora {

static constexpr const char* languageKey = "Language";
static constexpr double mostSecondsForTexts = 30;

static std::string FolderOf(const std::string& language) { return "texts/" + language + "/"; }

LocalizationController::LocalizationController() { Listen<&LocalizationController::OnFontsApplied>(fonts.OnFontsApplied); }

const std::string& LocalizationController::CurrentLanguage() const { return texts.Language(); }

std::string LocalizationController::ResolveSupportedLanguage(const std::string& language) const {
    // The fonts are asked about the result of this line, so even the current language can give way
    // to English.
    std::string known = assets.Has(FolderOf(language)) ? language : texts.Language();
    return fonts.IsLanguageSupported(known) ? known : FallbackLanguage;
}

std::string LocalizationController::WantedLanguage() const {
    return ResolveSupportedLanguage(preferences.GetText(languageKey, DeviceLanguage()));
}

Task<bool> LocalizationController::ReloadLastLocalLocalizationAsync() {
    std::string language = WantedLanguage();
    co_return !assets.Find(FolderOf(language), true).empty() && texts.SetLanguage(language);
}

Task<bool> LocalizationController::ChangeLocalizationLanguageAsync(std::string needLanguage) {
    auto turn = co_await changes.Enter();
    OnStartLanguageChanged();
    std::string language = ResolveSupportedLanguage(needLanguage);
    bool isWhole = co_await FetchTexts(language);
    // Who has read everything in one language shall not find half of it in the next.
    bool isEnough = !assets.Find(FolderOf(language), true).empty() && !HasRemoteTexts(texts.Language());
    // After a failed download, German is still accepted if some German files are here and the
    // current language has no fetched texts.
    if (!isWhole && !isEnough) co_return ContentLog::ErrorWhenOnline("Loaded Localization bundle '{0}' failed.", language), false;
    texts.SetLanguage(language);
    Log::Info("Localization loading for '{0}' is successfully.", language);
    // Stores the resolved language, not the one asked for.
    preferences.SetText(languageKey, language);
    co_return preferences.Save();
}

Task<bool> LocalizationController::FetchTexts(std::string language) {
    return bundles.DownloadBundleForKeyWithTimeLimitAsync(FolderOf(language), mostSecondsForTexts);
}

bool LocalizationController::HasRemoteTexts(const std::string& language) const {
    return !assets.Find({FolderOf(language), "Remote"}, true).empty();
}

/// By now there may be catalogs with languages, and letters for them, that the start did not know.
void LocalizationController::OnFontsApplied() {
    ReloadLastLocalLocalizationAsync();
    LoadRemoteTexts();
}

Task<bool> LocalizationController::LoadRemoteTexts() {
    auto turn = co_await changes.Enter();
    // Read after the turn is taken, so a change that ran before has already stored its choice.
    std::string language = WantedLanguage();
    if (assets.DownloadSize(FolderOf(language)) <= 0) co_return true;
    if (!co_await FetchTexts(language)) co_return false;
    // The language may be the same while its folder has gained files, so the texts are read anew.
    if (language == texts.Language()) texts.Reload();
    else texts.SetLanguage(language);
    co_return true;
}

}
