/*
 * Plays whole games against the game's server, inside the game and behind a local port, and checks
 * which calls are made and what comes back. Player writes finished calls into one string and news
 * into another, so a test can compare their order as plain text. TakeCalls empties the first
 * string, and tests use it to drop what happened before the step they look at. Time moves on
 * through the player's waits and frames.
 */
#include "core/IStateProvider.h"
#include "core/settings/IAgreement.h"
#include "engine/LogRecorder.h"
#include "engine/Random.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/net/LocalServer.h"
#include "messages/PlayerState.h"
#include "messages/UnionData.h"
#include "people/profile/GameServerConnectionProvider.h"
#include "people/profile/ProfileController.h"
#include "platform/client/SocketAPI.h"
#include "platform/server/ServerAnswer.h"
#include "platform/server/ServerDoor.h"
#include "tests/OnlinePlayer.h"
#include <boost/asio/ip/tcp.hpp>
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Words {
    std::string Text;
    void Describe(Fields& f) { f(FIELDS(Text)); }
};
// Sends the same words back in two ways, as a notification with code 1 and as a message on the
// channel "union". HearsNews relies on both, in this order.
const ServerAnswer tellMe("test_tell_me", [](ServerPlayer& caller, const Words& asked) {
    caller.Tell(caller.id, 1, asked);
    caller.Tell(caller.id, ChannelMessage::Notice, ChannelMessage{.ChannelId = "union", .Content = ToJson(asked)});
});

struct Player : OnlinePlayer {
    Player(const std::string& saves, const std::string& host) : OnlinePlayer(saves, host) {
        Listen<&Player::OnCallFinished>();
        Listen<&Player::OnNews>(game->Get<SocketAPI>().ReceivedNotification);
        Listen<&Player::OnMessage>(game->Get<SocketAPI>().ReceivedChannelMessage);
    }
    void OnCallFinished(const GameServerCallFinished& call) {
        const std::string& name = call.MethodFullName;   // each feature makes calls of its own
        // Calls of other features would come at times that the tests do not control, so only
        // logins, refreshes and names with "common_" are noted. A failed one gets an exclamation
        // mark: "ConnectDevice! ".
        if (name == "ConnectDevice" || name == "SessionRefresh" || name.starts_with("common_"))
            calls += name + (call.StatusCode == RpcStatus::OK ? " " : "! ");
    }

    void OnNews(const ServerNotification& notification) { news += std::to_string(notification.Code); }
    void OnMessage(const ChannelMessage& message) { news += message.ChannelId; }
    /// Whether a word to himself comes back over the line for news.
    bool HearsNews() {
        WaitUntil([this] { return game->Get<SocketAPI>().IsConnected(); });
        // What came before must not count, or the length awaited below could be reached too early
        // or passed.
        news.clear();
        // Has to live until the wait is over, as the call is queued in it and its task is not kept
        // here.
        ServerCalls own;
        own.Send("test_tell_me", Words{"hello"});
        // The code "1" and the channel "union" make 6 characters. The comparison after it also
        // fails if the two come in the wrong order.
        WaitUntil([this] { return news.size() == 6; });
        return news == "1union";
    }

    /// By which name the server knows him; empty when it says nothing.
    std::string AskName() { return Wait(game->Get<GameServerConnectionProvider>().GetUserAsync()).ResponseMessage.DisplayName; }
    std::string TakeCalls() { return std::exchange(calls, ""); }

    std::string calls, news;
};

}

TEST(ServerCalls, ReachTheServerInsideTheGameAndTheOneOutside) {
    // An empty host lets the game answer itself, and the same steps must give the same results
    // either way.
    for (const bool isOutside : {false, true}) {
        TemporaryFolder world, folder;
        GameServer server(GameServer::FileIn(world / ""));
        // Port 0 lets the system choose a free one, which Port() then tells.
        ServerDoor door(server, 0);
        const std::string host = isOutside ? Format("localhost:{0}", door.Port()) : "";
        LogRecorder log;
        std::string id;
        {
            // This player is gone before the next one starts from the same folder, so what the
            // second knows comes from the save or from the server.
            Player player(folder / "", host);
            player.game->Get<ProfileController>().SetUserName("Ada", false);
            EXPECT_EQ(player.AskName(), "Ada");
            id = player.game->Get<GameServerAuth>().UserId();

            EXPECT_TRUE(player.HearsNews());
            player.TakeCalls();
            Clock::Advance(3600);   // the session has ended meanwhile
            EXPECT_EQ(player.AskName(), "Ada");
            EXPECT_EQ(player.AskName(), "Ada");
            // One refresh serves both calls: the second finds the session renewed.
            EXPECT_EQ(player.TakeCalls(), "SessionRefresh common_get_user common_get_user ");
            player.Save();
        }
        Player again(folder / "", host);
        EXPECT_EQ(again.AskName(), "Ada");
        EXPECT_EQ(again.game->Get<GameServerAuth>().UserId(), id);
        EXPECT_EQ(log.errors, 0) << log.faults;
        // The game keeps a world file in its own folder only when it has answered itself.
        EXPECT_EQ(HasFile(GameServer::FileIn(folder / "")), !isOutside);
    }
}

TEST(ServerCalls, LogInAnewOnceWhenTheServerHasForgottenTheSession) {
    TemporaryFolder folder, old, fresh;
    auto server = std::make_unique<GameServer>(GameServer::FileIn(old / ""));
    auto door = std::make_unique<ServerDoor>(*server, 0);
    const int port = door->Port();
    Player player(folder / "", Format("localhost:{0}", port));
    const std::string name = player.AskName();
    EXPECT_NE(name, "");

    // The door was built on the old server and goes before it. The new one takes the same port, as
    // the player still calls the old address.
    door.reset();   // in the middle of the game; the next call waits until the server is back
    server = std::make_unique<GameServer>(GameServer::FileIn(fresh / ""));
    door = std::make_unique<ServerDoor>(*server, port);
    player.TakeCalls();
    player.AskName();
    // The login comes first, and the call is then noted once, as a success: its caller never
    // learns that the session was unknown.
    EXPECT_EQ(player.TakeCalls(), "ConnectDevice common_get_user ");

    EXPECT_TRUE(player.HearsNews());   // the line has closed, and opened again
    // This server began with an empty folder and still gives the same name, so the name does not
    // hang on what the old server had stored.
    EXPECT_EQ(player.AskName(), name);

    player.game->Get<IAgreement>().RejectPolicy();
    EXPECT_EQ(player.AskName(), "");
    // Without the agreement there is no session either, so the id is empty, not just the name.
    EXPECT_EQ(player.game->Get<GameServerAuth>().UserId(), "");
}

TEST(ServerCalls, GetThroughWhenOthersKeepTheServerBusyWithSilence) {
    TemporaryFolder world, folder;
    GameServer server(GameServer::FileIn(world / ""));
    ServerDoor door(server, 0, 20);
    boost::asio::io_context context;
    // Holds 40 connections open to the end of the test. Nothing is sent on them, so the server
    // waits in vain while the player's calls must still get through.
    std::vector<boost::asio::ip::tcp::socket> silent;
    for (int i = 0; i < 40; ++i)
        silent.emplace_back(context).connect({boost::asio::ip::address_v4::loopback(), boost::asio::ip::port_type(door.Port())});
    Player player(folder / "", Format("localhost:{0}", door.Port()));
    player.game->Get<ProfileController>().SetUserName("Ada", false);
    EXPECT_EQ(player.AskName(), "Ada");
}

TEST(ServerCalls, HealALoginThatWasDamagedInTheSave) {
    TemporaryFolder folder;
    Player player(folder / "", "");
    player.AskName();
    player.game->Get<IStateProvider>().State().unionData.OrNew().userId = "../../x";
    // With the session still open the damaged id would not be put to the test; closing it forces a
    // login with that id.
    player.game->Get<GameServerAuth>().CloseSession();
    player.TakeCalls();
    player.AskName();
    // The login with the damaged id fails and a second one succeeds. Just the beginning is
    // compared, because the call that set this off was made for the old id.
    EXPECT_TRUE(player.TakeCalls().starts_with("ConnectDevice! ConnectDevice "));
    player.AskName();
    EXPECT_EQ(player.TakeCalls(), "common_get_user ") << "the first one was still for the player that he is no more";
}

TEST(ServerCalls, OfOneSaveAreNotAnsweredToAnother) {
    TemporaryFolder folder;
    Player player(folder / "", "");
    GameServerAuth& auth = player.game->Get<GameServerAuth>();
    // Swaps the id inside the running game, as if another save had been loaded while a call is on
    // its way.
    const auto takeOverAnotherSave = [&] { player.game->Get<IStateProvider>().State().unionData.OrNew().userId = DrawId(); };
    player.AskName();
    // The swap comes once while a session is open and once while the login itself is under way.
    for (const bool isLoggingIn : {false, true}) {
        const std::string before = auth.UserId();
        if (isLoggingIn) auth.CloseSession();
        player.TakeCalls();
        // The call is made for the old id, and the id changes before the next frame is played.
        Task<ServerResponse<UserInfo>> asking = player.game->Get<GameServerConnectionProvider>().GetUserAsync();
        takeOverAnotherSave();
        while (!asking.IsDone()) player.Frame();
        // The call must fail rather than bring one player's answer to another. In the second round
        // the login fails as well, since it was for the old id too.
        EXPECT_EQ(player.TakeCalls(), isLoggingIn ? "ConnectDevice! common_get_user! " : "common_get_user! ");
        player.AskName();
        EXPECT_NE(auth.UserId(), before);
    }
}

TEST(ServerCalls, AreNotRepeatedWhenTheirAnswerIsLost) {
    std::atomic<int> heard = 0;
    LocalServer server{{{"session_begin",
                         [](const std::string&) {
                             return LocalServer::Reply(ToJson(ServerSession{"1", "2", "3", 60000, 60000}));
                         }},
                        {"common_update_user",
                         [](const std::string&) {
                             // The length of 11 is exactly that of the body {"Id": "1"}. The
                             // connection stays open, so a later request may go over it again.
                             return std::string("HTTP/1.1 200 OK\r\nConnection: keep-alive\r\nContent-Length: 11\r\n\r\n{\"Id\": \"1\"}");
                         }},
                        {"common_get_user", [&](const std::string&) {
                             // Counted before the line is cut: the call has reached the server,
                             // and a repeat would make it 2.
                             ++heard;
                             return std::string(LocalServer::HangUp);   // the server is killed
                         }}}};
    TemporaryFolder folder;
    LogRecorder log;
    Player player(folder / "", (server / "").substr(7, (server / "").size() - 8));
    EXPECT_EQ(player.AskName(), "");
    EXPECT_EQ(heard, 1);
    const std::string calls = player.TakeCalls();   // a quick one may have ended while the game began
    EXPECT_TRUE(calls.ends_with("common_get_user! ")) << calls;
    EXPECT_EQ(log.errors, 0) << log.faults;
    // The log may tell of the calls, but not of the tokens or of the request that begins the
    // session.
    for (const char* secret : {"Bearer", "RefreshToken", "session_begin"}) EXPECT_EQ(log.text.find(secret), std::string::npos);
}

}
