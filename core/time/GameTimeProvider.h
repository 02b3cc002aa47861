#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

struct Game_Paused;
struct State_AppFocus;
class Ticker;

/// How long the game runs, in whole seconds of real time.
class IGameTimeProvider {
public:
    virtual ~IGameTimeProvider() = default;
    virtual int TimeSinceStartup() const = 0;
    virtual int TimeSinceStartupUnfocus() const = 0;   // without the time that the player was away or had paused
};

class GameTimeProvider : public Object, public IGameTimeProvider {
public:
    GameTimeProvider();
    int TimeSinceStartup() const override { return timeSinceStartup; }
    int TimeSinceStartupUnfocus() const override { return timeSinceStartup - totalPausedTime; }

private:
    void UpdateTime();
    void OnFocus(const State_AppFocus& event);
    void OnPause(const Game_Paused& event);
    void HandleApplicationStateChange(bool isPlaying);

    Ticker& ticker = Inject();
    int timeSinceStartup = 0, totalPausedTime = 0;
    int lastUnfocusTime = -1;   // -1: the player is here
};

}
