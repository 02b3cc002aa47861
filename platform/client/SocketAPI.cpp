#include "platform/client/SocketAPI.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/network/RpcException.h"
#include "core/utils/JsonParseHelper.h"
#include "platform/client/GameServerAuth.h"
#include <algorithm>

namespace velmora {

static constexpr double firstPause = 1, longestPause = 300;   // seconds between two attempts

void SocketAPI::Connect() {
    if (staying.IsDone()) staying = StayConnected();
}

bool SocketAPI::MayConnect() const { return network.IsNetworkReachable() && auth.IsAllowed(); }

Task<> SocketAPI::StayConnected() {
    for (;;) {
        co_await Until([this] { return MayConnect(); });
        bool wasConnected = false;
        try {
            line = co_await auth.OpenNewsLine();
            wasConnected = co_await Hear();
        } catch (const RpcException&) {   // told already, as a call that has failed
        } catch (const std::exception&) { Log::Exception(); }
        line.reset();
        co_await PauseAfter(wasConnected);
    }
}

/// Until the line is closed, or belongs to another player. False when it never opened.
Task<bool> SocketAPI::Hear() {
    const std::string player = auth.UserId();
    co_await Until([this] { return line->GetState() != NewsLine::State::Connecting; });
    if (!IsConnected()) co_return false;
    SocketConnected();
    const auto isOurs = [this, player] { return MayConnect() && IsConnected() && auth.UserId() == player; };
    while (isOurs()) {
        for (const std::string& text : line->Take()) {
            ServerNotification notification;
            if (TryParse(text, notification)) ReceivedNotification(notification);
        }
        co_await Until([this, isOurs] { return line->HasNews() || !isOurs(); });
    }
    co_return true;
}

/// Longer each time, but over at once when the network comes back.
Task<> SocketAPI::PauseAfter(bool wasConnected) {
    pause = wasConnected ? firstPause : std::min(pause * 2, longestPause);
    co_await Until([this, end = Clock::RealNow() + pause, wasOffline = false]() mutable {
        wasOffline |= !network.IsNetworkReachable();
        return Clock::RealNow() >= end || (wasOffline && network.IsNetworkReachable());
    });
}

}
