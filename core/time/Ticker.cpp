#include "core/time/Ticker.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "engine/time/Clock.h"
#include <cmath>

namespace velmora {

Ticker::Ticker() {
    Listen<Level_Prepare, &Ticker::OnLevelPrepare>();
    Listen<Level_Reset, &Ticker::OnLevelLeft>();
    Listen<StartMenuLoaded, &Ticker::OnStartMenu>();
    Listen<Game_MainMenuControllerEnabled, &Ticker::OnLobby>();
}

void Ticker::Tick() {
    OnTick();
    if (IsInLobby()) OnTickOnlyLobby();
    if (Clock::RealNow() < nextSecondTick) return;
    nextSecondTick = std::floor(Clock::RealNow()) + 1;
    OnOneSecondTickUnscaled();
    if (IsInLobby()) OnOneSecondTickOnlyLobby();
}

}
