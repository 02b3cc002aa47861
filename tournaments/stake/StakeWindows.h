#pragma once
#include "meta/lessons/Lesson.h"
#include "meta/ranking/LeagueWindows.h"
#include "state/tutorials/TutorialLimiterController.h"
#include "tournaments/board/QualificationWindow.h"
#include "tournaments/board/TournamentBoardWindow.h"
#include "tournaments/stake/StakeTournament.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class TooltipSummoner;

// The windows of a StakeTournament. Each feature derives its own, with a template, and gives its tournament.

class StakeQualificationWindow : public QualificationWindow {
public:
    explicit StakeQualificationWindow(StakeTournament& stake) : stake(stake) {}
    void Setup() { QualificationWindow::Setup(stake.Id()); }

protected:
    void OnEnable() override;
    LastShown<int>& LastScore() override { return stake.Seen().QualificationWindowLastScore; }
    void SaveLastScore() override { stake.SaveSeen(); }

private:
    StakeTournament& stake;
};

/// Two talk, or one: a tap leads on to the next line, behind the last one it closes.
class StakeCutsceneWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void BackgroundClicked() override;
    std::function<void()> CreateCommand() override {
        return [this] { BackgroundClicked(); };
    }

protected:
    void OnEnable() override;
    std::string lines;   // its texts are called so, with a number behind: from 1 on, as far as there are any

private:
    void Speak();

    int line = 0;
    Ref<Text> speech;
    Ref<Node> bubble;
};

class StakeLeaguesWindow : public LeaguesWindow {
public:
    void Setup(std::string tournamentId);
    void Describe(Fields& f) override;

private:
    std::string hintTerm;
    TournamentController& tournaments = Inject();
};

/// The board, and beside it what the player has collected: where that would lead him, and the button that sends it.
class StakeLeaderboardWindow : public TournamentBoardWindow {
public:
    explicit StakeLeaderboardWindow(StakeTournament& stake) : stake(stake) {}
    /// Without one it is the one that runs.
    void Setup(std::string tournamentId = "");
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    LastShown<int>& LastPlace() override { return stake.Seen().LeaderboardLastPlayerPlace; }
    void SaveLastPlace() override { stake.SaveSeen(); }
    std::vector<Ranking::Row> Rows() const override;
    void Refresh() override;
    Task<> PlayBeside() override;
    Task<> AfterPrize(bool hasWon) override;

    virtual Task<> ShowLeagues() = 0;
    virtual Task<> ShowChangeLeague(League from, League to) = 0;

    /// The end of the lesson, when all has arrived on the board.
    virtual std::vector<LessonStep> HintsAfter() const;
    LessonStep Says(std::string what, std::vector<LessonPlace> at, LessonTap tap = LessonTap::Anywhere) const;
    std::string hints, shortHints;   // what the lessons say: with a number behind

    StakeTournament& stake;
    WindowManager& windows = Inject();

private:
    void OnSend();
    void OnLeagues() { ShowLeagues(); }
    void ShowCount(int count);
    bool ShowsCurrent() const { return Id() == stake.Id() && !IsOver(); }
    Task<> Send();
    /// What was collected flies to the player's row, and lifts it.
    Task<> Deliver(int count);
    Task<bool> IsFullLesson(StakeScene scene, TutorialId id);
    Task<> TeachSending();
    std::vector<LessonStep> HintsBefore() const;
    Task<> TeachLadder();
    void NoteLesson(StakeScene scene, TutorialId lesson);

    std::string titleTerm, emptyTerm, tooFewTerm;   // the title's ends with a league
    std::string reachTerm;                          // stands where he would be
    Ref<Text> title, counter, playText;
    Ref<Node> filling;   // what is collected, as high as it reaches towards the score
    Ref<Node> sample;    // one of it: flies to the board
    Ref<Button> sendButton, leaguesButton;
    Ref<TooltipSummoner> cannotSend;   // stands in its place and says why
    Ref<Node> ladder;
    Ref<Node> lastCall;   // says that what is not sent will be lost
    bool isTeaching = false;
    TutorialLimiterController& limiter = Inject();
};

}
