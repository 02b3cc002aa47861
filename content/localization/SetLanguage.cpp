/*
 * Keeps a language button in step with the current language and starts the change when it is
 * clicked. ApplyLanguageAsync fires an event before and after the change; each SetLanguage hears
 * it and locks or frees its own button through Refresh.
 */
#include "content/localization/SetLanguage.h"
#include "content/localization/LocalizationController.h"
#include "core/EventManager.h"
#include "core/events/SettingsEvents.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "state/configs/GeneralConfigs.h"

namespace velmora {

void SetLanguage::Describe(Fields& f) { f(FIELDS(language, button, label, currentMark)); }

/// A change may end while the window is closed.
void SetLanguage::OnCreate() {
    Listen<&SetLanguage::OnClick>(button->OnClick);
    Listen<&SetLanguage::OnStateChanged>();
    Listen<&SetLanguage::Refresh>(texts.OnLanguageChanged);
}

void SetLanguage::Choose(std::string newLanguage) {
    button->node->name = language = std::move(newLanguage);
    Refresh();
}

void SetLanguage::OnStateChanged(const UpdateLanguageStateChanged& event) {
    isChanging = event.InProcessChanged;
    Refresh();
}

/// A language calls itself by its own name, so that whoever is lost finds the way back.
void SetLanguage::Refresh() {
    const bool isCurrent = language == localization.CurrentLanguage();
    const std::string ownName = "Langs/" + language;
    // The plain name is shown when the setting asks for it, or when Texts has no entry such as
    // Langs/German.
    label->SetText(GeneralConfigs::TurnOffSelfNamedLangs || !texts.Has(ownName) ? language : texts.Get(ownName));
    button->SetInteractable(!isChanging && !isCurrent);
    currentMark->SetActive(isCurrent);
}

Task<> SetLanguage::ApplyLanguageAsync() {
    // A language that would resolve to another, such as Greek without its fonts, is not applied at
    // all.
    if (localization.ResolveSupportedLanguage(language) != language) co_return;
    EventManager::Fire(UpdateLanguageStateChanged{true});
    // Runs however the coroutine ends, so a failed change does not leave the buttons locked.
    AtEnd done([] { EventManager::Fire(UpdateLanguageStateChanged{false}); });
    co_await localization.ChangeLocalizationLanguageAsync(language);
}

}
