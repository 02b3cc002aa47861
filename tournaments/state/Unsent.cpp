/*
 * Lays what the server doesn't know yet over what it last said, so that the player sees his points
 * and prizes at once. Shown works on a copy of the server's state: it carries over prizes taken or
 * still owed from the state shown before, then adds unsent points through AddPoints. After a lost
 * answer ForgetWhatArrived has to run first, or points that the server has counted would be added
 * twice.
 */
#include "tournaments/state/Unsent.h"
#include "messages/tournament-grpc-model/commons.h"
#include "tournaments/state/TournamentData.h"
#include <algorithm>

namespace velmora {

using namespace TournamentDataUtils;

// An empty board gets a single row for the player in the local room. One that the server has
// filled keeps its rows and their order, and only his score changes.
static void ShowOwnScore(Tournament& tournament, const TournamentUserProfile& profile) {
    TournamentLeaderBoard& board = tournament.leaderBoard.OrNew();
    if (board.board.empty()) {
        board.roomId.OrNew().value = localTournamentRoom;
        LeaderboardUserInfo& own = board.board.OrNew(0);
        own.me = true;
        own.name = profile.name;
        own.avatarUrl = profile.avatarUrl;
    }
    for (const auto& [order, user] : board.board)
        if (user.me) user.score = profile.currentScore;
}

void AddPoints(TournamentState& state, const TournamentMode& mode, int points) {
    auto& active = state.*mode.block.active;
    if (active.empty() || points <= 0) return;
    Tournament& tournament = active[0];
    TournamentUserProfile& profile = (state.*mode.block.profile).OrNew();
    // With 50 on record, 30 more make 80; where the best run counts, it stays 50.
    profile.currentScore = mode.isBestRunCounted ? std::max(profile.currentScore, points) : profile.currentScore + points;
    if (!profile.completeQualification && tournament.meta && profile.currentScore >= tournament.meta->qualificationTargetScore) {
        profile.completeQualification = true;
        // Prizes already listed are skipped by their unique id, and the others are added as
        // copies, so marking one as taken leaves the list in meta alone.
        auto& granted = tournament.result.OrNew().rewards.OrNew().rewards;
        if (tournament.meta->qualificationRewards)
            for (Reward& reward : tournament.meta->qualificationRewards->rewards)
                if (!granted.Find([&](const Reward& known) { return GetUniqueId(known) == GetUniqueId(reward); }))
                    granted.Add(reward.Clone());
    }
    // Before he qualifies, the board stays as it is.
    if (profile.completeQualification) ShowOwnScore(tournament, profile);
}

static void KeepTaken(Tournament& tournament, const Tournament& before) {
    // The rewards are shared with the tournament, so setting activated below changes the
    // tournament itself.
    const std::vector<Shared<Reward>> granted = GetGrantedRewards(tournament);
    for (const Shared<Reward>& taken : GetGrantedRewards(before)) {
        if (!taken->activated) continue;
        const auto same =
            std::ranges::find(granted, GetUniqueId(*taken), [](const Shared<Reward>& reward) { return GetUniqueId(*reward); });
        if (same != granted.end()) (*same)->activated = true;
        else tournament.result.OrNew().rewards.OrNew().rewards.Add(taken->Clone());   // the server will list it
    }
}

/// A server that has lost its world, or another one, knows nothing of what he has won: he can still take it.
static void KeepOwed(TournamentState& state, const TournamentMode& mode, const Shared<TournamentState>& before) {
    if (!before) return;
    // Carried over only if the new state doesn't list it and a prize is left; one with everything
    // taken is dropped.
    for (Tournament& over : (*before).*mode.block.completed)
        if (!FindTournament(state, IdOf(over)) && !GetNotActivatedRewards(GetGrantedRewards(over)).empty())
            (state.*mode.block.completed).Insert(0, over.Clone());
}

Shared<TournamentState> Shown(const TournamentState& fromServer, const std::vector<UnsentPoints>& unsent,
                              const Shared<TournamentState>& before) {
    Shared<TournamentState> state = fromServer.Clone();
    for (const TournamentMode* mode : TournamentMode::All()) {
        for (const auto tournaments : {mode->block.active, mode->block.completed})
            for (Tournament& tournament : (*state).*tournaments)
                if (const auto known = FindTournament(before, IdOf(tournament))) KeepTaken(tournament, *known);
        // Comes after the taken prizes and before the points: AddPoints then finds a taken
        // qualifying prize in the list and doesn't grant it anew.
        KeepOwed(*state, *mode, before);
        for (const UnsentPoints& points : unsent)
            if (points.tournamentId == IdOf(GetActiveTournament(state, *mode))) AddPoints(*state, *mode, points.score);
    }
    return state;
}

void ForgetWhatArrived(std::vector<UnsentPoints>& unsent, const TournamentState& fromServer) {
    std::erase_if(unsent, [&](UnsentPoints& points) {
        for (const TournamentMode* mode : TournamentMode::All()) {
            const auto& active = fromServer.*(mode->block.active);
            if (active.empty() || IdOf(active[0]) != points.tournamentId) continue;
            const TournamentStatus status = active[0].status;
            // A tournament in another state takes no more points, so keeping them would be
            // useless.
            if (status != TournamentStatus::Progress && status != TournamentStatus::Collect) return true;
            const auto& profile = fromServer.*(mode->block.profile);
            const int counted = profile ? profile->currentScore : 0;
            // Whatever the answer, nothing is on its way any more; what remains counts as new.
            const int sent = std::exchange(points.sent, 0);
            if (mode->isBestRunCounted) return points.score <= counted;
            // A changed count means that the report arrived: of 30 points with 20 sent at 100, a
            // count of 120 leaves 10. If it is still 100, all 30 stay.
            if (sent > 0 && counted != points.before) points.score -= sent;
            return points.score <= 0;
        }
        return true;
    });
}

}
