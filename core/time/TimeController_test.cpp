/*
 * Runs TimeController against a server and settings that the tests control, with preferences and
 * saved data in a temporary folder. Start makes a new controller on the same folder, so a second
 * Start within a test stands for a restart. The device's clock is the engine's Clock, which the
 * tests set or move on by themselves, and Wait also lets the tasks and the background work catch
 * up.
 */
#include "core/time/TimeController.h"
#include "core/events/StateEvents.h"
#include "core/files/PersistentDataSerializer.h"
#include "engine/LogRecorder.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include "engine/object/Owned.h"
#include "engine/task/Background.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// While isKnown is false it fails in the two ways that AskServer has to turn into "no answer": odd
// requests return 0, even ones throw.
struct Server : Object, IServerTimeProvider {
    Task<std::int64_t> GetServerTimeAsync() override {
        if (++requests % 2 == 0 && !isKnown) throw std::runtime_error("no answer");
        co_return isKnown ? (Clock::UtcNow() - ahead).UnixSeconds() : 0;
    }
    TimeSpan ahead;   // the device
    bool isKnown = true;
    int requests = 0;
};

struct Settings : Object, IRemoteSettingsProvider {
    std::string_view SourceName() const override { return "test"; }
    int SourceBasePriority() const override { return 0; }
    velmora::InitStatus InitStatus() const override { return InitStatus::Success; }
    Task<std::vector<std::string>> GetKeysAsync() override { co_return {"ServerTime"}; }
    Task<std::string> GetStringAsync(std::string key) override { co_return key == "ServerTime" ? value : ""; }
    Task<velmora::InitStatus> GetReadyAsync() override { co_return InitStatus::Success; }
    std::string value = R"({"Enabled": true})";
};

struct TimeControllerTest : testing::Test {
    TimeControllerTest() : preferences(folder / "preferences") {
        Folders::SetPersistent(folder / "");
        container.Single<PersistentDataSerializer>();
        container.Single<JsonSerializationProvider>().As<ISerializationProvider>();
        container.Single(preferences);
        container.Single(server).As<IServerTimeProvider>();
        container.Single(settings).As<IRemoteSettingsProvider>();
        container.Transient<TimeControllerDataProvider>();
        events.Only<ServerTimeDiffChanged>();
    }
    // The body runs before the members are destroyed, so background work ends while the folder and
    // the container still exist.
    ~TimeControllerTest() override { Background::WaitForAll(); }
    Owned<TimeController> Start() {
        auto time = Make<TimeController>();
        time->Init();
        Background::WaitForAll();
        return time;
    }
    void Wait(double seconds) {
        Clock::Advance(seconds);
        Tasks::Update();
        Background::WaitForAll();
    }

    LogRecorder log;
    TemporaryFolder folder;
    Preferences preferences;
    Server server;
    Settings settings;
    Container container;
    EventRecorder events;
};

}

TEST_F(TimeControllerTest, FollowsTheServerAndRemembersTheDifference) {
    server.ahead = TimeSpan::FromHours(2);
    // The server answers in whole seconds, so the measured difference can be off by a fraction of
    // one. The tolerance of 0.001 hours is 3.6 seconds.
    EXPECT_NEAR((Start()->DateTimeNowUtc() - Clock::UtcNow()).TotalHours(), -2, 0.001);
    EXPECT_EQ(events.Take(), "ServerTimeDiffChanged");

    // Without an answer the second run has just the saved difference to go by, so two hours here
    // show that it was stored.
    server.isKnown = false;
    EXPECT_NEAR((Start()->DateTimeNowUtc() - Clock::UtcNow()).TotalHours(), -2, 0.001);
}

TEST_F(TimeControllerTest, TakesLessThanAMinuteForNothing) {
    // The cut fraction of a second can make this nearly 59, still under the minute, so deltaTime
    // stays zero and no event is fired.
    server.ahead = TimeSpan::FromSeconds(58);
    EXPECT_EQ(Start()->DateTimeNowUtc(), Clock::UtcNow());
    EXPECT_EQ(events.Take(), "");
}

TEST_F(TimeControllerTest, IsTheDevicesClockUnlessTheSettingsSayOtherwise) {
    server.ahead = TimeSpan::FromHours(2);
    // A missing field, unreadable text and a plain false must leave the correction off, although
    // the server's answer differs by two hours.
    for (const char* value : {"", "{}", "no record", R"({"Enabled": false})"}) {
        settings.value = value;
        EXPECT_EQ(Start()->DateTimeNowUtc(), Clock::UtcNow()) << value;
    }
}

TEST_F(TimeControllerTest, FollowsTheServerForDevelopersUnlessTheyTurnItOffForThemselves) {
    server.ahead = TimeSpan::FromHours(2);
    // These settings do not enable the correction, so if it is on, that comes from the debug
    // branch of ServerTimeEnabled.
    const std::string on = std::exchange(settings.value, "{}");
    setenv("VELMORA_DEVELOPER", "1", 1);
    // The controller settles in its constructor whether it is a debug build, so it remains a
    // developer's after the variable is gone.
    auto time = Start();
    unsetenv("VELMORA_DEVELOPER");
    EXPECT_TRUE(time->ServerTimeEnabled());
    time->SetServerTimeEnabled(false);
    EXPECT_EQ(time->DateTimeNowUtc(), Clock::UtcNow());
    // The refusal is still in the preferences, but outside debug builds the remote settings
    // decide.
    settings.value = on;
    EXPECT_TRUE(Start()->ServerTimeEnabled()) << "a player on the same device";
}

TEST_F(TimeControllerTest, IsAheadForATesterAlsoAfterARestartAndForNobodyElse) {
    setenv("VELMORA_DEVELOPER", "1", 1);
    Start()->DebugMove(TimeSpan::FromDays(1));
    // This controller takes the offset of one day from the preferences. The one made without the
    // variable leaves it unread.
    EXPECT_EQ(Start()->DateTimeNowUtc(), Clock::UtcNow() + TimeSpan::FromDays(1));
    unsetenv("VELMORA_DEVELOPER");
    EXPECT_EQ(Start()->DateTimeNowUtc(), Clock::UtcNow());
}

TEST_F(TimeControllerTest, GoesOnFromTheLastRunWhenTheDeviceHasForgottenTheDate) {
    server.isKnown = false;
    const DateTime last = Clock::UtcNow();
    Start();
    Clock::SetUtcNow({1970, 1, 1});
    auto time = Start();
    EXPECT_EQ(time->DateTimeNowUtc(), last);
    // The device is now past earliest, so lost is no longer added, though it still holds the
    // distance from 1970.
    Clock::SetUtcNow(last + TimeSpan::FromDays(2));
    EXPECT_EQ(time->DateTimeNowUtc(), Clock::UtcNow()) << "it knows better now";
}

TEST_F(TimeControllerTest, AsksEachSecondUntilTheServerAnswersAndNeverInTheBackground) {
    server.isKnown = false;
    auto time = Start();
    for (int i = 0; i < 3; ++i) Wait(1.1);
    // One request comes from Start and one from each wait, as 1.1 seconds are enough for the alarm
    // of one second: 1 + 3 = 4.
    EXPECT_EQ(server.requests, 4);
    EventManager::Fire(State_AppFocus{false});
    Wait(5);
    EXPECT_EQ(server.requests, 4);
    server.isKnown = true;
    EventManager::Fire(State_AppFocus{true});
    for (int i = 0; i < 20; ++i) Wait(1.1);
    // The return of focus asks at once, a second later and five seconds after that. Each answer
    // stops the alarm, so the other waits add nothing: 4 + 3 = 7.
    EXPECT_EQ(server.requests, 7);
}

}
