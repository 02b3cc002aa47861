/*
 * Two components follow the same events in opposite ways: Level_Prepare hides the lobby's people
 * and lets taps through, Level_Out reverses both.
 */
#include "level/session/LobbyLife.h"
#include "core/events/LevelEvents.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<LobbyLife, LevelTaps>;

void LobbyLife::OnCreate() {
    Listen<Level_Prepare, &LobbyLife::Leave>();
    Listen<Level_Out, &LobbyLife::Return>();
}

void LevelTaps::OnCreate() {
    // Starts without taps, as no event has come yet.
    End();
    Listen<Level_Prepare, &LevelTaps::Begin>();
    Listen<Level_Out, &LevelTaps::End>();
}

}
