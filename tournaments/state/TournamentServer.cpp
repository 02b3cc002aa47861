// The server's side of the tournaments: who has how many points, and what that brings.
#include "engine/Format.h"
#include "engine/Random.h"
#include "messages/tournament-grpc-model/commons.h"
#include "messages/tournament-grpc-model/service.h"
#include "meta/ranking/League.h"
#include "meta/ranking/Ranking.h"
#include "platform/server/Rivals.h"
#include "platform/server/ServerAnswer.h"
#include "tournaments/state/TournamentRounds.h"
#include "tournaments/state/TournamentTesters.h"

namespace velmora {

using namespace tournaments;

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

static constexpr std::size_t seats = 50, playersInARoom = 25;   // the others are rivals who do not exist
static constexpr int shortestLevel = 30;                        // seconds
static constexpr int keptRounds = 5;
static constexpr std::int64_t keptTime = 90 * 86400;
// Nobody is as steady as his average: by his good rounds he would win more often than one of three.
static constexpr double goodRounds = 1.05;
// In higher leagues the board is closer together: a bad round costs more places.
static constexpr double spreads[] = {1.2, 1, 0.8, 0.55, 0.35};
static constexpr League ladder[] = {League::Iron, League::Bronze, League::Silver, League::Gold, League::Brilliant};

namespace {

/// How a player stands in a round.
struct Entry {
    TournamentRound round;
    int score = 0;
    std::int64_t changed = 0;
    League league{};
    std::string room;         // empty: he has not qualified
    int most = 0;             // of his rivals
    std::int64_t ended = 0;   // when it was settled what he gets; 0: not yet
    League newLeague{};
    bool IsQualified() const { return !room.empty(); }
};

double SpreadOf(League league) { return spreads[std::min(std::size_t(league), std::size(spreads) - 1)]; }

/// What all on his board will bring together.
int ReachOf(const Entry& entry) {
    if (!entry.IsQualified()) return std::numeric_limits<int>::max();
    return int(double(entry.most) * double(seats) / (1 + SpreadOf(entry.league)));
}

struct Standing {
    League league{};
    double usual = 0;   // what he brings in a day
};

class Player {
public:
    explicit Player(ServerPlayer& caller) : caller(caller) { SettleWhatIsOver(); }

    Shared<TournamentState> State();
    std::vector<Ranking::Row> Board(const Entry& entry) const;
    Entry EntryOf(const TournamentRound& round) const;
    void Earn(const TournamentMode& mode, int score);
    void Add(const TournamentRound& round, int score);
    void Take(const std::string& tournament, const Reward& reward);

private:
    Standing StandingIn(const TournamentRound& round) const;
    void Save(const TournamentRound& round, Standing standing);
    std::vector<Entry> Entries(bool isOver) const;
    void Save(const Entry& entry);
    void SettleWhatIsOver();
    void Qualify(Entry& entry);
    Shared<Tournament> Describe(const Entry& entry) const;
    void DescribeResult(const Entry& entry, const std::vector<Ranking::Row>& rows, Tournament& tournament) const;
    bool IsTaken(const std::string& tournament, const Reward& reward) const;

    ServerPlayer& caller;
};

std::string IdentityOf(const Reward& reward) {
    if (!reward.id || !reward.name) throw RpcException(RpcStatus::InvalidArgument, "a prize needs an id and a name");
    return reward.name->value + reward.id->value;
}

Shared<UUID> IdOf(std::string value) {
    auto id = New<UUID>();
    id->value = std::move(value);
    return id;
}

Shared<UnixTimestamp> TimeOf(std::int64_t seconds) {
    auto time = New<UnixTimestamp>();
    time->seconds = seconds;
    return time;
}

using Columns = std::tuple<std::string, int, std::int64_t, int, std::string, int, std::int64_t, int>;
std::optional<Entry> ReadEntry(const Columns& columns) {
    const auto& [tournament, score, changed, league, room, most, ended, newLeague] = columns;
    const auto round = TournamentRound::Find(tournament);
    if (!round) return {};
    return Entry{*round, score, changed, League(league), room, most, ended, League(newLeague)};
}

Entry Player::EntryOf(const TournamentRound& round) const {
    const auto found = caller.world.First<std::string, int, std::int64_t, int, std::string, int, std::int64_t, int>(
        "SELECT tournament, score, changed, league, room, most, ended, newLeague FROM tournamententry WHERE player = ? AND tournament = ?",
        caller.id, round.Id());
    if (found) return *ReadEntry(*found);
    return {.round = round, .changed = round.begin, .league = StandingIn(round).league};
}

/// The newest first.
std::vector<Entry> Player::Entries(bool isOver) const {
    std::vector<Entry> entries;
    for (const auto& columns : caller.world.Find<std::string, int, std::int64_t, int, std::string, int, std::int64_t, int>(
             "SELECT tournament, score, changed, league, room, most, ended, newLeague FROM tournamententry "
             "WHERE player = ? AND (ended > 0) = ? ORDER BY ended DESC",
             caller.id, int(isOver)))
        if (auto entry = ReadEntry(columns)) entries.push_back(std::move(*entry));
    return entries;
}

void Player::Save(const Entry& entry) {
    caller.world.Do("INSERT OR REPLACE INTO tournamententry VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)", caller.id, entry.round.Id(), entry.score,
                    entry.changed, int(entry.league), entry.room, entry.most, entry.ended, int(entry.newLeague));
}

Standing Player::StandingIn(const TournamentRound& round) const {
    const auto known = caller.world.First<int, double>("SELECT league, usual FROM tournamentplayer WHERE player = ? AND points = ?",
                                                       caller.id, TournamentLeagueGroup::Of(round.target)->name);
    if (!known) return {League::Iron, double(TournamentPoints::Of(round.target).usual)};
    return {League(std::get<0>(*known)), std::get<1>(*known)};
}

void Player::Save(const TournamentRound& round, Standing standing) {
    caller.world.Do("INSERT OR REPLACE INTO tournamentplayer VALUES (?, ?, ?, ?)", caller.id, TournamentLeagueGroup::Of(round.target)->name,
                    int(standing.league), standing.usual);
}

/// Everybody meets the players of his room, and besides them rivals who are about as good as himself.
std::vector<Ranking::Row> Player::Board(const Entry& entry) const {
    std::vector<Ranking::Row> rows;
    if (!entry.IsQualified()) return rows;
    for (auto& [id, name, avatar, score] : caller.world.Find<std::string, std::string, std::string, int>(
             "SELECT entry.player, coalesce(known.name, ''), coalesce(known.avatar, ''), score FROM tournamententry AS entry "
             "LEFT JOIN player AS known ON known.id = entry.player WHERE room = ?",
             entry.room)) {
        if (name.empty()) name = InventRivals(id, 1)[0].name;
        rows.push_back({.id = id, .name = name, .avatar = avatar, .score = score, .isMe = id == caller.id});
    }
    const int others = int(seats - std::min(seats, rows.size()));
    for (const Rival& rival : InventRivals(entry.room + caller.id, others, SpreadOf(entry.league)))
        rows.push_back({.id = rival.id,
                        .name = rival.name,
                        .avatar = rival.avatar,
                        .score = ScoreAt(rival, entry.round.begin, entry.round.CollectTime(), caller.now, entry.most)});
    return Ranked(std::move(rows));
}

/// What he gets stands fast when the round is over, whenever he comes back. A clock that was ahead has ended none.
void Player::SettleWhatIsOver() {
    caller.world.Do("UPDATE tournamententry SET ended = 0 WHERE player = ? AND ended > ?", caller.id, caller.now);
    for (Entry& entry : Entries(false)) {
        if (caller.now < entry.round.end) continue;
        Standing standing = StandingIn(entry.round);
        entry.newLeague = entry.league;
        if (entry.IsQualified()) {
            const auto rules = entry.round.Rules(entry.league)->leaderMeta;
            const LeagueLadder leagues{{std::begin(ladder), std::end(ladder)}, entry.league, rules->afterIncreased, rules->beforeDecreased};
            entry.newLeague = leagues.LeagueAfter(PlaceOfMe(Board(entry)));
            Save(entry.round, {entry.newLeague, (standing.usual + entry.score / entry.round.Days()) / 2});
        }
        entry.ended = entry.round.end;
        Save(entry);
    }
    caller.world.Do("DELETE FROM tournamententry WHERE player = ? AND ended > 0 AND ended < ?", caller.id, caller.now - keptTime);
}

void Player::Earn(const TournamentMode& mode, int score) {
    if (score < 0) throw RpcException(RpcStatus::InvalidArgument, "nobody loses points");
    const TournamentRound round = TournamentRound::At(mode, caller.now);
    if (!round.TakesPointsAt(caller.now)) throw RpcException(RpcStatus::FailedPrecondition, "no tournament takes points now");
    // More than levels give in that time is not true. A last time that lies ahead comes from a clock that was wrong.
    const std::int64_t last = EntryOf(round).changed, since = mode.isBestRunCounted || last > caller.now ? round.begin : last;
    const std::int64_t levels = 1 + std::max<std::int64_t>(0, caller.now - since) / shortestLevel;
    Add(round, int(std::min<std::int64_t>(score, levels * TournamentPoints::Of(round.target).mostInALevel)));
}

void Player::Add(const TournamentRound& round, int score) {
    Entry entry = EntryOf(round);
    entry.score = round.mode.isBestRunCounted ? std::max(entry.score, score) : entry.score + score;
    entry.changed = caller.now;
    if (!entry.IsQualified() && entry.score >= TournamentPoints::Of(round.target).qualification) Qualify(entry);
    Save(entry);
}

void Player::Qualify(Entry& entry) {
    const std::string rooms = Format("{0}/{1}/", entry.round.Id(), int(entry.league));
    const auto newest = caller.world.First<std::string, std::size_t>(
        "SELECT room, count(*) FROM tournamententry WHERE room > ? AND room < ? GROUP BY room ORDER BY room DESC LIMIT 1", rooms,
        rooms + "~");
    int number = newest ? std::atoi(std::get<0>(*newest).substr(rooms.size()).c_str()) : 100000;   // they sort as texts
    if (newest && std::get<1>(*newest) >= playersInARoom) ++number;
    entry.room = rooms + std::to_string(number);
    entry.most = MostAgainst(entry.room + caller.id, goodRounds * StandingIn(entry.round).usual * entry.round.Days());
}

bool Player::IsTaken(const std::string& tournament, const Reward& reward) const {
    return caller.world
        .First<int>("SELECT 1 FROM tournamentprize WHERE player = ? AND tournament = ? AND prize = ?", caller.id, tournament,
                    IdentityOf(reward))
        .has_value();
}

void Player::Take(const std::string& tournament, const Reward& reward) {
    const auto round = TournamentRound::Find(tournament);
    if (!round) throw RpcException(RpcStatus::NotFound, "there is no such tournament");
    const auto result = Describe(EntryOf(*round))->result;
    const auto isIt = [&](const Reward& granted) { return IdentityOf(granted) == IdentityOf(reward); };
    bool isGranted = bool(result->rewards->rewards.Find(isIt));
    for (const auto& [place, prize] : result->leaderRewards) isGranted |= bool(prize.rewards.Find(isIt));
    if (isGranted) caller.world.Do("INSERT OR IGNORE INTO tournamentprize VALUES (?, ?, ?)", caller.id, tournament, IdentityOf(reward));
}

void Player::DescribeResult(const Entry& entry, const std::vector<Ranking::Row>& rows, Tournament& tournament) const {
    TournamentResult& result = tournament.result.OrNew();
    result.previousLeague = entry.league;
    result.resultLeague = entry.newLeague;
    RewardList& granted = result.rewards.OrNew();
    if (!entry.IsQualified()) return;

    const auto grant = [&](const RewardList& from, RewardList& to) {
        for (Reward& reward : from.rewards) {
            Reward& copy = to.rewards.Add(reward.Clone());
            copy.activated = IsTaken(tournament.id->value, reward);
        }
    };
    grant(*tournament.meta->qualificationRewards, granted);
    std::int64_t total = 0;
    for (const Ranking::Row& row : rows) total += row.score;
    for (const auto& [needed, gift] : tournament.meta->rewards)
        if (total >= needed) grant(gift, granted);
    if (entry.ended == 0) return;
    const auto& prizes = tournament.meta->leaderMeta->rewards;
    const RewardList* won = PrizeOf(PlaceOfMe(rows), prizes);
    for (const auto& [last, prize] : prizes)
        if (&prize == won) grant(prize, result.leaderRewards.OrNew(last));
}

Shared<TournamentLeaderBoard> DescribeBoard(const Entry& entry, const std::vector<Ranking::Row>& rows) {
    auto board = New<TournamentLeaderBoard>();
    if (entry.IsQualified()) board->roomId = IdOf(entry.room);
    int order = 0;
    for (const Ranking::Row& row : rows) {
        auto user = New<LeaderboardUserInfo>();
        user->id = IdOf(row.id);
        user->name = row.name;
        user->avatarUrl = row.avatar;
        user->score = row.score;
        user->me = row.isMe;
        board->board.Add(order++, user);
    }
    return board;
}

Shared<Tournament> Player::Describe(const Entry& entry) const {
    const TournamentRound& round = entry.round;
    auto tournament = New<Tournament>();
    tournament->id = IdOf(round.Id());
    tournament->status = round.StatusAt(caller.now);
    tournament->meta = round.Rules(entry.league, ReachOf(entry));
    const std::vector<Ranking::Row> rows = Board(entry);
    tournament->leaderBoard = DescribeBoard(entry, rows);
    DescribeResult(entry, rows, *tournament);
    const std::int64_t stages[] = {round.CollectTime(), round.CalculationTime(), round.end, round.end};
    tournament->nextStatusTime = TimeOf(stages[std::size_t(tournament->status)]);
    // While points are collected, this is what the clock shows.
    tournament->willBeCompletedAtTime = TimeOf(tournament->status == TournamentStatus::Collect ? round.CalculationTime() : round.end);
    if (entry.ended) tournament->wasCompletedAtTime = TimeOf(round.end);
    tournament->timerMillis.OrNew().milliseconds = 1000 * std::max<std::int64_t>(0, tournament->nextStatusTime->seconds - caller.now);
    return tournament;
}

bool OwesSomething(const Tournament& tournament) {
    const auto isOpen = [](const Reward& reward) { return !reward.activated; };
    if (tournament.result->rewards->rewards.Find(isOpen)) return true;
    for (const auto& [place, prize] : tournament.result->leaderRewards)
        if (prize.rewards.Find(isOpen)) return true;
    return false;
}

/// Of those that are over: the oldest one that still owes him something, and so on; then the newest one.
Shared<TournamentState> Player::State() {
    auto state = New<TournamentState>();
    const auto [name, avatar] = *caller.world.First<std::string, std::string>("SELECT name, avatar FROM player WHERE id = ?", caller.id);
    const std::vector<Entry> past = Entries(true);
    for (const TournamentMode* mode : TournamentMode::All()) {
        const TournamentRound round = TournamentRound::At(*mode, caller.now);
        const bool isRunning = round.begin <= caller.now;
        const Entry entry = EntryOf(round);
        TournamentUserProfile& profile = ((*state).*(mode->block.profile)).OrNew();
        profile.name = name;
        profile.avatarUrl = avatar;
        profile.currentScore = isRunning ? entry.score : 0;
        profile.completeQualification = isRunning && entry.IsQualified();
        if (isRunning) ((*state).*(mode->block.active)).Add(Describe(entry));

        auto& completed = (*state).*(mode->block.completed);
        Shared<Tournament> newest;
        int looked = 0;
        for (const Entry& over : past) {
            if (over.round.mode != *mode || !over.IsQualified() || ++looked > keptRounds) continue;
            const auto tournament = Describe(over);
            if (OwesSomething(*tournament)) completed.Insert(0, AnyRecord(*tournament));
            else if (looked == 1) newest = tournament;
        }
        if (newest) completed.Add(newest);

        const TournamentRound next = isRunning ? round.Next() : round;
        (*state).*(mode->block.nextTime) = TimeOf(next.begin);
        (*state).*(mode->block.nextType) = next.type;
        (*state).*(mode->block.nextTarget) = next.target;
    }
    for (const auto& [points, league] :
         caller.world.Find<std::string, int>("SELECT points, league FROM tournamentplayer WHERE player = ?", caller.id))
        for (const TournamentLeagueGroup& group : TournamentLeagueGroup::All())
            if (group.name == points)
                for (const TournamentMode* mode : TournamentMode::All())
                    (*((*state).*(mode->block.profile))).*group.league = League(league);
    return state;
}

}

static const ServerAnswer getState("playertournaments_get_state", [](ServerPlayer& caller) { return *Player(caller).State(); });

template <const TournamentMode& mode> static TournamentState Report(ServerPlayer& caller, const ApiCompleteLevelRequest& asked) {
    Player player(caller);
    player.Earn(mode, asked.score);
    return *player.State();
}
static const ServerAnswer report(TournamentMode::Regular.report, Report<TournamentMode::Regular>);
static const ServerAnswer reportTopGrade(TournamentMode::TopGrade.report, Report<TournamentMode::TopGrade>);
static const ServerAnswer reportSkyVoyage(TournamentMode::SkyVoyage.report, Report<TournamentMode::SkyVoyage>);

static TournamentRound Need(const Shared<UUID>& tournament) {
    if (const auto round = TournamentRound::Find(tournament ? tournament->value : "")) return *round;
    throw RpcException(RpcStatus::NotFound, "there is no such tournament");
}

static const ServerAnswer getBoard("playertournaments_get_leaderboard",
                                   [](ServerPlayer& caller, const ApiGetTournamentLeaderBoardRequest& asked) {
                                       const Player player(caller);
                                       const Entry entry = player.EntryOf(Need(asked.tournamentId));
                                       ApiTournamentLeaderBoardResponse answer;
                                       answer.board = DescribeBoard(entry, player.Board(entry));
                                       return answer;
                                   });

static const ServerAnswer takePrizes("playertournaments_activate_rewards",
                                     [](ServerPlayer& caller, const ApiActivateRewardsRequest& asked) {
                                         Player player(caller);
                                         for (const Reward& reward : asked.reward) player.Take(Need(asked.tournamentId).Id(), reward);
                                         return *player.State();
                                     });

static const ServerAnswer getLeagues("playertournaments_get_league_dictionary", [](ServerPlayer&) {
    LeagueDictionary leagues;
    for (const League league : ladder) leagues.leagues.Add(int(leagues.leagues.size()), int(league));
    return leagues;
});

// For testers: nobody else can call these.

static TournamentRound Running(ServerPlayer& caller, const TournamentMode& mode) {
    const TournamentRound round = TournamentRound::At(mode, caller.now);
    if (!round.TakesPointsAt(caller.now)) throw RpcException(RpcStatus::FailedPrecondition, "no tournament runs");
    return round;
}

template <const TournamentMode& mode> static void AddScores(ServerPlayer& caller, const PlayerTournamentsAddScoresPayload& asked) {
    Player(caller).Add(Running(caller, mode), asked.Scores);
}
static const ServerAnswer addScores("playertournaments_dbg_addscores", AddScores<TournamentMode::Regular>);
static const ServerAnswer addScoresTopGrade("playertournaments_dbg_addscores_top_grade", AddScores<TournamentMode::TopGrade>);
static const ServerAnswer addScoresSkyVoyage("playertournaments_dbg_addscores_sky_voyage", AddScores<TournamentMode::SkyVoyage>);

/// They sit down on the caller's board.
template <const TournamentMode& mode> static void AddBots(ServerPlayer& caller, const PlayerTournamentsAddBotPayload& asked) {
    if (asked.Count <= 0) throw RpcException(RpcStatus::InvalidArgument, Format("invalid count: {0}", asked.Count));
    const Entry mine = Player(caller).EntryOf(Running(caller, mode));
    if (!mine.IsQualified()) throw RpcException(RpcStatus::FailedPrecondition, "the player has no board yet");
    for (int i = 0; i < std::min(asked.Count, int(seats)); ++i)
        caller.world.Do("INSERT INTO tournamententry VALUES (?, ?, ?, ?, ?, ?, 0, 0, 0)", DrawId(), mine.round.Id(), asked.Scores,
                        caller.now, int(mine.league), mine.room);
}
static const ServerAnswer addBots("playertournaments_dbg_addbot", AddBots<TournamentMode::Regular>);
static const ServerAnswer addBotsTopGrade("playertournaments_dbg_addbot_top_grade", AddBots<TournamentMode::TopGrade>);
static const ServerAnswer addBotsSkyVoyage("playertournaments_dbg_addbot_sky_voyage", AddBots<TournamentMode::SkyVoyage>);

static const ServerAnswer changeLeague("playertournaments_dbg_changeleague", [](ServerPlayer& caller,
                                                                                const PlayerTournamentsChangeLeaguePayload& asked) {
    for (const TournamentLeagueGroup& group : TournamentLeagueGroup::All())
        if (group.name == asked.LeagueGroup)
            caller.world.Do("INSERT INTO tournamentplayer VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET league = excluded.league",
                            caller.id, group.name, int(FindLeague(asked.League)), double(TournamentPoints::Of(group.target).usual));
});

static const ServerAnswer getProfile("playertournaments_dbg_getprofile",
                                     [](ServerPlayer& caller) { return *Player(caller).State()->profile; });

}
