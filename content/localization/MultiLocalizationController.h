#pragma once
#include "content/bundles/DependenciesOfOptionalFeatures.h"

namespace velmora {

class Assets;
class BundlesController;
class IRemoteSettingsProvider;
class LocalizationController;
class Texts;

/// Chooses once in which words the player reads the game. A tester decides, else the remote setting
/// "LocalizationRemoteData" {"LocalizationId": "Playful"}, else it is "Main". Events and offers wait until their texts are here.
class MultiLocalizationController : public Object, public IMandatoryDependencyForFeatures {
public:
    Task<bool> PrepareFeature() override;
    const std::string& LocalizationId() const { return localizationId; }

private:
    Task<std::string> Choose();
    Task<> LoadVariant(std::string id);

    Assets& assets = Inject();
    BundlesController& bundles = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    LocalizationController& localization = Inject();
    Texts& texts = Inject();
    std::string localizationId;
};

}
