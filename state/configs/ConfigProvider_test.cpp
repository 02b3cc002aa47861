/*
 * Starts the configuration as the game does and checks which place it came from. A Start fills a
 * container, then turns frames until the provider is ready; another Start with the same player and
 * folders acts as the next launch. The Configs fixture keeps files in a temporary folder, writes
 * the settings that offer places and notes the fates of the availability from events. A typical
 * test offers places, starts, and compares Fates() and Availability(). As the player's state
 * outlasts a Start, cases that must not see the previous choice reset it.
 */
#include "state/configs/ConfigProvider.h"
#include "core/EventManager.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/ConfigEvents.h"
#include "engine/LogRecorder.h"
#include "engine/asset/Assets.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/net/Http.h"
#include "engine/net/LocalServer.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include "messages/ConfigMeta.h"
#include "messages/PlayerState.h"
#include "messages/StateConfigMeta.h"
#include "messages/StateConfigState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/configs/ContentDownloadUtils.h"
#include "state/configs/LocationDataSet.h"
#include "state/configs/RemoteConfigsSettings.h"
#include "state/configs/SavedConfigsSource.h"
#include <gtest/gtest.h>
#include <zlib.h>

namespace velmora {

namespace {

// Lives outside the container, so what one Start saves is there for the next.
struct Player : IStateProvider {
    PlayerState state;
    PlayerState& State() override { return state; }
};

/// A service that names another place for the availability, in its own time.
struct LateSettings : Object, IRemoteSettingsProvider {
    // Both are waits in seconds of the game's clock, and they add up: with 1 and 4 the keys come
    // after 1 second and the value after 5.
    LateSettings(double keys, double value) : keys(keys), value(value) {}
    std::string_view SourceName() const override { return "test"; }
    int SourceBasePriority() const override { return 3; }
    velmora::InitStatus InitStatus() const override { return InitStatus::Success; }
    Task<std::vector<std::string>> GetKeysAsync() override {
        co_await Seconds(keys);
        co_return {"Availability"};
    }
    Task<std::string> GetStringAsync(std::string) override {
        co_await Seconds(value);
        co_return R"({"Link": "Configs/Newer", "Priority": 1})";
    }
    Task<velmora::InitStatus> GetReadyAsync() override { co_return InitStatus::Success; }
    double keys, value;
};

/// The configuration as the game loads it. Each new one is a start of the game.
class Start {
public:
    explicit Start(Player& player, const std::string& assetsFolder = Folders::Assets(), LateSettings* late = nullptr)
        : assets(assetsFolder, Folders::Persistent() + "/content") {
        container.Single<Http>();
        container.Single(assets);
        container.Single(player).As<IStateProvider>();
        for (std::string_view name : {"BuildConfigsSettings", "ConfigsInstaller", "ContentDownloadController"}) Install(name);
        // The late service takes the place of the usual installer, so the two aren't registered
        // together.
        if (late) container.Single(*late).As<IRemoteSettingsProvider>();
        else Install("RemoteSettingsInstaller");
        provider = &container.Get<IConfigProvider>();
        container.Get<StateConfigsSource>().PostLoad();
        container.Get<DebugConfigsSource>().PostLoad();
        // With 0.02 seconds a frame, 2000 frames are 40 seconds of the game's clock. The limit
        // ends a load that would otherwise hang the test.
        for (int frame = 0; frame < 2000 && !provider->AllConfigsReady(); ++frame) Frame();
    }

    template <class T> const ApplicationConfig<T>& Config() { return container.Get<ApplicationConfig<T>>(); }
    /// Where the availability came from.
    std::string Availability() {
        auto& config = Config<AvailabilityDataSet>();
        // Defaults have no meta, and so no source to name.
        return config.ConfigMeta() ? config.ConfigMeta()->SourceName + " " + config.ConfigMeta()->Link : "default";
    }

    // Stands before the container, which is given it in the constructor, so that it is destroyed
    // after it.
    Assets assets;
    Container container;
    IConfigProvider* provider;

private:
    // The result of Find is dereferenced at once, so the name must be that of a registered
    // installer.
    void Install(std::string_view name) { (*Named<void (*)(Container&)>::Find(name))(container); }
    static void Frame() {
        // Background work ends first, what it posted runs next, and then the clock moves and the
        // tasks go on. A slow disk or server thus costs real time but no additional frames.
        Background::WaitForAll();
        MainThread::RunPosted();
        Clock::Advance(0.02);
        Tasks::Update();
    }
};

// Packs the text as gzip in a single call, which works because the buffer has room for the whole
// result.
std::string Zipped(const std::string& text) {
    // Very short text grows when packed, as gzip adds a header and a trailer; the additional 100
    // bytes leave room for them.
    std::string bytes(text.size() + 100, '\0');
    z_stream stream{};
    // Adding 16 to the window bits asks zlib for a gzip wrapper instead of its own.
    deflateInit2(&stream, 9, Z_DEFLATED, MAX_WBITS + 16, 8, Z_DEFAULT_STRATEGY);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
    stream.avail_in = uInt(text.size());
    stream.next_out = reinterpret_cast<Bytef*>(bytes.data());
    stream.avail_out = uInt(bytes.size());
    deflate(&stream, Z_FINISH);
    // Cuts off the unused rest of the buffer, which would otherwise be sent as part of the file.
    bytes.resize(stream.total_out);
    deflateEnd(&stream);
    return bytes;
}

// Names a field of the data set, as content from a server must; an empty object would be refused
// there.
const std::string availability = R"({"sheetLocksDataList": []})";

class Configs : public testing::Test, public Object {
protected:
    Configs() {
        // A Start keeps its downloaded content under the persistent folder, so this gives each
        // test a cache of its own.
        Folders::SetPersistent(folder / "player");
        Listen<&Configs::OnError>();
        Listen<&Configs::OnLoaded>();
        // OnEnd takes no parameter from which the event could be told, so it is named here.
        Listen<EndDownloadRemoteConfigs, &Configs::OnEnd>();
    }

    /// The availability's places, the best first.
    void Offer(const std::vector<std::string>& links) {
        std::string places;
        // Priorities fall from 9: three links get 9, 8 and 7. The subtraction is unsigned, so ten
        // links are the limit. IsDefaultConfig is what makes the source "SpreadSheetDefault";
        // without it the tests see "SpreadSheetOthers".
        for (std::size_t i = 0; i < links.size(); ++i)
            places +=
                Format(R"({0}{"configMeta": {"Link": "{1}", "Priority": {2}}, "IsDefaultConfig": true})", i ? "," : "", links[i], 9 - i);
        WriteWhole(folder / "assets/Configs/RemoteConfigsSettings.json",
                   R"({"AvailabilitySettings": {"SpreadsheetInfo": [)" + places + "]}}");
    }

    /// What became of the places of the availability since the last call.
    std::string Fates() { return std::exchange(fates, ""); }

    TemporaryFolder folder;
    Player player;
    LogRecorder log;
    int ends = 0;

private:
    void OnError(const ConfigErrorTechEvent& e) { Add(e.ConfigKey, ToText(e.ErrorCode)); }
    void OnLoaded(const ConfigLoadedTechEvent& e) { Add(e.ConfigKey, e.FromCache ? "Kept" : "Loaded"); }
    void OnEnd() { ++ends; }
    void Add(std::string_view dataSet, std::string_view fate) {
        // Other data sets load in the same Start and fire the same events, so theirs are passed
        // over.
        if (dataSet == "AvailabilityDataSet") fates.append(fates.empty() ? "" : " ").append(fate);
    }
    std::string fates;
};

}

TEST_F(Configs, OfTheGameLoadWithoutAnyServer) {
    Start start(player);
    EXPECT_EQ(log.errors, 0) << log.text;
    EXPECT_EQ(ends, 1);

    const LocationInfos& hotels = *start.provider->LocationInfoDict().Find("Core");
    // Without this an empty dictionary would pass the loop below unchecked.
    ASSERT_GT(hotels.Count(), 1);
    for (const auto& [name, hotel] : hotels) {
        EXPECT_EQ(hotel->Name, name);
        EXPECT_EQ(hotel->Main.LocationName, name);
        // Levels count from 0, so the last one is the count less one.
        EXPECT_EQ(hotel->lastProgressLevel, LevelId(0, hotel->Main.LocationIndex, hotel->Main.ProgressLevelsCount - 1));
        EXPECT_TRUE(hotel->BalanceDictionary.Has("Default"));
    }
    // Pins the order of the hotels, not just their presence.
    EXPECT_EQ(hotels.begin()->key, "OldNewYork");
    EXPECT_EQ(start.provider->LocationInfoDict().Find("Bonus")->Get("CoralPalace")->lastProgressLevel, LevelId(0, 0, 4));
}

TEST_F(Configs, ComeFromTheBestPlaceThatHasThem) {
    // The bad answers fail at different steps. "half" promises 100 bytes and sends two, "wrong"
    // has the right field with the wrong type, and "error" is valid JSON with none of the fields.
    // "cut.gz" stops after 15 bytes, within the packed data, and "bomb.gz" unpacks to 70 MiB of
    // spaces before its object.
    LocalServer server{{{"good", [](const std::string&) { return LocalServer::Reply(availability); }},
                        {"half", [](const std::string&) { return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n{}"; }},
                        {"wrong", [](const std::string&) { return LocalServer::Reply(R"({"sheetLocksDataList": 5})"); }},
                        {"white", [](const std::string&) { return LocalServer::Reply("  \n"); }},
                        {"error", [](const std::string&) { return LocalServer::Reply(R"({"error": "maintenance"})"); }},
                        {"packed.gz", [](const std::string&) { return LocalServer::Reply(Zipped(availability)); }},
                        {"cut.gz", [](const std::string&) { return LocalServer::Reply(Zipped("{}").substr(0, 15)); }},
                        {"bomb.gz", [](const std::string&) { return LocalServer::Reply(Zipped(std::string(70 << 20, ' ') + "{}")); }}}};
    // An empty object is enough here: the demand that a field be named is made of servers, not of
    // assets.
    WriteWhole(folder / "assets/Configs/Mine.json", "{}");
    WriteWhole(folder / "assets/Configs/Broken.json", "{");

    struct Case {
        std::string link, fates;
    };
    // ParseFailed stands where content came but gave no data set; the provider's LoadFailed
    // follows it. Where no content came, LoadFailed stands alone. The "Loaded" after a failure is
    // that of Configs/Mine.
    const Case cases[] = {
        {server / "good", "Loaded"},
        {server / "packed.gz", "Loaded"},
        {server / "half", "LoadFailed Loaded"},
        {server / "missing", "LoadFailed Loaded"},
        {"httpx://nowhere", "LoadFailed Loaded"},
        {server / "wrong", "ParseFailed LoadFailed Loaded"},
        {server / "white", "ParseFailed LoadFailed Loaded"},
        {server / "error", "ParseFailed LoadFailed Loaded"},
        {server / "cut.gz", "ParseFailed LoadFailed Loaded"},
        {server / "bomb.gz", "ParseFailed LoadFailed Loaded"},
        {"Configs/Missing", "LoadFailed Loaded"},
        {"Configs/Broken", "ParseFailed LoadFailed Loaded"},
        {" ", "EmptyLink Loaded"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.link);
        Offer({c.link, "Configs/Mine"});
        // Without a fresh state the place used in the previous case would be offered again as the
        // last choice.
        player.state = PlayerState();
        Start start(player, folder / "assets");
        // A single "Loaded" means that the first link served; any other fate means that
        // Configs/Mine did.
        bool isFirst = c.fates == "Loaded";
        EXPECT_EQ(Fates(), c.fates);
        EXPECT_EQ(start.Availability(), "SpreadSheetDefault " + (isFirst ? c.link : "Configs/Mine"));
        // Content stays in the cache if it could be used; a failed download must leave no file
        // behind.
        EXPECT_EQ(HasFile(ContentDownloadUtils::GetCachePath(c.link)), isFirst);
    }
}

TEST_F(Configs, WaitForASilentServerOnce) {
    // Half a second keeps the wait for the silent server short.
    WriteWhole(folder / "assets/Configs/BuildConfigsSettings.json", R"({"ReceiveDataTimeoutMs": 500})");
    WriteWhole(folder / "assets/Configs/Mine.json", "{}");
    // Atomic, since the handlers may run on a thread of the server.
    std::atomic<int> asked = 0;
    // "a" counts the request and answers with nothing, while "b" on the same server would have
    // good content.
    LocalServer server{{{"a", [&](const std::string&) { return ++asked, std::string(); }},
                        {"b", [&](const std::string&) { return ++asked, LocalServer::Reply(availability); }}}};
    Offer({server / "a", server / "b", "Configs/Mine"});
    EXPECT_EQ(Start(player, folder / "assets").Availability(), "SpreadSheetDefault Configs/Mine");
    // After the silence of "a" the provider goes on to the asset without asking "b", so a dead
    // server costs one timeout and not one for each link.
    EXPECT_EQ(asked, 1);
}

TEST_F(Configs, ThatNobodyHasDoNotLockTheGame) {
    Offer({"Configs/Missing"});
    Start start(player, folder / "assets");
    EXPECT_TRUE(start.provider->AllConfigsReady());
    EXPECT_EQ(start.Availability(), "default");
    EXPECT_NE(log.text.find("Couldn't load any config for the 'AvailabilityDataSet'"), std::string::npos);
    // Defaults aren't saved as the last choice; otherwise they would compete with real places at
    // the next start.
    EXPECT_TRUE(!player.state.configsState || player.state.configsState->configsMetas.empty());
}

TEST_F(Configs, FromTheNetworkStayOnTheDevice) {
    // Declared outside the block because the link is still needed when the server is gone.
    std::string link;
    {
        LocalServer server{{{"good", [](const std::string&) { return LocalServer::Reply(availability); }}}};
        Offer({link = server / "good"});
        Start(player, folder / "assets");
    }
    EXPECT_EQ(Fates(), "Loaded");
    // The server ended with the block above, so the content can come from the cache alone.
    Start offline(player, folder / "assets");
    EXPECT_EQ(Fates(), "Kept");

    // Damages the kept copy while there is no server to fetch another. The start must end with
    // defaults and remove the file, so that it isn't read again.
    WriteWhole(ContentDownloadUtils::GetCachePath(link), "{ damaged");
    Start again(player, folder / "assets");
    EXPECT_EQ(again.Availability(), "default");
    EXPECT_FALSE(HasFile(ContentDownloadUtils::GetCachePath(link)));
}

TEST_F(Configs, MayBeNamedByARemoteSetting) {
    // No settings are written in this test, and the expected sources show that the availability
    // then has this asset as its default place.
    WriteWhole(folder / "assets/Configs/AvailabilityDataSet.json", "{}");
    WriteWhole(folder / "assets/Configs/Newer.json", "{}");
    const std::string setting = folder / "assets/Configs/RemoteSettings/availability.json";
    // Priority 1 is enough to beat the default place, 0 isn't. The spelling "configs/Newer" finds
    // the asset too and is reported as written. A missing asset falls back to the default, and
    // "disabled" or a blank setting offers no place.
    for (auto [json, source] : {std::pair(R"({"Link": "configs/Newer",
 "Priority": 2})",
                                          "FirebaseRemoteSettings configs/Newer"),
                                {R"({"Link": "Configs/Newer", "Priority": 1})", "FirebaseRemoteSettings Configs/Newer"},
                                {R"({"Link": "configs/Newer", "Priority": 0})", "SpreadSheetDefault Configs/AvailabilityDataSet"},
                                {R"({"Link": "Configs/Missing", "Priority": 2})", "SpreadSheetDefault Configs/AvailabilityDataSet"},
                                {"disabled", "SpreadSheetDefault Configs/AvailabilityDataSet"},
                                {" ", "SpreadSheetDefault Configs/AvailabilityDataSet"}}) {
        WriteWhole(setting, json);
        player.state = PlayerState();
        EXPECT_EQ(Start(player, folder / "assets").Availability(), source) << json;
    }
}

TEST_F(Configs, OfTheMostExactRemoteSettingWin) {
    // The keys go from the general to the exact: plain, with the platform, with the version, with
    // both. Earlier files stay in place and the priorities are equal, so each new key has to win
    // over those before it. The mixed case shows that it doesn't matter.
    for (const char* key : {"availability", "availability_Standalone", "Availability_1_0_0", "availability_standalone_1_0_0"}) {
        const std::string link = std::string("Configs/") + key;
        WriteWhole(folder / ("assets/" + link + ".json"), "{}");
        WriteWhole(folder / ("assets/Configs/RemoteSettings/" + std::string(key) + ".json"),
                   "{\"Link\": \"" + link + "\", \"Priority\": 2}");
        // A setting for another version, which must not be taken although it is as exact as the
        // last key.
        WriteWhole(folder / "assets/Configs/RemoteSettings/availability_standalone_2_0_0.json",
                   R"({"Link": "Configs/Other", "Priority": 2})");
        player.state = PlayerState();
        EXPECT_EQ(Start(player, folder / "assets").Availability(), "FirebaseRemoteSettings " + link);
    }
}

TEST_F(Configs, WaitTwoSecondsForAServiceAndLongerForOneThatHasBegunToAnswer) {
    for (const char* name : {"AvailabilityDataSet", "Newer"}) WriteWhole(folder / (std::string("assets/Configs/") + name + ".json"), "{}");
    struct Case {
        double keys, value;
        std::string source;
    };
    // In the first case the keys come after 1 second, within the timeout of 2, so the value is
    // awaited until 5. In the second nothing has come after 2 seconds, and the default place is
    // used.
    for (const Case& c : {Case{1, 4, "FirebaseRemoteSettings Configs/Newer"}, {3, 0, "SpreadSheetDefault Configs/AvailabilityDataSet"}}) {
        player.state = PlayerState();
        LateSettings late(c.keys, c.value);
        double start = Clock::Now();
        EXPECT_EQ(Start(player, folder / "assets", &late).Availability(), c.source);
        // The expected times are max(2, 4 + 1) = 5 and max(2, 0 + 1) = 2 seconds; the 1 is the
        // wait for the keys in the first case. Half a second is left for the frames of the loading
        // itself.
        EXPECT_NEAR(Clock::Now() - start, std::max(2.0, c.value + 1), 0.5);
    }
}

TEST_F(Configs, DoNotNeedSettingsThatAreStillOnAServer) {
    Assets assets(folder / "assets", folder / "cache");
    // The catalog lists the settings, but no such file is on the device. The type must be known
    // all the same.
    ASSERT_TRUE(assets.AddCatalog(
        "server",
        Format(R"({"files": [{"address": "Configs/RemoteConfigsSettings.json", "size": 2, "sha256": "{0}"}]})", std::string(64, 'a'))));
    Container container;
    container.Single(assets);
    container.Single<RemoteConfigsSettings>();
    EXPECT_TRUE(container.Get<RemoteConfigsSettings>().FindType("AvailabilityDataSet"));
}

/// A player keeps what was used last until something of a higher priority of its own is offered; a tester's choice beats both.
TEST_F(Configs, AreThoseOfTheLastTime) {
    for (const char* name : {"Old", "New", "Chosen"}) WriteWhole(folder / (std::string("assets/Configs/") + name + ".json"), "{}");
    // Offers a single place for the group "B" and overwrites the previous offer.
    auto offer = [&](const std::string& link, int priority) {
        WriteWhole(
            folder / "assets/Configs/RemoteConfigsSettings.json",
            Format(R"({"AvailabilitySettings": {"SpreadsheetInfo": [{"configMeta": {"Link": "{0}", "Priority": {1}, "Group": "B"}}]}})",
                   link, priority));
    };
    auto start = [&] { return Start(player, folder / "assets").Availability(); };

    offer("Configs/Old", 1);
    EXPECT_EQ(start(), "SpreadSheetOthers Configs/Old");
    offer("Configs/New", 1);
    // The new link has the same priority as the saved one, so the saved one stays, now with
    // StateConfigs as its source.
    EXPECT_EQ(start(), "StateConfigs Configs/Old");
    EXPECT_EQ(player.state.configsState->configsMetas[0].baseMeta->group, "B");
    // The first source is saved beside the place, as SourceName now names the state.
    EXPECT_EQ(player.state.configsState->configsMetas[0].originalSourceName, "SpreadSheetOthers");
    offer("Configs/New", 2);
    // Priority 2 beats the saved 1, and the new place becomes the saved one.
    EXPECT_EQ(start(), "SpreadSheetOthers Configs/New");

    ConfigMetaExtended chosen;
    chosen.Link = "Configs/Chosen";
    // Fires the tester's selection during a running game and tells whether the debug source holds
    // it afterwards. The choice takes effect at the next start.
    auto choose = [&] {
        Start testing(player, folder / "assets");
        EventManager::Fire(DebugConfigSelected{chosen, "AvailabilityDataSet"});
        return testing.container.Get<DebugConfigsSource>().ContainsMetaExtended(chosen, "AvailabilityDataSet");
    };
    setenv("VELMORA_DEVELOPER", "1", 1);
    EXPECT_TRUE(choose());
    EXPECT_EQ(start(), "DebugConfigs Configs/Chosen");
    // The tester's choice was used but not saved as the player's last one.
    EXPECT_EQ(player.state.configsState->configsMetas[0].baseMeta->link, "Configs/New");
    unsetenv("VELMORA_DEVELOPER");
    // Without the variable the choice is passed over, though it hasn't been taken back.
    EXPECT_EQ(start(), "StateConfigs Configs/New") << "the players' game on a tester's device";
    setenv("VELMORA_DEVELOPER", "1", 1);
    // Selecting the same place a second time takes the choice back, so the next start finds the
    // player's own again.
    EXPECT_FALSE(choose());
    unsetenv("VELMORA_DEVELOPER");
    EXPECT_EQ(start(), "StateConfigs Configs/New");

    // Gives the saved entry a type that doesn't exist. It no longer counts for the availability,
    // so the offer is used as if new, and the size of 1 shows that the stale entry was dropped and
    // not kept beside it.
    player.state.configsState->configsMetas[0].typeKey = "GoneDataSet";
    EXPECT_EQ(start(), "SpreadSheetOthers Configs/New");
    EXPECT_EQ(player.state.configsState->configsMetas.size(), 1);
}

}
