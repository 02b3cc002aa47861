/*
 * Works out what the contest messages do not say outright: whether a present was given away, and
 * to which league a place leads. Places count from 1 in the messages and from 0 on the ladder, and
 * the change between them is made here.
 */
#include "tournaments/contest/ContestState.h"
#include "engine/Format.h"
#include "meta/ranking/League.h"
#include <algorithm>

namespace velmora {

std::string NameOfLeague(int league) { return ToLower(NameOf(League(league))); }

bool TournamentIntermediateRewards::IsOpen() const {
    // all_of is true for an empty list, so without the first check a present without items would
    // pass as given away.
    return !Items.empty() && std::ranges::all_of(Items, &TournamentIntermediateReward::Activated);
}

void ContestState::Describe(Fields& f) {
    f(FIELDS(Id, RoomId, Home, StartTime, EndTime, CalculationTime, League, Goal, IncreaseLeaguePlace, DecreaseLeaguePlace,
             UsersLeaderboard, UnionsLeaderboard, UnionUsersLeaderboard, Rewards, PersonalRewards, IntermediateRewards));
}

velmora::League ContestState::LeagueType() const { return FindLeague(League); }

// The limits 3 and 8 become 2 and 7. The place below is lowered by one as well, so both sides
// count alike.
LeagueLadder ContestState::Ladder() const { return {allLeagues, LeagueType(), IncreaseLeaguePlace - 1, DecreaseLeaguePlace - 1}; }
int ContestState::GetNextLeagueOffset(int place) const { return Ladder().MoveAt(place - 1); }
velmora::League ContestState::LeagueAfter(int place) const { return velmora::League(int(LeagueType()) + GetNextLeagueOffset(place)); }

int ContestState::ReachedMilestones() const {
    return int(std::ranges::count_if(IntermediateRewards, &TournamentIntermediateRewards::Available));
}

}
