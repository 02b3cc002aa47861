/*
 * Answers one call with the ratings of players and unions, for the caller's language and for the
 * world, and with that of his own union's members. BestUnions and BestPlayers each gather one list
 * and sort it by score; Rate then cuts both boards from it. The unions have to come first, because
 * the players' records take the union names from them. Ranks count from 0.
 */
#include "people/unions/UnionWorld.h"
#include <algorithm>

namespace velmora {

static constexpr int mostRated = 100, firstRanks = 50, ranksAround = 3;

namespace {

/// A player or a union. Each stands in the ratings of the world and in those of a language, one's own in all of them.
template <class Record> struct Rated {
    Record record;
    std::string language;
    bool isOwn = false;
};

}

template <class Record> static void BestFirst(std::vector<Rated<Record>>& all) {
    // Stable, so equal scores keep the order in which they were gathered. The queries put one's
    // own row first, which places it ahead of its equals.
    std::ranges::stable_sort(all, std::greater(), [](const Rated<Record>& each) { return each.record.score; });
}

/// The best ones, and those around one's own when it is not among them. Without a language, of the world.
template <class Board, class Record> static Board Rate(const std::vector<Rated<Record>>& all, std::string_view language = "") {
    // Expects the list sorted, as a rank is just the place among those kept. One's own record is
    // kept whatever its language, since a player's union may have another one than he.
    std::vector<Record> ranked;
    std::int64_t own = -1;
    for (const auto& [record, itsLanguage, isOwn] : all) {
        if (!language.empty() && itsLanguage != language && !isOwn) continue;
        ranked.push_back(record);
        ranked.back().rank = std::int64_t(ranked.size()) - 1;
        if (isOwn) own = ranked.back().rank;
    }
    Board board;
    // With own = 60 the second part holds 57 to 63; with own = 51 it holds 50 to 54, as 48 and 49
    // are among the first already. It stays empty when own is below 50 or still -1.
    for (const Record& record : ranked)
        if (record.rank < firstRanks) board.firstRecords.push_back(record);
        else if (own >= firstRanks && std::abs(record.rank - own) <= ranksAround) board.aroundRecords.push_back(record);
    return board;
}

static std::vector<Rated<UnionsLeaderboardRecord>> BestUnions(UnionWorld& unions, const std::string& own) {
    std::vector<Rated<UnionsLeaderboardRecord>> all;
    // The order here decides who is among the hundred, not the final rank: one's own union, then
    // those with since = 0, then the highest sums. The left joins keep unions without members or
    // scores.
    for (const auto& [id, language] : unions.world.Find<std::string, std::string>(
             "SELECT id, language FROM unions LEFT JOIN unionMember ON home = id LEFT JOIN unionScore USING (player) GROUP BY id "
             "ORDER BY id = ? DESC, unions.since = 0 DESC, sum(score) DESC LIMIT ?",
             own, mostRated)) {
        const Union shown = unions.Show(id);
        all.push_back({{shown, shown.totalScore}, language, id == own});
    }
    BestFirst(all);
    return all;
}

/// With the names of their unions, as far as those are rated.
static std::vector<Rated<PlayersLeaderboardRecord>> BestPlayers(UnionWorld& unions,
                                                                const std::vector<Rated<UnionsLeaderboardRecord>>& homes) {
    std::map<std::string, std::string> names;
    for (const auto& home : homes) names[home.record.unionInfo.ID] = home.record.unionInfo.name;
    std::vector<Rated<PlayersLeaderboardRecord>> all;
    const auto add = [&](const UnionPerson& person, const std::string& home, const std::string& language) {
        const auto name = names.find(home);
        all.push_back({{person.id, person.avatar, person.name, 0, person.score, name == names.end() ? "" : name->second, home},
                       language,
                       person.id == unions.caller.id});
    };
    // The caller's row comes first, so the limit can't drop him however low his score. Without a
    // row in unionScore he is not listed, and Rate finds no own record.
    for (const auto& [id, home, language] : unions.world.Find<std::string, std::string, std::string>(
             "SELECT id, ifnull(home, ''), language FROM unionScore JOIN player ON id = unionScore.player LEFT JOIN unionMember ON "
             "unionMember.player = id ORDER BY (id = ?) DESC, score DESC LIMIT ?",
             unions.caller.id, 2 * mostRated))
        add(unions.FindPerson(id), home, language);
    // These come on top of the 200 read above, with the language of their union.
    for (const InventedUnion& invented : InventedUnion::All())
        for (const UnionPerson& person : invented.People(unions.now)) add(person, unions.FindSeat(person.id)->home, invented.lang);
    BestFirst(all);
    return all;
}

static const ServerAnswer leaderboards("union_get_leaderboards", [](ServerPlayer& caller) {
    UnionWorld unions(caller);
    const auto seat = unions.FindSeat(caller.id);
    const auto homes = BestUnions(unions, seat ? seat->home : "");
    const auto players = BestPlayers(unions, homes);
    const std::string language = *caller.world.First<std::string>("SELECT language FROM player WHERE id = ?", caller.id);
    UnionsStateLeaderboards boards{Rate<PlayersLeaderboard>(players, language), Rate<PlayersLeaderboard>(players),
                                   Rate<UnionsLeaderboard>(homes, language), Rate<UnionsLeaderboard>(homes)};
    // This board takes all members as Rank returns them, without the cut that Rate makes; without
    // a union it stays as it was.
    if (seat) boards.unionPlayersLeaderboard = unions.Rank(unions.Members(seat->home));
    return GetUnionLeaderboardsResponse{std::move(boards)};
});

}
