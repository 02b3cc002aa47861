// The contests of unions on the server: what a member sees, and what he may ask for.
#include "engine/Format.h"
#include "people/unions/UnionWorld.h"
#include "platform/server/ServerRules.h"
#include "tournaments/contest/UnionCrew.h"
#include <algorithm>

namespace velmora {

namespace {

constexpr ContestRound regattas{.name = "regata", .weekday = 4, .days = 3, .hasTasks = true};
constexpr ContestRound cups{.name = "unions", .weekday = 0, .days = 7};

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

// What a member sees

std::string HomeOf(ServerPlayer& caller) {
    const std::optional<UnionWorld::Seat> seat = UnionWorld(caller).FindSeat(caller.id);
    return seat ? seat->home : "";
}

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
std::vector<TournamentIntermediateRewards> PresentsOf(ServerPlayer& caller, const ContestRound& round, const std::string& home) {
    const UnionCrew crew(caller, round, home);
    bool hasHelped = false;
    int taken = 0, takenElsewhere = 0;
    for (const Record& record : FindRecords(caller, round)) {
        const bool isHere = record.home == home;
        hasHelped |= isHere;
        (isHere ? taken : takenElsewhere) |= record.taken;
    }
    std::vector<TournamentIntermediateRewards> waiting = PresentsIn(crew.League(), crew.Expected(), hasHelped ? crew.Score() : 0, taken);
    std::erase_if(waiting, [&](const TournamentIntermediateRewards& present) { return takenElsewhere & BitOf(present); });
    return waiting;
}

ContestState Describe(ServerPlayer& caller, const ContestRound& round, const std::string& home) {
    const UnionCrew crew(caller, round, home);
    ContestState state = round.Describe(crew.League());
    state.Home = home;
    state.Goal = crew.Goal();
    state.Rewards = ToRewards(unionPrizes);
    state.PersonalRewards = ToRewards(memberPrizes);
    if (crew.Room().empty()) return state;
    state.RoomId = crew.Room();
    state.UnionsLeaderboard = crew.Board();
    state.UnionUsersLeaderboard = crew.Members();
    if (round.hasTasks) state.IntermediateRewards = PresentsOf(caller, round, home);
    return state;
}

/// He doesn't begin it anew when his clock goes back.
bool HasClosed(ServerPlayer& caller, const ContestRound& round) {
    return caller.world
        .First<int>("SELECT closed FROM unionContestRecord WHERE contest = ? AND player = ? AND closed = 1", round.Id(), caller.id)
        .has_value();
}

/// Those that are over, and in which he has helped.
std::vector<ContestRound> RoundsToClose(ServerPlayer& caller, const ContestRound& contest) {
    std::vector<ContestRound> rounds;
    for (const std::int64_t number : caller.world.Find<std::int64_t>(
             "SELECT DISTINCT number FROM unionContestRecord WHERE player = ? AND closed = 0 AND contest LIKE ? ORDER BY number", caller.id,
             Format("{0}_%", contest.name)))
        if (const ContestRound round = contest.Numbered(number); round.End() <= caller.now) rounds.push_back(round);
    return rounds;
}

GetTournamentsStateResponse DescribeAll(ServerPlayer& caller, const ContestRound& contest) {
    const ContestRound now = contest.At(caller.now);
    const std::string home = HomeOf(caller);
    GetTournamentsStateResponse all;
    if (caller.now < now.End() && !HasClosed(caller, now)) all.ActiveTournaments.push_back(Describe(caller, now, home));
    all.FutureTournaments.push_back(Describe(caller, now.Next(), home));
    for (const ContestRound& round : RoundsToClose(caller, contest))
        all.CompletedTournaments.push_back(Describe(caller, round, FindRecords(caller, round).front().home));
    return all;
}

// What he may ask for. Regatta and tournament have names of their own for the same.

template <const ContestRound& contest> GetTournamentsStateResponse GetState(ServerPlayer& caller) { return DescribeAll(caller, contest); }
const ServerAnswer regattaState("regata_get_state", GetState<regattas>), cupState("get_tournaments_state", GetState<cups>);

template <const ContestRound& contest> void Write(ServerPlayer& caller, const WriteTournamentRecordPayload& asked) {
    const ContestRound round = contest.At(caller.now);
    round.CheckTakesPoints(asked.TournamentId, caller.now);
    const std::string home = UnionWorld(caller).NeedSeat().home;
    const std::int64_t known = *caller.world.First<std::int64_t>(
        "SELECT ifnull(sum(score), 0) FROM unionContestRecord WHERE contest = ? AND player = ?", round.Id(), caller.id);
    if (asked.Score < 0 || asked.Score > MostEarned(caller, round.Begin(), mostPointsADay) - known)
        throw RpcException(RpcStatus::InvalidArgument, "nobody earns so much in so little time");
    UnionCrew(caller, round, home).Enter();
    caller.world.Do(
        "INSERT INTO unionContestRecord (contest, player, home, number, score, since) VALUES (?, ?, ?, ?, ?, ?) "
        "ON CONFLICT (contest, player, home) DO UPDATE SET score = score + excluded.score, since = excluded.since",
        round.Id(), caller.id, home, round.number, asked.Score, caller.now);
}
const ServerAnswer writeRegatta("write_regata_record", Write<regattas>), writeCup("write_tournament_record", Write<cups>);

/// Each member closes it for himself.
template <const ContestRound& contest> void Collect(ServerPlayer& caller, const CollectTournamentRewardPayload& asked) {
    for (const ContestRound& round : RoundsToClose(caller, contest)) {
        if (round.Id() != asked.TournamentId) continue;
        UnionCrew(caller, round, FindRecords(caller, round).front().home).Settle();
        caller.world.Do("UPDATE unionContestRecord SET closed = 1 WHERE contest = ? AND player = ?", round.Id(), caller.id);
    }
}
const ServerAnswer collectRegatta("regata_collect_reward", Collect<regattas>), collectCup("collect_reward", Collect<cups>);

/// In which the union's next regatta takes place.
const ServerAnswer getLeague("regata_get_league", [](ServerPlayer& caller) {
    const UnionCrew next(caller, regattas.At(caller.now).Next(), UnionWorld(caller).NeedSeat().home);
    return GetRaceTournamentLeagueResponse{NameOfLeague(next.League())};
});

const ServerAnswer activate("regata_activate_rewards", [](ServerPlayer& caller, const ActivateRaceTournamentRewardsPayload& asked) {
    const ContestRound round = regattas.At(caller.now);
    const std::string home = HomeOf(caller);
    const std::vector<Record> records = FindRecords(caller, round);
    const auto record = std::ranges::find(records, home, &Record::home);
    if (record == records.end() || round.Id() != asked.TournamentId)
        throw RpcException(RpcStatus::NotFound, "there are no presents in this regatta");
    const int taken = TakeMilestones(PresentsOf(caller, round, home), asked, record->taken);
    caller.world.Do("UPDATE unionContestRecord SET taken = ? WHERE contest = ? AND player = ? AND home = ?", taken, round.Id(), caller.id,
                    home);
    return DescribeAll(caller, regattas);
});

/// For testers: what the best of the other unions is to reach, about.
const ServerAnswer setRivals("union_dbg_create_tournament_bots", [](ServerPlayer& caller, const DebugCreateTournamentBotsPayload& asked) {
    for (const ContestRound& contest : {regattas.At(caller.now), cups.At(caller.now)}) {
        UnionCrew crew(caller, contest, HomeOf(caller));
        if (contest.Id() != asked.TournamentId || crew.Room().empty()) continue;
        return crew.DebugExpect(int(std::clamp<std::int64_t>(asked.BotScores, 1, 100000)));
    }
    throw RpcException(RpcStatus::FailedPrecondition, "the union is in no room yet");
});

}

GetTournamentGlobalRatingResponse RateUnions(ServerPlayer& caller) {
    const ContestRound round = regattas.At(caller.now);
    const std::string own = HomeOf(caller);
    const UnionCrew crew(caller, round, own);
    std::vector<ContestRacer> all;
    if (!crew.Room().empty()) all = crew.Board();   // they have as many points here as there
    for (const std::string& home : UnionCrew::AllIn(caller, round))
        if (PlaceOn(all, home) == 0) UnionCrew(caller, round, home).AddTo(all);
    for (const InventedUnion& other : InventedUnion::All())
        if (PlaceOn(all, other.id) == 0) all.push_back({other.id, other.name, other.avatar, UnionCrew(caller, round, other.id).Score()});
    const Union shown = own.empty() ? Union() : UnionWorld(caller).Show(own);
    return ToRating(std::move(all), {own, shown.name, shown.avatar});
}

std::vector<LeagueIntermediateReward> RegattaMilestones() {
    std::vector<LeagueIntermediateReward> all;
    constexpr int helpers = 4;   // an example: a union's own targets follow from how many play in it
    for (int league = 0; league < leagueCount; ++league)
        all.push_back({NameOfLeague(league), PresentsIn(league, usualADay[league] * regattas.days * helpers, 0, 0)});
    return all;
}

}
