/*
 * Answers questions about tournaments from the state the server last sent, without changing it. A
 * TournamentMode supplies member pointers to its lists, so one lookup serves the various modes.
 * The caller passes the current time in Unix seconds, and the stage functions compare it with the
 * tournament's own timestamps. Much of a tournament's data may be absent, and then a null, an
 * empty or a neutral value comes back. Board rows go through Ranked before they are returned.
 */
#include "tournaments/state/TournamentData.h"
#include "core/IStateProvider.h"
#include "engine/Log.h"
#include "engine/ui/RichTextHelper.h"
#include "messages/PlayerState.h"
#include "messages/ProfileTournament.h"
#include "messages/tournament-grpc-model/commons.h"
#include <algorithm>
#include <numeric>

namespace velmora::TournamentDataUtils {

// Null comes back both without a state and for an empty list; further entries in the list are
// ignored.
static Shared<Tournament> First(const Shared<TournamentState>& state, List<Tournament> TournamentState::*tournaments) {
    if (!state || ((*state).*tournaments).empty()) return {};
    return ((*state).*tournaments)[0];
}

Shared<TournamentState> ShownTournaments(IStateProvider& player) {
    const auto& saved = player.State().tournamentProfile;
    return saved ? saved->localState : nullptr;
}

Shared<Tournament> GetActiveTournament(const Shared<TournamentState>& state, const TournamentMode& mode) {
    return First(state, mode.block.active);
}

Shared<Tournament> GetCompleteTournament(const Shared<TournamentState>& state, const TournamentMode& mode) {
    return First(state, mode.block.completed);
}

std::string IdOf(const Shared<Tournament>& tournament) { return tournament && tournament->id ? tournament->id->value : ""; }

// Follows the order of TournamentMode::All(), in each mode the running ones before the completed,
// and stops at the first match.
Shared<Tournament> FindTournament(const Shared<TournamentState>& state, std::string_view id) {
    if (!state) return {};
    for (const TournamentMode* mode : TournamentMode::All())
        for (const auto tournaments : {mode->block.active, mode->block.completed})
            for (Tournament& tournament : (*state).*tournaments)
                if (IdOf(tournament) == id) return tournament;
    return {};
}

TimeSpan GetCurrentStateTimeSpan(const Tournament& tournament, std::int64_t now) {
    if (tournament.status == TournamentStatus::Completed) return TimeSpan::Max;
    // Both times must be there, though just one of them is used below; TimeSpan::Max stands in
    // when either is missing.
    if (!tournament.nextStatusTime || !tournament.willBeCompletedAtTime) {
        Log::Error("The server has not said when the stage of a tournament ends");
        return TimeSpan::Max;
    }
    const bool isCollecting = tournament.status == TournamentStatus::Collect;
    const std::int64_t end = isCollecting ? tournament.willBeCompletedAtTime->seconds : tournament.nextStatusTime->seconds;
    // A stage that ended a minute ago gives 0, not -60 seconds, until the server reports the next
    // status.
    return TimeSpan::FromSeconds(double(std::max<std::int64_t>(0, end - now)));
}

// The status alone may be stale: once nextStatusTime has passed, the answer is false though the
// status still says Progress.
bool IsInProgressStatus(const Tournament& tournament, std::int64_t now) {
    return tournament.status == TournamentStatus::Progress && GetCurrentStateTimeSpan(tournament, now) > TimeSpan();
}

bool GetIsQualified(const Tournament& tournament) { return !tournament.leaderBoard || !tournament.leaderBoard->board.empty(); }

LevelId GetMinLevel(const Tournament& tournament) {
    if (!tournament.meta || !tournament.meta->minUserLevel) return LevelId::Unknown;
    const UserLevel& level = *tournament.meta->minUserLevel;
    return {level.region, level.location, level.level};
}

std::vector<Ranking::Row> ConvertToPositionedLeaderBoard(const Tournament& tournament) {
    std::vector<Ranking::Row> rows;
    if (tournament.leaderBoard)
        for (const auto& [order, user] : tournament.leaderBoard->board)
            rows.push_back({.id = user.id ? user.id->value : "",
                            .name = RemoveRichText(user.name),
                            .avatar = user.avatarUrl,
                            .score = user.score,
                            .isMe = user.me});
    return Ranked(std::move(rows));
}

// Adds in 64 bits and caps at the end: 50 scores of 100,000,000 make 5,000,000,000, which comes
// back as the greatest int instead of overflowing.
int GetLeaderboardTotalScore(const Tournament& tournament) {
    std::int64_t total = 0;
    if (tournament.leaderBoard)
        for (const auto& [order, user] : tournament.leaderBoard->board) total += user.score;
    return int(std::min<std::int64_t>(total, std::numeric_limits<int>::max()));
}

std::string GetUniqueId(const Reward& reward) { return (reward.name ? reward.name->value : "") + (reward.id ? reward.id->value : ""); }

// Rewards already activated are included; GetNotActivatedRewards sifts them out. The place is not
// compared with the player's own: whatever the result lists counts as granted.
std::vector<Shared<Reward>> GetGrantedRewards(const Tournament& tournament) {
    std::vector<Shared<Reward>> granted;
    if (!tournament.result) return granted;
    if (tournament.result->rewards)
        for (Reward& reward : tournament.result->rewards->rewards) granted.push_back(reward);
    for (const auto& [place, prize] : tournament.result->leaderRewards)
        for (Reward& reward : prize.rewards) granted.push_back(reward);
    return granted;
}

// Keeps the order and hands on the same Shared entries. None of them may be null, since each is
// dereferenced.
std::vector<Shared<Reward>> GetNotActivatedRewards(const std::vector<Shared<Reward>>& rewards) {
    std::vector<Shared<Reward>> open;
    std::ranges::copy_if(rewards, std::back_inserter(open), [](const Shared<Reward>& reward) { return !reward->activated; });
    return open;
}

}
