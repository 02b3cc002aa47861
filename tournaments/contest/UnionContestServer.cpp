// The contests of unions on the server: what a member sees, and what he may ask for.
#include "people/unions/UnionWorld.h"
#include "tournaments/contest/ContestAnswers.h"
#include "tournaments/contest/UnionCrew.h"
#include <algorithm>

namespace velmora {

namespace {

// Both run to the end of the week, 4 + 3 and 0 + 7 days. Through hasTasks the regatta gets
// presents on the way, and UnionCrew takes its goal and usual points from other tables than the
// cup's.
constexpr ContestRound regattas{.name = "regata", .weekday = 4, .days = 3, .hasTasks = true};
constexpr ContestRound cups{.name = "unions", .weekday = 0, .days = 7};

// League 0 offers the first 4 presents and league 4 all 8. A league above that needs more rows
// below, because span::first doesn't check its count.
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
    // Without a seat the home is empty. No entry matches that, so such a player can still ask for
    // the state and gets it without a room.
    const std::optional<UnionWorld::Seat> seat = UnionWorld(caller).FindSeat(caller.id);
    return seat ? seat->home : "";
}

/// A present that he has taken with one union doesn't wait for him in another.
std::vector<TournamentIntermediateRewards> PresentsOf(ServerPlayer& caller, const ContestRound& round, const std::string& home) {
    // A player has one record for each union he has scored with in this round, and the taken bits
    // are gathered separately for this union and for the others. If takenElsewhere is 5, the
    // presents whose bits are 1 and 4 are dropped.
    const UnionCrew crew(caller, round, home);
    bool hasHelped = false;
    int taken = 0, takenElsewhere = 0;
    for (const ContestRecord& record : RecordsOf(caller, round)) {
        const bool isHere = record.team == home;
        hasHelped |= isHere;
        (isHere ? taken : takenElsewhere) |= record.taken;
    }
    // Until he has a record with this union its score counts as 0 for him, so a newcomer can't
    // collect presents for what the others gathered before him.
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
    // Before the union has entered there is no room to show, but goal and prizes are already known
    // and go out with the state.
    if (crew.Room().empty()) return state;
    state.RoomId = crew.Room();
    state.UnionsLeaderboard = crew.Board();
    state.UnionUsersLeaderboard = crew.Members();
    if (round.hasTasks) state.IntermediateRewards = PresentsOf(caller, round, home);
    return state;
}

// Ties the general contest answers to unions: the team is a home, and the work is done by a
// UnionCrew made for each call. Entering demands a seat, while looking doesn't. The settle
// callback uses the home it is given, not the caller's present seat, which may be in another union
// by then. The contest is a reference parameter, so it must be an object with static storage.
template <const ContestRound& contest>
constexpr ServedContest served{
    .contest = contest,
    .team = [](ServerPlayer& caller, const ContestRound&) { return HomeOf(caller); },
    .enter =
        [](ServerPlayer& caller, const ContestRound& round) {
            const std::string home = UnionWorld(caller).NeedSeat().home;
            UnionCrew(caller, round, home).Enter();
            return home;
        },
    .mostADay = [](ServerPlayer& caller, const ContestRound& round) { return UnionCrew(caller, round, HomeOf(caller)).MostADay(); },
    .describe = &Describe,
    .settle = [](ServerPlayer& caller, const ContestRound& round, const std::string& home) { UnionCrew(caller, round, home).Settle(); },
};
const ContestAnswers regatta(served<regattas>, "regata_get_state", "write_regata_record", "regata_collect_reward");
const ContestAnswers cup(served<cups>, "get_tournaments_state", "write_tournament_record", "collect_reward");
const ServerAnswer activate("regata_activate_rewards", [](ServerPlayer& caller, const ActivateRaceTournamentRewardsPayload& asked) {
    return served<regattas>.Activate(caller, asked);
});

/// In which the union's next regatta takes place.
const ServerAnswer getLeague("regata_get_league", [](ServerPlayer& caller) {
    // The coming round normally has no entry yet, so the constructor falls back on LeagueSoFar.
    // That settles rounds which have ended, so this question can write to the database.
    const UnionCrew next(caller, regattas.At(caller.now).Next(), UnionWorld(caller).NeedSeat().home);
    return GetRaceTournamentLeagueResponse{NameOfLeague(next.League())};
});

/// For testers: what the best of the other unions is to reach, about.
const ServerAnswer setRivals("union_dbg_create_tournament_bots", [](ServerPlayer& caller, const DebugCreateTournamentBotsPayload& asked) {
    for (const ContestRound& contest : {regattas.At(caller.now), cups.At(caller.now)}) {
        UnionCrew crew(caller, contest, HomeOf(caller));
        if (contest.Id() != asked.TournamentId || crew.Room().empty()) continue;
        // The number is clamped before it is narrowed to int, so a huge one becomes 100000 instead
        // of wrapping.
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
    // PlaceOn gives 0 for a union that isn't in the list, which keeps those from the caller's own
    // room from appearing twice. AllIn stops at 100 unions.
    for (const std::string& home : UnionCrew::AllIn(caller, round))
        if (PlaceOn(all, home) == 0) UnionCrew(caller, round, home).AddTo(all);
    // Invented unions that aren't in his room have no rival's score, so theirs is the sum of what
    // their members bring.
    for (const InventedUnion& other : InventedUnion::All())
        if (PlaceOn(all, other.id) == 0) all.push_back({other.id, other.name, other.avatar, UnionCrew(caller, round, other.id).Score()});
    const Union shown = own.empty() ? Union() : UnionWorld(caller).Show(own);
    return ToRating(std::move(all), {own, shown.name, shown.avatar});
}

std::vector<LeagueIntermediateReward> RegattaMilestones() {
    std::vector<LeagueIntermediateReward> all;
    constexpr int helpers = 4;   // an example: a union's own targets follow from how many play in it
    // Score and taken are 0, so the list shows plain targets with nothing reached. A usual day of
    // 50 points gives 50 * 3 * 4 = 600 as the basis for a league.
    for (int league = 0; league < leagueCount; ++league)
        all.push_back({NameOfLeague(league), PresentsIn(league, usualADay[league] * regattas.days * helpers, 0, 0)});
    return all;
}

}
