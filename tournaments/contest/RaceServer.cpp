/*
 * Serves the race: players of one league are put into rooms, and invented rivals fill the rest of
 * each board. A player's record names his room as its team, while the room's row fixes league,
 * opening time and the rivals' strength. Boards are not stored but worked out anew from that row,
 * the records and the current time, for the state shown as well as for settling the league. The
 * same kind of mixing, without rooms, makes the global and regional ratings.
 */
#include "engine/Format.h"
#include "meta/ranking/League.h"
#include "platform/server/Rivals.h"
#include "tournaments/contest/ContestAnswers.h"
#include <algorithm>

namespace velmora {

namespace {

constexpr ContestRound theRace{.name = "race", .weekday = 0, .days = 4, .hasTasks = true};
constexpr int racers = 10, mostPlayers = 5;         // in a room; the others are invented
// BoardOf subtracts this from the opening time: in a room opened at noon the rivals are scored as
// if they had begun at midnight.
constexpr std::int64_t headStart = serverDay / 2;   // of those, so that the first tasks already lead past somebody

constexpr int presentsInIron = 5;   // one more in each higher league
// Nine entries, and PresentsIn takes the first 5 + league of them, so the league index may not
// exceed 4 unless presents are added.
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

// Who is in a room is not kept here but in contestRecord, whose team is the room's id.
const ServerTable roomTable("race_room",
                            "CREATE TABLE IF NOT EXISTS race_room (id TEXT PRIMARY KEY, race INTEGER NOT NULL, league INTEGER NOT NULL, "
                            "opened INTEGER NOT NULL, most INTEGER NOT NULL, rivals INTEGER NOT NULL) STRICT");
struct Room {
    std::string id;
    int league;
    std::int64_t opened;
    int most, rivals;
};
// Empty for an id without a row. That covers the empty id of a player who has not entered, since
// every id made by EnterRoom contains a slash.
std::optional<Room> FindRoom(ServerPlayer& caller, const std::string& id) {
    const auto found =
        caller.world.First<int, std::int64_t, int, int>("SELECT league, opened, most, rivals FROM race_room WHERE id = ?", id);
    if (!found) return {};
    const auto& [league, opened, most, rivals] = *found;
    return Room{id, league, opened, most, rivals};
}
std::string RoomOf(ServerPlayer& caller, const ContestRound& race) {
    const std::vector<ContestRecord> records = RecordsOf(caller, race);
    return records.empty() ? "" : records.front().team;
}
// The room's league goes before the player's own, so a league changed during the race does not
// alter the milestones or daily limit of a race already begun.
int LeagueIn(ServerPlayer& caller, const std::optional<Room>& room) { return room ? room->league : LeagueOf(caller, theRace, caller.id); }
// For the whole race: 100 a day would make 400 over its four days.
int Usual(int league) { return usualADay[league] * theRace.days; }

/// Who comes later meets those who began when he did.
std::string EnterRoom(ServerPlayer& caller, const ContestRound& race) {
    // Entering again gives the same room, so a repeated call opens nothing.
    if (const std::string room = RoomOf(caller, race); !room.empty()) return room;
    const int league = LeagueOf(caller, race, caller.id);
    // The oldest fitting room fills up first. One opened 11 hours ago with four players takes a
    // fifth; one opened 13 hours ago is passed over even if nearly empty. Places are counted by
    // records, which this function does not write, so a place is taken once the record with this
    // team is stored.
    const auto open = caller.world.First<std::string>(
        "SELECT id FROM race_room WHERE race = ? AND league = ? AND opened > ? AND "
        "(SELECT COUNT(*) FROM contestRecord WHERE contest = ? AND team = race_room.id) < ? ORDER BY opened LIMIT 1",
        race.number, league, caller.now - serverDay / 2, race.Id(), mostPlayers);
    if (open) return *open;
    // Counts the rooms of all leagues, so the first is numbered 0 and the next 1. Deleting rows
    // could make the count yield an id still in use, and the insert would then fail on the primary
    // key.
    const int count = *caller.world.First<int>("SELECT COUNT(*) FROM race_room WHERE race = ?", race.number);
    const std::string id = Format("{0}/{1}", race.Id(), count);
    // Strength is fixed at opening and follows the days left: with two days to go, MostAgainst
    // gets half of what it gets with four.
    caller.world.Do("INSERT INTO race_room VALUES (?, ?, ?, ?, ?, ?)", id, race.number, league, caller.now,
                    MostAgainst(id, usualADay[league] * double(race.DaysLeft(caller.now))), racers - 1);
    return id;
}

// Players go in first, because the number of rivals depends on how many of them there are.
std::vector<ContestRacer> BoardOf(ServerPlayer& caller, const ContestRound& race, const Room& room) {
    std::vector<ContestRacer> board;
    for (const auto& [id, name, avatar, score] : caller.world.Find<std::string, std::string, std::string, std::int64_t>(
             "SELECT id, name, avatar, score FROM contestRecord JOIN player ON id = player WHERE contest = ? AND team = ?", race.Id(),
             room.id))
        board.push_back({id, name, avatar, score});
    // Rivals are not stored; the room's id is what ties them to the room from one call to the
    // next.
    std::vector<Rival> rivals = InventRivals(room.id, room.rivals);
    // With three players, seven of the nine rivals stay; each further player pushes out the last
    // one. The max keeps a negative difference from turning into a huge size.
    rivals.resize(std::min(rivals.size(), std::size_t(std::max(0, racers - int(board.size())))));
    for (const Rival& rival : rivals)
        board.push_back(
            {rival.id, rival.name, rival.avatar, ScoreAt(rival, room.opened - headStart, race.LastPoints(), caller.now, room.most)});
    // Stable, so on equal scores a player stays ahead of the rivals, who were added after him.
    std::ranges::stable_sort(board, std::greater(), &ContestRacer::Score);
    return board;
}

// League 2, for example, has seven milestones, spread by the usual score of that league.
std::vector<TournamentIntermediateRewards> PresentsIn(int league, const ContestRecord& record) {
    return ToMilestones(std::span(presents).first(presentsInIron + league), Usual(league), record.score, record.taken);
}

// Without a room the state still has goal, prizes and milestones, but neither room id nor board.
ContestState Describe(ServerPlayer& caller, const ContestRound& race, const std::string& id) {
    const std::optional<Room> room = FindRoom(caller, id);
    const int league = LeagueIn(caller, room);
    ContestState state = race.Describe(league);
    state.Goal = "Race";
    state.Rewards = ToRewards(placePrizes);
    // A room that is found implies a record, so front() relies on the id being the caller's own
    // room.
    state.IntermediateRewards = PresentsIn(league, room ? RecordsOf(caller, race).front() : ContestRecord());
    if (!room) return state;
    state.RoomId = id;
    state.UsersLeaderboard = BoardOf(caller, race, *room);
    return state;
}

constexpr ServedContest races{
    .contest = theRace,
    .team = &RoomOf,
    .enter = &EnterRoom,
    .mostADay = [](ServerPlayer& caller,
                   const ContestRound& race) { return mostADay[LeagueIn(caller, FindRoom(caller, RoomOf(caller, race)))]; },
    .describe = &Describe,
    .settle =
        [](ServerPlayer& caller, const ContestRound& race, const std::string& room) {
            // The place is taken from the same board the player is shown, and the new league
            // follows from it.
            const ContestState ended = Describe(caller, race, room);
            SetLeague(caller, race, caller.id, int(ended.LeagueAfter(PlaceOn(ended.UsersLeaderboard, caller.id))));
        },
};
const ContestAnswers answers(races, "get_race_tournament_state", "write_race_tournament_record", "collect_race_tournament_reward");
const ServerAnswer activate("activate_race_tournament_rewards",
                            [](ServerPlayer& caller, const ActivateRaceTournamentRewardsPayload& asked) {
                                return races.Activate(caller, asked);
                            });

// The player's own league, which may differ from that of the room he is racing in.
const ServerAnswer getLeague("get_race_tournament_league", [](ServerPlayer& caller) {
    return GetRaceTournamentLeagueResponse{NameOfLeague(LeagueOf(caller, theRace, caller.id))};
});

const ServerAnswer leagueRewards("get_tournament_intermediate_rewards", [](ServerPlayer&, const GetTournamentSettingDataPayload& asked) {
    // The empty record gives the milestones as they are for somebody without a score.
    GetTournamentsLeaguesIntermediateRewardsResponse all;
    if (asked.TournamentSettingId == regattaSetting) all.LeaguesRewards = RegattaMilestones();
    else
        for (int league = 0; league < leagueCount; ++league) all.LeaguesRewards.push_back({NameOfLeague(league), PresentsIn(league, {})});
    return all;
});

// The best of all rooms. Beside the players stand the best of those who are invented.

/// Of the race that takes place, or was the last one.
GetTournamentGlobalRatingResponse Rate(ServerPlayer& caller, const std::string& language) {
    // An empty language means everybody, both in the query and in the strength of the rivals.
    const ContestRound race = theRace.At(caller.now);
    std::vector<ContestRacer> all;
    for (const auto& [player, name, avatar, score] : caller.world.Find<std::string, std::string, std::string, std::int64_t>(
             "SELECT id, name, avatar, score FROM contestRecord JOIN player ON id = player WHERE contest = ?1 AND (?2 = '' OR language = "
             "?2) "
             "ORDER BY score DESC LIMIT 1000",
             race.Id(), language))
        all.push_back({player, name, avatar, score});
    // The language is part of the seed, so each rating asks for its own rivals. Their limit is the
    // usual score of the top league, doubled for the global rating: 400 in a region would be 800
    // there. They start with the race, without the head start of the rooms.
    for (const Rival& rival : InventRivals(race.Id() + language, 2 * ratingLength))
        all.push_back({rival.id, rival.name, rival.avatar,
                       ScoreAt(rival, race.Begin(), race.LastPoints(), caller.now, Usual(leagueCount - 1) * (language.empty() ? 2 : 1))});
    // The caller may be missing from the list, having no record or standing below the first 1000,
    // so he is passed separately.
    const auto [name, avatar] = *caller.world.First<std::string, std::string>("SELECT name, avatar FROM player WHERE id = ?", caller.id);
    return ToRating(std::move(all), {caller.id, name, avatar});
}

const ServerAnswer globalRating("get_tournament_global_rating", [](ServerPlayer& caller, const GetTournamentSettingDataPayload& asked) {
    return asked.TournamentSettingId == regattaSetting ? RateUnions(caller) : Rate(caller, "");
});
const ServerAnswer regionalRating("get_tournament_regional_rating", [](ServerPlayer& caller, const GetTournamentSettingDataPayload& asked) {
    if (asked.TournamentSettingId == regattaSetting) return RateUnions(caller);
    // A player whose language is empty gets the global rating here.
    const std::string language = *caller.world.First<std::string>("SELECT language FROM player WHERE id = ?", caller.id);
    return Rate(caller, language);
});

// For testers.

const ServerAnswer setRivals("dbg_create_race_tournament_bots", [](ServerPlayer& caller, const DebugCreateTournamentBotsPayload& asked) {
    const std::string room = RoomOf(caller, theRace.At(caller.now));
    if (room.empty()) throw RpcException(RpcStatus::FailedPrecondition, "the player is in no room yet");
    // Changes the room for everybody in it. Asking for 20 gives 9, and BoardOf still removes
    // rivals where players need the places.
    caller.world.Do("UPDATE race_room SET rivals = ?, most = ? WHERE id = ?", std::clamp(asked.BotsCount, 1, racers - 1), asked.BotScores,
                    room);
});

const ServerAnswer setLeague("dbg_set_race_tournament_league", [](ServerPlayer& caller, const GetRaceTournamentLeagueResponse& asked) {
    // An index past the last league is cut to the top one. A room already entered keeps its
    // league.
    SetLeague(caller, theRace, caller.id, std::min(int(FindLeague(asked.League)), leagueCount - 1));
});

}

}
