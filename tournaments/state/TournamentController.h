#pragma once
#include "core/StateController.h"
#include "engine/task/Task.h"
#include "engine/time/DateTime.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {

class CashData;

/// The player's tournaments, as windows, events and reports ask for them. What he has won shows at once, whenever the server hears of it.
///
/// Where no mode is named, the regular tournaments are meant. Places count from 0; -1 is none. Keep no tournament over a wait: ask anew.
class TournamentController : public StateControllerBase {
public:
    using Mode = TournamentMode;
    using Tournament = tournaments::Tournament;
    using Reward = tournaments::Reward;

    CallbackList<> OnLocalDataRefreshed;   // the server has told how things stand
    CallbackList<> OnScoreSynchronized;    // it has taken points
    CallbackList<Mode> OnTournamentStarted, OnTournamentFinished;
    CallbackList<Tournament> OnLeaderBoardUpdated, OnRewardActivated;

    // Which one runs
    /// The mode is switched on, and its content is there.
    bool TournamentIsOn(const Mode& mode = Mode::Regular) const;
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
    int CurrentPlace(const Mode& mode = Mode::Regular) const;
    int GetLocalPlayerPlace(const Tournament& tournament) const;
    League GetTournamentLeague(const Tournament& tournament) const;
    /// From the lowest to the highest.
    std::vector<League> TournamentLeagues() const;

    // Points
    /// Points count now.
    bool IsScoreIncreaseAllowed(const Mode& mode = Mode::Regular) const;
    /// False when they don't count, and whoever brings them shall keep them.
    bool HandleScoreEarned(const Mode& mode, int score);

    // Prizes
    /// What a tournament has granted and the player has not taken: qualification, gifts and his place's prize.
    std::vector<Shared<Reward>> GetNotActivatedRewards(const Tournament& tournament) const;
    std::vector<Shared<Reward>> GetNotActivatedLeaderRewards(const Tournament& tournament) const;
    bool IsQualificationRewardAvailable(const Mode& mode = Mode::Regular) const;
    /// Takes them, and gives what the caller now has to credit in the same frame: nothing of what was taken before.
    CashData ActivateReward(const std::string& tournamentId, const std::vector<Shared<Reward>>& rewards);

    /// Asks the server how things stand. True when it has answered.
    Task<bool> Refresh();
};

}
