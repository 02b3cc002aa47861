/*
 * Runs the title screen, whose controls depend on whether the bundles are ready. Refresh brings
 * the buttons, the settings and the figures in line with that state; it runs on each enabling and
 * whenever the bundles report ready. It can be repeated freely, as isFirstLoadingCompleted keeps
 * the first-load report to one per menu object.
 */
#include "ui/menu/StartMenu.h"
#include "core/BuildConfigsSettings.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/events/SceneEvents.h"
#include "engine/Log.h"
#include "engine/animator/Animator.h"
#include "engine/file/Preferences.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/scenes/StartMenuBundleController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class SuccessSyncWindow;

void StartMenu::NavigationButton::Describe(Fields& f) { f(FIELDS(button, label, loading)); }

// Label and spinner exclude each other. Either may be absent from a button's record, but the
// button itself is required.
void StartMenu::NavigationButton::SetInteractable(bool interactable) {
    button->SetInteractable(interactable);
    if (label) label->SetActive(interactable);
    if (loading) loading->SetActive(!interactable);
}

void StartMenu::Describe(Fields& f) { f(FIELDS(navigationButtons, bundles, versionLabel, settingsButton, skeletonGraphics)); }

void StartMenu::OnCreate() { Listen<&StartMenu::Refresh>(bundles->OnReady); }

void StartMenu::OnEnable() {
    // Catches bundles that were ready before this menu began to listen, in which case no event
    // need follow.
    Refresh();
    versionLabel->SetText(Format(CheaterInfoProvider::IsPossibleInBuild() ? "v{0}\nDevelopmentBuild" : "v{0}", build.applicationVersion));
    analytics.SendEvent("ScreenShown", {{"screen", "StartMenu"}});
    if (preferences.GetInt("ConflictResolved") > 0) {   // the hotel of another device has moved in
        // Deleted before the window is shown, so the message comes once and not at each later
        // enabling.
        preferences.Delete("ConflictResolved");
        windows.ShowWindow(windowType<SuccessSyncWindow>, "StartMenu");
    }
}

void StartMenu::OnStart() { EventManager::Fire(StartMenuLoaded()); }

void StartMenu::Refresh() {
    bool isReady = bundles->IsReady();
    // Both conditions are needed: Refresh also runs before the bundles are ready, and again when
    // the menu is re-enabled.
    if (isReady && !isFirstLoadingCompleted) {
        isFirstLoadingCompleted = true;
        Log::Info("[StartMenu] First loading is completed. realtimeSinceStartup: {0}", Clock::RealNow());
        analytics.SendEvent("window_open", {{"type", "ButtonPlayGame"}, {"name", "StartMenu"}});
    }
    for (NavigationButton& button : navigationButtons) button.SetInteractable(isReady);
    settingsButton->SetActive(isReady);   // there is nothing saved to be set before
    for (const Ref<Animator>& figure : skeletonGraphics) figure->SetEnabled(isReady);
}

}
