#include "content/localization/SetLanguage.h"
#include "content/localization/LocalizationController.h"
#include "core/EventManager.h"
#include "core/events/SettingsEvents.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"

namespace velmora {

void SetLanguage::Describe(Fields& f) { f(FIELDS(language, button)); }

/// A change may end while the window is closed.
void SetLanguage::OnCreate() {
    Listen<&SetLanguage::OnClick>(button->OnClick);
    Listen<&SetLanguage::OnStateChanged>();
}

void SetLanguage::OnStateChanged(const UpdateLanguageStateChanged& event) { button->SetInteractable(!event.InProcessChanged); }

Task<> SetLanguage::ApplyLanguageAsync() {
    if (localization.ResolveSupportedLanguage(language) != language) co_return;
    EventManager::Fire(UpdateLanguageStateChanged{true});
    AtEnd done([] { EventManager::Fire(UpdateLanguageStateChanged{false}); });
    co_await localization.ChangeLocalizationLanguageAsync(language);
}

}
