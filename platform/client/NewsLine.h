#pragma once
#include "platform/server/GameServer.h"
#include <atomic>

namespace velmora {

/// An open line on which a server tells news. It closes when it ends, or when the server hangs up.
class NewsLine {
public:
    NewsLine(const std::string& address, const std::string& token);
    NewsLine(GameServer& own, const std::string& token, std::int64_t now);
    NewsLine(const NewsLine&) = delete;
    ~NewsLine();

    enum class State { Connecting, Open, Closed, Refused };   // refused: there is no such session
    State GetState() const { return inbox->state; }
    bool HasNews() const { return inbox->hasNews; }
    /// What has come since the last time: each a ServerNotification as JSON.
    std::vector<std::string> Take();

private:
    /// Other threads write into it.
    struct Inbox {
        void Put(std::string notification);
        std::mutex lock;
        std::vector<std::string> news;
        std::atomic<bool> hasNews{false};
        std::atomic<State> state{State::Connecting};
    };
    class Connection;

    const std::shared_ptr<Inbox> inbox = std::make_shared<Inbox>();
    std::shared_ptr<GameServer::Hear> own;
    std::shared_ptr<Connection> connection;
};

}
