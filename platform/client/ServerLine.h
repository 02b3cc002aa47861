#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "platform/server/GameServer.h"

namespace velmora {

class Http;
class NewsLine;
class INetworkInfoProvider;
class TimeController;

/// The way to the game's server. Where no host is named, the game answers itself.
class ServerLine : public Object {
public:
    ServerLine();

    /// Ends with a reply, whatever happens. Only a call that surely never left is repeated: many of them add something.
    Task<ServerReply> Send(std::string host, ServerCall call);
    /// Opens the line on which the server tells the session's player what happens.
    Task<std::shared_ptr<NewsLine>> OpenNewsLine(std::string host, std::string token);

    /// The small world of tournaments, races and clubs in which the game answers itself. None: there is none yet.
    Task<std::optional<std::string>> CopyWorld();
    /// Goes on in another one. False when it makes no sense: then nothing has changed.
    Task<bool> TakeWorld(std::string copy);

private:
    Task<ServerReply> SendTo(std::string host, ServerCall call);

    const std::shared_ptr<GameServer> own;
    Http& http = Inject();
    INetworkInfoProvider& network = Inject();
    TimeController& time = Inject();
};

}
