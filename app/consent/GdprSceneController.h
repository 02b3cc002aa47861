#pragma once
#include "core/settings/IAgreement.h"
#include "engine/object/Component.h"

namespace velmora {

class AddressableCatalogController;
class AgeGateProvider;
class ApplicationDisabler;
class Button;
class Container;
class FeatureAvailability;
class GdprLoadingScreenView;
class LocalizationController;
class RequiredBundlesLoader;
class Scenes;
class TcfConsentController;

/// The first scene: it brings the game to its start menu. The player sees a loading bar and, once, the privacy agreement, with the question
/// about advertisements where the law has it.
class GdprSceneController : public Component {
public:
    void Describe(Fields& f) override;

    /// The consent steps are over; stays so until the game ends.
    static bool IsDone() { return isDone; }

protected:
    void OnStart() override;

private:
    Task<> StartUp();
    Task<> CheckAge();
    Task<> LearnAboutAdvertising();
    Task<> AskForAgreement();
    Task<> ShowAgreement(Agreement agreement);
    Task<> LoadCachedCatalog();
    Task<> Prepare();
    Task<> LoadMenu();
    Task<> LoadNextScene();
    Task<> FillBar();
    void Retry();

    void ShowLoadingScreen();
    void HideLoadingScreen();
    void UpdateLoadingScreen(float progress, bool force = false);

    std::string nextScene = "EntryPoint";
    Ref<Node> agreementParent;   // and of whatever else is asked here
    Ref<GdprLoadingScreenView> loadingScreen;
    Ref<Node> failure;   // what the player sees when there is no menu
    Ref<Button> retryButton;

    bool isLoadedCachedCatalog = false;
    static inline bool isDone = false;

    IAgreement& agreements = Inject();
    AgeGateProvider& ageGate = Inject();
    TcfConsentController& advertising = Inject();
    Scenes& scenes = Inject();
    ApplicationDisabler& application = Inject();
    LocalizationController& localization = Inject();
    RequiredBundlesLoader& requiredBundles = Inject();
    AddressableCatalogController& catalog = Inject();
    FeatureAvailability& features = Inject();
    Container& container = Inject();
};

}
