/*
 * Reports the screen to the window background while it is enabled, and takes it back afterwards.
 */
#include "ui/windows/LobbyWindowStateDispatcher.h"
#include "ui/windows/WindowBackgroundController.h"

namespace velmora {

void LobbyWindowStateDispatcher::OnEnable() { windowBackground.RegisterLobbyWindow(*this); }
void LobbyWindowStateDispatcher::OnDisable() { windowBackground.UnregisterLobbyWindow(*this); }

}
