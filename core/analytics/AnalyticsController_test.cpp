/*
 * Checks which service hears of an event, under what name and with which parameters, by sending
 * through the controller and reading back what recorders in the same container took down. The
 * fixture gives the controller simple fakes for saved state, settings, remote configs and crash
 * reports, which the tests change and inspect directly. Taking from a recorder also empties it, so
 * an expectation covers only what was sent since the last one, while the counts of logged errors
 * and warnings keep growing through a test. The later tests go through the purchase and tech
 * senders, or drive the local services directly and read the journal file.
 */
#include "core/analytics/AnalyticsController.h"
#include "core/EventManager.h"
#include "core/IRemoteConfigsPreload.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsUtils.h"
#include "core/analytics/LocalAnalytics.h"
#include "core/analytics/PurchaseAnalytics.h"
#include "core/analytics/TechAnalyticsSender.h"
#include "core/device/FeatureAvailabilityChecker.h"
#include "core/events/SettingsEvents.h"
#include "core/logging/ICrashReportsLogger.h"
#include "engine/LogRecorder.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "messages/AnalyticsState.h"
#include "messages/PlayerState.h"
#include "tests/AnalyticsRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// Hands out its one state by reference, so that what the controller writes can be read here
// afterwards, as the policy test does with consentSent.
struct Saved : IStateProvider {
    PlayerState& State() override { return state; }
    PlayerState state;
};
// Keeps the last value for each custom key and drops all logged texts.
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
    // Only two keys have an answer, and a test sets the field before the code under test asks for
    // it. Any other key gets an empty text.
    Task<std::string> GetStringAsync(std::string key) override {
        co_return key == "DisabledAnalyticsEvents" ? disabled : key == "LockedFeaturesList0" ? locked : "";
    }
    Task<velmora::InitStatus> GetReadyAsync() override { co_return InitStatus::Success; }
    std::string disabled, locked;
};
// Not loaded at first, so remote_configs_loaded starts as False until a test announces a change
// through OnPreloadRemoteConfigsChanged.
struct Preload : IRemoteConfigsPreload {
    bool IsRemoteBundleConfigLoaded() const override { return false; }
};

struct AnalyticsTest : testing::Test {
    AnalyticsTest() {
        container.Single(saved).As<IStateProvider>();
        container.Single(reports).As<ICrashReportsLogger>();
        container.Single(settings).As<IRemoteSettingsProvider>();
        container.Single<Assets>();
        container.Single(preload).As<IRemoteConfigsPreload>();
        container.Single<Texts>();
    }
    AnalyticsController& Analytics() { return container.Get<AnalyticsController>(); }

    // The order of these members matters. The container is handed the fakes above it and the
    // recorders are built with the container, so on destruction the recorders go first, then the
    // container, then the fakes it refers to.
    LogRecorder log;
    Saved saved;
    Reports reports;
    Settings settings;
    Preload preload;
    Container container;
    AnalyticsRecorder told{container}, ads{container, AnalyticsAdapterType::AdMediation};
};

}

TEST_F(AnalyticsTest, TellsEachServiceWhatItShallKnow) {
    std::string_view source = "lobby";
    // The row of this event names amount and source and ends in "*", which covers share, isFirst
    // and text. Both recorders get the same parameters, numbers and booleans unquoted and the
    // inner quotes escaped.
    Analytics().SendEvent("currency_flow", {{"source", source}, {"amount", 5}, {"share", 0.5f}, {"isFirst", true}, {"text", "a \"b\""}});
    const char* parameters = R"({"source":"lobby","amount":5,"share":0.5,"isFirst":true,"text":"a \"b\""})";
    EXPECT_EQ(told.Take(), Format("currency_flow {0}", parameters));
    EXPECT_EQ(ads.Take(), Format("currency_flow {0}", parameters));

    // The row gives a second name for the ads, so they hear the event twice with equal parameters,
    // while the other service hears it once.
    Analytics().SendEvent("tutorial_end", {{"tutor_id", "Dirt"}});
    EXPECT_EQ(told.Take(), R"(tutorial_end {"tutor_id":"Dirt"})");
    EXPECT_EQ(ads.Take(), R"(tutorial_end {"tutor_id":"Dirt"}, tutorial_complete {"tutor_id":"Dirt"})");

    // The parameter without a name costs one logged error and is taken out; the rest of the event
    // still goes to all but the ads.
    Analytics().SendEvent("bundle_screen", {{"type", "all"}, {"", 1}});
    EXPECT_EQ(told.Take(), R"(bundle_screen {"type":"all"})");
    EXPECT_EQ(ads.Take(), "");
    EXPECT_EQ(log.errors, 1);
    Analytics().SendEvent("energy_depleted");
    EXPECT_EQ(told.Take(), "");
    EXPECT_EQ(ads.Take(), "energy_depleted");
}

TEST_F(AnalyticsTest, WantsEachEventAndItsFieldsInTheTable) {
    Analytics().SendEvent("event_pin", {{"type", "race"}, {"milestone_id", 2}, {"status", "up"}});
    EXPECT_EQ(log.warnings, 0);
    // No row is missing here, but height is not among the fields of event_pin: first warning.
    Analytics().SendEvent("event_pin", {{"height", 3}});
    EXPECT_EQ(log.warnings, 1);
    // The row event_pin has no "*" at its end, so it does not cover this longer name: second
    // warning.
    Analytics().SendEvent("event_pinned");
    EXPECT_EQ(log.warnings, 2);
    EXPECT_TRUE(told.Take().ends_with("event_pinned")) << "it is told all the same";
}

TEST_F(AnalyticsTest, BeginsWithWhatIsKnownAndKeepsToItselfWhatTheSettingsDisable) {
    // A JSON list in a text, set before Init so that it is there when the controller loads its
    // disabled events.
    settings.disabled = R"(["reward"])";
    Analytics().Init();
    EXPECT_TRUE(ads.Take().starts_with("app_open, "));
    EXPECT_EQ(reports.keys.Get("player_lang"), "en");
    EXPECT_EQ(reports.keys.Get("remote_configs_loaded"), "False");
    preload.OnPreloadRemoteConfigsChanged(true);
    EXPECT_EQ(reports.keys.Get("remote_configs_loaded"), "True");
    // Throws away what the start has sent, so that the last check sees only the two events below,
    // of which reward is disabled.
    told.Take();
    Analytics().SendEvent("reward");
    Analytics().SendEvent("event_start");
    EXPECT_EQ(told.Take(), "event_start");
}

TEST_F(AnalyticsTest, SaysOnceThatThePlayerAgreed) {
    Analytics().PolicySignedEvent();
    // The second call stays silent because the saved state remembers the first, not just the
    // controller.
    Analytics().PolicySignedEvent();
    EXPECT_EQ(told.Take(), "policy_signed");
    EXPECT_TRUE(saved.state.analytics->consentSent);
}

TEST_F(AnalyticsTest, KnowsThePlayerByShortNamesAndValues) {
    AnalyticsRecorder friends{container, AnalyticsAdapterType::SocialNetwork};
    // The empty name is refused without a word; the digit in front and the reserved beginning ga_
    // log one error each, which makes two.
    for (std::string_view refused : {"", "2abc", "ga_level"}) Analytics().SetUserProperty(refused, 1);
    EXPECT_EQ(log.errors, 2) << "a missing name is none";
    EXPECT_EQ(told.Take(), "");
    Analytics().SetUserProperty("payer_tier", 2);
    // The social network hears a property twice: as a property, and as an event that carries the
    // value as text.
    EXPECT_EQ(friends.Take(), R"(payer_tier = 2, set_user_property {"payer_tier":"2"})");
    // The value has 37 letters and the limit is 36, so one of the two umlauts goes. Each takes two
    // bytes, and a cut by bytes could split one. The comma in front of player_name in the expected
    // text shows that the event also repeats payer_tier from before.
    Analytics().SetUserProperty("player_name", std::string(35, 'v') + "\u00e4\u00e4");
    EXPECT_TRUE(friends.Take().ends_with(R"(,"player_name":")" + std::string(35, 'v') + "\u00e4\"}")) << "no half letters";
    told.Take();
    std::string name(30, 'n'), value(40, 'v');
    // The name is cut from 30 letters to 24 and the value from 40 to 36. The second call brings
    // nothing new and must leave no second entry in the recorder. The crash reports get the same
    // shortened pair.
    Analytics().SetUserProperty(name, value);
    Analytics().SetUserProperty(name, value);
    EXPECT_EQ(told.Take(), name.substr(0, 24) + " = " + value.substr(0, 36));
    EXPECT_EQ(reports.keys.Get(name.substr(0, 24)), value.substr(0, 36));
    EventManager::Fire(Network_ConnectionStatusChanged{true});
    EXPECT_EQ(reports.keys.Get("is_network_reachable"), "True");
}

TEST_F(AnalyticsTest, TellsOfAPurchaseAsEachServiceWantsIt) {
    AnalyticsRecorder attribution{container, AnalyticsAdapterType::Attribution};
    container.Single<PurchaseAnalytics>();
    auto& purchases = container.Get<PurchaseAnalytics>();
    // A blank currency refuses the whole purchase: one error, and no service hears of it.
    purchases.PurchaseEvent(1, " ", {});
    EXPECT_EQ(log.errors, 1);
    EXPECT_EQ(told.Take(), "");

    const std::string id(120, 'x');
    purchases.PurchaseEvent(4.99f, "EUR", {{"transaction_id", id}, {"payer_tier", 2}});
    // The price is passed in as finished JSON, since attribution wants it as a quoted text and the
    // others as a number.
    auto expected = [&](std::string_view transaction, std::string_view price) {
        return Format(R"({"transaction_id":"{0}","payer_tier":2,"currency_code":"EUR","localized_price":{1}})", transaction, price);
    };
    // Attribution gets all 120 letters of the transaction id, the others the first 100. The
    // payer_tier among the parameters also becomes a user property, which is told before the
    // purchase.
    EXPECT_TRUE(attribution.Take().starts_with("real_purchase " + expected(id, "\"4.99\"")));
    EXPECT_EQ(told.Take(), "payer_tier = 2, real_purchase " + expected(id.substr(0, 100), "4.99"));
    EXPECT_TRUE(ads.Take().ends_with("purchase " + expected(id.substr(0, 100), "4.99")));

    // Attribution hears only the sum in the player's currency, 9.5 as text. The other service
    // hears numbers, and a second event with the 10 in dollars.
    purchases.TotalRevenueEvent(9.5, 10, "EUR", RevenueType::Ads);
    EXPECT_EQ(attribution.Take(), R"(total_revenue {"revenue_type":"Ads","currency":"EUR","value":"9.5"})");
    EXPECT_EQ(told.Take(), R"(total_revenue {"revenue_type":"Ads","currency":"EUR","value":9.5}, )"
                           R"(total_revenue_usd {"revenue_type":"Ads","currency":"USD","value":10})");
}

TEST_F(AnalyticsTest, TellsOfTheMachineryWhatTheSettingsLetThrough) {
    // One row for each way to decide: nothing locked, where the default decides; the key locked;
    // the group locked within a list parted by commas; and TechEvents, which locks them all.
    struct {
        const char *locked, *key, *group;
        bool availableByDefault;
        const char* told;
    } cases[] = {
        {"", "config", "", true, "config_source"},       {"", "config", "", false, ""},
        {"config", "config", "", true, ""},              {"others,configs", "config", "configs", true, ""},
        {"TechEvents", "config", "configs", true, ""},
    };
    container.Single<FeatureAvailabilityChecker>();
    for (const auto& [locked, key, group, byDefault, expected] : cases) {
        settings.locked = locked;
        // A new container for each case makes a new checker and sender, so nothing read for an
        // earlier value of locked is left over. The recorder of the fixture still hears what they
        // send.
        Container anew;
        anew.Single<FeatureAvailabilityChecker>();
        anew.Single<TechAnalyticsSender>();
        anew.Get<TechAnalyticsSender>().SendEvent({"config_source", key, group, byDefault}, {});
        EXPECT_EQ(told.Take(), expected) << locked << byDefault;
    }
    EXPECT_EQ(ads.Take(), "");
}

TEST_F(AnalyticsTest, TellsOfTheMachineryOnlyWhatIsNew) {
    container.Single<FeatureAvailabilityChecker>();
    container.Single<TechAnalyticsSender>();
    // Lives across the calls, because the sender compares with it what it is about to tell.
    SerializableParams last;
    const auto tell = [&](EventParameters parameters) {
        // The list at the end names what does not count as a change. With link still "a", a time
        // of 2 instead of 1 sends nothing, but a new group or test does, and time is told along
        // with the rest when something is sent.
        container.Get<TechAnalyticsSender>().TrySendTechEvent({"config", "config"}, parameters, last, {"time"});
        return told.Take();
    };
    EXPECT_EQ(tell({{"link", "a"}, {"time", 1}}), R"(config {"link":"a","time":1})");
    EXPECT_EQ(tell({{"link", "a"}, {"time", 2}}), "");
    EXPECT_EQ(tell({{"link", "a"}, {"group", "x"}}), R"(config {"link":"a","group":"x"})");
    EXPECT_EQ(tell({{"link", "a"}, {"test", "x"}}), R"(config {"link":"a","test":"x"})");
    // Here the end of a long text is kept, not its beginning: of 150 letters the last 100 stay.
    EXPECT_EQ(TechAnalyticsSender::ClampValueLength(std::string(50, 'a') + std::string(100, 'b')), std::string(100, 'b'));
}

/// What each service takes: texts or numbers, and how many.
TEST_F(AnalyticsTest, GivesEachServiceWhatItCanTake) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    // Needed only while the journal and the services are made. It is removed again after that, and
    // they go on writing.
    setenv("VELMORA_DEVELOPER", "1", 1);
    container.Single<AnalyticsJournal>();
    // Sends the same parameters once plain and once typed, and returns only what this added to the
    // journal, by skipping the length it had before. A file that does not exist yet counts as
    // empty.
    const auto heard = [&folder](IAnalyticsAdapter& service, const EventParameters& parameters) {
        const std::size_t before = ReadWhole(folder / "analytics.txt").value_or("").size();
        service.SendEvent("e", parameters);
        service.SendTypedEvent("e", parameters);
        return ReadWhole(folder / "analytics.txt").value_or("").substr(before);
    };
    LocalAnalytics<AnalyticsAdapterType::RemoteAnalytics> records;
    LocalAnalytics<AnalyticsAdapterType::Pelk> tracker;
    LocalAnalytics<AnalyticsAdapterType::AdMediation> mediation;
    LocalAnalytics<AnalyticsAdapterType::SocialNetwork> friends;
    unsetenv("VELMORA_DEVELOPER");
    const EventParameters mixed{{"amount", 5}, {"isFirst", true}};
    // The records write a line for each call: 5 becomes a text in the plain event and stays a
    // number in the typed one, while a boolean is text in both.
    EXPECT_EQ(heard(records, mixed), "RemoteAnalytics e {\"amount\":\"5\",\"isFirst\":\"True\"}\n"
                                     "RemoteAnalytics e {\"amount\":5,\"isFirst\":\"True\"}\n");
    // The two calls leave only one line for each of these services, with the number as text for
    // the mediation and as a number for the social network.
    EXPECT_EQ(heard(mediation, mixed), "AdMediation e {\"amount\":\"5\",\"isFirst\":\"True\"}\n");
    EXPECT_EQ(heard(friends, mixed), "SocialNetwork e {\"amount\":5,\"isFirst\":\"True\"}\n");

    EventParameters many;
    for (int i = 0; i < 60; ++i) many[Format("n{0}", i)] = i;
    for (int i = 0; i < 10; ++i) many[Format("t{0}", i)] = "x";
    // Looks at the second line, the typed event: the last line break is cut off and the text is
    // taken from the first one on. Neither names nor values hold a colon here, so each colon is
    // one parameter.
    const auto count = [](const std::string& text) { return std::ranges::count(text.substr(0, text.size() - 1).substr(text.find('\n')), ':'); };
    // Of the 70 parameters the records keep 25 and the tracker 60.
    EXPECT_EQ(count(heard(records, many)), 25);
    EXPECT_EQ(count(heard(tracker, many)), 60);

    // The social network comes last and writes nothing for the id, so the journal must end with
    // the line of the mediation.
    for (IAnalyticsAdapter* service : std::initializer_list<IAnalyticsAdapter*>{&records, &mediation, &friends}) service->SetUserId("guest7");
    EXPECT_TRUE(ReadWhole(folder / "analytics.txt")->ends_with("RemoteAnalytics user_id {\"id\":\"guest7\"}\nAdMediation user_id {\"id\":\"guest7\"}\n"));

    // The profile is expected with the level under string1 and the id that was set last, and
    // without the payer_tier "abc".
    tracker.SetUserProperty("payer_tier", "abc");
    tracker.SetUserProperty("level", "0-0-004");
    tracker.SetUserId("guest7");
    EXPECT_TRUE(ReadWhole(folder / "analytics.txt")->ends_with("Pelk profile {\"entity\":\"user\",\"id\":\"guest7\",\"string1\":\"0-0-004\"}\n"));
}

TEST(AnalyticsUtils, NamesTheLobby) {
    // The first pair is spelled out because the compiler takes the type of the list from it; the
    // bare braces after it have none of their own.
    for (auto [lobby, category] :
         {std::pair(MainMenuType::None, "none"), {MainMenuType::Main, "core_gameplay"}, {MainMenuType::Expedition, "expedition"}})
        EXPECT_EQ(AnalyticsUtils::ComposeCategoryParameter(lobby), category);
}

}
