#pragma once
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/WindowEvents.h"
#include "meta/prizegiving/PrizeGiving.h"
#include "state/stats/PlayerSessionsInfoProvider.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/stake/StakeTournament.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"

namespace velmora {

// What the lobby does for a StakeTournament. A feature gives its class and its windows:
// `struct TopGradeShowStartCutSceneActivityGenerator : ShowStakeStart<TopGradeActiveTournamentModel, TopGradeStartCutsceneWindow> {};`

class StakeActivity : public LobbyStep {
protected:
    explicit StakeActivity(StakeTournament& stake) : stake(stake) {}
    bool IsPrizeOpen() const { return tournaments.IsQualificationRewardAvailable(stake.kind.mode); }
    DateTime Ends() const override { return Clock::UtcNow() + tournaments.CurrentStateTimeSpan(stake.kind.mode); }
    bool IsShown(StakeScene scene) const { return stake.IsShown(scene, stake.ActiveTournament()); }
    bool KnowsStory() const { return stake.IsToldShortly() || IsShown(StakeScene::StartCutScene); }
    template <class Scene> Task<> TellStory() {
        co_await windows.ShowWindowCoroutine<Scene>("lobby");
        stake.SetShown(StakeScene::StartCutScene, stake.ActiveTournament());
    }

    StakeTournament& stake;
    TournamentController& tournaments = Inject();
    TournamentPrizes& prizes = Inject();
};

/// Tells what it is all about, once.
template <class Model, class Scene> class ShowStakeStart : public StakeActivity {
public:
    explicit ShowStakeStart(Model& stake = Inject()) : StakeActivity(stake) {}

private:
    bool IsWanted() const override { return stake.IsRunning() && !stake.IsTooLateToAnnounce() && !KnowsStory(); }
    Task<> Show() override { return TellStory<Scene>(); }
};

/// The way to the board: when a tournament begins, and when the prize for it waits. Then the board itself. Whoever comes so far without the
/// story hears it first.
template <class Model, class Scene, class Qualification, class Board> class ShowStakeQualification : public StakeActivity {
public:
    explicit ShowStakeQualification(Model& stake = Inject()) : StakeActivity(stake) {}

private:
    bool IsWanted() const override { return stake.IsRunning() && (IsPrizeOpen() || (KnowsStory() && !IsShown(StakeScene::Qualification))); }
    Task<> Show() override {
        if (!KnowsStory()) co_await TellStory<Scene>();
        if (!stake.IsRunning()) co_return;
        const std::string id = stake.Id();
        co_await windows.ShowWindowCoroutine<Qualification>("lobby");
        co_await prizes.PayForQualifying(id);   // who has closed it too early gets it all the same
        if (stake.IsRunning() && stake.IsQualified()) co_await windows.ShowWindowCoroutine<Board>("lobby");
    }
};

/// The board opens by itself until the player has seen it.
template <class Model, class Board> class ShowStakeBoard : public StakeActivity {
public:
    explicit ShowStakeBoard(Model& stake = Inject()) : StakeActivity(stake) { Listen<&ShowStakeBoard::OnWindowShown>(); }

protected:
    virtual void BoardSeen() = 0;
    virtual bool IsDue() const = 0;

private:
    bool IsWanted() const override { return IsDue() && stake.IsRunning() && stake.IsQualified() && !IsPrizeOpen(); }
    Task<> Show() override {
        BoardSeen();
        return windows.ShowWindowCoroutine<Board>("lobby");
    }
    void OnWindowShown(const Window_Show& event) {
        if (event.Window && dynamic_cast<const Board*>(&*event.Window)) BoardSeen();
    }
};

/// Once after the game has started.
template <class Model, class Board> class ShowStakeBoardAfterStart : public ShowStakeBoard<Model, Board> {
    bool IsDue() const override { return !wasSeen && sessions.LobbyOpenedCounter() == 1; }
    void BoardSeen() override { wasSeen = true; }
    bool wasSeen = false;
    PlayerSessionsInfoProvider& sessions = Inject();
};

/// After a won level: now he could send.
template <class Model, class Board> class ShowStakeBoardAfterWin : public ShowStakeBoard<Model, Board> {
public:
    ShowStakeBoardAfterWin() { this->template Listen<&ShowStakeBoardAfterWin::OnLevelEnd>(); }

private:
    bool IsDue() const override { return hasWon; }
    void BoardSeen() override { hasWon = false; }
    void OnLevelEnd(const Level_End& level) { hasWon = level.Win; }
    bool hasWon = false;
};

/// In its last hours, to who would lose what he has not sent.
template <class Model, class Board> class ShowStakeLastCall : public ShowStakeBoard<Model, Board> {
    bool IsDue() const override { return this->stake.IsLastCall() && toldOf != this->stake.Id(); }
    void BoardSeen() override {
        if (this->stake.IsLastCall()) toldOf = this->stake.Id();
    }
    std::string toldOf;
};

/// How the last one has ended: its prize is paid at the prize-giving, with those of other contests.
template <class Model, class Scene, class Board, class ChangeLeague> class ShowStakeEnd : public StakeActivity, public IEndedContest {
public:
    explicit ShowStakeEnd(Model& stake = Inject()) : StakeActivity(stake) {}
    bool HasEnded() const override { return stake.OwesSomething() && stake.IsContentReady(); }
    ContestOutcome TakeOutcome() override {
        const Shared<Tournament> ended = stake.CompleteTournament()->Clone();
        const TournamentPrizes::Won won = prizes.Credit(TournamentDataUtils::IdOf(ended));
        stake.SetShown(StakeScene::ChangeLeague, ended);
        ContestOutcome outcome{
            .door = std::string(Door()), .place = tournaments.GetLocalPlayerPlace(*ended), .prize = won.prize, .tell = [this, ended] {
                return Tell(ended);
            }};
        outcome.prize.Add(won.late);
        outcome.before = outcome.after = tournaments.GetTournamentLeague(*ended);
        if (ended->result) outcome.after = ended->result->resultLeague;
        return outcome;
    }

private:
    using Tournament = tournaments::Tournament;
    virtual std::string_view Door() const = 0;   // names it, and stands on its pedestal
    bool IsWanted() const override { return !visit.isOver && HasEnded() && prizeGiving->IsReady(); }
    Task<> Show() override {
        visit.isOver = true;
        return prizeGiving->Hold();
    }
    Task<> Tell(Shared<Tournament> ended) {
        const std::string id = TournamentDataUtils::IdOf(ended);
        if (!stake.IsToldShortly()) co_await windows.ShowWindowCoroutine<Scene>("lobby");
        if (TournamentDataUtils::FindTournament(tournaments.LocalState(), id)) co_await windows.ShowWindowCoroutine<Board>("lobby", id);
        if (ended->result)
            co_await windows.ShowWindowCoroutine<ChangeLeague>("lobby", ended->result->previousLeague, ended->result->resultLeague);
    }
    OnceAVisit visit;
    Lazy<PrizeGiving> prizeGiving = Inject();
};

}
