#pragma once
#include "meta/ranking/LeagueWindows.h"
#include "tournaments/board/QualificationWindow.h"
#include "tournaments/board/TournamentBoardWindow.h"

namespace velmora {

class Image;
class RewardedMilestonesProgressBarView;
class TournamentAnnouncementInfo;
class TournamentsUIPersistentDataProvider;
class WindowManager;

/// What is counted in a tournament, as it looks in the levels too.
std::string GoalPicture(TournamentTargetType target);

/// The right board for a tournament, from the lobby.
Task<> OpenLeaderboard(const tournaments::Tournament& tournament);

/// The way to the board. Who is let in there goes on to the board.
Task<> OpenQualification();

/// Tells that a tournament has begun. From then on levels count in it.
class TournamentAnnouncementWindow : public RedirectToPlayWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override;

private:
    Ref<Text> title, body;
    Ref<Image> goal;
    Ref<PrettyTimer> timer;
    TournamentController& tournaments = Inject();
    TournamentAnnouncementInfo& announcement = Inject();
};

/// How much is missing for a place on the board.
class TournamentQualificationWindow : public QualificationWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override;
    LastShown<int>& LastScore() override;
    void SaveLastScore() override;

private:
    void OnInfo();
    void OnBoard();

    Ref<Text> body;
    Ref<Image> goal;
    Ref<Button> infoButton, boardButton;
    TournamentController& regular = Inject();
    TournamentsUIPersistentDataProvider& seen = Inject();
};

/// All leagues, and in which one the player is.
class TournamentLeaguesWindow : public LeaguesWindow {
public:
    void Setup(std::string tournamentId);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnInfo();

    Ref<Button> infoButton;
    TournamentController& tournaments = Inject();
};

struct TournamentChangeLeagueWindow : ChangeLeagueWindow {};

/// The board of a regular tournament.
class TournamentPersonalLeaderboardWindow : public TournamentBoardWindow {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void Refresh() override;
    Task<> AfterPrize(bool hasWon) override;
    LastShown<int>& LastPlace() override;
    void SaveLastPlace() override;

    TournamentsUIPersistentDataProvider& seen = Inject();

private:
    void OnLeagues();

    Ref<Text> title, leagueText;
    Ref<Image> goal;
    Ref<LeagueEmblem> league;
    Ref<Button> leaguesButton;
    WindowManager& windows = Inject();
};

/// The same for a tournament in which all together earn gifts: a bar of all scores stands above the board.
class TournamentPublicLeaderboardWindow : public TournamentPersonalLeaderboardWindow {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    Task<> PlayBeside() override;

private:
    void ShowGifts();
    void ShowTotal(int score);
    float StepOf(int score) const;
    Task<> Teach();
    Task<> GiveGift(int target);

    std::vector<int> targets;   // of the gifts, rising
    int total = 0;              // to which the bar may go
    Ref<RewardedMilestonesProgressBarView> gifts;
    Ref<Text> totalText;
};

}
