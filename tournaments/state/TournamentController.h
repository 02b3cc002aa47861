#pragma once
#include "core/StateController.h"
#include "engine/task/Task.h"
#include "engine/time/DateTime.h"
#include "meta/ranking/League.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {

class CashData;
class IStateProvider;
class ProgressControllerFacade;
class Ticker;
class TimeController;
class TournamentRewardsMapping;
class TournamentScoresAggregator;
class TournamentSync;
class TournamentsAbTestService;
class TournamentsRemoteSettingsProvider;

/// The player's tournaments, as windows, events and reports ask for them. What he has won shows at once, whenever the server hears of it.
///
/// Where no mode is named, the regular tournaments are meant. Places count from 0; -1 is none. Keep no tournament over a wait: ask anew.
/// More that can be asked of one stands in TournamentData.h.
class TournamentController : public StateControllerBase {
public:
    using Mode = TournamentMode;
    using Tournament = tournaments::Tournament;
    using Reward = tournaments::Reward;

    TournamentController();
    void PostLoad() override;

    CallbackList<> OnLocalDataRefreshed;   // the server has told how things stand
    CallbackList<> OnScoreSynchronized;    // it has taken points
    CallbackList<Mode> OnTournamentStarted, OnTournamentFinished;
    CallbackList<Tournament> OnLeaderBoardUpdated, OnRewardActivated;

    // Which one runs
    bool TournamentIsOn(const Mode& mode = Mode::Regular) const;
    /// The regular one runs.
    bool TournamentIsOnUI() const;
    Shared<TournamentState> LocalState() const;
    Shared<Tournament> ActiveTournament(const Mode& mode = Mode::Regular) const;
    /// The one that ended last, or an older one that still owes the player something.
    Shared<Tournament> CompleteTournament(const Mode& mode = Mode::Regular) const;
    TimeSpan CurrentStateTimeSpan(const Mode& mode = Mode::Regular) const;
    bool CheckMinLevelReached(const Tournament& tournament) const;

    // How the player stands
    int CurrentScore(const Mode& mode = Mode::Regular) const;
    /// He has reached the QualificationTargetScore, and stands on a board.
    bool IsQualified(const Mode& mode = Mode::Regular) const;
    int QualificationTargetScore(const Mode& mode = Mode::Regular) const;
    TournamentTargetType TournamentTarget() const;
    int CurrentPlace(const Mode& mode = Mode::Regular) const;
    int GetLocalPlayerPlace(const Tournament& tournament) const;
    /// In which the tournament is played, or was.
    League GetTournamentLeague(const Tournament& tournament) const;
    LeagueLadder Ladder(const Tournament& tournament) const;
    /// "public_smiles_gold"; "none" without one.
    std::string GetTournamentAnalName(const Shared<Tournament>& tournament) const;

    // Points
    bool IsScoreIncreaseAllowed(const Mode& mode = Mode::Regular) const;
    /// New points; where the best run counts, that run. False when they don't count now: whoever brings them may keep them.
    bool HandleScoreEarned(const Mode& mode, int score);

    // Prizes
    bool IsQualificationRewardAvailable(const Mode& mode = Mode::Regular) const;
    /// Takes them, and gives what the caller now has to credit, in this very frame: nothing that was taken before.
    CashData ActivateReward(const std::string& tournamentId, const std::vector<Shared<Reward>>& rewards);

    /// The lesson about public tournaments.
    bool PublicTournamentTutorShown() const;
    void PublicTournamentTutorShowed();

    /// Asks the server how things stand. True when it has answered.
    Task<bool> Refresh();

private:
    void OnScoreEarned(int score);
    void OnSecond();
    void OnBoard(const Mode& mode);
    void Show();
    void FollowTarget();
    void RefreshPlace();

    int place = -1;
    IStateProvider& state = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
    ProgressControllerFacade& progress = Inject();
    TournamentSync& sync = Inject();
    TournamentsRemoteSettingsProvider& settings = Inject();
    TournamentsAbTestService& abTest = Inject();
    TournamentScoresAggregator& scores = Inject();
    TournamentRewardsMapping& prizes = Inject();
};

}
