/*
 * A debug page that shows the state of the session with the game's server and lets a tester try it
 * out. Its rows read GameServerAuth and SocketAPI afresh whenever they are listed, while the
 * account and the last news are kept here from earlier answers. The buttons ask for the account,
 * send words that return as news, or drop the session or the identity.
 */
#include "core/debug/DebugPage.h"
#include "platform/client/ServerCalls.h"
#include "platform/client/SocketAPI.h"
#include "platform/server/ServerAnswer.h"

namespace velmora {
namespace {

struct Words {
    std::string msg;
    void Describe(Fields& f) { f(FIELDS(msg)); }
};

struct Account {
    std::string DisplayName, AvatarUrl, LangTag;
    void Describe(Fields& f) { f(FIELDS(DisplayName, AvatarUrl, LangTag)); }
};

/// They come back to whoever sends them, over the line for news.
const ServerAnswer tellMe("dbg_tell_me", [](ServerPlayer& caller, const Words& asked) { caller.Tell(caller.id, 1, asked); });

/// Whether the game's server answers, and what it was asked last.
class ServerPage : public DebugPage {
    void List(DebugRows& rows) override {
        const std::string& host = auth.Host();
        rows.Text("Server: {0}", host.empty() ? "inside this game" : host);
        const bool hasSession = !auth.UserId().empty();
        rows.Text("Player: {0}", hasSession ? auth.UserId() : "no session yet");
        // Appears after a successful Ask, since nothing else fills the account.
        if (!account.DisplayName.empty())
            rows.Text("It knows him as {0}, {1}, {2}", account.DisplayName, account.LangTag, account.AvatarUrl);
        // The fraction is cut off: with 90 seconds left it says 1 minute.
        if (hasSession) rows.Text("The session lasts for {0} minutes more", int(auth.SessionLeft().TotalMinutes()));
        rows.Text("Chat is {0}", auth.IsChatEnabled() ? "allowed" : "switched off");
        rows.Text("The line for news is {0}", socket.IsConnected() ? "open" : "closed");
        if (!lastNews.empty()) rows.Text("Last news: {0}", lastNews);
        rows.Text("")
            .Button("Ask", [this] { return Ask(); })
            .Button("Tell me something", [this] { return AskForNews(); })
            .Button("Forget the session", [this] { auth.CloseSession(); })
            .Button("Be somebody new", [this] { auth.ResetClientUserId(); });
        // Ages are measured in real time, in whole seconds rounded down.
        for (const GameServerAuth::LastCall& call : auth.LastCalls())
            rows.Text("{0} s ago: {1}, {2} ms, {3}", int(Clock::RealNow() - call.at), call.name, call.ms, call.outcome);
    }
    // News that came before the page was enabled is not shown.
    void OnEnable() override { Listen<&ServerPage::OnNews>(socket.ReceivedNotification); }
    void OnNews(const ServerNotification& news) { lastNews = Format("{0} {1}", news.Code, news.Content); }
    // Tells whether the server took the call, not whether the news arrived. That shows in the row
    // for the last news, which OnNews fills when the words come back over the line.
    Task<bool> AskForNews() { co_return (co_await calls.Send("dbg_tell_me", Words{"Hello world"})).IsSuccess(); }
    Task<bool> Ask() {
        const ServerResponse<Account> answer = co_await calls.Send<Account>("common_get_user");
        // Taken over after a failure too, so an answer without a name removes the row about the
        // account instead of leaving an old one.
        account = answer.ResponseMessage;
        co_return answer.IsSuccess();
    }

    std::string lastNews;
    Account account;
    // Made with the default for words, so the body of a call is not held back from the log.
    ServerCalls calls;
    SocketAPI& socket = Inject();
    GameServerAuth& auth = Inject();
};

}

// Enters the page under its name when the program starts. The class is local to these lines, so
// this entry is the way in.
static const DebugPageEntry serverPage("Server", TypeOf<ServerPage>());
}
