#pragma once
#include "app/consent/IAgreement.h"
#include "engine/object/Component.h"

namespace velmora {

class ApplicationDisabler;
class Button;
class Container;
class FeatureAvailability;
class GdprLoadingScreenView;
class IAddressableCatalogController;
class LocalizationController;
class RequiredBundlesLoader;
class Scenes;

/// The first scene: it brings the game to its start menu. The player sees a loading bar and, once, the privacy agreement.
class GdprSceneController : public Component {
public:
    void Describe(Fields& f) override;

    /// The consent steps are over; stays so until the game ends.
    static bool IsDone() { return isDone; }

protected:
    void OnStart() override;

private:
    Task<> StartUp();
    Task<> AskForAgreement();
    Task<> ShowAgreement(Agreement agreement);
    Task<> LoadCachedCatalog();
    Task<> Prepare();
    Task<> LoadMenu();
    Task<bool> LoadNextScene();
    Task<> OfferRetry();

    void ShowLoadingScreen();
    void HideLoadingScreen();
    void UpdateLoadingScreen(float progress, bool force = false);

    std::string nextScene = "EntryPoint";
    Ref<Node> agreementParent;
    Ref<GdprLoadingScreenView> loadingScreen;
    Ref<Node> failure;   // on the loading screen: what went wrong, and another try
    Ref<Button> retryButton;

    static inline bool isDone = false;
    bool isCatalogLoaded = false;

    IAgreement& agreements = Inject();
    Scenes& scenes = Inject();
    ApplicationDisabler& application = Inject();
    LocalizationController& localization = Inject();
    RequiredBundlesLoader& requiredBundles = Inject();
    IAddressableCatalogController& catalog = Inject();
    FeatureAvailability& features = Inject();
    Container& container = Inject();
};

}
