#pragma once
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/WindowEvents.h"
#include "state/stats/PlayerSessionsInfoProvider.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/stake/StakeTournament.h"
#include "tournaments/state/TournamentAnalytics.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/activities/LobbyWindowActivity.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/WidgetPreloaderBase.h"

namespace velmora {

// What the lobby does for a StakeTournament. A feature gives its class and its windows:
// `struct TopGradeShowStartCutSceneActivityGenerator : ShowStakeStart<TopGradeActiveTournamentModel, TopGradeStartCutsceneWindow> {};`

template <class Model> class StakeActivity : public LobbyWindowActivity {
protected:
    bool IsPrizeOpen() const { return tournaments.IsQualificationRewardAvailable(stake.kind.mode); }
    bool IsShown(StakeScene scene) const { return stake.IsShown(scene, stake.ActiveTournament()); }

    Model& stake = Inject();
    TournamentController& tournaments = Inject();
    TournamentPrizes& prizes = Inject();
};

/// Tells what it is all about, once.
template <class Model, class Scene> class ShowStakeStart : public StakeActivity<Model> {
    bool IsWanted() const override {
        return this->stake.IsRunning() && !this->stake.IsTooLateToAnnounce() && !this->IsShown(StakeScene::StartCutScene);
    }
    Task<> Show() override {
        if (!this->stake.IsToldShortly()) co_await this->windows.template ShowWindowCoroutine<Scene>("lobby");
        this->stake.SetShown(StakeScene::StartCutScene, this->stake.ActiveTournament());
    }
};

/// The way to the board: when a tournament begins, and when the prize for it waits. Then the board itself.
template <class Model, class Qualification, class Board> class ShowStakeQualification : public StakeActivity<Model> {
    bool IsWanted() const override {
        return this->stake.IsRunning() && this->IsShown(StakeScene::StartCutScene) &&
               (!this->IsShown(StakeScene::Qualification) || this->IsPrizeOpen());
    }
    Task<> Show() override {
        if (!this->IsShown(StakeScene::Qualification)) {
            analytics.Send("qualification_start", this->stake.ActiveTournament());
            this->stake.SetShown(StakeScene::Qualification, this->stake.ActiveTournament());
        }
        const std::string id = this->stake.Id();
        co_await this->windows.template ShowWindowCoroutine<Qualification>("lobby");
        co_await this->prizes.PayForQualifying(id);   // who has closed it too early gets it all the same
        if (this->stake.IsRunning() && this->stake.IsQualified()) co_await this->windows.template ShowWindowCoroutine<Board>("lobby");
    }
    TournamentAnalyticsController& analytics = Inject();
};

/// The board opens by itself until the player has seen it.
template <class Model, class Board> class ShowStakeBoard : public StakeActivity<Model> {
public:
    ShowStakeBoard() { this->template Listen<&ShowStakeBoard::OnWindowShown>(); }

protected:
    virtual void BoardSeen() = 0;
    virtual bool IsDue() const = 0;

private:
    bool IsWanted() const override { return IsDue() && this->stake.IsRunning() && this->stake.IsQualified() && !this->IsPrizeOpen(); }
    Task<> Show() override {
        BoardSeen();
        return this->windows.template ShowWindowCoroutine<Board>("lobby");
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

/// What a finished tournament still owes: its prizes, and the way to another league.
template <class Model, class Scene, class Board, class ChangeLeague> class ShowStakeEnd : public StakeActivity<Model> {
    Shared<tournaments::Tournament> Ended() const { return this->stake.CompleteTournament(); }
    bool IsWanted() const override { return !visit.isOver && this->stake.OwesSomething() && this->stake.IsContentReady(); }
    Task<> Show() override {
        visit.isOver = true;
        const std::string id = TournamentDataUtils::IdOf(Ended());
        if (!this->stake.IsShown(StakeScene::EndCutScene, Ended())) {
            if (!this->stake.IsToldShortly()) co_await this->windows.template ShowWindowCoroutine<Scene>("lobby");
            this->stake.SetShown(StakeScene::EndCutScene, Ended());
        }
        if (TournamentDataUtils::IdOf(Ended()) != id) co_return;   // another device has seen to it meanwhile
        co_await this->windows.template ShowWindowCoroutine<Board>("lobby", id);
        co_await ShowWhatIsLeft(id);
    }
    /// Who closes the board too early gets it all the same.
    Task<> ShowWhatIsLeft(std::string id) {
        co_await this->prizes.PayAll(id);
        const auto ended = TournamentDataUtils::FindTournament(this->tournaments.LocalState(), id);
        if (!ended || !ended->result || this->stake.IsShown(StakeScene::ChangeLeague, ended)) co_return;
        this->stake.SetShown(StakeScene::ChangeLeague, ended);
        co_await this->windows.template ShowWindowCoroutine<ChangeLeague>("lobby", ended->result->previousLeague,
                                                                          ended->result->resultLeague);
    }
    OnceAVisit visit;
};

}
