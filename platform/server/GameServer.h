#pragma once
#include "core/network/RpcException.h"
#include "engine/message/Message.h"
#include "engine/record/Fields.h"
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

namespace velmora {

class ServerWorld;
struct ServerPlayer;

struct ServerCall {
    std::string name;    // "union_create"
    std::string token;   // of the caller's session
    std::string body;    // what he asks, as JSON; may be empty
    std::int64_t now = 0;
};

struct ServerReply {
    RpcStatus status{};
    std::string body;   // the answer as JSON, or what was wrong
};

/// How a reply that is not OK looks on the network.
struct ServerRefusal {
    RpcStatus code{};
    std::string message;
    void Describe(Fields& f) { f(FIELDS(code, message)); }
};

/// Lets one player call for a while, and then ask for the next one. Both tokens are secrets.
struct ServerSession {
    std::string UserId;
    std::string AuthToken, RefreshToken;
    int AuthSeconds = 0, RefreshSeconds = 0;   // that they last from now on
    void Describe(Fields& f) { f(FIELDS(UserId, AuthToken, RefreshToken, AuthSeconds, RefreshSeconds)); }
};

/// What a session begins with: the secret that the player's save keeps.
struct ServerLogin {
    std::string Id;
    void Describe(Fields& f) { f(FIELDS(Id)); }
};
struct ServerRenewal {
    std::string RefreshToken;
    void Describe(Fields& f) { f(FIELDS(RefreshToken)); }
};

/// What a player is told unasked. The code says which feature it is for.
struct ServerNotification {
    int Code = 0;
    std::string Content;   // JSON
    void Describe(Fields& f) { f(FIELDS(Code, Content)); }
};

/// Messages are asked and answered like described records.
inline std::string ToJson(const Message& message) { return message.ToJson(); }
inline void FromJson(std::string_view text, Message& message) { message.MergeFromJson(text); }

/// What somebody has written where several read it: all on the channel are told.
struct ChannelMessage {
    static constexpr int Notice = -1;   // the code by which players are told

    std::string ChannelId, GroupId, RoomName;
    std::string MessageId, SenderId, UserName;
    int Code = 0;
    std::string Content;           // JSON
    std::int64_t CreateTime = 0;   // seconds since 1970
    void Describe(Fields& f) { f(FIELDS(ChannelId, GroupId, RoomName, MessageId, SenderId, UserName, Code, Content, CreateTime)); }
};

/// Answers the calls of all players, from the rows that the features bring (platform/server/ServerAnswer.h). Any thread may ask.
/// Without a session it knows "session_begin" and "session_renew" only.
class GameServer {
public:
    static constexpr std::size_t mostBytes = 1 << 18;   // of one call

    static std::string FileIn(const std::string& folder) { return folder + "/Server.db"; }
    explicit GameServer(std::string file);
    ~GameServer();

    /// Each call is done whole or not at all, and stands on the disk before its answer goes out.
    ServerReply Answer(const ServerCall& call);

    /// All that it knows, to go on with it elsewhere. None before the first call.
    std::optional<std::string> Copy();
    /// Goes on with that. False when it makes no sense: then all stays as it is.
    bool TakeOver(const std::string& copy);

    /// Takes a ServerNotification as JSON, on any thread and quickly. An empty text: the player has opened other lines, and this one ends.
    using Hear = std::function<void(const std::string& notification)>;
    /// Tells the session's player what happens, for as long as the answer is kept. None: there is no such session.
    std::shared_ptr<Hear> Listen(const std::string& token, std::int64_t now, Hear hear);

private:
    void Open();
    void BeginAnew();
    std::string Do(const ServerCall& call);
    void TellNews();
    ServerSession Begin(const std::string& login, std::int64_t now);
    ServerSession Renew(const std::string& refreshToken, std::int64_t now);
    ServerSession Give(const std::string& player, std::int64_t now);
    ServerPlayer WhoCalls(const ServerCall& call);

    const std::string file;
    std::mutex lock;
    std::unique_ptr<ServerWorld> world;                          // from the first call on
    std::string fault;                                           // of the last call; a full disk is told once
    std::vector<std::pair<std::string, std::string>> news;       // for whom, and what; told once the call has ended well
    std::multimap<std::string, std::weak_ptr<Hear>> listeners;   // by player
};

}
