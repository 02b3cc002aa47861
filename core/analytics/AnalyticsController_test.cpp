#include "core/analytics/AnalyticsController.h"
#include "core/EventManager.h"
#include "core/analytics/ProgressBranchAnalyticsUtility.h"
#include "core/events/SettingsEvents.h"
#include "core/logging/ICrashReportsLogger.h"
#include "engine/LogRecorder.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "messages/AnalyticsState.h"
#include "messages/PlayerState.h"
#include "state/IStateProvider.h"
#include "state/configs/IRemoteSettingsProvider.h"
#include "tests/AnalyticsRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Saved : IStateProvider {
    PlayerState& State() override { return state; }
    PlayerState state;
};
struct Reports : ICrashReportsLogger {
    void Log(std::string_view) override {}
    void LogException(std::string_view) override {}
    void SetCustomKey(std::string_view key, std::string_view value) override { keys[std::string(key)] = value; }
    OrderedMap<std::string, std::string> keys;
};
struct Settings : Object, IRemoteSettingsProvider {
    std::string_view SourceName() const override { return "test"; }
    int SourceBasePriority() const override { return 0; }
    velmora::InitStatus InitStatus() const override { return InitStatus::Success; }
    Task<std::vector<std::string>> GetKeysAsync() override { co_return {}; }
    Task<std::string> GetStringAsync(std::string key) override { co_return key == "DisabledAnalyticsEvents" ? disabled : ""; }
    Task<velmora::InitStatus> GetReadyAsync() override { co_return InitStatus::Success; }
    std::string disabled;
};

struct AnalyticsTest : testing::Test {
    AnalyticsTest() {
        container.Single(saved).As<IStateProvider>();
        container.Single(reports).As<ICrashReportsLogger>();
        container.Single(settings).As<IRemoteSettingsProvider>();
        container.Single<Assets>();
        container.Single<Texts>();
    }
    AnalyticsController& Analytics() { return container.Get<AnalyticsController>(); }

    LogRecorder log;
    Saved saved;
    Reports reports;
    Settings settings;
    Container container;
    AnalyticsRecorder told{container}, ads{container, AnalyticsAdapterType::AdMediation};
};

}

TEST_F(AnalyticsTest, TellsEachServiceWhatItShallKnow) {
    std::string_view source = "lobby";
    Analytics().SendEvent("reward", {{"source", source}, {"amount", 5}, {"share", 0.5f}, {"isFirst", true}, {"text", "a \"b\""}});
    const char* reward = R"(reward {"source":"lobby","amount":5,"share":0.5,"isFirst":true,"text":"a \"b\""})";
    EXPECT_EQ(told.Take(), reward);
    EXPECT_EQ(ads.Take(), reward);

    Analytics().SendEvent("bundle_screen", {{"type", "all"}, {"", 1}});
    EXPECT_EQ(told.Take(), R"(bundle_screen {"type":"all"})");
    EXPECT_EQ(ads.Take(), "");
    EXPECT_EQ(log.errors, 1);
    Analytics().SendEvent("energy_depleted");
    EXPECT_EQ(told.Take(), "");
    EXPECT_EQ(ads.Take(), "energy_depleted");
}

TEST_F(AnalyticsTest, KeepsToItselfWhatTheSettingsDisable) {
    settings.disabled = R"(["reward"])";
    Analytics().Init();
    told.Take();
    Analytics().SendEvent("reward");
    Analytics().SendEvent("reward_seen");
    EXPECT_EQ(told.Take(), "reward_seen");
}

TEST_F(AnalyticsTest, SaysOnceThatThePlayerAgreed) {
    Analytics().PolicySignedEvent();
    Analytics().PolicySignedEvent();
    EXPECT_EQ(told.Take(), "policy_signed");
    EXPECT_TRUE(saved.state.analytics->consentSent);
}

TEST_F(AnalyticsTest, KnowsThePlayerByShortNamesAndValues) {
    for (std::string_view refused : {"", "2abc", "ga_level"}) Analytics().SetUserProperty(refused, 1);
    EXPECT_EQ(log.errors, 3);
    std::string name(30, 'n'), value(40, 'v');
    Analytics().SetUserProperty(name, value);
    Analytics().SetUserProperty(name, value);
    EXPECT_EQ(told.Take(), name.substr(0, 24) + " = " + value.substr(0, 36));
    EXPECT_EQ(reports.keys.Get(name.substr(0, 24)), value.substr(0, 36));
    EventManager::Fire(Network_ConnectionStatusChanged{true});
    EXPECT_EQ(reports.keys.Get("is_network_reachable"), "True");
    EXPECT_TRUE(told.Take().starts_with("first_network_connect"));
}

TEST(AnalyticsLevel, TellsItsBranch) {
    LogRecorder log;
    EXPECT_EQ(ComposeLevelParameter({2, 3, 5}, "Core"), "2-3-005");
    EXPECT_EQ(ComposeLevelParameter({2, 3, 5}, "Renovation"), "30002-3-005");
    EXPECT_EQ(log.errors, 0);
    GetProgressBranchIndex("Moon");
    EXPECT_EQ(log.errors, 1);
}

}
