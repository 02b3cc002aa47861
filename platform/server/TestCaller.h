#pragma once
#include "platform/server/GameServer.h"
#include <ctime>

namespace velmora {

/// Somebody who plays on a server, though there is no game around him.
struct TestCaller {
    /// By a name, or by the secret of a player's save.
    TestCaller(GameServer& server, const std::string& name, std::int64_t now = std::time(nullptr))
        : server(server), login(name.size() < 32 ? name + std::string(40, '.') : name), now(now) {
        LogIn();
    }
    void Wait(int seconds) {
        now += seconds;
        LogIn();
    }
    ServerReply Call(const std::string& name, const std::string& asked = "") { return server.Answer({name, token, asked, now}); }
    template <Described Asked> ServerReply Call(const std::string& name, const Asked& asked) { return Call(name, ToJson(asked)); }
    RpcStatus Try(const std::string& name, const auto&... asked) { return Call(name, asked...).status; }
    /// An empty one when he is refused.
    template <class Answer> Answer Ask(const std::string& name, const auto&... asked) {
        Answer answer;
        if (const ServerReply reply = Call(name, asked...); reply.status == RpcStatus::OK) FromJson(reply.body, answer);
        return answer;
    }

    GameServer& server;
    const std::string login;
    std::int64_t now;   // a session lasts for an hour
    std::string id, token;

private:
    void LogIn() {
        const auto session = Ask<ServerSession>("session_begin", ServerLogin{login});
        id = session.UserId;
        token = session.AuthToken;
    }
};

}
