/*
 * Holds both ends of friend invitations: the client's calls and the server's answers with their
 * tables. A player gets one lasting link id; a friend who installs with it is recorded under its
 * owner, and later reports that he is done. That report sets isCompleted and sends the inviter a
 * notification, which OnNews turns into SomeoneCompletedYourInvitation. Installation has to be
 * reported before completion, as completion looks for the recorded row.
 */
#include "people/friends/PlayerInviteServerAdapter.h"
#include "engine/Random.h"
#include "people/friends/PlayerInviteLink.h"
#include "platform/client/SocketAPI.h"
#include "platform/server/ServerAnswer.h"

namespace velmora {

static constexpr int completedCode = 100;

PlayerInviteServerAdapter::PlayerInviteServerAdapter() { Listen<&PlayerInviteServerAdapter::OnNews>(socket.ReceivedNotification); }

void PlayerInviteServerAdapter::OnNews(const ServerNotification& news) {
    // The news carries a count as well, but just the code is read here; a listener who needs the
    // number asks for it with CountCompletedFriendInvites.
    if (news.Code == completedCode) SomeoneCompletedYourInvitation();
}

Task<std::string> PlayerInviteServerAdapter::GetInviteLink() {
    const auto answer = co_await CreateFriendInviteLink();
    // A LinkId that is no GUID of 36 letters, such as an empty one, gives no short id and thus an
    // empty link.
    const std::optional<std::string> shortId = UrlFriendlyGuidShortener::TryShorten(answer.ResponseMessage.LinkId);
    co_return shortId ? PlayerInviteShortLinkGenerator::GetInviteLink(*shortId) : "";
}

// The server's side.

static constexpr std::int64_t secondsAsNewcomer = 14 * 86400;   // after that a player is no friend who comes to have a look
static constexpr std::int64_t secondsForHisLevels = 5 * 45;      // nobody plays them faster; who reports too early does so again

// The primary key allows one link per player, and the unique id lets InviterOf find one owner.
static const ServerTable links("friend_link",
                               "CREATE TABLE IF NOT EXISTS friend_link (player TEXT PRIMARY KEY REFERENCES player(id), "
                               "id TEXT NOT NULL UNIQUE) STRICT");
// The friend is the key, so he can belong to one inviter at most.
static const ServerTable invitations("friend_invitation",
                                     "CREATE TABLE IF NOT EXISTS friend_invitation (friend TEXT PRIMARY KEY REFERENCES player(id), "
                                     "inviter TEXT NOT NULL REFERENCES player(id), isCompleted INTEGER NOT NULL DEFAULT 0) STRICT");
// Counting searches by inviter, which the primary key doesn't cover. The index stands after its
// table because statics of one file are constructed in order.
static const ServerTable inviters("friend_inviter", "CREATE INDEX IF NOT EXISTS friend_inviter ON friend_invitation (inviter)");

static std::string InviterOf(ServerPlayer& caller, const PlayerInviteNotifyPayload& asked) {
    const auto owner = caller.world.First<std::string>("SELECT player FROM friend_link WHERE id = ?", asked.LinkId);
    if (!owner) throw RpcException(RpcStatus::NotFound, "nobody has sent this invitation");
    return *owner;
}

static PlayerInviteCountCompletedPlayerInvitesResponse CountFriends(ServerPlayer& caller, const std::string& inviter) {
    // COUNT(*) returns a row even when nothing matches, so there is a value to dereference.
    return {*caller.world.First<int>("SELECT COUNT(*) FROM friend_invitation WHERE inviter = ? AND isCompleted = 1", inviter)};
}

static const ServerAnswer createLink("create_unique_friend_invites_link", [](ServerPlayer& caller) {
    // A second call keeps the first id and throws the newly drawn one away. That is why the id is
    // read back from the table below, and why links already sent stay valid.
    caller.world.Do("INSERT INTO friend_link VALUES (?, ?) ON CONFLICT (player) DO NOTHING", caller.id, DrawId());
    const auto link = caller.world.First<std::string>("SELECT id FROM friend_link WHERE player = ?", caller.id);
    return PlayerInviteCreatePlayerLinkResponse{*link};
});

/// Whoever invites others has played far himself.
static bool IsNewcomer(ServerPlayer& caller) {
    // Two conditions: his account is younger than 14 days, and he has no link of his own.
    return caller.world
        .First<int>("SELECT 1 FROM player WHERE id = ? AND since > ? AND id NOT IN (SELECT player FROM friend_link)", caller.id,
                    caller.now - secondsAsNewcomer)
        .has_value();
}

static const ServerAnswer installed("notify_game_installation_by_friend_invite_link", [](ServerPlayer& caller,
                                                                                         const PlayerInviteNotifyPayload& asked) {
    const std::string inviter = InviterOf(caller, asked);
    if (inviter == caller.id) throw RpcException(RpcStatus::InvalidArgument, "nobody invites himself");
    // A repeated report with the same inviter passes all checks and inserts nothing, even if he is
    // no newcomer any more by then. A different inviter is refused.
    const auto known = caller.world.First<std::string>("SELECT inviter FROM friend_invitation WHERE friend = ?", caller.id);
    if (known && *known != inviter) throw RpcException(RpcStatus::AlreadyExists, "somebody else has invited him");
    if (!known && !IsNewcomer(caller)) throw RpcException(RpcStatus::FailedPrecondition, "he has played for long already");
    if (!known) caller.world.Do("INSERT INTO friend_invitation (friend, inviter) VALUES (?, ?)", caller.id, inviter);
});

static const ServerAnswer count("count_completed_friend_invites", [](ServerPlayer& caller) { return CountFriends(caller, caller.id); });

static const ServerAnswer completed("notify_friend_invite_completed", [](ServerPlayer& caller, const PlayerInviteNotifyPayload& asked) {
    const std::string inviter = InviterOf(caller, asked);
    const auto known =
        caller.world.First<int>("SELECT isCompleted FROM friend_invitation WHERE friend = ? AND inviter = ?", caller.id, inviter);
    if (!known) throw RpcException(RpcStatus::NotFound, "he did not come with this invitation");
    // A repeated report succeeds without telling the inviter a second time.
    if (*known) return;
    // Refuses accounts aged 0 to 224 seconds; from 225 seconds on the report counts.
    if (caller.world.First<int>("SELECT 1 FROM player WHERE id = ? AND since BETWEEN ? AND ?", caller.id, caller.now - secondsForHisLevels + 1, caller.now))
        throw RpcException(RpcStatus::FailedPrecondition, "he can't have played so far already");
    // Updated before counting, so that the number sent to the inviter includes this friend.
    caller.world.Do("UPDATE friend_invitation SET isCompleted = 1 WHERE friend = ?", caller.id);
    caller.Tell(inviter, completedCode, CountFriends(caller, inviter));
});

}
