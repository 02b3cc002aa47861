#pragma once
#include "platform/client/ServerCalls.h"

namespace velmora {

class SocketAPI;

struct PlayerInviteCreatePlayerLinkResponse {
    std::string LinkId;
    void Describe(Fields& f) { f(FIELDS(LinkId)); }
};
struct PlayerInviteCountCompletedPlayerInvitesResponse {
    int Count = 0;
    void Describe(Fields& f) { f(FIELDS(Count)); }
};
struct PlayerInviteNotifyPayload {
    std::string LinkId;   // the inviter's
    void Describe(Fields& f) { f(FIELDS(LinkId)); }
};

/// What the server knows of invitations: who has sent which, who came with it, and who of them has won his levels.
///
/// Each of the calls may be repeated when its answer was lost.
class PlayerInviteServerAdapter : public Object {
public:
    PlayerInviteServerAdapter();

    /// A friend has won his levels. Who was away has missed it.
    CallbackList<> SomeoneCompletedYourInvitation;

    Task<ServerResponse<PlayerInviteCreatePlayerLinkResponse>> CreateFriendInviteLink() {
        return calls.Send<PlayerInviteCreatePlayerLinkResponse>("create_unique_friend_invites_link");
    }
    /// The same as others can open it; empty without an answer.
    Task<std::string> GetInviteLink();
    Task<ServerResponse<>> NotifyInstallationByInviteLink(std::string link) {
        return calls.Send("notify_game_installation_by_friend_invite_link", PlayerInviteNotifyPayload{std::move(link)});
    }
    Task<ServerResponse<PlayerInviteCountCompletedPlayerInvitesResponse>> CountCompletedFriendInvites() {
        return calls.Send<PlayerInviteCountCompletedPlayerInvitesResponse>("count_completed_friend_invites");
    }
    Task<ServerResponse<>> NotifyInstallerCompletedInvitation(std::string link) {
        return calls.Send("notify_friend_invite_completed", PlayerInviteNotifyPayload{std::move(link)});
    }

private:
    void OnNews(const ServerNotification& news);

    ServerCalls calls;
    SocketAPI& socket = Inject();
};

}
