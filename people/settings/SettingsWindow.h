#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class DownloadController;
struct BuildConfigsSettings;
class CCPAController;
class RequiredBundlesLoader;
class SetLanguage;
class TcfConsentController;
class Text;
class Texts;
class UserIdSaveDataProvider;

/// What the player sets once: sounds, language, what happens with his data. It also says who he is for support.
class SettingsWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void LangChanged();
    void OnLangClick();

    Ref<Node> language;   // the whole line
    Ref<Button> langBtn;
    Ref<Node> loginReward;   // waits for whoever keeps his hotel in a cloud
    Ref<Text> cloudLabel, langLabel, userIdLabel, appVersionLabel;
    Ref<Node> advertising, sharing;   // choices that the law gives to some players
    Ref<Node> developerTools;

    BuildConfigsSettings& build = Inject();
    CCPAController& california = Inject();
    DownloadController& saves = Inject();
    TcfConsentController& consent = Inject();
    RequiredBundlesLoader& fonts = Inject();
    Texts& texts = Inject();
    UserIdSaveDataProvider& user = Inject();
    WindowManager& windows = Inject();
};

/// The languages, each under its own name.
class LanguageWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

private:
    Ref<Node> content;
    Ref<SetLanguage> LangBtnSample;
    std::vector<Ref<SetLanguage>> btns;

    RequiredBundlesLoader& fonts = Inject();
    Texts& texts = Inject();
};

}
