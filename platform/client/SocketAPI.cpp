/*
 * Runs one endless loop that waits until the player is online and allowed, opens a line, passes on
 * what arrives and pauses before the next attempt. The line is dropped before SocketClosed is
 * fired, so its listeners find IsConnected() false. Failures end up in the loop as exceptions and
 * only lengthen the pause.
 */
#include "platform/client/SocketAPI.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/network/RpcException.h"
#include "core/utils/JsonParseHelper.h"
#include "platform/client/GameServerAuth.h"
#include <algorithm>

namespace velmora {

static constexpr double firstPause = 1, longestPause = 300;   // seconds between two attempts

void SocketAPI::Connect() {
    // A second loop would share the same line and pause, so another call while one is running does
    // nothing.
    if (staying.IsDone()) staying = StayConnected();
}

bool SocketAPI::MayConnect() const { return network.IsNetworkReachable() && auth.IsAllowed(); }

Task<> SocketAPI::StayConnected() {
    for (;;) {
        co_await Until([this] { return MayConnect(); });
        bool wasConnected = false;
        try {
            co_await Open();
            // Set only after Open() has returned: a failed attempt fires no SocketClosed, and its
            // pause doubles.
            wasConnected = true;
            SocketConnected();
            co_await Hear();
        } catch (const RpcException&) {   // told already, as a call that has failed
        } catch (const std::exception&) { Log::Exception(); }
        line.reset();
        if (wasConnected) SocketClosed();
        co_await PauseAfter(wasConnected);
    }
}

/// Throws when the server can't be heard.
Task<> SocketAPI::Open() {
    line = co_await auth.OpenNewsLine();
    const double begin = Clock::RealNow();
    co_await Until([this] { return line->GetState() != NewsLine::State::Connecting; });
    try {
        if (line->GetState() == NewsLine::State::Refused) {
            // Done here because the loop that catches the exception drops the line but leaves the
            // session as it is.
            auth.CloseSession();
            throw RpcException(RpcStatus::Unauthenticated, "the session has ended");
        }
        if (!IsConnected()) throw RpcException(RpcStatus::Unavailable, "the server has not opened its line for news");
        FireCallFinished(auth.Host(), "SocketConnect", Clock::RealNow() - begin);
    } catch (const RpcException&) {
        FireCallFinished(auth.Host(), "SocketConnect", Clock::RealNow() - begin);
        throw;
    }
}

/// Until the line is closed, or belongs to another player.
Task<> SocketAPI::Hear() {
    // Player and asker are copied when listening begins; when either changes, Hear() ends and the
    // loop opens a new line.
    const auto isOurs = [this, player = auth.UserId(), asker = auth.Asker()] {
        return MayConnect() && IsConnected() && auth.UserId() == player && auth.Asker() == asker;
    };
    while (isOurs()) {
        for (const std::string& news : line->Take()) Tell(news);
        co_await Until([this, isOurs] { return line->HasNews() || !isOurs(); });
    }
}

void SocketAPI::Tell(const std::string& news) {
    ServerNotification notification;
    if (!TryParse(news, notification)) return;
    if (notification.Code != ChannelMessage::Notice) return ReceivedNotification(notification);
    ChannelMessage message;
    if (TryParse(notification.Content, message)) ReceivedChannelMessage(message);
}

/// Longer each time, but over at once when the network comes back.
Task<> SocketAPI::PauseAfter(bool wasConnected) {
    // Failures in a row wait 2, 4, 8 and so on to 256, then 300 seconds; after a connection it is
    // 1 again.
    pause = wasConnected ? firstPause : std::min(pause * 2, longestPause);
    // The network must have been seen missing during this pause, or being online would end it at
    // once.
    co_await Until([this, end = Clock::RealNow() + pause, wasOffline = false]() mutable {
        wasOffline |= !network.IsNetworkReachable();
        return Clock::RealNow() >= end || (wasOffline && network.IsNetworkReachable());
    });
}

}
