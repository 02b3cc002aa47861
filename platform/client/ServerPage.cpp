#include "core/debug/DebugPage.h"
#include "platform/client/ServerCalls.h"

namespace velmora {
namespace {

/// Whether the game's server answers, and what it was asked last.
class ServerPage : public DebugPage {
    void List(DebugRows& rows) override {
        const std::string& host = auth.Host();
        rows.Text("Server: {0}", host.empty() ? "inside this game" : host);
        const bool hasSession = !auth.UserId().empty();
        rows.Text("Player: {0}", hasSession ? auth.UserId() : "no session yet");
        if (hasSession) rows.Text("The session lasts for {0} minutes more", int(auth.SessionLeft().TotalMinutes()));
        rows.Text("").Button("Ask", [this] { return Ask(); }).Button("Forget the session", [this] { auth.CloseSession(); });
        for (const GameServerAuth::LastCall& call : auth.LastCalls())
            rows.Text("{0} s ago: {1}, {2} ms, {3}", int(Clock::RealNow() - call.at), call.name, call.ms, call.outcome);
    }
    Task<bool> Ask() { co_return (co_await calls.Send("common_get_user")).IsSuccess(); }

    ServerCalls calls;
    GameServerAuth& auth = Inject();
};

}

static const DebugPageEntry page("Server", TypeOf<ServerPage>());

}
