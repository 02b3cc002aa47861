#include "debug/DebugScreenVisibilityController.h"
#include "core/EventManager.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/events/SettingsEvents.h"
#include "core/settings/SettingsController.h"
#include "debug/DebugScreen.h"
#include "debug/DebugStateSaveBlockController.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "state/GameState.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<ScreenVisibilityControllerSpawner>(), true);

void DebugScreenVisibilityController::Describe(Fields& f) { f(FIELDS(debugButton, hidePanelButton, screenParent)); }

void DebugScreenVisibilityController::OnCreate() {
    Listen<&DebugScreenVisibilityController::ShowScreen>(debugButton->OnClick);
    Listen<&DebugScreenVisibilityController::HideScreen>(hidePanelButton->OnClick);
}

void DebugScreenVisibilityController::OnUpdate() {
    hidePanelButton->SetActive(IsScreenEnabled());
    debugButton->SetActive(!IsScreenEnabled() && settings.Cheats());
    debugButton->SetSkin(saveBlocks.IsLocked() ? "red" : level && level->IsPlaying() ? "gold" : "blue");
}

void DebugScreenVisibilityController::ShowScreen() {
    if (!state.ControllersPostLoaded()) return Log::Warning("The testers' pages wait until the saved game has loaded.");
    if (!screen) screen = Templates::MakeView<DebugScreen>(*screenParent).node;
    screen->SetActive(true);
    EventManager::Fire(DebugPanelsRootVisibilityChanged{true});
}

void DebugScreenVisibilityController::HideScreen() {
    if (!screen) return;
    screen->SetActive(false);
    EventManager::Fire(DebugPanelsRootVisibilityChanged{false});
}

void ScreenVisibilityControllerSpawner::OnCreate() {
    Listen<Cheats_ON, &ScreenVisibilityControllerSpawner::CheckDebugPanel>();
    CheckDebugPanel();
}

void ScreenVisibilityControllerSpawner::CheckDebugPanel() {
    if (cheaters.IsCheater() && !scenes.Kept().Find<DebugScreenVisibilityController>())
        Templates::MakeView<DebugScreenVisibilityController>(scenes.Kept());
}

}
