#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "platform/client/NewsLine.h"

namespace velmora {

class GameServerAuth;
class INetworkInfoProvider;

/// Keeps a line to the server open on which it tells what happens, as long as the player is online and agrees to it.
class SocketAPI : public Object {
public:
    CallbackList<> SocketConnected;   // also after a gap, in which something may have been missed
    CallbackList<> SocketClosed;      // it opens again by itself
    CallbackList<ServerNotification> ReceivedNotification;
    CallbackList<ChannelMessage> ReceivedChannelMessage;

    void Connect();
    bool IsConnected() const { return line && line->GetState() == NewsLine::State::Open; }

private:
    Task<> StayConnected();
    Task<> Open();
    Task<> Hear();
    void Tell(const std::string& news);
    Task<> PauseAfter(bool wasConnected);
    bool MayConnect() const;

    std::shared_ptr<NewsLine> line;
    AnyTask staying;    // goes on for ever
    double pause = 1;   // seconds until the next attempt
    GameServerAuth& auth = Inject();
    INetworkInfoProvider& network = Inject();
};

}
