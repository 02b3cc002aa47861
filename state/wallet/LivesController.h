#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"
#include "engine/time/DateTime.h"
#include <functional>
#include <vector>

namespace velmora {

namespace state::lives {
struct LivesState;
}

class AnalyticsController;
class IStateProvider;
class LocksController;
class Ticker;
class TimeController;
struct Buff_TimerChange;

/// The player's lives for the hotel levels. A level takes one when it starts and gives it back when it is won;
/// the rest come back with time.
class LivesController : public StateControllerBase {
public:
    LivesController();

    int Lives() const;
    /// More than the usual number stay the player's own, but never come back.
    int MaxLives() const;
    int UsualLives() const;   // so many come back by themselves
    /// A feature that may raise their number says by how many.
    void RaiseUsualLives(std::function<int()> by) { moreLives.push_back(std::move(by)); }
    bool IsMaxLives() const { return Lives() >= MaxLives(); }
    TimeSpan LiveTimer() const;              // until the next one; nothing when all are there
    static TimeSpan MaxLiveTimer();          // for one life
    bool CanNotManageLiveDropping() const;   // levels cost nothing yet

    bool IsLiveAtStake() const { return livesBeforeDrop >= 0 && !isImmortal; }   // one was taken for the level

    void DropLive();             // a level starts
    void SpareLive() { livesBeforeDrop = -1; }   // one starts that costs none
    void RestoreDroppedLive();   // it is won
    void AddLive() { AddLives(1); }
    void AddLives(int count);   // up to the maximum
    void RestoreAllLives();

    void Init() override;
    void Update() override;

private:
    state::lives::LivesState& State() const;
    void SetLives(std::int64_t count);
    void Announce();
    void OnBuffTimer(const Buff_TimerChange& event);

    IStateProvider& stateProvider = Inject();
    LocksController& locks = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
    AnalyticsController& analytics = Inject();
    std::vector<std::function<int()>> moreLives;
    bool isImmortal = false;    // levels cost nothing for a while
    int livesBeforeDrop = -1;   // -1: none was taken that may come back
};

}
