#include "tournaments/contest/ContestState.h"
#include "meta/ranking/League.h"
#include <algorithm>

namespace velmora {

std::string NameOfLeague(int league) {
    std::string name(NameOf(League(league)));
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return name;
}

bool TournamentIntermediateRewards::IsOpen() const {
    return !Items.empty() && std::ranges::all_of(Items, &TournamentIntermediateReward::Activated);
}

void ContestState::Describe(Fields& f) {
    f(FIELDS(Id, RoomId, Home, StartTime, EndTime, CalculationTime, League, Goal, IncreaseLeaguePlace, DecreaseLeaguePlace,
             UsersLeaderboard, UnionsLeaderboard, UnionUsersLeaderboard, Rewards, PersonalRewards, IntermediateRewards));
}

velmora::League ContestState::LeagueType() const { return FindLeague(League); }

int ContestState::GetNextLeagueOffset(int place) const {
    if (place <= IncreaseLeaguePlace) return 1;
    return place >= DecreaseLeaguePlace ? -1 : 0;
}

velmora::League ContestState::LeagueAfter(int place) const {
    using enum velmora::League;
    if (place < 1) return LeagueType();
    return velmora::League(std::clamp(int(LeagueType()) + GetNextLeagueOffset(place), int(Iron), int(Brilliant)));
}

int ContestState::ReachedMilestones() const {
    return int(std::ranges::count_if(IntermediateRewards, &TournamentIntermediateRewards::Available));
}

}
