#include "core/time/Ticker.h"
#include "engine/time/Clock.h"
#include <cmath>

namespace velmora {

void Ticker::Tick() {
    OnTick();
    OnTickOnlyLobby();
    if (Clock::RealNow() < nextSecondTick) return;
    nextSecondTick = std::floor(Clock::RealNow()) + 1;
    OnOneSecondTickUnscaled();
    OnOneSecondTickOnlyLobby();
}

}
