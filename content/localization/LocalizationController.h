#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Semaphore.h"
#include <string>

namespace velmora {

class Assets;
class BundlesController;
class FontsController;
class Preferences;
class Texts;

/// Which language the player reads: the one chosen last, else that of the device, else English.
/// Who shows texts hears of a change from Texts.
class LocalizationController : public Object {
public:
    LocalizationController();

    static constexpr const char* FallbackLanguage = "English";
    const std::string& CurrentLanguage() const;
    /// A change is on its way; it may still fail.
    CallbackList<> OnStartLanguageChanged;

    /// At the start: from the texts that are on this device.
    Task<bool> ReloadLastLocalLocalizationAsync();
    /// What the player asks for. Texts that are not here yet are fetched; false, and the old language stays, when they can't be had.
    Task<bool> ChangeLocalizationLanguageAsync(std::string language);
    /// Fetches what the player's language has elsewhere. False when it did not come.
    Task<bool> LoadRemoteTexts();
    /// This one; the current one when there are no texts in it; English when the fonts can't show it.
    std::string ResolveSupportedLanguage(const std::string& language) const;

private:
    std::string WantedLanguage() const;
    void OnFontsApplied();
    Task<bool> FetchTexts(std::string language);
    bool HasRemoteTexts(const std::string& language) const;

    Assets& assets = Inject();
    BundlesController& bundles = Inject();
    FontsController& fonts = Inject();
    Preferences& preferences = Inject();
    Texts& texts = Inject();
    Semaphore changes;
};

}
