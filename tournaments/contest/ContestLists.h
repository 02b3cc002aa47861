#pragma once
#include "platform/client/ServerCalls.h"
#include "tournaments/contest/ContestData.h"

namespace velmora {

class Contest;

/// What is fetched when somebody looks at it: who is best outside of the player's own board, and what leagues offer.
class ContestLists : public Object {
public:
    explicit ContestLists(Contest& contest) : contest(contest) {}

    // Without a network as they were last. None: there are none yet.
    using Rating = GetTournamentGlobalRatingResponse;
    Task<std::optional<Rating>> GetGlobalRating();
    Task<std::optional<Rating>> GetRegionalRating();

    Task<std::vector<LeagueIntermediateReward>> GetAllLeagueIntermediateRewards();
    /// The player's; as the server knows it while no contest takes place.
    Task<std::optional<League>> GetLeague();

private:
    std::string IdToAsk() const;
    GetTournamentSettingDataPayload Asked(const std::string& id) const;
    Task<std::optional<Rating>> GetRating(std::string call, LastShown<Rating> ContestData::*known);

    Contest& contest;
    ServerCalls calls;
    std::pair<std::string, std::vector<LeagueIntermediateReward>> leagueRewards;   // of which contest
};

}
