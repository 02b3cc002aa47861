/*
 * Answers the calls that players make about unions, by tying the name of each call to a function.
 * Such a function gets the caller, with his world and time, and often a payload; it puts a
 * UnionWorld over him, checks his seat, his role, the texts or the room, and then writes. What
 * several calls share, such as Join, Leave and SetScore, is in UnionWorld, while the rows of
 * requests and invites are partly written here. A refusal is an exception that ends the call.
 * Calls that move the caller answer with his whole new state, and others hear of it as UnionNews.
 */
#include "engine/Format.h"
#include "engine/Random.h"
#include "engine/ui/RichTextHelper.h"
#include "people/names/Letters.h"
#include "people/names/NameHandlerHelper.h"
#include "people/unions/UnionWorld.h"
#include "platform/server/ServerRules.h"
#include <algorithm>
#include <charconv>

namespace velmora {

static constexpr std::size_t shortestName = 3, longestName = 16, longestDescription = 120;   // letters
// A longer list of ids is refused by unions_info, while union_get_recommended and union_find
// quietly cut their limit to it.
static constexpr int mostListed = 100;
static constexpr int mostInvites = 20;   // that wait for one player

// Which words are rude is asked by the games, which know their player's language. Here a text only has to be one.
static void CheckLook(const std::string& name, const std::string& description, const std::string& avatar) {
    if (RemoveRichText(name) != name || RemoveRichText(description) != description)   // nobody would see it
        throw RpcException(RpcStatus::InvalidArgument, "that is markup");
    // Name and description are measured by what ToLetters makes of them, the avatar further down
    // by its bytes. The bounds themselves pass: 3 and 16 letters are a name, 2 and 17 are not.
    const std::size_t letters = ToLetters(name).size();
    if (letters < shortestName || letters > longestName || !NameHandlerHelper::HasOnlyAllowedSymbols(name))
        throw RpcException(RpcStatus::InvalidArgument, "that is no name for a union");
    if (ToLetters(description).size() > longestDescription || !NameHandlerHelper::HasOnlyAllowedSymbolsAndSpaces(description))
        throw RpcException(RpcStatus::InvalidArgument, "that is no description");
    if (avatar.size() > 40 || !NameHandlerHelper::HasOnlyAllowedSymbols(avatar))
        throw RpcException(RpcStatus::InvalidArgument, "that is no emblem");
}

// Reading the state also moves things on, as invented people act only when somebody looks. The
// order matters: the union he has asked may let him in right here, so his seat is looked up after
// that, and the state is put together last. One who never sent a score has no row to mark as seen,
// and the UPDATE then changes nothing.
static const ServerAnswer getState("union_get_state", [](ServerPlayer& caller) {
    UnionWorld unions(caller);
    caller.world.Do("UPDATE unionScore SET seen = ? WHERE player = ?", caller.now, caller.id);
    if (const auto asked = caller.world.First<std::string>("SELECT home FROM unionRequest WHERE player = ?", caller.id))
        unions.LetInventedAct(*asked);
    if (const auto seat = unions.FindSeat(caller.id)) unions.LetInventedAct(seat->home);
    return unions.StateOf(caller.id);
});

// The number is a claim and isn't stored as it comes: SetScore holds it down to what the player
// can have earned by now.
static const ServerAnswer setScore("union_set_score", [](ServerPlayer& caller, const SetUnionScorePayload& asked) {
    UnionWorld(caller).SetScore(asked.score);
});

// Finding one.

static const ServerAnswer info("union_info", [](ServerPlayer& caller, const UnionInfoPayload& asked) {
    UnionWorld unions(caller);
    UnionInfo info{unions.Show(asked.id)};
    // For an unknown id Show gives a Union without an ID instead of throwing, so this has to be
    // asked before anything is built on it.
    if (info.shown.ID.empty()) throw RpcException(RpcStatus::NotFound, "there is no such union");
    // Read once for both the list and the ranking, so the two can't differ in who belongs to the
    // union.
    const std::vector<UnionWorld::Member> members = unions.Members(asked.id);
    info.unionPlayers = unions.Show(members);
    info.leaderboards.unionPlayersLeaderboard = unions.Rank(members);
    return info;
});

static const ServerAnswer infos("unions_info", [](ServerPlayer& caller, const UnionsInfoPayload& asked) {
    if (asked.unions.size() > mostListed) throw RpcException(RpcStatus::InvalidArgument, "so many can't be shown");
    // Ids that no longer exist are left out by ShowAll. The answer can be shorter than the
    // question and has to be matched by ID, not by position.
    return FindUnionResponse{{UnionWorld(caller).ShowAll(asked.unions)}};
});

static const ServerAnswer recommended("union_get_recommended", [](ServerPlayer& caller, const GetRecommendedUnionsPayload& asked) {
    UnionWorld unions(caller);
    // Setting the low 21 bits gives the highest number within the hotel. A level of 5 becomes
    // 2097151, so a union that asks for 7 in the same hotel is still found, just as Admits would
    // let him in.
    const std::int64_t hotel = asked.minLevel | ((1 << 21) - 1);   // with any of its levels
    const int limit = std::clamp(asked.limit, 1, mostListed);
    UnionsList list;
    for (const bool isForeign : {false, true}) {   // those of his language first, and the emptiest on top: there one is needed most
        // The second turn asks only for what the first left open. With a limit of 10 and three
        // full unions among ten found, 7 stay and the foreign ones may fill 3; once nothing is
        // open the LIMIT is 0 and no row comes.
        const std::vector<std::string> ids = caller.world.Find<std::string>(
            "SELECT id FROM unions WHERE minLevel <= ?1 AND id NOT IN (SELECT home FROM unionMember WHERE player = ?2) "
            "AND (language <> (SELECT language FROM player WHERE id = ?2)) = ?3 ORDER BY random() LIMIT ?4",
            hotel, caller.id, int(isForeign), limit - int(list.unions.size()));
        // How full a union is stands in no column and is known only after its members are counted.
        // So full ones go after the LIMIT was applied, and the list may end up shorter than asked.
        std::vector<Union> some = unions.ShowAll(ids);
        std::erase_if(some, &Union::IsFull);
        // Sorted within each turn, before it is appended: sorting the whole list would put emptier
        // foreign unions ahead of those in his language.
        std::ranges::stable_sort(some, {}, &Union::currentCount);
        std::ranges::move(some, std::back_inserter(list.unions));
    }
    return list;
});

static const ServerAnswer find("union_find", [](ServerPlayer& caller, const FindUnionPayload& asked) {
    UnionWorld unions(caller);
    int offset = 0;
    // The cursor is the offset of the next page as text. If it is empty or no number, from_chars
    // leaves the 0 and the search starts from the top.
    std::from_chars(asked.cursor.data(), asked.cursor.data() + asked.cursor.size(), offset);
    const int limit = std::clamp(asked.limit, 1, mostListed);
    const std::vector<std::string> ids = caller.world.Find<std::string>(
        "SELECT id FROM unions WHERE (?1 = '' OR id = ?1) AND (?2 = '' OR tag = upper(?2)) AND (?3 = '' "
        "OR instr(lower(name), lower(?3)) > 0) "
        "AND (?4 = '' OR language = ?4) AND (?5 < 0 OR open = ?5) ORDER BY name, id LIMIT ?6 OFFSET ?7",
        asked.id, asked.tag, asked.name, asked.langTag, asked.open, limit, std::max(offset, 0));
    // Only a full page gets a cursor. From offset 20 with a limit of 20, twenty ids give "40" and
    // thirteen give an empty one, which ends the search. If the last page happens to be full, one
    // more call finds nothing.
    return FindUnionResponse{{unions.ShowAll(ids)}, int(ids.size()) == limit ? Format("{0}", offset + limit) : ""};
});

// Coming and going.

static const ServerAnswer create("union_create", [](ServerPlayer& caller, const CreateUnionPayload& asked) {
    UnionWorld unions(caller);
    if (unions.FindSeat(caller.id)) RefuseNow("the player is in a union");
    CheckLook(asked.name, asked.description, asked.avatar);
    // Comes after the refusals above, so a founder with a bad name doesn't get as far as this.
    CheckPace(caller, "union_create", 5, 86400);
    const std::string id = DrawId();
    std::string tag = id.substr(0, 6);
    // union_find compares the tag with upper() of what was typed, so these six letters are stored
    // as capitals.
    std::ranges::transform(tag, tag.begin(), [](char letter) { return char(std::toupper(letter)); });
    if (caller.world.First<int>("SELECT 1 FROM unions WHERE tag = ?", tag)) tag = id.substr(0, 10);
    // The values follow the order of the columns in the table, without naming them. A new column
    // there needs a value here and in the constructor of UnionWorld.
    caller.world.Do("INSERT INTO unions VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)", id, asked.name, tag, asked.description, asked.avatar,
                    asked.open, asked.langTag.substr(0, 20), std::max<std::int64_t>(0, asked.minLevel), caller.now);
    // Before Join, while he has no seat: the score is then in place when the members hear of him.
    // Join in turn needs the row of the union, to which unionMember refers.
    unions.SetScore(asked.ownerScore);
    unions.Join(caller.id, id, UserUnionRole::SuperAdmin);
    return JoinUnionResponse{unions.StateOf(caller.id)};
});

/// An open union takes him from wherever he is. From a closed one he gets an answer later, and stays where he is until then.
static const ServerAnswer join("union_join", [](ServerPlayer& caller, const JoinUnionPayload& asked) {
    UnionWorld unions(caller);
    unions.NeedRoom(asked.unionID);
    const Union wanted = unions.Show(asked.unionID);
    if (!wanted.Admits(asked.userLevel)) RefuseNow("the player has not come so far");
    unions.SetScore(asked.userScore);
    // He must not go through Join here. It begins with Leave, which would cost him his role, and
    // would delete the union if he were its only real member.
    if (const auto seat = unions.FindSeat(caller.id); seat && seat->home == asked.unionID)
        return JoinUnionResponse{unions.StateOf(caller.id)};
    if (wanted.open) unions.Join(caller.id, asked.unionID);
    else {
        // The player is the key, so he waits for one union at a time. Asking a second one replaces
        // the first request and starts the waiting anew.
        caller.world.Do(
            "INSERT INTO unionRequest VALUES (?, ?, ?) ON CONFLICT (player) DO UPDATE SET home = excluded.home, since = excluded.since",
            caller.id, asked.unionID, caller.now);
        unions.TellMembers(asked.unionID, UnionNews::JoinRequest, UnionChange{caller.id});
    }
    return JoinUnionResponse{unions.StateOf(caller.id)};
});

// Without a request the DELETE finds no row, and the call still succeeds.
static const ServerAnswer cancelJoin("union_cancel_join",
                                     [](ServerPlayer& caller) { caller.world.Do("DELETE FROM unionRequest WHERE player = ?", caller.id); });

static const ServerAnswer leave("union_leave", [](ServerPlayer& caller) {
    UnionWorld unions(caller);
    // Leave does nothing for one without a seat; this makes it a refusal that he gets to see.
    unions.NeedSeat();
    unions.Leave(caller.id);
});

static const ServerAnswer invite("union_invite", [](ServerPlayer& caller, const InviteToUnionPayload& asked) {
    UnionWorld unions(caller);
    const auto [home, role] = unions.NeedSeat();
    if (!IsLeader(role) && !unions.Show(home).open)
        throw RpcException(RpcStatus::PermissionDenied, "only leaders invite into a closed union");
    CheckPace(caller, "union_invite", 40, 3600);
    if (unions.FindPerson(asked.receiverID).id.empty()) throw RpcException(RpcStatus::NotFound, "there is no such player");
    if (const auto seat = unions.FindSeat(asked.receiverID); seat && seat->home == home) RefuseNow("he is here already");
    if (*caller.world.First<int>("SELECT count(*) FROM unionInvite WHERE receiver = ?", asked.receiverID) >= mostInvites)
        RefuseNow("he has enough to choose from");
    // Receiver and union are the key together. A second invite from the same union changes
    // nothing, and the first sender and time stay.
    caller.world.Do("INSERT OR IGNORE INTO unionInvite VALUES (?, ?, ?, ?)", asked.receiverID, home, caller.id, caller.now);
    caller.Tell(asked.receiverID, int(UnionNews::UserInvite), UnionChange{caller.id});
});

static const ServerAnswer answerInvite("union_answer_invite", [](ServerPlayer& caller, const AnswerInvitePayload& asked) {
    UnionWorld unions(caller);
    // The number of deleted rows tells whether there was an invite at all. Saying no needs nothing
    // more than this.
    if (!caller.world.Do("DELETE FROM unionInvite WHERE receiver = ? AND home = ?", caller.id, asked.unionID))
        RefuseNow("nobody has invited the player there");
    if (asked.accepted) {
        // An invite replaces the consent of the leaders, so open isn't asked here. The level and
        // the room still count.
        if (!unions.Show(asked.unionID).Admits(asked.userLevel)) RefuseNow("the player has not come so far");
        unions.NeedRoom(asked.unionID);
        unions.SetScore(asked.userScore);
        unions.Join(caller.id, asked.unionID);
    }
    return JoinUnionResponse{unions.StateOf(caller.id)};
});

// For leaders.

static const ServerAnswer answerJoin("union_answer_join_request", [](ServerPlayer& caller, const AnswerJoinRequestPayload& asked) {
    UnionWorld unions(caller);
    const std::string home = unions.NeedLeader().home;
    // Asking for the home too keeps a leader from answering a request that went to another union.
    if (!caller.world.First<int>("SELECT 1 FROM unionRequest WHERE player = ? AND home = ?", asked.userID, home))
        throw RpcException(RpcStatus::NotFound, "The union doesn't contain a join request from this user!");
    // Join deletes the request itself, so only a no has to do it here. His level isn't looked at
    // again, as union_join checked it when he asked.
    if (asked.accepted) {
        unions.NeedRoom(home);
        unions.Join(asked.userID, home);
    } else caller.world.Do("DELETE FROM unionRequest WHERE player = ?", asked.userID);
    caller.Tell(asked.userID, int(UnionNews::JoinAnswer), UnionChange{caller.id});
});

static const ServerAnswer kick("union_users_kick", [](ServerPlayer& caller, const KickGroupUsersParams& asked) {
    UnionWorld unions(caller);
    const UnionWorld::Seat own = unions.NeedLeader();
    for (const std::string& id : asked.userIDs) {
        const auto seat = unions.FindSeat(id);
        if (!seat || seat->home != own.home) RefuseNow("he is not here any more");
        // A smaller value is a higher role. An Admin (1) can send away a Member (2), but neither
        // another Admin nor the SuperAdmin (0).
        if (seat->role <= own.role) throw RpcException(RpcStatus::PermissionDenied, "only those below him");   // which he himself is not
        unions.Leave(id);
        // His seat is gone by now, so he is told on his own, apart from the news that Leave gives
        // the members.
        caller.Tell(id, int(UnionNews::Kick), UnionChange{id});
    }
});

static const ServerAnswer setOwner("union_set_owner", [](ServerPlayer& caller, const SetUnionOwnerPayload& asked) {
    UnionWorld unions(caller);
    const UnionWorld::Seat own = unions.NeedLeader();
    const auto seat = unions.FindSeat(asked.userId);
    if (own.role != UserUnionRole::SuperAdmin) throw RpcException(RpcStatus::PermissionDenied, "only its leader can hand the union over");
    // Somebody invented is refused even when he sits in this union, because Leave, too, picks only
    // real people as leaders.
    if (!seat || seat->home != own.home || asked.userId == caller.id || InventedUnion::HomeOf(asked.userId))
        RefuseNow("the union can't be handed over to him");
    // Both updates belong together, so that the union keeps exactly one SuperAdmin. The old one
    // becomes a plain Member, not an Admin.
    caller.world.Do("UPDATE unionMember SET role = ? WHERE player = ?", int(UserUnionRole::Member), caller.id);
    caller.world.Do("UPDATE unionMember SET role = ? WHERE player = ?", int(UserUnionRole::SuperAdmin), asked.userId);
    unions.TellMembers(own.home, UnionNews::AdminChanged, UnionChange{asked.userId});
});

static const ServerAnswer update("union_update", [](ServerPlayer& caller, const UpdateUnionPayload& asked) {
    UnionWorld unions(caller);
    const std::string home = unions.NeedLeader().home;
    CheckLook(asked.name, asked.description, asked.avatar);
    // Tag and language stay as they were at the founding. A higher minLevel sends nobody away,
    // since it is looked at only when somebody wants to come in.
    caller.world.Do("UPDATE unions SET name = ?, description = ?, avatar = ?, open = ?, minLevel = ? WHERE id = ?", asked.name,
                    asked.description, asked.avatar, asked.open, std::max<std::int64_t>(0, asked.minLevel), home);
    unions.TellMembers(home, UnionNews::Update, UnionChange{caller.id});
});

}
