/*
 * Runs Http against a server on this machine whose replies are refused, cut short, packed,
 * redirected or never sent. Ask starts the task kept in asked, runs frames until it is done, and
 * takes the response that the task stored in answer. The last test runs its frames itself, to see
 * what happens between start and end. The fixture owns client and server, so the tests share no
 * state.
 */
#include "engine/net/Http.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/net/LocalServer.h"
#include "engine/task/Background.h"
#include <algorithm>
#include <chrono>
#include <gtest/gtest.h>
#include <zlib.h>

namespace velmora {

namespace {

class HttpTest : public testing::Test, public Object {
protected:
    // Blocks the test, but goes on calling Tasks::Update, so the waiting coroutine can be resumed.
    HttpResponse Ask(HttpRequest request) {
        asked = Send(std::move(request));
        while (!asked.IsDone()) Frame();
        return std::move(answer);
    }
    // By value, so the coroutine holds the request itself however long the transfer takes.
    Task<> Send(HttpRequest request) { answer = co_await http.Send(std::move(request)); }
    static void Frame() {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Tasks::Update();
    }

    static std::string Echo(const std::string& request) { return LocalServer::Reply(request); }
    // The server sends nothing for an empty answer and keeps the socket open, so the client is
    // connected but hears no byte.
    static std::string Hang(const std::string&) { return ""; }
    // The equal bytes shrink to a few thousand, well within the buffer of 10000. Length goes in as
    // the room there is and comes out as the bytes used. The status argument carries a further
    // header line, as Reply puts it in unchanged.
    static std::string Bomb(const std::string&) {
        std::string large(3000000, 'x'), packed(10000, 0);
        uLongf length = packed.size();
        compress(reinterpret_cast<Bytef*>(packed.data()), &length, reinterpret_cast<const Bytef*>(large.data()), large.size());
        return LocalServer::Reply(packed.substr(0, length), "200 OK\r\nContent-Encoding: deflate");
    }

    // Members end in reverse order: the server first, which closes the sockets it held, then the
    // task and its answer, then Http, and the folder last.
    TemporaryFolder folder;
    Http http;
    HttpResponse answer;
    Task<> asked;
    // "half" promises 100 bytes and delivers 9 before the socket closes; "away" leads to "big",
    // and "secret" to an address that is not HTTP.
    LocalServer server{
        {{"echo", Echo},
         {"hang", Hang},
         {"bomb", Bomb},
         {"half", [](const std::string&) { return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this"; }},
         {"broken", [](const std::string&) { return LocalServer::Reply("sorry", "500 Oh"); }},
         {"away",
          [](const std::string&) { return "HTTP/1.1 302 Found\r\nLocation: /big\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"; }},
         {"secret", [](const std::string&) { return "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n"; }},
         {"big", [](const std::string&) { return LocalServer::Reply(std::string(3000000, 'x')); }}}};
};

}

TEST_F(HttpTest, SendsWhatItIsGiven) {
    HttpResponse get = Ask({.url = server / "echo", .headers = {{"token", "abc"}}});
    EXPECT_TRUE(get.IsSuccess()) << get.error;
    EXPECT_TRUE(get.body.starts_with("GET /echo HTTP/1.1\r\n"));
    EXPECT_NE(get.body.find("\r\ntoken: abc\r\n"), std::string::npos);

    // A body alone turns the request into a POST, and the content type comes from the default in
    // HttpRequest.
    HttpResponse post = Ask({.url = server / "echo", .body = "{\"a\":1}"});
    EXPECT_TRUE(post.body.starts_with("POST /echo"));
    EXPECT_NE(post.body.find("Content-Type: application/json"), std::string::npos);
    EXPECT_TRUE(post.body.ends_with("\r\n\r\n{\"a\":1}"));
}

TEST_F(HttpTest, EndsEveryRequestWithItsReason) {
    struct Case {
        const char* path;
        int status;
        HttpFailure failure;
    };
    for (const Case& c :
         {Case{"missing", 404, HttpFailure::None}, Case{"broken", 500, HttpFailure::None}, Case{"half", 200, HttpFailure::ConnectionLost},
          Case{"hang", 0, HttpFailure::NoAnswer}, Case{"secret", 302, HttpFailure::Other}}) {
        // The short limit matters to "hang" alone; with the default it would take 100 seconds to
        // fail.
        HttpResponse response = Ask({.url = server / c.path, .answerTimeout = 0.3});
        EXPECT_EQ(response.status, c.status) << c.path;
        EXPECT_EQ(response.failure, c.failure) << c.path << ": " << response.error;
        EXPECT_FALSE(response.IsSuccess()) << c.path;
    }
    EXPECT_EQ(Ask({.url = "http://127.0.0.1:1/"}).failure, HttpFailure::NotConnected);
    EXPECT_EQ(Ask({.url = "file:///etc/hostname"}).failure, HttpFailure::Other);
    EXPECT_EQ(Ask({.url = ""}).failure, HttpFailure::Other);
    // The line break in the value would otherwise start a second header, so the request has to
    // fail.
    EXPECT_EQ(Ask({.url = server / "echo", .headers = {{"token", "a\r\nadmin: yes"}}}).failure, HttpFailure::Other);
}

TEST_F(HttpTest, WritesAWholeFileOrNone) {
    std::vector<float> progress;
    std::string path = folder / "cache/big";
    // The address redirects, so the file must hold the 3000000 bytes of "big", not the empty body
    // of the first reply.
    HttpResponse response = Ask({.url = server / "away", .file = path, .onProgress = [&](float p) { progress.push_back(p); }});
    EXPECT_TRUE(response.IsSuccess()) << response.error;
    EXPECT_EQ(FileSize(path), 3000000u);
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    EXPECT_EQ(progress.back(), 1);

    // One breaks off in the middle, the others arrive whole but with an error status; neither may
    // leave a file.
    for (const char* failing : {"half", "broken", "missing"}) {
        Ask({.url = server / failing, .file = folder / failing});
        EXPECT_FALSE(HasFile(folder / failing)) << failing;
    }
}

TEST_F(HttpTest, TakesNoMoreBytesAndTimeThanItMay) {
    // The limit counts unpacked bytes and is inclusive: exactly 3000000 pass, one less is too few.
    EXPECT_EQ(Ask({.url = server / "bomb", .mostBytes = 3000000}).body.size(), 3000000u);
    EXPECT_EQ(Ask({.url = server / "bomb", .mostBytes = 2999999}).failure, HttpFailure::TooLarge);
    // Running out of the whole time is reported as Silence, also when no answer has begun.
    EXPECT_EQ(Ask({.url = server / "hang", .wholeTimeout = 0.2}).failure, HttpFailure::Silence);
}

TEST_F(HttpTest, IsAnOpenJobUntilItEndsOrIsStopped) {
    asked = Send({.url = server / "hang"});
    Frame();
    asked.Stop();
    // The server never answers, so only the stop can end the job this soon.
    auto begin = std::chrono::steady_clock::now();
    Background::WaitForAll();
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(2));

    asked = Send({.url = server / "big"});
    Background::WaitForAll();
    Tasks::Update();
    EXPECT_TRUE(answer.IsSuccess()) << "one frame after the job is closed the answer is there";
}

}
