/*
 * Binds a scene to the game's state: its creation subscribes to focus and pause changes and then
 * asks for the state, each update drives it, and the lock of the controls is kept by the pointer.
 */
#include "app/CommonStarter.h"
#include "engine/ui/Input.h"
#include "engine/ui/Pointer.h"
#include "state/GameState.h"

namespace velmora {

void CommonStarter::OnCreate() {
    Listen<&CommonStarter::OnFocusChanged>(input.OnFocusChanged);
    Listen<&CommonStarter::OnPauseChanged>(input.OnPauseChanged);
    GameState::TryCreate();
}

void CommonStarter::OnUpdate() { state.Update(); }

void CommonStarter::OnFocusChanged(bool hasFocus) { state.OnAppFocus(hasFocus); }

void CommonStarter::OnPauseChanged(bool isPaused) { GameState::OnAppPause(isPaused); }

bool CommonStarter::IsControlsLocked() const { return pointer.IsLocked(); }

void CommonStarter::SetControlsLocked(bool isLocked) { pointer.SetLocked(isLocked); }

}
