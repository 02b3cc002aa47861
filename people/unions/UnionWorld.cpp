/*
 * Keeps unions, seats, scores, requests and invites in tables, and blends in the unions and people
 * of InventedUnion. A seat is a row of unionMember, or, for somebody invented without such a row,
 * the union he comes from; whoever reads seats has to think of both. Counts and totals aren't
 * stored: Show works them out from Members each time, and StateOf gathers all of it for one
 * player. Join and Leave move people and tell the members, but check neither room nor level, so
 * NeedRoom and Admits have to come first. One object serves one caller and measures all times
 * against his now.
 */
#include "people/unions/UnionWorld.h"
#include "platform/server/ServerRules.h"
#include <algorithm>

namespace velmora {

// Goes out as maxCount, on which IsFull rests. With 29 members there is room for one more, with 30
// there is none.
static constexpr int mostMembers = 30;
static constexpr int onlineSeconds = 150;                           // since he was seen last
static constexpr std::int64_t mostADay = 100, mostAtFirst = 1000;   // won levels

// Unions that were there before are rows as all others, with the ids of their file. Their people are none: see InventedUnions.h.
static const ServerTable unions(
    "union",
    "CREATE TABLE IF NOT EXISTS unions (id TEXT PRIMARY KEY, name TEXT NOT NULL, tag TEXT NOT NULL UNIQUE, description TEXT NOT NULL, "
    "avatar TEXT NOT NULL, open INTEGER NOT NULL, language TEXT NOT NULL, minLevel INTEGER NOT NULL, since INTEGER NOT NULL) STRICT;"
    "CREATE TABLE IF NOT EXISTS unionMember (player TEXT PRIMARY KEY, home TEXT NOT NULL REFERENCES unions(id) ON DELETE CASCADE, "
    "role INTEGER NOT NULL, since INTEGER NOT NULL) STRICT;"   // real ones, and invented ones who have moved
    "CREATE INDEX IF NOT EXISTS unionMembers ON unionMember (home);"
    "CREATE TABLE IF NOT EXISTS unionScore (player TEXT PRIMARY KEY REFERENCES player(id), score INTEGER NOT NULL, "
    "since INTEGER NOT NULL, seen INTEGER NOT NULL) STRICT;"
    "CREATE INDEX IF NOT EXISTS unionScores ON unionScore (score);"
    "CREATE TABLE IF NOT EXISTS unionRequest (player TEXT PRIMARY KEY REFERENCES player(id), "
    "home TEXT NOT NULL REFERENCES unions(id) ON DELETE CASCADE, since INTEGER NOT NULL) STRICT;"
    "CREATE INDEX IF NOT EXISTS unionRequests ON unionRequest (home);"
    "CREATE TABLE IF NOT EXISTS unionInvite (receiver TEXT NOT NULL, home TEXT NOT NULL REFERENCES unions(id) ON DELETE CASCADE, "
    "sender TEXT NOT NULL, since INTEGER NOT NULL, PRIMARY KEY (receiver, home)) STRICT;",
    {"ALTER TABLE unionScore ADD COLUMN first INTEGER NOT NULL DEFAULT 0", "UPDATE unionScore SET first = max(score, 0)"});

// Never returns. NeedSeat and others rely on that and use a value right after the check that would
// have refused.
void RefuseNow(const std::string& why) { throw RpcException(RpcStatus::FailedPrecondition, why); }

UnionWorld::UnionWorld(ServerPlayer& caller) : caller(caller), world(caller.world), now(caller.now) {
    // The rows are written in the order of the list, so the last one being there stands for all of
    // them, and this costs one query for each call. A union added to the list must therefore go to
    // its end; put in the middle it would not be noticed.
    if (world.First<int>("SELECT 1 FROM unions WHERE id = ?", InventedUnion::All().back().id)) return;
    for (const InventedUnion& each : InventedUnion::All())
        world.Do("INSERT OR IGNORE INTO unions VALUES (?1, ?2, upper(?1), ?3, ?4, ?5, ?6, 0, 0)", each.id, each.name, each.description,
                 each.avatar, each.open, each.lang);
}

std::optional<UnionWorld::Seat> UnionWorld::FindSeat(const std::string& player) {
    // The row comes first, since an invented person who has moved has one, and it outweighs the
    // home that his id tells. Without a row he counts as a plain Member of that home, even if
    // Members shows him as its leader.
    if (const auto row = world.First<std::string, int>("SELECT home, role FROM unionMember WHERE player = ?", player))
        return Seat{std::get<0>(*row), UserUnionRole(std::get<1>(*row))};
    if (const InventedUnion* home = InventedUnion::HomeOf(player)) return Seat{home->id, UserUnionRole::Member};
    return {};
}

UnionWorld::Seat UnionWorld::NeedSeat() {
    const std::optional<Seat> seat = FindSeat(caller.id);
    if (!seat) RefuseNow("the player is in no union");
    return *seat;
}

UnionWorld::Seat UnionWorld::NeedLeader() {
    Seat seat = NeedSeat();
    if (!IsLeader(seat.role)) throw RpcException(RpcStatus::PermissionDenied, "only leaders may do that");
    return seat;
}

UnionPerson UnionWorld::FindPerson(const std::string& id) {
    // Invented people have no row in player, so they have to be caught before the query.
    if (const InventedUnion* home = InventedUnion::HomeOf(id)) return home->PersonOf(id, now);
    const auto row = world.First<std::string, std::string, std::int64_t, std::int64_t>(
        "SELECT name, avatar, ifnull(score, 0), ifnull(seen, 0) FROM player LEFT JOIN unionScore ON player = id WHERE id = ?", id);
    // An unknown id gives a person with an empty id, which is what union_invite looks for. A
    // player who never sent a score is found all the same, with 0 for score and seen, thanks to
    // the LEFT JOIN.
    if (!row) return {};
    const auto& [name, avatar, score, seen] = *row;
    return {id, name, avatar, score, seen};
}

PlayerBaseInfo UnionWorld::Introduce(const std::string& id) {
    const UnionPerson person = FindPerson(id);
    return {id, person.name, person.avatar};
}

std::vector<UnionWorld::Member> UnionWorld::Members(const std::string& home) {
    std::vector<Member> members;
    // Both joins are LEFT so that a member without a row in player or unionScore is still counted;
    // otherwise the union would seem to have more room than it has. The lives given are those of
    // the last seven days up to now, not of a calendar week.
    for (auto& [id, role, name, avatar, score, seen, given] :
         world.Find<std::string, int, std::string, std::string, std::int64_t, std::int64_t, int>(
             "SELECT m.player, role, ifnull(name, ''), ifnull(avatar, ''), ifnull(score, 0), ifnull(seen, 0), "
             "(SELECT count(*) FROM unionAssist WHERE giver = m.player AND since > ?) "
             "FROM unionMember m LEFT JOIN player ON id = m.player LEFT JOIN unionScore s ON s.player = m.player "
             "WHERE home = ? ORDER BY m.since",
             now - 7 * 86400, home)) {
        const InventedUnion* isFrom = InventedUnion::HomeOf(id);
        members.push_back({isFrom ? isFrom->PersonOf(id, now) : UnionPerson{id, name, avatar, score, seen, given}, UserUnionRole(role)});
    }
    if (const InventedUnion* invented = InventedUnion::Find(home)) {
        // The first one who is still at home leads and all after him are Members. If the first of
        // three has moved, continue skips him before the exchange, so the second gets SuperAdmin
        // and the third Member.
        UserUnionRole role = UserUnionRole::SuperAdmin;
        for (UnionPerson& person : invented->People(now)) {
            if (world.First<int>("SELECT 1 FROM unionMember WHERE player = ?", person.id)) continue;   // he has moved
            members.emplace_back(std::move(person), std::exchange(role, UserUnionRole::Member));
        }
    }
    // Leaders on top, then by score. Being stable, it leaves those with equal role and score in
    // the order they came in.
    std::ranges::stable_sort(members,
                             [](const Member& a, const Member& b) { return a.role != b.role ? a.role < b.role : a.score > b.score; });
    return members;
}

std::vector<std::string> UnionWorld::RealMembers(const std::string& home) {
    // Invented people at home have no row and can't turn up here; those who have moved do have one
    // and are taken out below.
    std::vector<std::string> ids = world.Find<std::string>("SELECT player FROM unionMember WHERE home = ?", home);
    std::erase_if(ids, [](const std::string& id) { return bool(InventedUnion::HomeOf(id)); });
    return ids;
}

Union UnionWorld::Show(const std::string& home) {
    const auto row = world.First<std::string, std::string, std::string, std::string, int, std::int64_t>(
        "SELECT name, tag, description, avatar, open, minLevel FROM unions WHERE id = ?", home);
    // An empty ID is the sign for a union that doesn't exist. ShowAll, NeedRoom and union_info all
    // go by it.
    if (!row) return {};
    Union shown;
    shown.ID = home;
    std::tie(shown.name, shown.tag, shown.description, shown.avatar, shown.open, shown.minLevel) = *row;
    shown.maxCount = mostMembers;
    for (const Member& member : Members(home)) {
        ++shown.currentCount;
        shown.weeklyAssistsCount += member.givenThisWeek;
        shown.totalScore += member.score;
    }
    // Lives for each member and day: 42 given in the week by 6 members make 42 / 7 / 6 = 1. The
    // max keeps a union without members from dividing by zero.
    shown.activity = float(shown.weeklyAssistsCount) / 7 / float(std::max(1, shown.currentCount));
    return shown;
}

std::vector<Union> UnionWorld::ShowAll(const std::vector<std::string>& homes) {
    std::vector<Union> all;
    // Keeps the order of the ids, on which the sorting by name in union_find depends.
    for (const std::string& home : homes)
        if (Union shown = Show(home); !shown.ID.empty()) all.push_back(std::move(shown));
    return all;
}

UnionPlayersList UnionWorld::Show(const std::vector<Member>& members) {
    UnionPlayersList list;
    // Online is one whose last sign is less than 150 seconds old: seen at 1000, he is online at
    // 1149 and no longer at 1150.
    for (const Member& member : members)
        list.players.push_back(
            {member.id, member.avatar, member.name, member.role, member.givenThisWeek, member.seen + onlineSeconds > now, member.seen});
    return list;
}

UnionPlayersLeaderboard UnionWorld::Rank(const std::vector<Member>& members) {
    UnionPlayersLeaderboard board;
    for (const Member& member : members) board.records.push_back({member.id, member.score});
    // Members puts leaders first, so a ranking needs its own order. Equal scores get different
    // ranks, in the order in which they were passed in.
    std::ranges::stable_sort(board.records, std::greater(), &UnionPlayerLeaderboardRecord::score);
    for (std::size_t i = 0; i < board.records.size(); ++i) board.records[i].rank = std::int64_t(i);
    return board;
}

UnionsState UnionWorld::StateOf(const std::string& player) {
    UnionsState state;
    // Request and invites come before the question of a seat, because a player without a union has
    // them too. Everything that needs a home follows after the early return.
    if (const auto asked = world.First<std::string>("SELECT home FROM unionRequest WHERE player = ?", player))
        state.joinRequestOut.asked = Show(*asked);
    for (const auto& [sender, home] :
         world.Find<std::string, std::string>("SELECT sender, home FROM unionInvite WHERE receiver = ? ORDER BY since", player))
        state.invites.push_back({Introduce(sender), Show(home)});
    const std::optional<Seat> seat = FindSeat(player);
    state.unionAssists = Assists(player, seat ? seat->home : "");   // the lives that he was given stay his
    if (!seat) return state;

    const std::vector<Member> members = Members(seat->home);
    state.own.own = Show(seat->home);
    state.own.role = seat->role;
    state.unionPlayers = Show(members);
    state.leaderboards.unionPlayersLeaderboard = Rank(members);
    state.offerGifts = Gifts(seat->home);
    // Who wants to come in is shown to leaders only; for plain Members the list stays empty.
    if (IsLeader(seat->role))
        for (const std::string& sender :
             world.Find<std::string>("SELECT player FROM unionRequest WHERE home = ? ORDER BY since", seat->home))
            state.own.joinRequests.push_back({Introduce(sender), FindPerson(sender).score});
    return state;
}

void UnionWorld::NeedRoom(const std::string& home) {
    const Union shown = Show(home);
    // Has to be asked first: an empty Union has 0 of 0 members and would pass for full.
    if (shown.ID.empty()) RefuseNow("there is no such union");
    if (shown.IsFull()) RefuseNow("the union is full");
}

/// From wherever he is now.
void UnionWorld::Join(const std::string& player, const std::string& home, UserUnionRole role) {
    // The player is the key of unionMember, so the old row must go before the new one is written.
    // Nobody may be joined to the union he is in already: if he is its last real member, Leave
    // deletes it and the INSERT has no union to refer to.
    Leave(player);
    world.Do("INSERT INTO unionMember VALUES (?, ?, ?, ?)", player, home, int(role), now);
    // His request goes, whichever union it was for, so that no leader can move him later on. Of
    // the invites only the one from here goes, and he may still follow the others.
    world.Do("DELETE FROM unionRequest WHERE player = ?", player);
    world.Do("DELETE FROM unionInvite WHERE receiver = ? AND home = ?", player, home);
    TellMembers(home, UnionNews::PlayerJoin, UnionChange{player});
}

/// A union needs a leader who is real, and ends without one. Invented people go back to where they came from.
void UnionWorld::Leave(const std::string& player) {
    // Deletes and reads in one step, as home and role are needed after the row is gone. Somebody
    // invented who is at home has no row, and nothing happens.
    const auto row = world.First<std::string, int>("DELETE FROM unionMember WHERE player = ? RETURNING home, role", player);
    if (!row) return;
    const auto& [home, role] = *row;
    // Counted after the DELETE, so he who leaves is no longer among them.
    const std::vector<std::string> left = RealMembers(home);
    if (left.empty() && !InventedUnion::Find(home)) {
        // Members, requests and invites go with it, as their tables say ON DELETE CASCADE.
        // Invented people who had moved here lose their row that way and are at home again.
        world.Do("DELETE FROM unions WHERE id = ?", home);
        return;
    }
    TellMembers(home, UnionNews::PlayerLeave, UnionChange{player});
    if (UserUnionRole(role) != UserUnionRole::SuperAdmin) return;
    // An Admin goes before a Member however long that one has been here, and among equals the
    // earliest wins: an Admin since 500 comes before a Member since 100. A slash in the id marks
    // somebody invented.
    const std::string next = *world.First<std::string>(
        "SELECT player FROM unionMember WHERE home = ? AND instr(player, '/') = 0 ORDER BY role, since LIMIT 1", home);
    world.Do("UPDATE unionMember SET role = ? WHERE player = ?", int(UserUnionRole::SuperAdmin), next);
    TellMembers(home, UnionNews::AdminChanged, UnionChange{next});
}

/// He may have played long before he comes here. Who brings more than anybody believes at once has it some days later.
void UnionWorld::SetScore(std::int64_t score) {
    if (score < 0 || score > 100000) throw RpcException(RpcStatus::InvalidArgument, "nobody has come so far");
    const auto known =
        world.First<std::int64_t, std::int64_t, std::int64_t>("SELECT score, first, since FROM unionScore WHERE player = ?", caller.id);
    // A newcomer starts with at most 1000. One who says 5000 gets 1000 for both first and score,
    // and his time starts now.
    const auto [before, first, since] = known.value_or(std::tuple(std::int64_t(0), std::min(score, mostAtFirst), now));
    // The bound grows from first and since, not from the stored score, so sending often gains
    // nothing. A smaller score is taken as it is, and what is stored can go down.
    score = std::min(score, known ? first + MostEarned(caller, since, mostADay) : first);
    // On a conflict first and since are left alone. If they were renewed, each call would lift the
    // bound for the next one.
    world.Do(
        "INSERT INTO unionScore (player, score, since, seen, first) VALUES (?1, ?2, ?3, ?3, ?2) "
        "ON CONFLICT (player) DO UPDATE SET score = excluded.score, seen = excluded.seen",
        caller.id, score, now);
    // The members hear only of a change. A very first score, or the same one again, goes without
    // news.
    if (const std::optional<Seat> seat = FindSeat(caller.id); seat && known && before != score)
        TellMembers(seat->home, UnionNews::SetScore, UnionSetScore{caller.id, score});
}

void UnionWorld::LetInventedAct(const std::string& home) {
    // Only invented unions answer requests by themselves; elsewhere they wait for a leader. The
    // room is counted anew for each one, since every Join takes a place, and who finds it full
    // keeps his request for another time.
    if (InventedUnion::Find(home))
        for (const auto& [player, since] :
             world.Find<std::string, std::int64_t>("SELECT player, since FROM unionRequest WHERE home = ?", home))
            if (AnswersAt(home, std::min(since, now)) <= now && !Show(home).IsFull()) {
                Join(player, home);
                caller.Tell(player, int(UnionNews::JoinAnswer), UnionChange{player});
            }
    // Holds for real unions as well: invented people who were invited there come once their time
    // is reached. Join removes the invite, so each is followed once.
    for (const auto& [receiver, since] :
         world.Find<std::string, std::int64_t>("SELECT receiver, since FROM unionInvite WHERE home = ? AND instr(receiver, '/') > 0", home))
        if (AnswersAt(receiver, std::min(since, now)) <= now && !Show(home).IsFull()) Join(receiver, home);
    LetInventedGive(home);
}

}
