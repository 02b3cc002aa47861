#pragma once
#include "engine/Loop.h"
#include "engine/object/Object.h"

namespace velmora {

/// The beat of the game: each frame, and each second of real time. A long frame brings one second, not several:
/// who needs the time that has passed asks a clock.
class Ticker : public Object, public ITickable {
public:
    Ticker();

    CallbackList<> OnTick;
    CallbackList<> OnOneSecondTickUnscaled;
    CallbackList<> OnTickOnlyLobby;   // not while a level is played
    CallbackList<> OnOneSecondTickOnlyLobby;

    void Tick() override;
    bool IsLevelPlayed() const { return isLevelPlayed; }

private:
    void OnLevelPrepare() { isLevelPlayed = true; }
    void OnLevelLeft() { isLevelPlayed = false; }

    bool isLevelPlayed = false;
    double nextSecondTick = 0;
};

}
