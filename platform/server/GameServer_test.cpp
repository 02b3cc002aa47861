/*
 * Tests the server through its public calls, with a table and a call "test_add" of their own that
 * count points for a player. Most tests begin sessions in a temporary folder and look at the
 * status or the points that come back. Others kill a server in the middle of its work, spoil its
 * file, or open more lines than a player may have. The last one checks the rules for typed text
 * and pace directly, without a server.
 */
#include "platform/server/GameServer.h"
#include "engine/file/TemporaryFolder.h"
#include "platform/server/ServerRules.h"
#include <csignal>
#include <gtest/gtest.h>
#include <sys/wait.h>

namespace velmora {

namespace {

// Both the question and the answer of "test_add"; the field's name is the key in the JSON.
struct Points {
    int Points = 0;
    void Describe(Fields& f) { f(FIELDS(Points)); }
};

// Made in two steps, so each new world also goes through a later change of a table. The insert
// below counts on both columns.
const ServerTable table("testpoints", "CREATE TABLE IF NOT EXISTS testpoints (player TEXT PRIMARY KEY) STRICT",
                        {"ALTER TABLE testpoints ADD COLUMN points INTEGER NOT NULL DEFAULT 0"});
const ServerAnswer add("test_add", [](ServerPlayer& caller, const Points& asked) {
    caller.world.Do("INSERT INTO testpoints VALUES (?, ?) ON CONFLICT (player) DO UPDATE SET points = points + excluded.points", caller.id,
                    asked.Points);
    // Refuses only after the row is written. So the test sees that a refused call is undone: -3
    // must leave the points as they were.
    if (asked.Points < 0) throw RpcException(RpcStatus::InvalidArgument, "nobody loses points");
    return Points{*caller.world.First<int>("SELECT points FROM testpoints WHERE player = ?", caller.id)};
});

// 44 letters, within the 32 to 128 that the server takes. With "!" behind it, it is another
// player's.
const std::string login = "the secret that is in the save of one player";

ServerSession Begin(GameServer& server, std::int64_t now = 0, const std::string& id = login) {
    ServerSession session;
    FromJson(server.Answer({"session_begin", "", ToJson(ServerLogin{id}), now}).body, session);
    return session;
}
// Adding 0 makes it a way to read the points. It asks at time 0, when the sessions begun by
// default are still fresh.
int PointsOf(GameServer& server, const std::string& token, int added = 0) {
    Points points{-1};
    FromJson(server.Answer({"test_add", token, ToJson(Points{added})}).body, points);
    return points.Points;
}

/// Gives 0 when the world knows of each call that was answered.
int KillInTheMiddle() {
    TemporaryFolder folder;
    int heard[2];
    if (pipe(heard) != 0) return 1;
    const pid_t process = fork();
    if (process == 0) {
        GameServer server(GameServer::FileIn(folder / ""));
        // The child adds one point after another without end and reports each number only once the
        // server has answered it.
        for (const std::string token = Begin(server).AuthToken;;) {
            const int points = PointsOf(server, token, 1);
            if (write(heard[1], &points, sizeof points) != sizeof points) _exit(1);
        }
    }
    // As long as the parent held this end open, the reading after the kill would never come to an
    // end.
    close(heard[1]);
    int answered = 0;
    while (answered < 50 && read(heard[0], &answered, sizeof answered) == sizeof answered) {}
    // SIGKILL leaves the server no time for destructors or a last write.
    kill(process, SIGKILL);
    // More answers may have gone into the pipe before the kill; the last of them is the one that
    // counts.
    while (read(heard[0], &answered, sizeof answered) == sizeof answered) {}
    waitpid(process, nullptr, 0);
    close(heard[0]);

    GameServer server(GameServer::FileIn(folder / ""));
    const int kept = PointsOf(server, Begin(server).AuthToken);
    // With 57 heard, 57 or 58 may be kept: the kill can fall between the server's answer and the
    // write to the pipe. 56 would be a lost call.
    const bool isWhole = kept == answered || kept == answered + 1;   // the last answer may not have gone out
    if (answered < 50 || !isWhole) return std::fprintf(stderr, "%d of %d\n", kept, answered), 1;
    return 0;
}

}

TEST(GameServer, AnswersOnlyThoseWhoseSessionLasts) {
    TemporaryFolder folder;
    GameServer server(GameServer::FileIn(folder / ""));
    const ServerSession first = Begin(server);
    const ServerSession second = Begin(server);
    EXPECT_EQ(first.UserId, second.UserId);
    EXPECT_NE(first.UserId, Begin(server, 0, login + "!").UserId);
    const std::string renewal = ToJson(ServerRenewal{first.RefreshToken});

    struct {
        std::string name, token, body;
        std::int64_t now;
        RpcStatus status;
    } calls[] = {
        {"test_add", first.AuthToken, R"({"Points": 3})", 10, RpcStatus::OK},
        {"test_add", second.AuthToken, R"({"Points": 3})", 10, RpcStatus::OK},
        {"test_add", "", R"({"Points": 3})", 10, RpcStatus::Unauthenticated},
        {"test_add", first.RefreshToken, R"({"Points": 3})", 10, RpcStatus::Unauthenticated},
        {"test_add", first.UserId, R"({"Points": 3})", 10, RpcStatus::Unauthenticated},
        {"test_add", first.AuthToken, R"({"Points": 3})", first.AuthSeconds, RpcStatus::Unauthenticated},
        {"test_add", first.AuthToken, R"({"Points": -3})", 10, RpcStatus::InvalidArgument},   // and takes nothing
        {"test_add", first.AuthToken, R"({"Points": "3; DROP TABLE player"})", 10, RpcStatus::InvalidArgument},
        {"test_add", first.AuthToken, std::string(GameServer::mostBytes + 1, ' '), 10, RpcStatus::ResourceExhausted},
        {"test_ad", first.AuthToken, "", 10, RpcStatus::Unimplemented},
        {"dbg_tell_me", first.AuthToken, "{}", 10, RpcStatus::Unimplemented},   // for testers only
        {"session_begin", "", R"({"Id": "short"})", 10, RpcStatus::InvalidArgument},
        {"session_renew", "", renewal, first.AuthSeconds, RpcStatus::OK},
        {"session_renew", "", renewal, first.AuthSeconds, RpcStatus::Unauthenticated},   // once
        {"test_add", first.AuthToken, R"({"Points": 3})", 10, RpcStatus::Unauthenticated},
        {"session_renew", "", ToJson(ServerRenewal{second.RefreshToken}), second.RefreshSeconds, RpcStatus::Unauthenticated},
    };
    // The rows build on each other and have to run in this order: the renewal, for one, ends the
    // first token that the rows before it use.
    for (auto& [name, token, body, now, status] : calls)
        EXPECT_EQ(server.Answer({name, token, body, now}).status, status) << name << body.substr(0, 50) << now;
    // Twice 3, from two sessions of one player; none of the refused calls has added or taken
    // anything.
    EXPECT_EQ(PointsOf(server, second.AuthToken), 6);

    // SQLite keeps fresh rows in the "-wal" file until they are moved over, so both files are
    // searched for the secrets.
    const std::string world =
        ReadWhole(GameServer::FileIn(folder / "")).value() + ReadWhole(GameServer::FileIn(folder / "") + "-wal").value();
    for (const std::string& secret : {login, second.AuthToken, second.RefreshToken}) EXPECT_EQ(world.find(secret), world.npos);
}

TEST(GameServerDeathTest, LosesNoAnsweredCall) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");   // a fresh process, which may fork
    // The work runs in a process of its own, and its exit code tells how it went.
    EXPECT_EXIT(std::exit(KillInTheMiddle()), testing::ExitedWithCode(0), "");
}

TEST(GameServer, BeginsAnewWhereItsWorldMakesNoSense) {
    for (const bool isAllBroken : {true, false}) {
        TemporaryFolder folder;
        const std::string file = GameServer::FileIn(folder / "");
        { Begin(*std::make_unique<GameServer>(file)); }
        std::string bytes = ReadWhole(file).value();
        // Either the whole file is spoiled, or only what follows the first 8192 bytes, so that the
        // beginning still looks right.
        for (std::size_t i = isAllBroken ? 0 : 8192; i < bytes.size(); ++i) bytes[i] = '?';
        ASSERT_TRUE(WriteWhole(file, bytes));
        GameServer server(file);
        if (!isAllBroken) Begin(server);   // comes to the broken place
        // 2 and not more shows that the points are counted in a new world. Where all is broken,
        // this first Begin has to work already.
        EXPECT_EQ(PointsOf(server, Begin(server).AuthToken, 2), 2);
        EXPECT_TRUE(HasFile(file + ".bad"));
    }
}

TEST(GameServer, EndsAPlayersOldestLineForNewsAndNobodyElses) {
    TemporaryFolder folder;
    GameServer server(GameServer::FileIn(folder / ""));
    const std::string greedy = Begin(server).AuthToken, other = Begin(server, 0, login + "!").AuthToken;
    std::string ended;
    std::vector<std::shared_ptr<GameServer::Hear>> lines;
    const auto open = [&](const std::string& token, const std::string& name) {
        // An empty text is the sign that a line has ended. The vector holds the answers, for a
        // line that nobody holds would be dropped without a word.
        lines.push_back(server.Listen(token, 0, [&ended, name](const std::string& news) { if (news.empty()) ended += name + " "; }));
        EXPECT_TRUE(lines.back()) << name;
    };
    open(other, "other");
    for (int i = 0; i < 10; ++i) open(greedy, std::to_string(i));
    // Ten lines with four allowed: those from 0 to 5 end, in that order.
    EXPECT_TRUE(ended.starts_with("0 1 ")) << ended;
    EXPECT_EQ(ended.find("other"), ended.npos);
    EXPECT_EQ(ended.find("9"), ended.npos) << "the newest stays";
}

TEST(GameServer, ChecksWhatPlayersTypeAndHowOften) {
    struct {
        std::string_view text;
        bool isGood;
    } texts[] = {{"Ada Łąčė 日本", true}, {"<b>'); DROP", true}, {"123456789012", true}, {"1234567890123", false}, {"two\nlines", false},
                 {{"a\0b", 3}, false},    {"\u0085", false},     {"\u202eabc", false},   {"👩‍🍳", true}};
    // Twelve digits pass and thirteen don't. Line breaks, a zero byte and the sign that turns the
    // writing direction are refused, while the joiner inside the cook is allowed.
    for (const auto& [text, isGood] : texts) {
        if (isGood) EXPECT_NO_THROW(CheckTyped(text, 12)) << text;
        else EXPECT_THROW(CheckTyped(text, 12), RpcException) << text;
    }

    TemporaryFolder folder;
    ServerWorld world(folder / "world");
    std::vector<std::pair<std::string, std::string>> news;
    const auto mayActAt = [&](std::int64_t now) {
        ServerPlayer caller{"ada", world, now, news};
        try {
            CheckPace(caller, "chat", 2, 10);
            return true;
        } catch (const RpcException&) { return false; }
    };
    // Two in ten seconds: 100 and 109 pass, a third at 109 is too much, and at 110 the one from
    // 100 is ten seconds old and no longer counts.
    EXPECT_TRUE(mayActAt(100));
    EXPECT_TRUE(mayActAt(109));
    EXPECT_FALSE(mayActAt(109));
    EXPECT_TRUE(mayActAt(110));
    EXPECT_TRUE(mayActAt(50)) << "the clock has been set back";
}

}
