#pragma once
#include "core/network/INetworkInfoProvider.h"
#include "meta/prizegiving/PrizeGiving.h"
#include "tournaments/contest/Contest.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

/// What the lobby does for a contest. Its kinds name their windows:
///
///     struct RaceTournamentEndEventActivity : StepOf<RaceTournamentFacade, ContestEndActivity> {
///         Task<> ShowEnd(Contest::End end) override { return windows.ShowWindowCoroutine<RaceTournamentMainWindow>("lobby", end); }
class ContestActivity : public LobbyStep {
public:
    bool IsWanted() const final { return Shown().IsFeatureActive() && IsDue(); }
    DateTime Ends() const override { return Clock::UtcNow() + Shown().TournamentTimeLeft(); }

protected:
    virtual Contest& Shown() const = 0;
    virtual bool IsDue() const = 0;
};

/// It begins. Whoever has heard of it goes on to his tasks.
class ContestStartActivity : public ContestActivity {
    bool IsDue() const override;
    Task<> Show() override { return ShowAnnouncement(); }
    virtual Task<> ShowAnnouncement() = 0;
};

/// A present on the way was reached. The window comes for each once a visit, whatever becomes of the present.
class ContestPresentActivity : public ContestActivity {
    void OnEnter() override { lastShown = 0; }
    bool IsDue() const override;
    Task<> Show() override;
    virtual void ShowCourse() = 0;
    int lastShown = 0;   // its milestone
    INetworkInfoProvider& network = Inject();
};

/// It is over: the server is asked to close it as soon as the player comes into the lobby, and what he gets is his with its answer. Then he
/// sees at the prize-giving what he has won, and his next league. Whoever taps it there sees the finish.
class ContestEndActivity : public ContestActivity, public IEndedContest {
public:
    bool HasEnded() const override { return Shown().IsFeatureActive() && Shown().HasUnseenEnd(); }
    bool IsCounting() const override { return isClosing; }
    ContestOutcome TakeOutcome() override;

protected:
    void OnEnter() override;
    bool IsDue() const override { return HasEnded() && prizeGiving->IsReady(); }
    Task<> Show() override { return prizeGiving->Hold(); }
    /// From the finish to the next league.
    Task<> Tell(Contest::End end);

private:
    Task<> Close();
    virtual std::string_view Door() const = 0;   // names it, and stands on its pedestal
    virtual Task<> ShowEnd(Contest::End end) = 0;
    virtual Task<> ShowLeague(League previous, League next) = 0;

    bool isClosing = false;
    Lazy<PrizeGiving> prizeGiving = Inject();
};

template <class OneContest, class Activity> class StepOf : public Activity {
protected:
    Contest& Shown() const override { return *contest; }
    Lazy<OneContest> contest = Inject();
};

}
