/*
 * Puts the testers' button over the game for cheaters, and opens and closes their screen with it.
 * The spawner makes the controller when it is itself created or when cheats are turned on; from
 * then on OnUpdate settles which of the two buttons shows and in what colour. The press handlers
 * and ShowPage all lead to SetScreenActive, which makes the screen on first need and announces the
 * change. ShowPage also serves a developer's start before the controllers have loaded, where the
 * switchboard screen waits for it to end.
 */
#include "debug/DebugScreenVisibilityController.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/events/SettingsEvents.h"
#include "core/settings/SettingsController.h"
#include "debug/DebugScreen.h"
#include "debug/DebugStateSaveBlockController.h"
#include "debug/bot/AutoBot.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "state/GameState.h"

namespace velmora {

template struct Components<ScreenVisibilityControllerSpawner>;

void DebugScreenVisibilityController::Describe(Fields& f) { f(FIELDS(debugButton, botImage, hidePanelButton, screenParent)); }

void DebugScreenVisibilityController::OnCreate() {
    debugButton->SetInteractable(false);   // until the features have loaded
    Listen<&DebugScreenVisibilityController::ShowScreen>(debugButton->OnClick);
    Listen<&DebugScreenVisibilityController::HideScreen>(hidePanelButton->OnClick);
    Listen<AutoBot_BotEnabledEvent, &DebugScreenVisibilityController::UpdateBotImage>();
    Listen<AutoBot_BotDisabledEvent, &DebugScreenVisibilityController::UpdateBotImage>();
    UpdateBotImage();
}

void DebugScreenVisibilityController::OnUpdate() {
    hidePanelButton->SetActive(IsScreenEnabled());
    debugButton->SetActive(!IsScreenEnabled() && settings.Cheats());
    debugButton->SetInteractable(state.ControllersPostLoaded());
    // Blocked saving outranks a running level: with both, the button is red, not gold. The level
    // may be missing, so it is tested before it is asked.
    debugButton->SetSkin(saveBlocks.IsLocked() ? "red" : level && level->IsPlaying() ? "gold" : "blue");
}

void DebugScreenVisibilityController::UpdateBotImage() { botImage->SetActive(bot.IsActive()); }

void DebugScreenVisibilityController::ShowScreen() {
    if (!state.ControllersPostLoaded()) return Log::Warning("Debug screen is not ready dew to not loaded controllers.");
    SetScreenActive(true);
}

void DebugScreenVisibilityController::HideScreen() {
    // Without this test, hiding a screen that was never shown would first make one.
    if (screen) SetScreenActive(false);
}

void DebugScreenVisibilityController::SetScreenActive(bool active) {
    if (!screen) screen = Templates::MakeView<DebugScreen>(*screenParent).node;
    screen->SetActive(active);
    EventManager::Fire(DebugPanelsRootVisibilityChanged{active});
}

// Goes past the check in ShowScreen, because a developer chooses before the controllers have
// loaded. The wait ends when the tester hides the screen or goes back to the list.
Task<> DebugScreenVisibilityController::ShowPage(std::string name) {
    SetScreenActive(true);
    const Ref<DebugScreen> pages = screen->Get<DebugScreen>();
    // The type is copied into the maker, because the screen keeps the maker for longer than this
    // loop runs.
    for (const auto& [itsName, type] : DebugPageEntry::Sorted())
        if (itsName == name) pages->Open([type = type](Node& at) -> DebugPage& { return dynamic_cast<DebugPage&>(at.Add(*type)); });
    co_await Until([this, pages] { return !IsScreenEnabled() || pages->IsAtList(); });
    pages->GoBack();
    HideScreen();
}

namespace {

/// The switchboard of features, as a developer sees it before his game begins.
class ConcentratedDevelopmentScreen : public Object, public ISwitchboardScreen {
    Task<> ShowScreen() override {
        Log::Info("ConcentratedDevelopment. Showing Screen Started.");
        const Ref<DebugScreenVisibilityController> pages = scenes.Kept().Find<DebugScreenVisibilityController>();
        if (!pages) {
            Log::Error("There is no UICanvas in scene");
            co_return;
        }
        co_await pages->ShowPage("Features");
        Log::Info("ConcentratedDevelopment. Showing Screen ended.");
    }
    Scenes& scenes = Inject();
};

const Installer concentratedDevelopmentScreenInstaller("ConcentratedDevelopmentScreen", [](Container& c) {
    c.Single<ConcentratedDevelopmentScreen>().As<ISwitchboardScreen>();
});
}

void ScreenVisibilityControllerSpawner::OnCreate() {
    Listen<Cheats_ON, &ScreenVisibilityControllerSpawner::CheckDebugPanel>();
    CheckDebugPanel();
}

void ScreenVisibilityControllerSpawner::CheckDebugPanel() {
    // This runs at creation and again at each Cheats_ON, so a controller that is already there
    // must stop a second one.
    if (cheaters.IsCheater() && !scenes.Kept().Find<DebugScreenVisibilityController>())
        Templates::MakeView<DebugScreenVisibilityController>(scenes.Kept());
}

}
