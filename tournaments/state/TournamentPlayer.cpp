/*
 * Plays the server's part for one player's tournaments and keeps them in database tables.
 * Constructing a TournamentPlayer first settles the rounds that are over, so later calls see
 * finished results. Earn checks and limits new points, Add enters them, and the first score to
 * reach the qualification mark gets the player a room. A board is put together when asked for,
 * from the stored players of that room and invented rivals. Settling turns the final place into
 * the next league and adjusts the usual points, which set how strong later rivals are.
 */
#include "tournaments/state/TournamentPlayer.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include "messages/tournament-grpc-model/commons.h"
#include "platform/server/Rivals.h"
#include "platform/server/ServerRules.h"
#include <algorithm>

namespace velmora {

// The inserts below name no columns and so depend on this column order. As tables are created only
// if they do not exist, a column changed here does not reach a database that already has them.
static const ServerTable tables(
    "tournament",
    "CREATE TABLE IF NOT EXISTS tournamentplayer (player TEXT, points TEXT, league INTEGER NOT NULL, usual REAL NOT NULL, "
    "PRIMARY KEY (player, points)) STRICT;"
    "CREATE TABLE IF NOT EXISTS tournamententry (player TEXT, tournament TEXT, score INTEGER NOT NULL, changed INTEGER NOT NULL, "
    "league INTEGER NOT NULL, room TEXT NOT NULL, most INTEGER NOT NULL, ended INTEGER NOT NULL, newLeague INTEGER NOT NULL, "
    "PRIMARY KEY (player, tournament)) STRICT;"
    "CREATE INDEX IF NOT EXISTS tournamentroom ON tournamententry (room);"
    "CREATE TABLE IF NOT EXISTS tournamentprize (player TEXT, tournament TEXT, prize TEXT, PRIMARY KEY (player, tournament, prize)) "
    "STRICT");

static constexpr int playersInARoom = 25;   // the others are rivals who do not exist
static constexpr int keptRounds = 30;       // of those that are over
// Nobody is as steady as his average: by his good rounds he would win more often than one of three.
static constexpr double goodRounds = 1.05;
// In higher leagues the board is closer together: a bad round costs more places.
static constexpr double spreads[] = {1.2, 1, 0.8, 0.55, 0.35};

// Leagues beyond the fifth entry use the last spread, 0.35.
static double SpreadOf(League league) { return spreads[std::min(std::size_t(league), std::size(spreads) - 1)]; }

// The wider the spread, the smaller the sum: with most at 1000, a spread of 1 gives 1000 * 50 / 2
// = 25,000, and 0.35 gives 37,037. Without a board the goal is out of reach, hence the greatest
// int.
int TournamentEntry::Reach() const {
    if (!IsQualified()) return std::numeric_limits<int>::max();
    return int(double(most) * TournamentPlayer::seats / (1 + SpreadOf(league)));
}

// Judged by the best rival's score per day, not by the player's own. If the usual is 100 a day,
// less than 100 is weak, from 100 up to but not including 300 medium, and 300 or more high.
GrandPrixGroup TournamentEntry::Group() const {
    const double eachDay = most / round.Days(), usual = TournamentPoints::Of(round.target).usual;
    if (eachDay < usual) return GrandPrixGroup::WeaklyActive;
    return eachDay < 3 * usual ? GrandPrixGroup::MediumActive : GrandPrixGroup::HighlyActive;
}

/// Under which his usual points of this kind are kept.
static std::string_view NameOf(TournamentTargetType points) {
    // Kinds of points without a league share one standing, kept under "Scores".
    const auto* group = TournamentLeagueGroup::Of(points);
    return group ? group->name : "Scores";
}

// What is kept

std::vector<TournamentEntry> TournamentPlayer::Entries() const {
    // Settled rounds come newest first and open ones last, because their ended is 0. Rows whose id
    // TournamentRound::Find no longer knows are passed over.
    std::vector<TournamentEntry> entries;
    for (const auto& [tournament, score, changed, league, room, most, ended, newLeague] :
         caller.world.Find<std::string, int, std::int64_t, int, std::string, int, std::int64_t, int>(
             "SELECT tournament, score, changed, league, room, most, ended, newLeague FROM tournamententry WHERE player = ? "
             "ORDER BY ended DESC",
             caller.id))
        if (const auto round = TournamentRound::Find(tournament))
            entries.push_back({*round, score, changed, League(league), room, most, ended, League(newLeague)});
    return entries;
}

TournamentEntry TournamentPlayer::EntryOf(const TournamentRound& round) const {
    for (const TournamentEntry& entry : Entries())
        if (entry.round.Id() == round.Id()) return entry;
    // This fresh entry is not stored. Until the first Save its league follows the player's
    // standing; from then on it stays as saved, even if the standing changes.
    return {.round = round, .changed = round.begin, .league = LeagueIn(round.target)};
}

std::vector<TournamentEntry> TournamentPlayer::Past() const {
    std::vector<TournamentEntry> past;
    std::ranges::copy_if(Entries(), std::back_inserter(past), [](const TournamentEntry& entry) { return entry.ended > 0; });
    return past;
}

// Replaces the whole row, so the entry must be complete: take it from EntryOf, change it, then
// save.
void TournamentPlayer::Save(const TournamentEntry& entry) {
    caller.world.Do("INSERT OR REPLACE INTO tournamententry VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)", caller.id, entry.round.Id(), entry.score,
                    entry.changed, int(entry.league), entry.room, entry.most, entry.ended, int(entry.newLeague));
}

TournamentPlayer::Standing TournamentPlayer::StandingIn(TournamentTargetType points) const {
    const auto known = caller.world.First<int, double>("SELECT league, usual FROM tournamentplayer WHERE player = ? AND points = ?",
                                                       caller.id, NameOf(points));
    // A player without a stored standing begins in Iron, with the usual points set for this kind.
    if (!known) return {League::Iron, double(TournamentPoints::Of(points).usual)};
    return {League(std::get<0>(*known)), std::get<1>(*known)};
}

void TournamentPlayer::Save(TournamentTargetType points, Standing standing) {
    caller.world.Do("INSERT OR REPLACE INTO tournamentplayer VALUES (?, ?, ?, ?)", caller.id, NameOf(points), int(standing.league),
                    standing.usual);
}

bool TournamentPlayer::HasTaken(const TournamentRound& round, std::string_view prize) const {
    return caller.world
        .First<int>("SELECT 1 FROM tournamentprize WHERE player = ? AND tournament = ? AND prize = ?", caller.id, round.Id(), prize)
        .has_value();
}

// Taking a prize twice does no harm but is not reported either; ask HasTaken first if the prize is
// to be credited once.
void TournamentPlayer::Take(const TournamentRound& round, std::string_view prize) {
    caller.world.Do("INSERT OR IGNORE INTO tournamentprize VALUES (?, ?, ?)", caller.id, round.Id(), prize);
}

// Points

void TournamentPlayer::Earn(const TournamentMode& mode, int score) {
    if (score < 0) throw RpcException(RpcStatus::InvalidArgument, "nobody loses points");
    const TournamentRound round = TournamentRound::At(mode, caller.now);
    if (!round.TakesPointsAt(caller.now)) throw RpcException(RpcStatus::FailedPrecondition, "no tournament takes points now");
    const std::int64_t most = MostEarned(caller, round.begin, TournamentPoints::Of(round.target).mostADay);
    // Where points add up, those already entered use up part of the limit; a best run is measured
    // against the whole of it.
    const std::int64_t known = mode.isBestRunCounted ? 0 : EntryOf(round).score;
    // With a limit of 500 and 450 known, 80 new points become 50. The inner max keeps the upper
    // bound from falling below 0, which std::clamp does not allow; Add, called directly, can bring
    // a score above the limit.
    Add(round, int(std::clamp<std::int64_t>(score, 0, std::max<std::int64_t>(0, most - known))));
}

// Checks neither the time nor the limit; Earn does that before calling it.
void TournamentPlayer::Add(const TournamentRound& round, int score) {
    TournamentEntry entry = EntryOf(round);
    entry.score = round.mode.isBestRunCounted ? std::max(entry.score, score) : entry.score + score;
    entry.changed = caller.now;
    // A room is given once. Later points leave it and the rivals' best score as they are.
    if (!entry.IsQualified() && entry.score >= TournamentPoints::Of(round.target).qualification) Qualify(entry);
    Save(entry);
}

// Boards

void TournamentPlayer::Qualify(TournamentEntry& entry) {
    // Players meet only within the same round and league, as both are part of the room's name.
    const std::string rooms = Format("{0}/{1}/", entry.round.Id(), int(entry.league));
    const auto newest = caller.world.First<std::string, int>(
        "SELECT room, count(*) FROM tournamententry WHERE room > ? AND room < ? GROUP BY room ORDER BY room DESC LIMIT 1", rooms,
        rooms + "~");
    // Starting at 100000 keeps the numbers at six digits, so the greatest text is also the
    // greatest number. The query's upper bound works because "~" sorts after the digits.
    int number = newest ? std::atoi(std::get<0>(*newest).substr(rooms.size()).c_str()) : 100000;   // they sort as texts
    // Only the newest room is looked at: with 24 players it takes one more, with 25 room 100003 is
    // followed by 100004.
    if (newest && std::get<1>(*newest) >= playersInARoom) ++number;
    entry.room = rooms + std::to_string(number);
    // Usual points of 200 a day over 3 days hand on 1.05 * 200 * 3 = 630. The result is kept in
    // the entry, so later changes to the usual points do not alter a board in progress. The caller
    // has to save the entry.
    entry.most = MostAgainst(entry.room + caller.id, goodRounds * StandingIn(entry.round.target).usual * entry.round.Days());
}

/// Everybody meets the players of his room, and besides them rivals who are about as good as himself.
std::vector<Ranking::Row> TournamentPlayer::Board(const TournamentEntry& entry) const {
    std::vector<Ranking::Row> rows;
    if (!entry.IsQualified()) return rows;
    for (auto& [id, name, avatar, score] : caller.world.Find<std::string, std::string, std::string, int>(
             "SELECT entry.player, coalesce(known.name, ''), coalesce(known.avatar, ''), score FROM tournamententry AS entry "
             "LEFT JOIN player AS known ON known.id = entry.player WHERE room = ?",
             entry.room)) {
        // Real players without a known name get an invented one, drawn from their id.
        if (name.empty()) name = InventRivals(id, 1)[0].name;
        rows.push_back({.id = id, .name = name, .avatar = avatar, .score = score, .isMe = id == caller.id});
    }
    // Rivals fill the seats left over: 7 players leave 43. They are not stored; the room, the
    // player's id and the entry's most bring them back. The max covers rooms that SeatAnother has
    // filled beyond 50.
    for (const Rival& rival : InventRivals(entry.room + caller.id, std::max(0, seats - int(rows.size())), SpreadOf(entry.league)))
        rows.push_back({.id = rival.id,
                        .name = rival.name,
                        .avatar = rival.avatar,
                        .score = ScoreAt(rival, entry.round.begin, entry.round.CollectTime(), caller.now, entry.most)});
    return Ranked(std::move(rows));
}

/// What he gets stands fast when the round is over, whenever he comes back. A clock that was ahead has ended none.
void TournamentPlayer::SettleWhatIsOver() {
    // Has to come before the loop, which skips whatever has ended set.
    caller.world.Do("UPDATE tournamententry SET ended = 0 WHERE player = ? AND ended > ?", caller.id, caller.now);
    for (TournamentEntry& entry : Entries()) {
        if (entry.ended > 0 || caller.now < entry.round.end) continue;
        // Who has not qualified keeps his league, and his usual points stay untouched.
        entry.newLeague = entry.league;
        if (entry.IsQualified()) {
            const auto rules = entry.round.Rules(entry.league)->leaderMeta;
            const LeagueLadder ladder{allLeagues, entry.league, rules->afterIncreased, rules->beforeDecreased};
            entry.newLeague = ladder.LeagueAfter(PlaceOfMe(Board(entry)));
            const double before = StandingIn(entry.round.target).usual;
            // The new usual is halfway between the old one and this round's daily score: 200
            // before and 900 points in 3 days give (200 + 300) / 2 = 250.
            Save(entry.round.target, {entry.newLeague, (before + entry.score / entry.round.Days()) / 2});
        }
        // The round's own end, not the present time, so that the past sorts by when rounds ended
        // and not by when the player came back.
        entry.ended = entry.round.end;
        Save(entry);
    }
    // By their number, not by their age: a clock that is ahead must not take what the player has still to be told.
    caller.world.Do(
        "DELETE FROM tournamententry WHERE player = ?1 AND ended > 0 AND tournament NOT IN "
        "(SELECT tournament FROM tournamententry WHERE player = ?1 AND ended > 0 ORDER BY ended DESC LIMIT ?2)",
        caller.id, keptRounds);
    // Must follow the deletion of entries, as it looks at those still there. A taken prize is
    // remembered no longer than its entry.
    caller.world.Do(
        "DELETE FROM tournamentprize WHERE player = ?1 AND tournament NOT IN (SELECT tournament FROM tournamententry WHERE player = ?1)",
        caller.id);
}

// For testers

void TournamentPlayer::SeatAnother(const TournamentEntry& beside, int score) {
    // The entry beside must have a room, or the new player appears on no board. The limit of 25 is
    // not checked here.
    caller.world.Do("INSERT INTO tournamententry VALUES (?, ?, ?, ?, ?, ?, 0, 0, 0)", DrawId(), beside.round.Id(), score, caller.now,
                    int(beside.league), beside.room);
}

// Keeps the usual points. Rounds already entered stay in their league.
void TournamentPlayer::SetLeague(const TournamentLeagueGroup& group, League league) {
    Save(group.target, {league, StandingIn(group.target).usual});
}

}
