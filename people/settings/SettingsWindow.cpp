/*
 * Fills the settings window from the services when Setup runs, and opens the language window,
 * which makes one button for each language. Both take their list from SupportedLanguages, so the
 * language line shows only when the other window would have at least two to offer. The language
 * label also follows OnLanguageChanged while the window is open; the other lines keep what Setup
 * found.
 */
#include "people/settings/SettingsWindow.h"
#include "content/bundles/RequiredBundlesLoader.h"
#include "content/localization/SetLanguage.h"
#include "core/BuildConfigsSettings.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/debug/TesterSetting.h"
#include "core/device/DeviceInfo.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "platform/accounts/UserIdSaveDataProvider.h"
#include "platform/cloud/DownloadController.h"
#include "platform/consent/CCPAController.h"
#include "platform/consent/TcfConsentController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<SettingsWindow> settingsWindow;
static const WindowClass<LanguageWindow> languageWindow;

static const TesterSetting<bool> showAllLangs("ShowAllLangs", false);

/// Those that this game has texts in and the fonts can show.
static std::vector<std::string> SupportedLanguages(const Texts& texts, const RequiredBundlesLoader& fonts) {
    std::vector<std::string> languages = texts.Languages();
    // With the tester setting on, the font check is skipped, so languages may be listed that the
    // fonts can't show.
    if (showAllLangs.Get()) return languages;
    std::erase_if(languages, [&](const std::string& language) { return !fonts.IsLanguageSupported(language); });
    return languages;
}

void SettingsWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(language, langBtn, loginReward, cloudLabel, langLabel, userIdLabel, appVersionLabel, advertising, sharing, developerTools));
}

void SettingsWindow::Setup() {
    language->SetActive(SupportedLanguages(texts, fonts).size() > 1);
    // The key is made from the download state, so each state needs a text of its own under
    // Windows/Settings/Cloud.
    cloudLabel->SetTerm(Format("Windows/Settings/Cloud{0}", saves.State()));
    loginReward->SetActive(!saves.IsLoginRewardClaimed());
    appVersionLabel->SetText(build.applicationVersion);
    userIdLabel->SetTerm("Windows/Settings/UserId", {{"USER ID", user.UserId()}});
    advertising->SetActive(consent.IsConsentRequired());
    sharing->SetActive(california.IsCCPAAvailable());
    developerTools->SetActive(CheaterInfoProvider::IsPossibleInBuild());
    // The event tells only of later changes, so the first label is written here.
    LangChanged();
}

void SettingsWindow::OnEnable() {
    Listen<&SettingsWindow::OnLangClick>(langBtn->OnClick);
    Listen<&SettingsWindow::LangChanged>(texts.OnLanguageChanged);
}

void SettingsWindow::LangChanged() {
    const std::string& current = texts.Language();
    const std::string code(LanguageCode(current));
    // Without a code the label falls back on the first two letters of the name: "Ge" for "German".
    langLabel->SetText(code.empty() ? current.substr(0, 2) : code);
}

void SettingsWindow::OnLangClick() { windows.ShowWindow<LanguageWindow>("settings"); }

void LanguageWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(content, LangBtnSample));
}

/// Languages may have arrived since it was last open.
void LanguageWindow::Setup() {
    LangBtnSample->SetActive(false);
    // The exchange empties `btns` before the old buttons are destroyed, so a second Setup neither
    // doubles the languages nor keeps a button that is gone.
    for (const Ref<SetLanguage>& old : std::exchange(btns, {})) old->node->Destroy();
    for (const std::string& language : SupportedLanguages(texts, fonts)) {
        SetLanguage& button = Templates::Copy(*LangBtnSample, *content);
        button.Choose(language);
        button.SetActive(true);
        btns.push_back(&button);
    }
}

}
