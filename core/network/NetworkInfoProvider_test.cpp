/*
 * Checks the provider with a fake tester and a clock moved by hand, and the real ConnectionTester
 * with a local server. The provider is built by the first call of Network() and tests at once, so
 * what the first test should find must be set before that call. After that, TestsWithin moves the
 * time and the tasks.
 */
#include "core/network/NetworkInfoProvider.h"
#include "core/events/StateEvents.h"
#include "core/network/ConnectionTester.h"
#include "core/network/NetworkController.h"
#include "engine/LogRecorder.h"
#include "engine/asset/Assets.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/net/LocalServer.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include "tests/EventRecorder.h"
#include <cmath>
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Connection : Object, IConnectionTester {
    bool HasLink() const override { return hasLink; }
    Task<bool> TestConnectionAsync() override {
        ++tests;
        // Holds the test open until isSlow is cleared. The other switches are read afterwards, so
        // they count as they stand at the end.
        if (isSlow) co_await Until([this] { return !isSlow; });
        if (isBroken) throw std::runtime_error("no such page");
        co_return isOnline;
    }
    bool hasLink = true, isOnline = true, isSlow = false, isBroken = false;
    int tests = 0;
};

struct NetworkTest : testing::Test {
    NetworkTest() {
        // From a whole second on, steps of a quarter add up exactly: no test is late by one step, whatever ran before.
        Clock::Advance(std::ceil(Clock::RealNow()) - Clock::RealNow());
        container.Single(connection).As<IConnectionTester>();
        container.Single<NetworkInfoProvider>().As<INetworkInfoProvider>();
        container.Single<Http>();
        container.Single<NetworkController>();
        events.Only<Network_ConnectionStatusChanged>();
        events.Show<&Network_ConnectionStatusChanged::NetworkReachable>();
    }
    INetworkInfoProvider& Network() { return container.Get<INetworkInfoProvider>(); }
    // Counts the tests begun within these seconds, looking four times a second; earlier ones are
    // left out.
    int TestsWithin(int seconds) {
        int before = connection.tests;
        for (int i = 0; i < seconds * 4; ++i) {
            Clock::Advance(0.25);
            Tasks::Update();
        }
        return connection.tests - before;
    }

    LogRecorder log;
    Connection connection;
    // Declared after connection and so destroyed before it, because the provider inside refers to
    // that object.
    Container container;
    EventRecorder events;
};

}

TEST_F(NetworkTest, IsTestedOftenWhileOfflineAndSeldomWhenAllIsWell) {
    EXPECT_TRUE(Network().IsNetworkReachable());
    // The first test ran while the provider was built, so the event is there before the clock has
    // moved.
    EXPECT_EQ(events.Take(), "Network_ConnectionStatusChanged(True)");
    // At 60 and 120 seconds.
    EXPECT_EQ(TestsWithin(120), 2);
    connection.isOnline = false;
    // The loss is noticed only by the next regular test, at the end of this minute; from then on
    // there is one each second.
    TestsWithin(60);
    EXPECT_FALSE(Network().IsNetworkReachable());
    EXPECT_EQ(TestsWithin(10), 10);
    connection.isOnline = true;
    TestsWithin(1);
    EXPECT_EQ(events.Take(), "Network_ConnectionStatusChanged(False), Network_ConnectionStatusChanged(True)");
    // The quick tests come 10, 20 and so on up to 100 seconds after the return. The next two
    // follow at 160 and 220.
    EXPECT_EQ(TestsWithin(100), 10);
    EXPECT_EQ(TestsWithin(120), 2);

    EventManager::Fire(State_AppPause{true});
    EXPECT_EQ(TestsWithin(100), 0);
}

TEST_F(NetworkTest, CountsAsOnlineUntilATestHasEverSucceeded) {
    connection.isOnline = false;
    EXPECT_TRUE(Network().IsNetworkReachable());
    EXPECT_FALSE(Network().IsNetworkReachabilityValid());
    EXPECT_EQ(TestsWithin(10), 10);   // with pauses, also when each fails at once
    // Failures before the first success are not taken as an answer, so no change is announced.
    EXPECT_EQ(events.Take(), "");
}

TEST_F(NetworkTest, WithoutALinkIsOfflineWithoutATest) {
    connection.hasLink = false;
    EXPECT_FALSE(Network().IsNetworkReachable());
    EXPECT_TRUE(Network().IsNetworkReachabilityValid());
    // The loop still looks for a link each second, but the tester is not asked for a page.
    EXPECT_EQ(TestsWithin(5), 0);

    Task<HttpResponse> refused = container.Get<NetworkController>().GetRequest("http://127.0.0.1:1/save", "secret");
    // Done without a step of the tasks, since Send turns it down before it reaches Http.
    EXPECT_TRUE(refused.IsDone());
    EXPECT_EQ(log.text.find("secret"), log.text.npos);
}

TEST_F(NetworkTest, TakesNoAnswerFromATestDuringWhichThePlayerLeft) {
    Network();
    events.Take();
    TestsWithin(59);
    connection.isSlow = true;
    // The second test begins at second 60 and stays open.
    TestsWithin(2);
    EventManager::Fire(State_AppFocus{false});
    // Lets the open test end with a failure, which must not count because the focus was lost
    // before.
    connection.isOnline = connection.isSlow = false;
    TestsWithin(1);
    EXPECT_TRUE(Network().IsNetworkReachable());
    connection.isOnline = true;
    EventManager::Fire(State_AppFocus{true});
    // The test on return ran inside Fire, and the next is not due yet.
    EXPECT_EQ(TestsWithin(1), 0);
    EXPECT_EQ(events.Take(), "");
    // One when built, the slow one, and one on return.
    EXPECT_EQ(connection.tests, 3);
}

TEST_F(NetworkTest, GoesOnTestingWhenATestBreaks) {
    Network();
    connection.isBroken = true;
    TestsWithin(60);
    EXPECT_FALSE(Network().IsNetworkReachable());
    // Only the test at second 60 broke. It counts as a failure, and as there had been a success
    // before, the game is offline.
    EXPECT_EQ(log.errors, 1);
    connection.isBroken = false;
    // The loop survived the exception and tries again after a second.
    TestsWithin(1);
    EXPECT_TRUE(Network().IsNetworkReachable());
}

TEST_F(NetworkTest, AnswersFromTheLastTestWithinFiveSeconds) {
    Network();
    TestsWithin(3);
    Network().ForceUpdateNetworkReachability();
    // Three seconds after the first test its answer still holds; after six, below, a new test
    // runs.
    EXPECT_EQ(connection.tests, 1);
    TestsWithin(3);
    Network().ForceUpdateNetworkReachability();
    EXPECT_EQ(connection.tests, 2);
    Network().SetOverride(OverrideNetworkReachabilityState::NetworkDisabled);
    // No step in between: the override takes effect at once.
    EXPECT_FALSE(Network().IsNetworkReachable());
}

static Task<> NoteAnswer(Task<bool> test, std::reference_wrapper<bool> answer) { answer.get() = co_await test; }

TEST(ConnectionTester, BeginsWithTheServerThatAnsweredLast) {
    int first = 0, second = 0;
    LocalServer server({{"down", [&](const std::string&) { return ++first, LocalServer::Reply("", "503 Service Unavailable"); }},
                        {"up", [&](const std::string&) { return ++second, LocalServer::Reply("a page that nobody reads"); }}});
    TemporaryFolder folder;
    WriteWhole(folder / "Configs/ConnectionTargets.json", Format(R"({"pages": ["{0}", "{1}"]})", server / "down", server / "up"));
    Container container;
    Assets assets(folder / "", folder / "cache");
    container.Single(assets);
    container.Single<Http>();
    container.Single<ConnectionTester>();
    // Http is the real one here, so background work, posts to the main thread and tasks are driven
    // in turn until the test is done.
    const auto isOnline = [&] {
        bool answer = false;
        Task<> test = NoteAnswer(container.Get<ConnectionTester>().TestConnectionAsync(), answer);
        while (!test.IsDone()) {
            Background::WaitForAll();
            MainThread::RunPosted();
            Tasks::Update();
        }
        return answer;
    };
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(isOnline());
    // The first round asks "down", is refused with 503 and moves on to "up". The second begins
    // with "up", so "down" is not asked again.
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 2);

    container.Get<ConnectionTester>().AskServer(server / "down");   // it refuses, but it is there
    EXPECT_TRUE(isOnline());
    EXPECT_EQ(first, 2);
    // The server's 503 was enough, so no page was asked.
    EXPECT_EQ(second, 2);
}

}
