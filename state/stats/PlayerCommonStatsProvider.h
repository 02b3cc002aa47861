#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class IStateProvider;
class PlayerSessionsInfoProvider;
class TimeController;
struct Level_End;
struct State_AppFocus;

/// How much the player plays: the levels he won on each of the last days.
class PlayerCommonStatsProvider : public Object {
public:
    PlayerCommonStatsProvider();

    bool IsInitialized() const { return isInitialized; }
    CallbackList<> OnInitialized;
    /// Over the last ten days on which he played. Today counts from tomorrow on.
    float AverageWinsPerDay() const { return averageWinsPerDay; }
    void DebugSetAverageWinsPerDay(int wins);
    bool IsPayingUser() const;

private:
    Task<> Init();
    void OnStateLoaded() { Init(); }
    void OnLevelEnd(const Level_End& event);
    void OnAppFocus(const State_AppFocus& event);

    IStateProvider& stateProvider = Inject();
    TimeController& time = Inject();
    float averageWinsPerDay = 0;
    bool isInitialized = false;
};

}
