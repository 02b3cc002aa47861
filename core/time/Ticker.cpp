/*
 * Passes each frame on to its callback lists, and at most one second per frame, leaving out the
 * lobby lists while a level is played.
 */
#include "core/time/Ticker.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "engine/time/Clock.h"
#include <cmath>

namespace velmora {

Ticker::Ticker() {
    Listen<Level_Prepare, &Ticker::OnLevelPrepare>();
    Listen<Level_Reset, &Ticker::OnLevelLeft>();
    Listen<StartMenuLoaded, &Ticker::OnLevelLeft>();
}

void Ticker::Tick() {
    OnTick();
    if (!isLevelPlayed) OnTickOnlyLobby();
    if (Clock::RealNow() < nextSecondTick) return;
    // Aims at the next whole second: a jump from 12.3 to 15.8 brings one call and sets the mark to
    // 16.
    nextSecondTick = std::floor(Clock::RealNow()) + 1;
    OnOneSecondTickUnscaled();
    if (!isLevelPlayed) OnOneSecondTickOnlyLobby();
}

}
