/*
 * Answers what the contest windows ask for on demand: the two ratings, the presents of the leagues
 * and the player's league. The ratings share one path: choose a contest, ask the server if it can
 * be reached, store a usable answer in the contest's file and answer from there. The presents are
 * kept in memory for one contest id, and the league comes from the running contest before the
 * server is asked.
 */
#include "tournaments/contest/ContestLists.h"
#include "tournaments/contest/Contest.h"

namespace velmora {

/// The one that takes place, or the next one.
std::string ContestLists::IdToAsk() const {
    // With neither a running nor a future contest the id is empty, and the callers then return
    // nothing without a call.
    if (const ContestState* current = contest.Current()) return current->Id;
    return contest.Future().empty() ? "" : contest.Future().front().Id;
}

GetTournamentSettingDataPayload ContestLists::Asked(const std::string& id) const {
    // One of the two fields is filled. A row with a setting asks by that setting, while the id
    // still serves as the key under which the answer is kept.
    if (contest.row.settingId.empty()) return {.TournamentId = id};
    return {.TournamentSettingId = contest.row.settingId};
}

Task<std::optional<ContestLists::Rating>> ContestLists::GetGlobalRating() {
    return GetRating("get_tournament_global_rating", &ContestData::globalRating);
}
Task<std::optional<ContestLists::Rating>> ContestLists::GetRegionalRating() {
    return GetRating("get_tournament_regional_rating", &ContestData::regionalRating);
}

Task<std::optional<ContestLists::Rating>> ContestLists::GetRating(std::string call, LastShown<Rating> ContestData::*known) {
    const std::string id = IdToAsk();
    if (id.empty()) co_return {};
    PersistentDataProvider<ContestData>& file = contest.File();
    if (contest.IsOnline()) {
        const ServerResponse<Rating> answer = co_await calls.Send<Rating>(call, Asked(id));
        // A failed or empty answer leaves the last rating for this id as it was.
        if (answer.IsSuccess() && !answer.ResponseMessage.Records.empty()) file.Set(known, {id, answer.ResponseMessage});
    }
    // Read back after a fresh answer too, so that an offline player takes the same way out.
    const Rating last = (file.Data().*known).GetLastValue(id);
    if (last.Records.empty()) co_return {};
    co_return last;
}

Task<std::vector<LeagueIntermediateReward>> ContestLists::GetAllLeagueIntermediateRewards() {
    const std::string id = IdToAsk();
    if (id.empty()) co_return {};
    // Good until another contest's id is asked for. A failed answer is not kept, so the next call
    // asks again; a successful empty one is kept.
    if (leagueRewards.first == id) co_return leagueRewards.second;
    const auto answer =
        co_await calls.Send<GetTournamentsLeaguesIntermediateRewardsResponse>("get_tournament_intermediate_rewards", Asked(id));
    if (!answer.IsSuccess()) co_return {};
    leagueRewards = {id, answer.ResponseMessage.LeaguesRewards};
    co_return leagueRewards.second;
}

Task<std::optional<League>> ContestLists::GetLeague() {
    if (const ContestState* current = contest.Current()) co_return current->LeagueType();
    const auto answer = co_await calls.Send<GetRaceTournamentLeagueResponse>(contest.row.league);
    if (!answer.IsSuccess() || answer.ResponseMessage.League.empty()) co_return {};
    co_return FindLeague(answer.ResponseMessage.League);
}

}
