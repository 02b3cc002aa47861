/*
 * Leads from the program's start to the menu behind a loading screen: first the age, then one
 * window for agreement and consent, then catalog, settings, features and the next scene. StartUp
 * runs this as one chain of coroutines, and each window takes the place of the loading screen
 * while it is open. An exception while asking for the agreement quits the game; one while loading
 * shows the failure instead, and Retry repeats LoadMenu alone, without asking again. The cached
 * catalog is loaded only when a window has to be shown.
 */
#include "app/consent/GdprSceneController.h"
#include "content/assets/AddressableCatalogController.h"
#include "content/bundles/RequiredBundlesLoader.h"
#include "content/localization/LocalizationController.h"
#include "core/EventManager.h"
#include "core/device/FeatureAvailability.h"
#include "core/events/SceneEvents.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/Log.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/task/TaskGroup.h"
#include "engine/ui/Button.h"
#include "engine/ui/Templates.h"
#include "platform/consent/AgeGateProvider.h"
#include "platform/consent/AgeGateWindow.h"
#include "platform/consent/TcfConsentChoice.h"
#include "platform/consent/TcfConsentController.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "ui/loading/GdprLoadingScreenView.h"
#include "ui/windows/AgreementWindow.h"

namespace velmora {

static constexpr float catalogShare = 0.1f;   // of the bar, before the agreement is shown
static constexpr double consentTimeout = 5;   // seconds

void GdprSceneController::Describe(Fields& f) { f(FIELDS(nextScene, agreementParent, loadingScreen, failure, retryButton)); }

void GdprSceneController::OnStart() {
    Log::Info("GdprSceneController. Start realtimeSinceStartup = {0}", Clock::RealNow());
    loadingScreen->node->SetParent(scenes.Kept());   // it covers the change to the menu
    Listen<&GdprSceneController::Retry>(retryButton->OnClick);
    ShowLoadingScreen();
    StartUp();
}

Task<> GdprSceneController::StartUp() {
    Log::Info("GdprSceneController. Custom Start. realtimeSinceStartup = {0}", Clock::RealNow());
    co_await localization.ReloadLastLocalLocalizationAsync();
    co_await NextFrame();
    co_await CheckAge();
    try {
        co_await AskForAgreement();
    } catch (const std::exception&) {
        Log::Exception();   // nobody plays without having been asked
        application.Quit();
        co_return;
    }
    // Set before the menu is loaded: it says that the asking is over, not that the menu is there.
    isDone = true;
    Log::Info("GdprSceneController: OnDone");
    co_await LoadMenu();
}

Task<> GdprSceneController::CheckAge() {
    // Brings the state up to date, so it must come before IsBlocked is read.
    ageGate.UpdateStateRequest();
    if (!ageGate.IsBlocked()) co_return;
    co_await LoadCachedCatalog();
    auto& window = Templates::MakeView<AgeGateWindow>(*agreementParent);
    HideLoadingScreen();
    co_await window.Show();
    ShowLoadingScreen();
}

/// Without an answer the game goes on, and shows none.
Task<> GdprSceneController::LearnAboutAdvertising() {
    try {
        // Running out of time and an exception are both only logged, so neither reaches StartUp,
        // where it would quit the game.
        if (!co_await InTime(advertising.Initialize(), consentTimeout)) Log::Error("Nobody says whether advertisements need consent");
    } catch (const std::exception&) { Log::Exception(); }
}

/// One window for all that there is to ask.
Task<> GdprSceneController::AskForAgreement() {
    Agreement agreement = co_await agreements.ShouldShowAgreementAsync();
    co_await LearnAboutAdvertising();
    // Both answers are needed first, as either is reason enough for the window. With neither, the
    // cached catalog isn't loaded here.
    if (agreement.reason == AgreementReason::None && !advertising.MustAsk()) co_return;
    co_await LoadCachedCatalog();
    co_await ShowAgreement(agreement);
}

Task<> GdprSceneController::ShowAgreement(Agreement agreement) {
    auto& window = Templates::MakeView<AgreementWindow>(*agreementParent);
    HideLoadingScreen();
    // LoadCachedCatalog has left the bar full. It is emptied by force while nobody sees it, so
    // that the loading of the menu begins at 0.
    UpdateLoadingScreen(0, true);
    Ref<TcfConsentChoice> choice = window.node->Find<TcfConsentChoice>();
    choice->SetActive(advertising.MustAsk());
    window.node->FindNode("rules")->SetActive(agreement.reason != AgreementReason::None);
    bool isAccepted = false;
    // The callback writes to a local variable of this coroutine, which lives on while the wait
    // below is suspended. The second argument is also true when there is no reason but the consent
    // for advertisements.
    window.Show([&isAccepted] { isAccepted = true; }, agreement.reason != AgreementReason::Initial, agreement.date);
    co_await Until([&isAccepted] { return isAccepted; });
    // Only what was shown is answered: the choice if it was visible, the agreement if there were
    // rules to accept.
    if (choice->IsActive()) choice->Submit();
    if (agreement.reason != AgreementReason::None) agreements.ReportAccepted(false);
    window.Hide();
    ShowLoadingScreen();
}

Task<> GdprSceneController::LoadCachedCatalog() {
    // The flag is set before the work, so if the age was asked already, the agreement's window
    // doesn't load everything again.
    if (std::exchange(isLoadedCachedCatalog, true)) co_return;
    Log::Info("[AddressablesAssetProvider]. Start LoadCachedCatalog.");
    co_await catalog.LoadCachedCatalog();
    UpdateLoadingScreen(catalogShare);
    // The bundles fill what the catalog leaves of the bar: half done is 0.1 + 0.9 * 0.5 = 0.55.
    co_await requiredBundles.ReloadRequiredBundles([this](float done) { UpdateLoadingScreen(catalogShare + (1 - catalogShare) * done); });
    co_await FillBar();
}

// Runs from its beginning with each Retry, so its steps must bear being repeated.
Task<> GdprSceneController::Prepare() {
    co_await catalog.LoadActualCatalog();
    RemoteSettingsResolver::Resolve(container);
    co_await features.Initialize();
}

Task<> GdprSceneController::LoadMenu() {
    ShowLoadingScreen();
    Log::Info("GdprSceneController. Some initialization right after gdpr is done. realtimeSinceStartup = {0}", Clock::RealNow());
    bool isLoaded = false;
    try {
        co_await Prepare();
        co_await LoadNextScene();
        isLoaded = true;
    } catch (const std::exception& error) { Log::Error("GdprSceneController. Next scene load failed. Status={0}", error.what()); }
    if (!isLoaded) {
        HideLoadingScreen();
        failure->SetActive(true);
        co_return;
    }
    // OnStart has moved the loading screen out of this scene, so it doesn't go with the scene and
    // has to be destroyed here.
    if (loadingScreen) loadingScreen->node->Destroy();
    Log::Info("GdprSceneController. Loading next scene fully finished. realtimeSinceStartup = {0}", Clock::RealNow());
}

void GdprSceneController::Retry() {
    failure->SetActive(false);
    LoadMenu();
}

Task<> GdprSceneController::LoadNextScene() {
    auto menuLoaded = Event<StartMenuLoaded>();   // the menu's first frames run before the loading ends
    Log::Info("GdprSceneController. Loading next scene started. realtimeSinceStartup = {0}", Clock::RealNow());
    co_await scenes.Load(nextScene, true);
    Log::Info("GdprSceneController. Next scene operation done. realtimeSinceStartup = {0}", Clock::RealNow());
    // The menu is uncovered only when the bar looks full, the menu has announced itself and one
    // more frame has passed.
    co_await FillBar();
    co_await menuLoaded;
    co_await NextFrame();
}

Task<> GdprSceneController::FillBar() {
    UpdateLoadingScreen(1);
    // The visible bar may lag behind the progress that was set. Without a loading screen the wait
    // ends at once, since nothing could complete it.
    co_await Until([this] { return !loadingScreen || loadingScreen->IsVisualProgressComplete(); });
}

void GdprSceneController::ShowLoadingScreen() {
    if (loadingScreen) loadingScreen->SetActive(true);
}

void GdprSceneController::HideLoadingScreen() {
    if (!loadingScreen) return;
    loadingScreen->SetActive(false);
    EventManager::Fire(LoadingScreenAction{LoadingScreenAction::Subject::Hidden});
}

void GdprSceneController::UpdateLoadingScreen(float progress, bool force) {
    if (loadingScreen) loadingScreen->SetProgress(progress, force);
}

}
