#pragma once
#include "messages/tournament-grpc-model/model.h"
#include "meta/ranking/LastShown.h"
#include "meta/ranking/Ranking.h"
#include "meta/track/RedirectToPlayWindow.h"

namespace velmora {

class INetworkInfoProvider;
class Leaderboard;
class ProfileController;
class TimeController;
class TournamentController;
class TournamentPrizes;
class TournamentsBonusHotelRewardsController;

/// The board of a tournament, and what goes with it. The player's row goes on from where he last saw it; when the tournament is over,
/// he gets the prize of his place.
///
///     class TopGradeLeaderboardWindow : public TournamentBoardWindow { ... };   // what stands beside the board, and what follows
class TournamentBoardWindow : public RedirectToPlayWindow {
public:
    void Setup(std::string tournamentId);
    void Describe(Fields& f) override;

protected:
    virtual LastShown<int>& LastPlace() = 0;
    virtual void SaveLastPlace() = 0;
    virtual std::vector<Ranking::Row> Rows() const;
    /// Something about the tournament has changed, or the window opens.
    virtual void Refresh();
    /// After the row has found its place.
    virtual Task<> PlayBeside() { return TeachKeys(); }
    Task<> TeachKeys();
    Task<bool> IsLookedAt();   // a lesson waits for it
    /// The tournament is over, and its prize is paid; false: there was none.
    virtual Task<> AfterPrize(bool hasWon) { co_return; }

    void OnEnable() override;
    void OnDisable() override { isPlaying = false; }
    void HandleWindowShown() override { Run(Play()); }

    /// As it is now, or was when it could last be seen.
    const tournaments::Tournament& Tournament() const { return *tournament; }
    const std::string& Id() const { return id; }
    bool IsOver() const;
    void NotePlace();

    bool isPlaying = false;   // rows that come now would disturb
    Ref<Leaderboard> board;
    TournamentController& tournaments = Inject();
    TournamentPrizes& prizes = Inject();
    INetworkInfoProvider& network = Inject();

private:
    Task<> Play();
    Task<> CloseAtItsEnd();

    std::string id;
    Shared<tournaments::Tournament> tournament;
    Ref<PrettyTimer> timer;
    Ref<Node> connectionPanel;   // without network the board stands still
    TimeController& time = Inject();
    ProfileController& profile = Inject();
    TournamentsBonusHotelRewardsController& hotelKeys = Inject();
};

}
