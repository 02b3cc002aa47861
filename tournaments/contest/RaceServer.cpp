#include "engine/Format.h"
#include "meta/ranking/League.h"
#include "platform/server/Rivals.h"
#include "platform/server/ServerRules.h"
#include "tournaments/contest/ContestServer.h"
#include <algorithm>

namespace velmora {

namespace {

constexpr ContestRound races{.name = "race", .weekday = 0, .days = 4, .hasTasks = true};
constexpr int racers = 10, mostPlayers = 5;         // in a room; the others are invented
constexpr std::int64_t headStart = serverDay / 2;   // of those, so that the first tasks already lead past somebody

constexpr int presentsInIron = 5;   // one more in each higher league
const ServerItems presents[] = {
    {{"Coin", 150}},
    {{"SuperStaffBooster", 1}},
    {{"CrystalCurrency", 4}},
    {{"RocketBooster", 1}, {"Coin", 300}},
    {{"CrystalCurrency", 8}, {"OvertimeBooster", 1}},
    {{"Coin", 400}, {"SuperStaffBooster", 1}},
    {{"CrystalCurrency", 8}, {"RocketBooster", 1}},
    {{"Coin", 500}, {"OvertimeBooster", 2}},
    {{"CrystalCurrency", 12}, {"SuperStaffBooster", 2}},
};
const ServerItems placePrizes[] = {
    {{"CrystalCurrency", 25}, {"RocketBooster", 2}, {"SuperStaffBooster", 2}},
    {{"CrystalCurrency", 15}, {"RocketBooster", 1}, {"SuperStaffBooster", 1}},
    {{"CrystalCurrency", 10}, {"SuperStaffBooster", 1}},
    {{"CrystalCurrency", 5}},
    {{"Coin", 300}},
};

const ServerTable leagueTable("race_league",
                              "CREATE TABLE IF NOT EXISTS race_league (player TEXT PRIMARY KEY, league INTEGER NOT NULL) STRICT");
const ServerTable roomTable("race_room",
                            "CREATE TABLE IF NOT EXISTS race_room (id TEXT PRIMARY KEY, race INTEGER NOT NULL, league INTEGER NOT NULL, "
                            "opened INTEGER NOT NULL, most INTEGER NOT NULL, rivals INTEGER NOT NULL) STRICT");
const ServerTable recordTable("race_record",
                              "CREATE TABLE IF NOT EXISTS race_record (race INTEGER NOT NULL, player TEXT NOT NULL, room TEXT NOT NULL, "
                              "score INTEGER NOT NULL, taken INTEGER NOT NULL DEFAULT 0, closed INTEGER NOT NULL DEFAULT 0, "
                              "PRIMARY KEY (race, player)) STRICT");

struct Room {
    std::string id;
    int league;
    std::int64_t opened;
    int most, rivals;
};
struct Record {
    Room room;
    int score, taken;
};

std::optional<Record> FindRecord(ServerPlayer& caller, ContestRound race) {
    const auto found = caller.world.First<std::string, int, std::int64_t, int, int, int, int>(
        "SELECT room.id, league, opened, most, rivals, score, taken FROM race_record JOIN race_room AS room ON room.id = room "
        "WHERE race_record.race = ? AND player = ?",
        race.number, caller.id);
    if (!found) return {};
    const auto& [id, league, opened, most, rivals, score, taken] = *found;
    return Record{{id, league, opened, most, rivals}, score, taken};
}

int LeagueOf(ServerPlayer& caller) {
    return caller.world.First<int>("SELECT league FROM race_league WHERE player = ?", caller.id).value_or(0);
}
void SetLeague(ServerPlayer& caller, int league) {
    caller.world.Do("INSERT INTO race_league VALUES (?1, ?2) ON CONFLICT (player) DO UPDATE SET league = ?2", caller.id, league);
}
int Usual(int league) { return usualADay[league] * races.days; }

/// Who comes later meets those who began when he did.
std::string EnterRoom(ServerPlayer& caller, ContestRound race) {
    const int league = LeagueOf(caller);
    const auto open = caller.world.First<std::string>(
        "SELECT id FROM race_room WHERE race = ? AND league = ? AND opened > ? AND "
        "(SELECT COUNT(*) FROM race_record WHERE room = race_room.id) < ? ORDER BY opened LIMIT 1",
        race.number, league, caller.now - serverDay / 2, mostPlayers);
    if (open) return *open;
    const int count = *caller.world.First<int>("SELECT COUNT(*) FROM race_room WHERE race = ?", race.number);
    const std::string id = Format("{0}/{1}", race.Id(), count);
    caller.world.Do("INSERT INTO race_room VALUES (?, ?, ?, ?, ?, ?)", id, race.number, league, caller.now,
                    MostAgainst(id, usualADay[league] * double(race.DaysLeft(caller.now))), racers - 1);
    return id;
}

std::vector<ContestRacer> BoardOf(ServerPlayer& caller, ContestRound race, const Room& room) {
    std::vector<ContestRacer> board;
    for (const auto& [id, name, avatar, score] : caller.world.Find<std::string, std::string, std::string, std::int64_t>(
             "SELECT id, name, avatar, score FROM race_record JOIN player ON id = player WHERE room = ?", room.id))
        board.push_back({id, name, avatar, score});
    std::vector<Rival> rivals = InventRivals(room.id, room.rivals);
    rivals.resize(std::min(rivals.size(), std::size_t(std::max(0, racers - int(board.size())))));
    for (const Rival& rival : rivals)
        board.push_back(
            {rival.id, rival.name, rival.avatar, ScoreAt(rival, room.opened - headStart, race.LastPoints(), caller.now, room.most)});
    std::ranges::stable_sort(board, std::greater(), &ContestRacer::Score);
    return board;
}

std::vector<TournamentIntermediateRewards> MilestonesOf(const std::optional<Record>& record, int league) {
    return ToMilestones(std::span(presents).first(presentsInIron + league), Usual(league), record ? record->score : 0,
                        record ? record->taken : 0);
}

ContestState Describe(ServerPlayer& caller, ContestRound race) {
    const std::optional<Record> record = FindRecord(caller, race);
    const int league = record ? record->room.league : LeagueOf(caller);
    ContestState state = race.Describe(league);
    state.Goal = "Race";
    state.Rewards = ToRewards(placePrizes);
    state.IntermediateRewards = MilestonesOf(record, league);
    if (!record) return state;
    state.RoomId = record->room.id;
    state.UsersLeaderboard = BoardOf(caller, race, record->room);
    return state;
}

/// He doesn't begin it anew when his clock goes back.
bool HasClosed(ServerPlayer& caller, const ContestRound& race) {
    return caller.world.First<int>("SELECT closed FROM race_record WHERE race = ? AND player = ? AND closed = 1", race.number, caller.id)
        .has_value();
}

GetTournamentsStateResponse DescribeAll(ServerPlayer& caller) {
    const ContestRound now = races.At(caller.now);
    GetTournamentsStateResponse all;
    if (caller.now < now.End() && !HasClosed(caller, now)) all.ActiveTournaments.push_back(Describe(caller, now));
    all.FutureTournaments.push_back(Describe(caller, now.Next()));
    for (const std::int64_t number :
         caller.world.Find<std::int64_t>("SELECT race FROM race_record WHERE player = ? AND closed = 0 ORDER BY race", caller.id))
        if (const ContestRound race = races.Numbered(number); race.End() <= caller.now)
            all.CompletedTournaments.push_back(Describe(caller, race));
    return all;
}

const ServerAnswer getState("get_race_tournament_state", &DescribeAll);

const ServerAnswer getLeague("get_race_tournament_league",
                             [](ServerPlayer& caller) { return GetRaceTournamentLeagueResponse{NameOfLeague(LeagueOf(caller))}; });

const ServerAnswer write("write_race_tournament_record", [](ServerPlayer& caller, const WriteTournamentRecordPayload& asked) {
    const ContestRound race = races.At(caller.now);
    race.CheckTakesPoints(asked.TournamentId, caller.now);
    const std::optional<Record> record = FindRecord(caller, race);
    const int league = record ? record->room.league : LeagueOf(caller);
    if (asked.Score < 1 || asked.Score > MostEarned(caller, race.Begin(), mostADay[league]) - (record ? record->score : 0))
        throw RpcException(RpcStatus::InvalidArgument, "nobody earns so much in so little time");
    if (record)
        caller.world.Do("UPDATE race_record SET score = score + ? WHERE race = ? AND player = ?", asked.Score, race.number, caller.id);
    else
        caller.world.Do("INSERT INTO race_record (race, player, room, score) VALUES (?, ?, ?, ?)", race.number, caller.id,
                        EnterRoom(caller, race), asked.Score);
});

using Presents = ActivateRaceTournamentRewardsPayload;
const ServerAnswer activate("activate_race_tournament_rewards", [](ServerPlayer& caller, const Presents& asked) {
    const ContestRound race = races.At(caller.now);
    const std::optional<Record> record = FindRecord(caller, race);
    if (!record || race.Id() != asked.TournamentId) throw RpcException(RpcStatus::NotFound, "there are no presents in this race");
    const int taken = TakeMilestones(MilestonesOf(record, record->room.league), asked, record->taken);
    caller.world.Do("UPDATE race_record SET taken = ? WHERE race = ? AND player = ?", taken, race.number, caller.id);
    return DescribeAll(caller);
});

/// Closes a race. Asked again, it says yes and changes nothing.
const ServerAnswer collect("collect_race_tournament_reward", [](ServerPlayer& caller, const CollectTournamentRewardPayload& asked) {
    for (const ContestState& ended : DescribeAll(caller).CompletedTournaments) {
        if (ended.Id != asked.TournamentId) continue;
        SetLeague(caller, int(ended.LeagueAfter(PlaceOn(ended.UsersLeaderboard, caller.id))));
        caller.world.Do("UPDATE race_record SET closed = 1 WHERE player = ? AND room = ?", caller.id, ended.RoomId);
    }
});

const ServerAnswer leagueRewards("get_tournament_intermediate_rewards", [](ServerPlayer&, const GetTournamentSettingDataPayload& asked) {
    GetTournamentsLeaguesIntermediateRewardsResponse all;
    if (asked.TournamentSettingId == regattaSetting) all.LeaguesRewards = RegattaMilestones();
    else
        for (int league = 0; league < leagueCount; ++league) all.LeaguesRewards.push_back({NameOfLeague(league), MilestonesOf({}, league)});
    return all;
});

// The best of all rooms. Beside the players stand the best of those who are invented.

/// Of the race that takes place, or was the last one.
GetTournamentGlobalRatingResponse Rate(ServerPlayer& caller, const std::string& language) {
    const ContestRound race = races.At(caller.now);
    std::vector<ContestRacer> all;
    for (const auto& [player, name, avatar, score] : caller.world.Find<std::string, std::string, std::string, std::int64_t>(
             "SELECT id, name, avatar, score FROM race_record JOIN player ON id = player WHERE race = ?1 AND (?2 = '' OR language = ?2) "
             "ORDER BY score DESC LIMIT 1000",
             race.number, language))
        all.push_back({player, name, avatar, score});
    for (const Rival& rival : InventRivals(race.Id() + language, 2 * ratingLength))
        all.push_back({rival.id, rival.name, rival.avatar,
                       ScoreAt(rival, race.Begin(), race.LastPoints(), caller.now, Usual(leagueCount - 1) * (language.empty() ? 2 : 1))});
    const auto [name, avatar] = *caller.world.First<std::string, std::string>("SELECT name, avatar FROM player WHERE id = ?", caller.id);
    return ToRating(std::move(all), {caller.id, name, avatar});
}

const ServerAnswer globalRating("get_tournament_global_rating", [](ServerPlayer& caller, const GetTournamentSettingDataPayload& asked) {
    return asked.TournamentSettingId == regattaSetting ? RateUnions(caller) : Rate(caller, "");
});
const ServerAnswer regionalRating("get_tournament_regional_rating", [](ServerPlayer& caller, const GetTournamentSettingDataPayload& asked) {
    if (asked.TournamentSettingId == regattaSetting) return RateUnions(caller);
    const std::string language = *caller.world.First<std::string>("SELECT language FROM player WHERE id = ?", caller.id);
    return Rate(caller, language);
});

// For testers.

const ServerAnswer setRivals("dbg_create_race_tournament_bots", [](ServerPlayer& caller, const DebugCreateTournamentBotsPayload& asked) {
    const std::optional<Record> record = FindRecord(caller, races.At(caller.now));
    if (!record) throw RpcException(RpcStatus::FailedPrecondition, "the player is in no room yet");
    caller.world.Do("UPDATE race_room SET rivals = ?, most = ? WHERE id = ?", std::clamp(asked.BotsCount, 1, racers - 1), asked.BotScores,
                    record->room.id);
});

const ServerAnswer setLeague("dbg_set_race_tournament_league", [](ServerPlayer& caller, const GetRaceTournamentLeagueResponse& asked) {
    SetLeague(caller, std::min(int(FindLeague(asked.League)), leagueCount - 1));
});

}

}
