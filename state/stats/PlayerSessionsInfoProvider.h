#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "engine/time/DateTime.h"

namespace velmora {

class IStateProvider;
class TimeController;

/// When the player came this time, and when the time before. A session is one run of the game.
class PlayerSessionsInfoProvider : public Object {
public:
    PlayerSessionsInfoProvider();

    DateTime CurrentSessionStartTime() const { return currentSessionStartTime; }
    DateTime LastSessionsStartTime() const { return lastSessionsStartTime; }   // DateTime::Min: there was none
    bool IsFirstSessionToday() const;                                          // days are those of UTC
    int LobbyOpenedCounter() const { return lobbyOpenedCounter; }              // in this session

private:
    Task<> UpdateSession();
    void OnLobbyOpened() { ++lobbyOpenedCounter; }

    IStateProvider& stateProvider = Inject();
    TimeController& time = Inject();
    DateTime currentSessionStartTime, lastSessionsStartTime;
    int lobbyOpenedCounter = 0;
};

}
