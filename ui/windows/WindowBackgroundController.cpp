/*
 * Keeps the hotel behind the windows in step with them: its alpha drops to 0 while a window or
 * lobby screen covers it, and its animators stand still while the windows are busy. During a level
 * neither applies. Window, main menu and lobby events, and lobby screens coming and going, lead to
 * one update that works the state out anew.
 */
#include "ui/windows/WindowBackgroundController.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "engine/animator/Animator.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/lobby/GameController.h"
#include "ui/windows/LobbyWindowStateDispatcher.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

WindowBackgroundController::WindowBackgroundController() {
    Listen<Window_StateChange, &WindowBackgroundController::UpdateBackgroundState>();
    Listen<Window_SoftShown, &WindowBackgroundController::UpdateBackgroundState>();
    Listen<MainMenuController_ActiveChanged, &WindowBackgroundController::UpdateBackgroundState>();
    Listen<Game_MainMenuControllerEnabled, &WindowBackgroundController::OnLobbyEnabled>();
}

void WindowBackgroundController::RegisterLobbyWindow(LobbyWindowStateDispatcher& screen) {
    showingLobbyWindows.push_back(&screen);
    UpdateBackgroundState();
}

void WindowBackgroundController::UnregisterLobbyWindow(LobbyWindowStateDispatcher& screen) {
    std::erase(showingLobbyWindows, Ref<LobbyWindowStateDispatcher>(&screen));
    UpdateBackgroundState();
}

bool WindowBackgroundController::NeedBackgroundPause() const { return windows.IsBusy() && !GameController::IsPlayingToGame(); }

void WindowBackgroundController::OnLobbyEnabled() {
    if (windows.CurrentWindow()) UpdateBackgroundState();
}

static bool Covers(const Ref<WindowController>& window) {
    // A window still fading in through SoftShow has an alpha below 0.9 and doesn't cover yet;
    // Window_SoftShown brings the next look once it is opaque.
    return window && window->IsShown() && window->DisableHotelRender && window->IsVisible();
}

bool WindowBackgroundController::IsCovered() const {
    if (GameController::IsPlayingToGame()) return false;
    return !showingLobbyWindows.empty() || std::ranges::any_of(windows.OpeningWindows(), Covers);
}

void WindowBackgroundController::UpdateBackgroundState() {
    if (!hotel) return;
    UpdateBackgroundPause();
    hotel->node->alpha = IsCovered() ? 0 : 1;
}

void WindowBackgroundController::UpdateBackgroundPause() {
    const bool needsPause = NeedBackgroundPause();
    // Empty until the first update with a hotel, so that one gets through and tells the listeners
    // even when no pause is needed.
    if (isPaused == needsPause) return;
    isPaused = needsPause;
    // An animator destroyed during the pause has an empty Ref and is passed over; the others get
    // their own speed back, say 1.5, not a common 1.
    for (const Frozen& each : std::exchange(frozen, {}))
        if (each.animator) each.animator->speed = each.speed;
    if (needsPause)
        for (const Ref<Animator>& animator : hotel->node->FindAll<Animator>(false))
            frozen.push_back({animator, std::exchange(animator->speed, 0.f)});
    BackgroundPauseChangedEvent(needsPause);
}

}
