/*
 * Builds a tournament by hand and stores it in the saved state, so that tests can do without a
 * server's answer. The rounds of all modes are cleared first, and the player's level, score and
 * league are set to agree with the new one. No tournament event is fired here, so the caller has
 * to tell listeners, as BeginTestStake does with TournamentDataUpdated.
 */
#pragma once
#include "core/IStateProvider.h"
#include "core/time/TimeController.h"
#include "messages/PlayerState.h"
#include "messages/ProfileTournament.h"
#include "messages/tournament-grpc-model/commons.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentRounds.h"

namespace velmora {

/// Puts a round of this mode into the player's save, and nothing else, as the server would tell of it: with 30 others on the board, the
/// player at 14th place.
inline void BeginTestTournament(const TournamentMode& mode, TournamentStatus status = TournamentStatus::Progress, bool isQualified = true) {
    IStateProvider& saved = Inject();
    TimeController& time = Inject();
    ProgressControllerFacade& progress = Inject();
    const std::int64_t now = time.UnixTimeNowSeconds();
    const TournamentRound round = TournamentRound::At(mode, now);
    auto tournament = New<tournaments::Tournament>();
    // The id depends only on status and qualification, so a second call with the same two gives
    // the same id, and marks kept by id still hold.
    tournament->id.OrNew().value = Format("test-{0}{1}", status, isQualified ? "" : "-new");
    tournament->status = status;
    tournament->meta = round.Rules(League::Silver);
    tournament->nextStatusTime.OrNew().seconds = tournament->willBeCompletedAtTime.OrNew().seconds = now + 2 * 86400;
    auto& board = tournament->leaderBoard.OrNew();
    static constexpr const char* names[] = {"Rosalie", "Mr. Butterworth", "Ahmed", "Grandma Gerda", "Bellboy_07",
                                            "Yuki",    "Countess Eloise"};
    // Scores fall by 12 a row, from 12 * 31 = 372 down to 12. Row 13 is the player's, with 12 * 18
    // = 216, the same as currentScore below. Without qualification the board stays empty.
    for (int i = 0; isQualified && i <= 30; ++i) {
        auto one = New<tournaments::LeaderboardUserInfo>();
        one->id.OrNew().value = std::to_string(i);
        one->name = names[i % 7];
        one->score = 12 * (31 - i);
        one->me = i == 13;
        board.board.Add(i, one);
    }
    progress["Core"]->BonusSetLevel(TournamentDataUtils::GetMinLevel(*tournament));
    auto& state = saved.State().tournamentProfile.OrNew().localState.OrNew();
    for (const TournamentMode* each : TournamentMode::All())
        (state.*(each->block.active)).clear(), (state.*(each->block.completed)).clear();
    auto& profile = (state.*mode.block.profile).OrNew();
    profile.currentScore = isQualified ? 12 * 18 : 12;
    if (const auto* group = TournamentLeagueGroup::Of(round.target)) profile.*group->league = League::Silver;
    auto& leagues = saved.State().tournamentProfile->leagueDictionary.OrNew().leagues;
    for (int league = 0; league < 5; ++league) leagues.Set(league, league);
    // A completed round goes into the other list and needs a result as well; this one lets the
    // player rise from Silver to Gold.
    if (status != TournamentStatus::Completed) return (state.*mode.block.active).Add(tournament), void();
    tournament->result.OrNew().previousLeague = League::Silver;
    tournament->result->resultLeague = League::Gold;
    (state.*mode.block.completed).Add(tournament);
}

}
