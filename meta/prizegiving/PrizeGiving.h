#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "meta/ranking/League.h"
#include "state/wallet/CashData.h"
#include <functional>

namespace velmora {

class WindowManager;

/// How a contest has ended for the player. What he has won is his already.
struct ContestOutcome {
    std::string door;   // in the lobby: it names the contest, and stands on its pedestal
    int place = -1;     // from 0; -1: he is not on the board
    CashData prize;
    League before{}, after{};
    std::function<Task<>()> tell;   // to the finish once more, and on to the league
};

/// A step of the lobby that tells how its contest has ended: `class RaceEnd : public LobbyStep, public IEndedContest`. It shows by holding
/// the prize-giving.
class IEndedContest {
public:
    virtual ~IEndedContest() = default;
    /// And nobody has told the player.
    virtual bool HasEnded() const = 0;
    /// Its result will be there in a moment: the others wait for it.
    virtual bool IsCounting() const { return false; }
    /// After this it counts as told.
    virtual ContestOutcome TakeOutcome() = 0;
};

/// Several contests end in the same night. The player sees in one window what each has brought; whoever wants to see a finish taps it.
class PrizeGiving : public Object {
public:
    bool IsReady() const;
    Task<> Hold();

private:
    WindowManager& windows = Inject();
};

}
