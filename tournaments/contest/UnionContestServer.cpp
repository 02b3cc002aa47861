#include "engine/Format.h"
#include "engine/Random.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "people/unions/UnionWorld.h"
#include "platform/server/Rivals.h"
#include "state/conditions/ConditionComparer.h"
#include "tournaments/contest/ContestServer.h"
#include "tournaments/contest/UnionContests.h"
#include "tournaments/tasks/TournamentQuestConfig.h"
#include <algorithm>
#include <cmath>

namespace velmora {

namespace {

/// A contest of unions: their members bring the points together.
struct UnionContest {
    ContestRound round;
    bool hasTasks;   // and presents on the way
};
constexpr UnionContest regatta{{.name = "regata", .weekday = 4, .days = 3}, true};
constexpr UnionContest cup{{.name = "unions", .weekday = 0, .days = 7}, false};

constexpr int unionsInARoom = 10;
constexpr int mostPointsADay = 2000;

constexpr int presentsInIron = 4;   // one more in each higher league
const ServerItems presents[] = {
    {{"Coin", 200}},
    {{"SuperStaffBooster", 1}, {"CrystalCurrency", 2}},
    {{"RocketBooster", 1}, {"Coin", 300}},
    {{"CrystalCurrency", 10}},
    {{"Coin", 400}, {"OvertimeBooster", 1}},
    {{"CrystalCurrency", 6}, {"SuperStaffBooster", 1}},
    {{"Coin", 500}, {"RocketBooster", 1}},
    {{"CrystalCurrency", 12}},
};
std::vector<TournamentIntermediateRewards> PresentsIn(int league, double usual, std::int64_t score, int taken) {
    return ToMilestones(std::span(presents).first(presentsInIron + league), usual, score, taken);
}
const ServerItems unionPrizes[] = {
    {{"CrystalCurrency", 20}, {"RocketBooster", 2}},
    {{"CrystalCurrency", 12}, {"RocketBooster", 1}},
    {{"CrystalCurrency", 8}},
    {{"CrystalCurrency", 4}},
    {{"Coin", 300}},
};
const ServerItems memberPrizes[] = {{{"CrystalCurrency", 8}}, {{"CrystalCurrency", 5}}, {{"CrystalCurrency", 3}}};

const ServerTable tables(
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
    "progress REAL NOT NULL) STRICT;");

// Points

std::string GoalOf(const UnionContest& contest, const ContestRound& round) {
    static constexpr const char* goals[] = {"Cleaning", "Cups", "Likes"};
    return contest.hasTasks ? "Cleaning" : goals[round.number % std::size(goals)];
}

/// What a member usually brings in a day, with tasks or with won levels.
int UsualADay(const UnionContest& contest, const ContestRound& round, int league) {
    if (contest.hasTasks) return usualADay[league];
    const std::string goal = GoalOf(contest, round);
    return goal == "Cups" ? 6 : goal == "Likes" ? 160 : 40;
}

struct Entry {
    std::string home, room;
    int league, usual;
};

int LeagueOf(ServerPlayer& caller, const UnionContest& contest, const std::string& home) {
    const auto known =
        caller.world.First<int>("SELECT league FROM unionContestLeague WHERE contest = ? AND home = ?", contest.round.name, home);
    return known ? std::get<0>(*known) : 0;
}

std::optional<Entry> FindEntry(ServerPlayer& caller, const ContestRound& round, const std::string& home) {
    const auto found = caller.world.First<std::string, int, int>(
        "SELECT room, league, usual FROM unionContestEntry WHERE contest = ? AND home = ?", round.Id(), home);
    if (!found) return {};
    const auto& [room, league, usual] = *found;
    return Entry{home, room, league, usual};
}

int LeagueIn(ServerPlayer& caller, const UnionContest& contest, const ContestRound& round, const std::string& home) {
    const std::optional<Entry> entry = FindEntry(caller, round, home);
    return entry ? entry->league : LeagueOf(caller, contest, home);
}

/// A union with its part of the contest, as far as it is now.
class Crew {
public:
    Crew(ServerPlayer& caller, const UnionContest& contest, ContestRound round, std::string home)
        : caller(caller),
          round(round),
          home(std::move(home)),
          usual(UsualADay(contest, round, LeagueIn(caller, contest, round, this->home)) * round.days) {}

    std::vector<ContestRacer> Members() const {
        UnionWorld unions(caller);
        std::vector<ContestRacer> members;
        for (const UnionWorld::Member& member : unions.Members(home))
            members.push_back({member.id, member.name, member.avatar, InventedUnion::HomeOf(member.id) ? InventedPoints(member.id) : 0});
        for (const auto& [player, score] : caller.world.Find<std::string, std::int64_t>(
                 "SELECT player, score FROM unionContestRecord WHERE contest = ? AND home = ?", round.Id(), home)) {
            auto found = std::ranges::find(members, player, &ContestRacer::Id);
            if (found == members.end()) {   // he has left, his points stay
                const UnionPerson person = unions.FindPerson(player);
                found = members.insert(found, {player, person.name, person.avatar});
            }
            found->Score = score;
        }
        std::ranges::stable_sort(members, std::greater(), &ContestRacer::Score);
        return members;
    }
    std::int64_t Score() const {
        std::int64_t sum = 0;
        for (const ContestRacer& member : Members()) sum += member.Score;
        return sum;
    }
    /// In the end, when its players do most of what they can.
    int Usual() const {
        UnionWorld unions(caller);
        double sum = 0;
        for (const UnionWorld::Member& member : unions.Members(home))
            sum += InventedUnion::HomeOf(member.id) ? ZealOf(member.id) * usual : member.id == caller.id ? usual : usual / 2.0;
        return int(sum);
    }

private:
    /// Those who are invented help a little.
    double ZealOf(const std::string& person) const { return WhimOf(round.Id() + person, 30) / 100.0; }
    int InventedPoints(const std::string& person) const {
        const Rival helper{.id = round.Id() + person, .skill = ZealOf(person)};
        return ScoreAt(helper, round.Begin(), round.LastPoints(), caller.now, usual);
    }

    ServerPlayer& caller;
    const ContestRound round;
    const std::string home;
    const int usual;
};

// Rooms

/// With the first points of one of its members.
void Enter(ServerPlayer& caller, const UnionContest& contest, const ContestRound& round, const std::string& home) {
    if (FindEntry(caller, round, home)) return;
    const int league = LeagueOf(caller, contest, home);
    const auto open = caller.world.First<std::string>(
        "SELECT room FROM unionContestEntry WHERE contest = ? AND league = ? GROUP BY room HAVING COUNT(*) < ? LIMIT 1", round.Id(), league,
        unionsInARoom / 2);
    caller.world.Do("INSERT INTO unionContestEntry (contest, home, room, league, usual) VALUES (?, ?, ?, ?, ?)", round.Id(), home,
                    open ? std::get<0>(*open) : Format("{0}/{1}", round.Id(), home), league, Crew(caller, contest, round, home).Usual());
}

bool StandsOn(const std::vector<ContestRacer>& board, const std::string& id) {
    return std::ranges::find(board, id, &ContestRacer::Id) != board.end();
}

/// Unions that play, and others that are always there.
std::vector<ContestRacer> BoardOf(ServerPlayer& caller, const UnionContest& contest, const ContestRound& round, const Entry& entry) {
    UnionWorld unions(caller);
    std::vector<ContestRacer> board;
    for (const auto& [home] : caller.world.Find<std::string>("SELECT home FROM unionContestEntry WHERE room = ?", entry.room))
        if (const Union shown = unions.Show(home); !shown.ID.empty())
            board.push_back({home, shown.name, shown.avatar, Crew(caller, contest, round, home).Score()});
    std::vector<Rival> rivals = InventRivals(entry.room, unionsInARoom - 1);
    std::vector<InventedUnion> others = InventedUnion::All();
    std::ranges::stable_sort(others, {}, [&](const InventedUnion& other) { return WhimOf(entry.room + other.id, 1000); });
    const int most = MostAgainst(entry.room, entry.usual);
    auto rival = rivals.begin();
    for (const InventedUnion& other : others) {
        if (rival == rivals.end() || int(board.size()) >= unionsInARoom) break;
        if (StandsOn(board, other.id)) continue;
        board.push_back({other.id, other.name, other.avatar, ScoreAt(*rival++, round.Begin(), round.LastPoints(), caller.now, most)});
    }
    std::ranges::stable_sort(board, std::greater(), &ContestRacer::Score);
    return board;
}

// What a member sees

/// What he has done for a union. Who moves meanwhile has several; the one that he has helped most comes first.
struct Record {
    std::string home;
    int taken;   // presents, each a bit
};
std::vector<Record> FindRecords(ServerPlayer& caller, const ContestRound& round) {
    std::vector<Record> records;
    for (const auto& [home, taken] : caller.world.Find<std::string, int>(
             "SELECT home, taken FROM unionContestRecord WHERE contest = ? AND player = ? ORDER BY score DESC, since", round.Id(),
             caller.id))
        records.push_back({home, taken});
    return records;
}

/// A present that he has taken with one union doesn't wait for him in another.
std::vector<TournamentIntermediateRewards> PresentsOf(ServerPlayer& caller, const UnionContest& contest, const ContestRound& round,
                                                      const Entry& entry) {
    bool hasHelped = false;
    int taken = 0, takenElsewhere = 0;
    for (const Record& record : FindRecords(caller, round)) {
        const bool isHere = record.home == entry.home;
        hasHelped |= isHere;
        (isHere ? taken : takenElsewhere) |= record.taken;
    }
    std::vector<TournamentIntermediateRewards> waiting =
        PresentsIn(entry.league, entry.usual, hasHelped ? Crew(caller, contest, round, entry.home).Score() : 0, taken);
    std::erase_if(waiting, [&](const TournamentIntermediateRewards& present) { return takenElsewhere & BitOf(present); });
    return waiting;
}

ContestState Describe(ServerPlayer& caller, const UnionContest& contest, const ContestRound& round, const std::string& home) {
    const std::optional<Entry> entry = FindEntry(caller, round, home);
    ContestState state = round.Describe(LeagueIn(caller, contest, round, home));
    state.Goal = GoalOf(contest, round);
    state.Rewards = ToRewards(unionPrizes);
    state.PersonalRewards = ToRewards(memberPrizes);
    if (!entry) return state;
    state.RoomId = entry->room;
    state.UnionsLeaderboard = BoardOf(caller, contest, round, *entry);
    state.UnionUsersLeaderboard = Crew(caller, contest, round, home).Members();
    if (contest.hasTasks) state.IntermediateRewards = PresentsOf(caller, contest, round, *entry);
    return state;
}

std::string HomeOf(ServerPlayer& caller) {
    const std::optional<UnionWorld::Seat> seat = UnionWorld(caller).FindSeat(caller.id);
    return seat ? seat->home : "";
}

/// He doesn't begin it anew when his clock goes back.
bool HasClosed(ServerPlayer& caller, const ContestRound& round) {
    return caller.world
        .First<int>("SELECT closed FROM unionContestRecord WHERE contest = ? AND player = ? AND closed = 1", round.Id(), caller.id)
        .has_value();
}

GetTournamentsStateResponse DescribeAll(ServerPlayer& caller, const UnionContest& contest) {
    const ContestRound now = contest.round.At(caller.now);
    const std::string home = HomeOf(caller);
    GetTournamentsStateResponse all;
    if (caller.now < now.End() && !HasClosed(caller, now)) all.ActiveTournaments.push_back(Describe(caller, contest, now, home));
    all.FutureTournaments.push_back(Describe(caller, contest, now.Next(), home));
    for (const auto& [number] : caller.world.Find<std::int64_t>(
             "SELECT DISTINCT number FROM unionContestRecord WHERE player = ? AND closed = 0 AND contest LIKE ? ORDER BY number", caller.id,
             Format("{0}_%", contest.round.name))) {
        ContestRound round = contest.round;
        round.number = number;
        if (round.End() > caller.now) continue;
        const std::string helped = FindRecords(caller, round).front().home;
        all.CompletedTournaments.push_back(Describe(caller, contest, round, helped));
        all.CompletedTournaments.back().Home = helped;
    }
    return all;
}

void Write(ServerPlayer& caller, const UnionContest& contest, const WriteTournamentRecordPayload& asked) {
    const ContestRound round = contest.round.At(caller.now);
    round.CheckTakesPoints(asked.TournamentId, caller.now);
    const std::string home = UnionWorld(caller).NeedSeat().home;
    const auto [known] = *caller.world.First<std::int64_t>(
        "SELECT ifnull(sum(score), 0) FROM unionContestRecord WHERE contest = ? AND player = ?", round.Id(), caller.id);
    if (asked.Score < 1 || asked.Score > mostPointsADay * (round.days - round.DaysLeft(caller.now) + 1) - known)
        throw RpcException(RpcStatus::InvalidArgument, "nobody earns so much in so little time");
    Enter(caller, contest, round, home);
    caller.world.Do(
        "INSERT INTO unionContestRecord (contest, player, home, number, score, since) VALUES (?, ?, ?, ?, ?, ?) "
        "ON CONFLICT (contest, player, home) DO UPDATE SET score = score + excluded.score, since = excluded.since",
        round.Id(), caller.id, home, round.number, asked.Score, caller.now);
}

/// Each member closes it for himself; the first one moves the union to its next league.
void Collect(ServerPlayer& caller, const UnionContest& contest, const CollectTournamentRewardPayload& asked) {
    for (const ContestState& ended : DescribeAll(caller, contest).CompletedTournaments) {
        if (ended.Id != asked.TournamentId) continue;
        const std::string& home = ended.Home;
        if (caller.world.Do("UPDATE unionContestEntry SET settled = 1 WHERE contest = ? AND home = ? AND settled = 0", ended.Id, home) > 0)
            caller.world.Do(
                "INSERT INTO unionContestLeague VALUES (?, ?, ?) "
                "ON CONFLICT (contest, home) DO UPDATE SET league = excluded.league",
                contest.round.name, home, int(ended.LeagueAfter(PlaceOn(ended.UnionsLeaderboard, home))));
        caller.world.Do("UPDATE unionContestRecord SET closed = 1 WHERE contest = ? AND player = ?", ended.Id, caller.id);
    }
}

using Closing = CollectTournamentRewardPayload;
const ServerAnswer regattaState("regata_get_state", [](ServerPlayer& caller) { return DescribeAll(caller, regatta); });
const ServerAnswer cupState("get_tournaments_state", [](ServerPlayer& caller) { return DescribeAll(caller, cup); });
const ServerAnswer writeRegatta("write_regata_record",
                                [](ServerPlayer& caller, const WriteTournamentRecordPayload& asked) { Write(caller, regatta, asked); });
const ServerAnswer writeCup("write_tournament_record",
                            [](ServerPlayer& caller, const WriteTournamentRecordPayload& asked) { Write(caller, cup, asked); });
const ServerAnswer collectRegatta("regata_collect_reward",
                                  [](ServerPlayer& caller, const Closing& asked) { Collect(caller, regatta, asked); });
const ServerAnswer collectCup("collect_reward", [](ServerPlayer& caller, const Closing& asked) { Collect(caller, cup, asked); });
const ServerAnswer getLeague("regata_get_league", [](ServerPlayer& caller) {
    return GetRaceTournamentLeagueResponse{NameOfLeague(LeagueOf(caller, regatta, UnionWorld(caller).NeedSeat().home))};
});

using Presents = ActivateRaceTournamentRewardsPayload;
const ServerAnswer activate("regata_activate_rewards", [](ServerPlayer& caller, const Presents& asked) {
    const ContestRound round = regatta.round.At(caller.now);
    const std::string home = HomeOf(caller);
    const std::vector<Record> records = FindRecords(caller, round);
    const auto record = std::ranges::find(records, home, &Record::home);
    if (record == records.end() || round.Id() != asked.TournamentId)
        throw RpcException(RpcStatus::NotFound, "there are no presents in this regatta");
    const int taken = TakeMilestones(Describe(caller, regatta, round, home).IntermediateRewards, asked, record->taken);
    caller.world.Do("UPDATE unionContestRecord SET taken = ? WHERE contest = ? AND player = ? AND home = ?", taken, round.Id(), caller.id,
                    home);
    return DescribeAll(caller, regatta);
});

// Which tasks the members do

constexpr std::int64_t errandSeconds = 3 * 60 * 60;   // that an invented member takes for one
constexpr int errandsInADay = 2;

/// Those that everybody may have.
const std::vector<QuestData>& EasyTasks() {
    static const std::vector<QuestData> easy = [] {
        TournamentQuest tasks;
        FromJson(ReadWhole(Folders::Assets() + "/Configs/TournamentQuest.json").value(), tasks);
        std::erase_if(tasks.questData, [](const QuestData& task) {
            return task.difficulty != QuestDifficulty::Easy || task.poolType != QuestPoolType::Free;
        });
        return tasks.questData;
    }();
    return easy;
}

/// Invented members help, too.
void AddErrand(std::vector<RegataQuestResponseData>& tasks, const std::string& person, std::int64_t now) {
    const std::string whim = Format("{0} {1}", person, now / errandSeconds);
    if (WhimOf(whim, 24 * 60 * 60 / errandSeconds) >= errandsInADay) return;
    const QuestData& task = EasyTasks()[std::size_t(WhimOf(whim + " task", int(EasyTasks().size())))];
    const double target = ConditionComparer::GetTargetAmount(*task.GetSingleCondition());
    tasks.push_back({task.id, person, std::floor(float(target * double(now % errandSeconds) / errandSeconds))});
}

const ServerAnswer getTasks("regata_get_quests", [](ServerPlayer& caller, const RegataGetQuestsPayload&) {
    UnionWorld unions(caller);
    RegataGetQuestsResponse all;
    for (const UnionWorld::Member& member : unions.Members(unions.NeedSeat().home))
        if (InventedUnion::HomeOf(member.id)) AddErrand(all.Quests, member.id, caller.now);
    for (const auto& [player, quest, progress] : caller.world.Find<std::string, std::string, double>(
             "SELECT player, quest, progress FROM unionTask WHERE home = ?", unions.NeedSeat().home))
        all.Quests.push_back({quest, player, float(progress)});
    return all;
});

const ServerAnswer updateTasks("regata_update_quests", [](ServerPlayer& caller, const RegataUpdateQuestsPayload& asked) {
    caller.world.Do("DELETE FROM unionTask WHERE player = ?", caller.id);
    if (asked.Quests.empty()) return;
    const RegataQuestRequestData& task = asked.Quests.front();
    if (task.Id.size() > 100) throw RpcException(RpcStatus::InvalidArgument, "that is no task");
    const std::string home = UnionWorld(caller).NeedSeat().home;
    caller.world.Do("INSERT INTO unionTask VALUES (?, ?, ?, ?)", caller.id, home, task.Id, double(task.Progress));
});

// For testers: what the best of the other unions is to reach, about

void SetRivals(ServerPlayer& caller, const UnionContest& contest, const DebugCreateTournamentBotsPayload& asked) {
    caller.world.Do("UPDATE unionContestEntry SET usual = ? WHERE contest = ? AND home = ?",
                    std::clamp<std::int64_t>(asked.BotScores, 1, 100000), contest.round.At(caller.now).Id(), HomeOf(caller));
}
using Rivals = DebugCreateTournamentBotsPayload;
const ServerAnswer regattaRivals("union_dbg_create_regata_bots",
                                 [](ServerPlayer& caller, const Rivals& asked) { SetRivals(caller, regatta, asked); });
const ServerAnswer cupRivals("union_dbg_create_tournament_bots",
                             [](ServerPlayer& caller, const Rivals& asked) { SetRivals(caller, cup, asked); });

}

GetTournamentGlobalRatingResponse RateUnions(ServerPlayer& caller) {
    const ContestRound round = regatta.round.At(caller.now);
    UnionWorld unions(caller);
    const std::string own = HomeOf(caller);
    std::vector<ContestRacer> all;
    for (const auto& [home] : caller.world.Find<std::string>("SELECT home FROM unionContestEntry WHERE contest = ? LIMIT 100", round.Id()))
        if (const Union shown = unions.Show(home); !shown.ID.empty())
            all.push_back({home, shown.name, shown.avatar, Crew(caller, regatta, round, home).Score()});
    for (const InventedUnion& other : InventedUnion::All())
        if (!StandsOn(all, other.id)) all.push_back({other.id, other.name, other.avatar, Crew(caller, regatta, round, other.id).Score()});
    const Union shown = own.empty() ? Union() : unions.Show(own);
    return ToRating(std::move(all), {own, shown.name, shown.avatar});
}

std::vector<LeagueIntermediateReward> RegattaMilestones() {
    std::vector<LeagueIntermediateReward> all;
    constexpr int helpers = 4;   // an example: a union's own targets follow from how many play in it
    for (int league = 0; league < leagueCount; ++league)
        all.push_back({NameOfLeague(league), PresentsIn(league, usualADay[league] * regatta.round.days * helpers, 0, 0)});
    return all;
}

}
