// The server's side of the tournaments: what it tells of them, and what players may ask for.
#include "engine/Format.h"
#include "messages/tournament-grpc-model/commons.h"
#include "messages/tournament-grpc-model/service.h"
#include "tournaments/state/TournamentPlayer.h"
#include "tournaments/state/TournamentTesters.h"

namespace velmora {

using namespace tournaments;

// Counted for each mode on its own, and just over rounds in which the player qualified.
static constexpr int keptRounds = 5;

// Name and id together are the key under which a prize is remembered as taken and by which a
// request names it, so a renamed prize no longer matches what was taken before. The set id stays
// out of it, since DescribeResult may replace that.
static std::string IdentityOf(const Reward& reward) {
    if (!reward.id || !reward.name) throw RpcException(RpcStatus::InvalidArgument, "a prize needs an id and a name");
    return reward.name->value + reward.id->value;
}

// One tournament

static Shared<TournamentLeaderBoard> DescribeBoard(const TournamentEntry& entry, const std::vector<Ranking::Row>& rows) {
    auto board = New<TournamentLeaderBoard>();
    // Before qualification the room id stays unset.
    if (entry.IsQualified()) board->roomId.OrNew().value = entry.room;
    board->grandPrixGroup = entry.Group();
    // The keys of the board count from 0 in the order in which the rows come.
    int order = 0;
    for (const Ranking::Row& row : rows) {
        LeaderboardUserInfo& user = board->board.OrNew(order++);
        user.id.OrNew().value = row.id;
        user.name = row.name;
        user.avatarUrl = row.avatar;
        user.score = row.score;
        user.me = row.isMe;
    }
    return board;
}

/// By which it is known what a place brings whom.
static std::string GrandPrixRewardName(GrandPrixGroup group, int place) {
    // Whatever is neither weakly nor medium active is named High. Group MediumActive and place 2
    // give Medium_Place2_Reward.
    const char* name = group == GrandPrixGroup::WeaklyActive ? "Low" : group == GrandPrixGroup::MediumActive ? "Medium" : "High";
    return Format("{0}_Place{1}_Reward", name, place);
}

/// What he has reached until now, and once it is over the prize of his place.
static Shared<TournamentResult> DescribeResult(const TournamentPlayer& player, const TournamentEntry& entry,
                                               const TournamentMetaInfo& rules, const std::vector<Ranking::Row>& rows) {
    auto result = New<TournamentResult>();
    result->previousLeague = entry.league;
    result->resultLeague = entry.newLeague;
    // Made even if it stays empty, because FindPrize dereferences it for players who haven't
    // qualified too.
    RewardList& granted = result->rewards.OrNew();
    if (!entry.IsQualified()) return result;

    // Adds clones, so that the marks for taken prizes and the later change of set ids don't reach
    // the rules, which are sent along as meta.
    const auto grant = [&](const RewardList& from, RewardList& to) {
        for (Reward& reward : from.rewards) to.rewards.Add(reward.Clone()).activated = player.HasTaken(entry.round, IdentityOf(reward));
    };
    grant(*rules.qualificationRewards, granted);
    // Gifts count the points of the whole board: rows of 1200, 900 and 400 make 2500 and open a
    // gift that needs 2490, even while the round still runs.
    std::int64_t total = 0;
    for (const Ranking::Row& row : rows) total += row.score;
    for (const auto& [needed, gift] : rules.rewards)
        if (total >= needed) grant(gift, granted);
    // Until the entry has ended there is just the qualification prize and the gifts, and none for
    // the place.
    if (entry.ended == 0) return result;
    const auto& prizes = rules.leaderMeta->rewards;
    const RewardList* won = PrizeOf(PlaceOfMe(rows), prizes);
    // PrizeOf returns the prize without its key, so the entry is found again by its address to
    // learn the last place it is for. If nothing was won, no address matches and leaderRewards
    // stays empty.
    for (const auto& [last, prize] : prizes)
        if (&prize == won) grant(prize, result->leaderRewards.OrNew(last));
    // The set id now tells the group and the exact place, where the configured one is shared by a
    // range of places. Name and id stay, so IdentityOf gives the same key as before.
    if (entry.round.mode == TournamentMode::GrandPrix)
        for (const auto& [last, prize] : result->leaderRewards)
            for (Reward& reward : prize.rewards) reward.rewardSetId.OrNew().value = GrandPrixRewardName(entry.Group(), PlaceOfMe(rows));
    return result;
}

static Shared<Tournament> Describe(const TournamentPlayer& player, const TournamentEntry& entry, std::int64_t now) {
    const TournamentRound& round = entry.round;
    // Read once for both the board and the result, so that the place shown and the prize agree.
    const std::vector<Ranking::Row> rows = player.Board(entry);
    auto tournament = New<Tournament>();
    tournament->id.OrNew().value = round.Id();
    tournament->status = round.StatusAt(now);
    // Has to come before the result, which reads these rules.
    tournament->meta = round.Rules(entry.league, entry.Reach());
    tournament->leaderBoard = DescribeBoard(entry, rows);
    tournament->targetLevelName = round.House();
    tournament->result = DescribeResult(player, entry, *tournament->meta, rows);
    // The status is the index, so the order must be that of TournamentStatus. For an end at 12:00
    // the next change comes at 11:40, then 11:50, then 12:00; a completed round keeps its end, and
    // the timer below stays at 0.
    const std::int64_t stages[] = {round.CollectTime(), round.CalculationTime(), round.end, round.end};
    tournament->nextStatusTime.OrNew().seconds = stages[std::size_t(tournament->status)];
    // While points are collected, this is what the clock shows.
    tournament->willBeCompletedAtTime.OrNew().seconds =
        tournament->status == TournamentStatus::Collect ? round.CalculationTime() : round.end;
    if (entry.ended) tournament->wasCompletedAtTime.OrNew().seconds = round.end;
    tournament->timerMillis.OrNew().milliseconds = 1000 * std::max<std::int64_t>(0, tournament->nextStatusTime->seconds - now);
    return tournament;
}

/// Null when it has not granted such a prize.
static Shared<Reward> FindPrize(const Tournament& tournament, const std::function<bool(const Reward&)>& isIt) {
    // Prizes already taken are found too; a caller who wants the others has to test activated, as
    // DescribePast does.
    if (const auto found = tournament.result->rewards->rewards.Find(isIt)) return found;
    for (const auto& [place, prize] : tournament.result->leaderRewards)
        if (const auto found = prize.rewards.Find(isIt)) return found;
    return {};
}

// All of them

/// The oldest one that still owes him something, and so on; then the newest one.
static void DescribePast(const TournamentPlayer& player, const TournamentMode& mode, std::int64_t now, List<Tournament>& completed) {
    Shared<Tournament> newest;
    int looked = 0;
    for (const TournamentEntry& over : player.Past()) {
        // The order of the tests matters: looked grows just for qualified rounds of this mode, so
        // the others don't use up the five.
        if (over.round.mode != mode || !over.IsQualified() || ++looked > keptRounds) continue;
        const auto tournament = Describe(player, over, now);
        // Past rounds come newest first, and inserting at the front turns them round. With rounds
        // 7, 6 and 5, of which 6 and 5 still owe a prize, the list becomes 5, 6, and 7 is added
        // after the loop.
        if (FindPrize(*tournament, [](const Reward& reward) { return !reward.activated; })) completed.Insert(0, AnyRecord(*tournament));
        else if (looked == 1) newest = tournament;
    }
    if (newest) completed.Add(newest);
}

static TournamentState DescribeAll(ServerPlayer& caller, const TournamentPlayer& player) {
    TournamentState state;
    // The player needs a row in the table, as the result is dereferenced at once.
    const auto [name, avatar] = *caller.world.First<std::string, std::string>("SELECT name, avatar FROM player WHERE id = ?", caller.id);
    for (const TournamentMode* mode : TournamentMode::All()) {
        // This may be a round still to come; then the score shows 0 and no active tournament is
        // added.
        const TournamentRound round = TournamentRound::At(*mode, caller.now);
        const bool isRunning = round.begin <= caller.now;
        const TournamentEntry entry = player.EntryOf(round);
        // The mode's block holds pointers to members of the state, so that one loop can fill the
        // separate fields of each mode.
        TournamentUserProfile& profile = (state.*(mode->block.profile)).OrNew();
        profile.name = name;
        profile.avatarUrl = avatar;
        profile.currentScore = isRunning ? entry.score : 0;
        profile.completeQualification = isRunning && entry.IsQualified();
        for (const TournamentLeagueGroup& group : TournamentLeagueGroup::All()) profile.*group.league = player.LeagueIn(group.target);

        if (isRunning) (state.*(mode->block.active)).Add(Describe(player, entry, caller.now));
        DescribePast(player, *mode, caller.now, state.*(mode->block.completed));
        // A round that hasn't begun is itself the next one.
        const TournamentRound next = isRunning ? round.Next() : round;
        (state.*(mode->block.nextTime)).OrNew().seconds = next.begin;
        // These two pointers may be null; such a mode doesn't tell the type or target of its next
        // round.
        if (mode->block.nextType) state.*(mode->block.nextType) = next.type;
        if (mode->block.nextTarget) state.*(mode->block.nextTarget) = next.target;
        if (*mode == TournamentMode::GrandPrix) state.nextGrandPrixTournamentMeta = next.Rules(entry.league);
    }
    return state;
}

// What players ask for

static const ServerAnswer getState("playertournaments_get_state",
                                   [](ServerPlayer& caller) { return DescribeAll(caller, TournamentPlayer(caller)); });

// With the mode as a template argument each instance is a plain function that can be registered
// under its own name. The points are booked on the same player object that is then described, so
// the answer goes out after Earn has run.
template <const TournamentMode& mode> static TournamentState Report(ServerPlayer& caller, const ApiCompleteLevelRequest& asked) {
    TournamentPlayer player(caller);
    player.Earn(mode, asked.score);
    return DescribeAll(caller, player);
}
static const ServerAnswer report(TournamentMode::Regular.report, Report<TournamentMode::Regular>);
static const ServerAnswer reportTopGrade(TournamentMode::TopGrade.report, Report<TournamentMode::TopGrade>);
static const ServerAnswer reportSkyVoyage(TournamentMode::SkyVoyage.report, Report<TournamentMode::SkyVoyage>);
static const ServerAnswer reportGrandPrix(TournamentMode::GrandPrix.report, Report<TournamentMode::GrandPrix>);

// A missing id ends like a malformed one, in NotFound. Whether the round has begun isn't checked
// here.
static TournamentRound Need(const Shared<UUID>& tournament) {
    if (const auto round = TournamentRound::Find(tournament ? tournament->value : "")) return *round;
    throw RpcException(RpcStatus::NotFound, "there is no such tournament");
}

static ApiTournamentLeaderBoardResponse GetBoard(ServerPlayer& caller, const ApiGetTournamentLeaderBoardRequest& asked) {
    const TournamentPlayer player(caller);
    const TournamentEntry entry = player.EntryOf(Need(asked.tournamentId));
    ApiTournamentLeaderBoardResponse answer;
    answer.board = DescribeBoard(entry, player.Board(entry));
    return answer;
}
static const ServerAnswer getBoard("playertournaments_get_leaderboard", GetBoard);

static TournamentState TakePrizes(ServerPlayer& caller, const ApiActivateRewardsRequest& asked) {
    TournamentPlayer player(caller);
    // The request just names prizes; what counts is whether the server's own description of the
    // round grants them. Others are passed over without an error, and the caller sees from the
    // returned state what is marked as taken.
    for (const Reward& reward : asked.reward) {
        const TournamentRound round = Need(asked.tournamentId);
        const std::string prize = IdentityOf(reward);
        const auto isIt = [&](const Reward& granted) { return IdentityOf(granted) == prize; };
        if (FindPrize(*Describe(player, player.EntryOf(round), caller.now), isIt)) player.Take(round, prize);
    }
    return DescribeAll(caller, player);
}
static const ServerAnswer takePrizes("playertournaments_activate_rewards", TakePrizes);

static const ServerAnswer getLeagues("playertournaments_get_league_dictionary", [](ServerPlayer&) {
    LeagueDictionary all;
    // The keys count from 0 in the order of allLeagues.
    for (const League league : allLeagues) all.leagues.Add(int(all.leagues.size()), int(league));
    return all;
});

// For testers: nobody else can call these.

static TournamentRound Running(ServerPlayer& caller, const TournamentMode& mode) {
    // At also returns a round still to come, so the times are checked: on a Wednesday the TopGrade
    // round found begins on Friday at the earliest, and the call fails. The last ten minutes of a
    // round are refused too.
    const TournamentRound round = TournamentRound::At(mode, caller.now);
    if (!round.TakesPointsAt(caller.now)) throw RpcException(RpcStatus::FailedPrecondition, "no tournament runs");
    return round;
}

template <const TournamentMode& mode> static void AddScores(ServerPlayer& caller, const PlayerTournamentsAddScoresPayload& asked) {
    TournamentPlayer(caller).Add(Running(caller, mode), asked.Scores);
}
static const ServerAnswer addScores("playertournaments_dbg_addscores", AddScores<TournamentMode::Regular>);
static const ServerAnswer addScoresTopGrade("playertournaments_dbg_addscores_top_grade", AddScores<TournamentMode::TopGrade>);
static const ServerAnswer addScoresSkyVoyage("playertournaments_dbg_addscores_sky_voyage", AddScores<TournamentMode::SkyVoyage>);
static const ServerAnswer addScoresGrandPrix("playertournaments_dbg_addscores_grand_prix", AddScores<TournamentMode::GrandPrix>);

/// They sit down on the caller's board.
template <const TournamentMode& mode> static void AddBots(ServerPlayer& caller, const PlayerTournamentsAddBotPayload& asked) {
    if (asked.Count <= 0) throw RpcException(RpcStatus::InvalidArgument, Format("invalid count: {0}", asked.Count));
    TournamentPlayer player(caller);
    // Read once before the loop: each newcomer is seated by this entry, and without qualification
    // there is no board to join.
    const TournamentEntry mine = player.EntryOf(Running(caller, mode));
    if (!mine.IsQualified()) throw RpcException(RpcStatus::FailedPrecondition, "the player has no board yet");
    // A larger count is cut to the number of seats instead of being refused.
    for (int i = 0; i < std::min(asked.Count, TournamentPlayer::seats); ++i) player.SeatAnother(mine, asked.Scores);
}
static const ServerAnswer addBots("playertournaments_dbg_addbot", AddBots<TournamentMode::Regular>);
static const ServerAnswer addBotsTopGrade("playertournaments_dbg_addbot_top_grade", AddBots<TournamentMode::TopGrade>);
static const ServerAnswer addBotsSkyVoyage("playertournaments_dbg_addbot_sky_voyage", AddBots<TournamentMode::SkyVoyage>);
static const ServerAnswer addBotsGrandPrix("playertournaments_dbg_addbot_grand_prix", AddBots<TournamentMode::GrandPrix>);

static const ServerAnswer changeLeague("playertournaments_dbg_changeleague",
                                       [](ServerPlayer& caller, const PlayerTournamentsChangeLeaguePayload& asked) {
                                           // A group name that fits none changes nothing and
                                           // raises no error.
                                           for (const TournamentLeagueGroup& group : TournamentLeagueGroup::All())
                                               if (group.name == asked.LeagueGroup)
                                                   TournamentPlayer(caller).SetLeague(group, FindLeague(asked.League));
                                       });

// Describes everything and then copies out the one profile, so the rest of the state can go.
static const ServerAnswer getProfile("playertournaments_dbg_getprofile",
                                     [](ServerPlayer& caller) { return *DescribeAll(caller, TournamentPlayer(caller)).profile; });

}
