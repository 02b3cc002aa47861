/*
 * Keeps the server's side of a contest in tables and answers a player's calls from them. The round
 * is found from the caller's time, and whatever differs between contests goes through the function
 * pointers of ServedContest. Write adds points to the row of the player's present team, Activate
 * marks presents in that row, and Collect settles a round that is over and closes it. DescribeAll
 * reads the same rows to tell which rounds are active, to come or completed, so a row closed by
 * Collect takes its round out of the answer.
 */
#include "tournaments/contest/ContestAnswers.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "platform/server/ServerRules.h"
#include <algorithm>

namespace velmora {

// The queries below use contestLeague with its column who and contestRecord with its column team,
// and these names exist only after the statements in the second list. Races move into the same
// tables there: race 7 becomes contest 'race_7' with number 7, and its room becomes the team. The
// race tables are created first if they are absent, so that the copying has something to read.
// Both INSERTs name no columns and rely on the column order of the target table.
static const ServerTable contestTables(
    "unionContest",
    "CREATE TABLE IF NOT EXISTS unionContestLeague (contest TEXT NOT NULL, home TEXT NOT NULL, league INTEGER NOT NULL, "
    "PRIMARY KEY (contest, home)) STRICT;"
    "CREATE TABLE IF NOT EXISTS unionContestEntry (contest TEXT NOT NULL, home TEXT NOT NULL, room TEXT NOT NULL, "
    "league INTEGER NOT NULL, usual INTEGER NOT NULL, settled INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (contest, home)) STRICT;"
    "CREATE INDEX IF NOT EXISTS unionContestRooms ON unionContestEntry (room);"
    "CREATE TABLE IF NOT EXISTS unionContestRecord (contest TEXT NOT NULL, player TEXT NOT NULL, home TEXT NOT NULL, "
    "number INTEGER NOT NULL, score INTEGER NOT NULL, since INTEGER NOT NULL, taken INTEGER NOT NULL DEFAULT 0, "
    "closed INTEGER NOT NULL DEFAULT 0, "
    "PRIMARY KEY (contest, player, home)) STRICT;"
    "CREATE INDEX IF NOT EXISTS unionContestRecords ON unionContestRecord (contest, home);"
    "CREATE TABLE IF NOT EXISTS unionTask (player TEXT PRIMARY KEY, home TEXT NOT NULL, quest TEXT NOT NULL, "
    "progress REAL NOT NULL) STRICT;",
    {"ALTER TABLE unionTask ADD COLUMN told INTEGER NOT NULL DEFAULT 0",
     // Races had tables of their own.
     "CREATE TABLE IF NOT EXISTS race_league (player TEXT PRIMARY KEY, league INTEGER NOT NULL) STRICT;"
     "CREATE TABLE IF NOT EXISTS race_record (race INTEGER NOT NULL, player TEXT NOT NULL, room TEXT NOT NULL, "
     "score INTEGER NOT NULL, taken INTEGER NOT NULL DEFAULT 0, closed INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (race, player)) STRICT;"
     "ALTER TABLE unionContestLeague RENAME TO contestLeague;"
     "ALTER TABLE contestLeague RENAME COLUMN home TO who;"
     "INSERT INTO contestLeague SELECT 'race', player, league FROM race_league;"
     "ALTER TABLE unionContestRecord RENAME TO contestRecord;"
     "ALTER TABLE contestRecord RENAME COLUMN home TO team;"
     "INSERT INTO contestRecord SELECT 'race_' || race, player, room, race, score, 0, taken, closed FROM race_record;"
     "DROP TABLE race_league;"
     "DROP TABLE race_record"});

// With equal scores the team whose latest points came earlier goes first, as each write renews
// since. The order matters: front() decides for which team a finished round is described and
// settled.
std::vector<ContestRecord> RecordsOf(ServerPlayer& caller, const ContestRound& round) {
    std::vector<ContestRecord> records;
    for (const auto& [team, score, taken] : caller.world.Find<std::string, std::int64_t, int>(
             "SELECT team, score, taken FROM contestRecord WHERE contest = ? AND player = ? ORDER BY score DESC, since", round.Id(),
             caller.id))
        records.push_back({team, score, taken});
    return records;
}

// Stored under the contest's name and not under a round's id, so a league lasts from round to
// round. Whoever has no row yet is in league 0.
int LeagueOf(ServerPlayer& caller, const ContestRound& contest, std::string_view who) {
    return caller.world.First<int>("SELECT league FROM contestLeague WHERE contest = ? AND who = ?", contest.name, who).value_or(0);
}
void SetLeague(ServerPlayer& caller, const ContestRound& contest, std::string_view who, int league) {
    caller.world.Do("INSERT OR REPLACE INTO contestLeague VALUES (?, ?, ?)", contest.name, who, league);
}

/// He doesn't begin it anew when his clock goes back.
static bool HasClosed(ServerPlayer& caller, const ContestRound& round) {
    // One closed row is enough, because Collect closes the player's rows for all teams of a round
    // at once.
    return caller.world.First<int>("SELECT 1 FROM contestRecord WHERE contest = ? AND player = ? AND closed = 1", round.Id(), caller.id)
        .has_value();
}

/// Those that are over, and in which he has taken part.
std::vector<ContestRound> ServedContest::RoundsToClose(ServerPlayer& caller) const {
    std::vector<ContestRound> rounds;
    // DISTINCT, because a player who changed teams has several rows for one round. The oldest
    // round comes first.
    for (const std::int64_t number : caller.world.Find<std::int64_t>(
             "SELECT DISTINCT number FROM contestRecord WHERE player = ? AND closed = 0 AND contest LIKE ? ORDER BY number", caller.id,
             Format("{0}_%", contest.name)))
        if (const ContestRound round = contest.Numbered(number); round.End() <= caller.now) rounds.push_back(round);
    return rounds;
}

GetTournamentsStateResponse ServedContest::DescribeAll(ServerPlayer& caller) const {
    const ContestRound now = contest.At(caller.now), next = now.Next();
    GetTournamentsStateResponse all;
    // A round that the player has closed isn't offered as active again, even if his time lies
    // before its end. Once the round is over it is listed below instead, provided he has a record
    // in it.
    if (caller.now < now.End() && !HasClosed(caller, now)) all.ActiveTournaments.push_back(describe(caller, now, team(caller, now)));
    all.FutureTournaments.push_back(describe(caller, next, team(caller, next)));
    // A completed round is described for the team he helped most, which needn't be his present
    // one. front() always exists here, since these rounds come from his own records.
    for (const ContestRound& round : RoundsToClose(caller))
        all.CompletedTournaments.push_back(describe(caller, round, RecordsOf(caller, round).front().team));
    return all;
}

void ServedContest::Write(ServerPlayer& caller, const WriteTournamentRecordPayload& asked) const {
    const ContestRound round = contest.At(caller.now);
    round.CheckTakesPoints(asked.TournamentId, caller.now);
    std::int64_t known = 0;
    // The points for all his teams count together, so moving to another union brings no new
    // allowance. If 500 can be earned so far and he has 80 and 40, at most 380 more are accepted.
    for (const ContestRecord& record : RecordsOf(caller, round)) known += record.score;
    if (asked.Score < 0 || asked.Score > MostEarned(caller, round.Begin(), mostADay(caller, round)) - known)
        throw RpcException(RpcStatus::InvalidArgument, "nobody earns so much in so little time");
    // enter is called only after the checks, so a refused write takes no place on a board. A score
    // of 0 passes and still creates the row, by which he takes part without points.
    caller.world.Do(
        "INSERT INTO contestRecord (contest, player, team, number, score, since) VALUES (?, ?, ?, ?, ?, ?) "
        "ON CONFLICT (contest, player, team) DO UPDATE SET score = score + excluded.score, since = excluded.since",
        round.Id(), caller.id, enter(caller, round), round.number, asked.Score, caller.now);
}

GetTournamentsStateResponse ServedContest::Activate(ServerPlayer& caller, const ActivateRaceTournamentRewardsPayload& asked) const {
    const ContestRound round = contest.At(caller.now);
    const std::string mine = team(caller, round);
    const std::vector<ContestRecord> records = RecordsOf(caller, round);
    // Only the row of his present team counts, and each row has its own taken bits. Someone who
    // has just changed teams has no presents here until a write has created a row for the new one.
    const auto* record = FindBy(records, mine, &ContestRecord::team);
    if (!record || round.Id() != asked.TournamentId) throw RpcException(RpcStatus::NotFound, "there are no presents in this contest");
    const int taken = TakeMilestones(describe(caller, round, mine).IntermediateRewards, asked, record->taken);
    caller.world.Do("UPDATE contestRecord SET taken = ? WHERE contest = ? AND player = ? AND team = ?", taken, round.Id(), caller.id, mine);
    return DescribeAll(caller);
}

// A closed round is no longer among RoundsToClose, so a repeated call finds nothing to do. The
// same holds for a round that isn't over or that he took no part in: the call ends without an
// error.
void ServedContest::Collect(ServerPlayer& caller, const CollectTournamentRewardPayload& asked) const {
    for (const ContestRound& round : RoundsToClose(caller)) {
        if (round.Id() != asked.TournamentId) continue;
        // Each player closes for himself, so settle can be called several times for one union,
        // once for each member who collects.
        settle(caller, round, RecordsOf(caller, round).front().team);
        caller.world.Do("UPDATE contestRecord SET closed = 1 WHERE contest = ? AND player = ?", round.Id(), caller.id);
    }
}

// The handlers keep a reference to contest, which must therefore outlive them. Activate isn't
// bound here.
ContestAnswers::ContestAnswers(const ServedContest& contest, std::string_view state, std::string_view write, std::string_view collect)
    : state(state, [&contest](ServerPlayer& caller) { return contest.DescribeAll(caller); }),
      write(write, [&contest](ServerPlayer& caller, const WriteTournamentRecordPayload& asked) { contest.Write(caller, asked); }),
      collect(collect, [&contest](ServerPlayer& caller, const CollectTournamentRewardPayload& asked) { contest.Collect(caller, asked); }) {}

}
