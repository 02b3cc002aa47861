/*
 * Works out one union's part in one round: its league, room, points, leaderboard and what follows
 * at the end. The constructor reads the union's entry. Without one the room stays empty and the
 * league comes from earlier rounds, until Enter writes the row. Points of the whole union aren't
 * stored but summed from its members' records and from invented helpers, so boards are built anew
 * on each call and follow the caller's time. Settle turns the final place into the next league.
 */
#include "tournaments/contest/UnionCrew.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include "people/unions/UnionWorld.h"
#include "platform/server/Rivals.h"
#include "tournaments/contest/ContestAnswers.h"
#include <algorithm>

namespace velmora {

static constexpr int unionsInARoom = 10;

static int UsualADayWith(const std::string& goal) { return goal == "Cups" ? 6 : goal == "Likes" ? 160 : 40; }

UnionCrew::UnionCrew(ServerPlayer& caller, const ContestRound& round, std::string home)
    : caller(caller), round(round), home(std::move(home)) {
    // The column usual goes into expected, the estimate made on entering, and not into the member
    // usual, which is worked out below. The query needs this->home because the parameter of that
    // name has been moved from.
    if (const auto entry = caller.world.First<std::string, int, int>(
            "SELECT room, league, usual FROM unionContestEntry WHERE contest = ? AND home = ?", round.Id(), this->home))
        std::tie(room, league, expected) = *entry;
    else league = LeagueSoFar();
    // Has to follow the lookup above, as the regatta's usual points depend on the league. For a
    // cup with likes it is 160 * 7 = 1120.
    usual = (round.hasTasks ? usualADay[league] : UsualADayWith(Goal())) * round.days;
}

/// To which the last contest has led it, also when none of its members has closed that yet.
int UnionCrew::LeagueSoFar() const {
    for (const std::string& contest :
         caller.world.Find<std::string>("SELECT contest FROM unionContestEntry WHERE home = ? AND settled = 0 AND contest LIKE ?", home,
                                        Format("{0}_%", round.name))) {
        // Cuts the number out of the id, so "regata_12" gives 12. Each round found here has an
        // entry, so the UnionCrew made for it doesn't come back to this method.
        const ContestRound earlier = round.Numbered(std::stoll(contest.substr(round.name.size() + 1)));
        if (earlier.number < round.number && earlier.End() <= caller.now) UnionCrew(caller, earlier, home).Settle();
    }
    // Read only after the loop, because Settle may just have changed the league.
    return LeagueOf(caller, round, home);
}

std::vector<std::string> UnionCrew::AllIn(ServerPlayer& caller, const ContestRound& round) {
    return caller.world.Find<std::string>("SELECT home FROM unionContestEntry WHERE contest = ? LIMIT 100", round.Id());
}

std::string UnionCrew::Goal() const {
    static constexpr const char* goals[] = {"Cleaning", "Cups", "Likes"};
    // The cup's goal changes from round to round: number 13 leaves 1 when divided by 3, which is
    // Cups.
    return round.hasTasks ? "Cleaning" : goals[round.number % std::size(goals)];
}

// For a cup this is six usual days: 36 cups, 960 likes or 240 cleaned suites.
int UnionCrew::MostADay() const { return round.hasTasks ? mostADay[league] : 6 * UsualADayWith(Goal()); }

// Who helps

/// Those who are invented help a little.
double UnionCrew::ZealOf(const std::string& person) const { return WhimOf(round.Id() + person, 30) / 100.0; }

int UnionCrew::InventedPoints(const std::string& person) const {
    const Rival helper{.id = round.Id() + person, .skill = ZealOf(person)};
    return ScoreAt(helper, round.Begin(), round.LastPoints(), caller.now, usual);
}

std::vector<ContestRacer> UnionCrew::Members() const {
    UnionWorld unions(caller);
    std::vector<ContestRacer> members;
    for (const UnionWorld::Member& member : unions.Members(home))
        members.push_back({member.id, member.name, member.avatar, InventedUnion::HomeOf(member.id) ? InventedPoints(member.id) : 0});
    for (const auto& [player, score] : caller.world.Find<std::string, std::int64_t>(
             "SELECT player, score FROM contestRecord WHERE contest = ? AND team = ?", round.Id(), home)) {
        auto found = std::ranges::find(members, player, &ContestRacer::Id);
        // Someone who scored for the union and then left is no longer among its members. He is
        // added back, so the points he brought stay with it.
        if (found == members.end()) {
            const UnionPerson person = unions.FindPerson(player);
            found = members.insert(found, {player, person.name, person.avatar});
        }
        found->Score = score;
    }
    std::ranges::stable_sort(members, std::greater(), &ContestRacer::Score);
    return members;
}

std::int64_t UnionCrew::Score() const {
    std::int64_t sum = 0;
    for (const ContestRacer& member : Members()) sum += member.Score;
    return sum;
}

// Counts the caller as a full player, other real members as half and invented ones by their zeal.
// With usual at 120, the caller, two others and a helper of 0.1 make 120 + 60 + 60 + 12 = 252.
int UnionCrew::WhatMembersBring() const {
    double sum = 0;
    for (const UnionWorld::Member& member : UnionWorld(caller).Members(home))
        sum += InventedUnion::HomeOf(member.id) ? ZealOf(member.id) * usual : member.id == caller.id ? usual : usual / 2.0;
    return int(sum);
}

// Its room

void UnionCrew::Enter() {
    if (!room.empty()) return;
    // Looks for a room of the same league with fewer than 5 entered unions, so invented ones have
    // space for at least half of it. If there is none, the union opens a room under its own name.
    const auto open = caller.world.First<std::string>(
        "SELECT room FROM unionContestEntry WHERE contest = ? AND league = ? GROUP BY room HAVING COUNT(*) < ? LIMIT 1", round.Id(), league,
        unionsInARoom / 2);
    room = open ? *open : Format("{0}/{1}", round.Id(), home);
    expected = WhatMembersBring();
    caller.world.Do("INSERT INTO unionContestEntry (contest, home, room, league, usual) VALUES (?, ?, ?, ?, ?)", round.Id(), home, room,
                    league, expected);
}

void UnionCrew::AddTo(std::vector<ContestRacer>& board) const {
    if (const Union shown = UnionWorld(caller).Show(home); !shown.ID.empty()) board.push_back({home, shown.name, shown.avatar, Score()});
}

std::vector<ContestRacer> UnionCrew::Board() const {
    std::vector<ContestRacer> board;
    for (const std::string& other : caller.world.Find<std::string>("SELECT home FROM unionContestEntry WHERE room = ?", room))
        UnionCrew(caller, round, other).AddTo(board);
    std::vector<Rival> rivals = InventRivals(room, unionsInARoom - 1);
    std::vector<InventedUnion> others = InventedUnion::All();
    // The order depends only on the room and the union, so a board built again later shows the
    // same invented unions.
    std::ranges::stable_sort(others, {}, [&](const InventedUnion& other) { return WhimOf(room + other.id, 1000); });
    const int most = MostAgainst(room, expected);
    auto rival = rivals.begin();
    for (const InventedUnion& other : others) {
        if (rival == rivals.end() || int(board.size()) >= unionsInARoom) break;
        // An invented union that has entered the round itself is already listed with its real
        // score, and it uses up no rival.
        if (PlaceOn(board, other.id) > 0) continue;
        board.push_back({other.id, other.name, other.avatar, ScoreAt(*rival++, round.Begin(), round.LastPoints(), caller.now, most)});
    }
    std::ranges::stable_sort(board, std::greater(), &ContestRacer::Score);
    return board;
}

void UnionCrew::Settle() {
    // The update doubles as a lock: it changes a row only the first time, so the league moves once
    // however many members close the contest. A union that never entered changes no row either.
    if (caller.world.Do("UPDATE unionContestEntry SET settled = 1 WHERE contest = ? AND home = ? AND settled = 0", round.Id(), home) == 0)
        return;
    SetLeague(caller, round, home, int(round.Describe(league).LeagueAfter(PlaceOn(Board(), home))));
}

void UnionCrew::DebugExpect(int points) {
    // Changes only the row. This object keeps its old expected, and the next UnionCrew made for
    // the union reads the new one.
    caller.world.Do("UPDATE unionContestEntry SET usual = ? WHERE contest = ? AND home = ?", points, round.Id(), home);
}

}
