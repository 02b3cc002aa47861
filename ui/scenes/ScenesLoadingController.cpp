/*
 * Loads one scene at a time and wraps the load in events and the loading screen. LoadScene refuses
 * a second load, leaves the work to LoadNow, and then waits for the bar before it hides the
 * screen.
 */
#include "ui/scenes/ScenesLoadingController.h"
#include "core/time/PauseController.h"
#include "engine/AtEnd.h"
#include "engine/object/Scenes.h"
#include "ui/loading/LoadingScreen.h"
#include "ui/scenes/ScenesStaticData.h"
#include <stdexcept>

namespace velmora {

SceneLoadingParams SceneLoadingParams::GetTemplate(std::string_view sceneName) {
    // The hotel that comes after it takes the rest of the bar.
    if (sceneName == ScenesStaticData::HotelUISceneName || ScenesStaticData::IsEventLobby(sceneName))
        return {.autoHideLoading = false, .progressDisplayThreshold = 0.65f};
    return {};
}

bool ScenesLoadingController::IsLoading() const { return isLoading || loadingScreen.IsVisible(); }

Task<> ScenesLoadingController::LoadScene(std::string name, bool alone, SceneLoadingParams params) {
    if (isLoading) throw std::runtime_error("Trying to load during already running loading. Scene name: " + name + ".");
    // Must be asked before LoadNow, after which it can't be told. A scene that was there but
    // inactive skips the wait for the bar.
    const bool wasPrepared = bool(scenes.Find(name)) && !scenes.Find(name)->IsActiveSelf();
    co_await LoadNow(name, alone, params);
    if (!params.autoHideLoading || !loadingScreen.IsVisible()) co_return;
    if (!wasPrepared) co_await Until([this] { return loadingScreen.IsBarFull() || !loadingScreen.IsVisible(); });
    loadingScreen.Hide();
}

Task<> ScenesLoadingController::LoadNow(std::string name, bool alone, SceneLoadingParams params) {
    BeforeLoadingStart();
    SetLoading(true);
    // Runs on failure too, so isLoading can't stay set and block later loads.
    AtEnd loaded([this] {
        BeforeLoadingFinish();
        SetLoading(false);
    });
    if (params.autoShowLoading) loadingScreen.Show(name);
    pause.UnpauseAll();
    co_await scenes.Load(name, alone);
    if (params.updateProgressbar) loadingScreen.SetProgress(params.progressDisplayThreshold);
}

void ScenesLoadingController::SetLoading(bool loading) {
    // Set before the listeners are called, so that they read the new state.
    isLoading = loading;
    LoadingStateChangeEvent(loading);
}

}
