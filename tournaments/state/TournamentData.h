#pragma once
#include "engine/time/DateTime.h"
#include "meta/ranking/Ranking.h"
#include "state/progress/LevelId.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {
class IStateProvider;
}

/// What windows and services ask of a tournament, as the server describes it.
namespace velmora::TournamentDataUtils {

using tournaments::Reward;
using tournaments::Tournament;

/// As the player sees them: null before the server has ever told of any.
Shared<TournamentState> ShownTournaments(IStateProvider& player);
Shared<Tournament> GetActiveTournament(const Shared<TournamentState>& state, const TournamentMode& mode = TournamentMode::Regular);
Shared<Tournament> GetCompleteTournament(const Shared<TournamentState>& state, const TournamentMode& mode = TournamentMode::Regular);
/// Among those that run and those that are over, of all modes.
Shared<Tournament> FindTournament(const Shared<TournamentState>& state, std::string_view id);
std::string IdOf(const Shared<Tournament>& tournament);   // empty without one

/// Until the next stage; TimeSpan::Max when there is none.
TimeSpan GetCurrentStateTimeSpan(const Tournament& tournament, std::int64_t now);
/// Its points are still won.
bool IsInProgressStatus(const Tournament& tournament, std::int64_t now);
/// The player has reached a board.
bool GetIsQualified(const Tournament& tournament);
LevelId GetMinLevel(const Tournament& tournament);

std::vector<Ranking::Row> ConvertToPositionedLeaderBoard(const Tournament& tournament);
int GetLeaderboardTotalScore(const Tournament& tournament);

/// Two rewards are the same one when they have this in common.
std::string GetUniqueId(const Reward& reward);
/// What the tournament has granted: first what belongs to no place, then the place's prize.
std::vector<Shared<Reward>> GetGrantedRewards(const Tournament& tournament);
std::vector<Shared<Reward>> GetNotActivatedRewards(const std::vector<Shared<Reward>>& rewards);

}
