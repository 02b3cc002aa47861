/*
 * Drives both analytics controllers through a whole test shop: each test fires events as the
 * loading code would and compares the text of what was told. The steps build on one another, since
 * the controllers remember the previous one, so changing their order changes what is expected.
 */
#include "shop/TestShop.h"

namespace velmora {

/// One who reads the statistics learns once which variant a player has, and of each test when it begins for him and when it ends.
TEST(ConfigsAnalytics, TellWhatAPlayerHasAndWhichTestsHeEntersAndLeaves) {
    TestShop game;
    const auto apply = [&game](std::string test, std::string group, std::string link = "ads/spring") {
        ConfigMetaExtended meta;
        meta.Link = std::move(link);
        meta.ABName = std::move(test);
        meta.TestGroup = std::move(group);
        // Empties what was told before, so that only the answer to this event is returned.
        game.told.Take();
        EventManager::Fire(ConfigApplied{meta, "AdInfoDataSet", 7});
        std::string told = game.told.Take();
        // The bodies of the two version events are cut down to one word, from the name to the
        // first closing brace. What remains shows which events came and in what order.
        for (std::size_t at; (at = told.find("config_AdInfo {")) != told.npos;) told.replace(at, told.find('}', at) + 1 - at, "which");
        for (std::size_t at; (at = told.find("config_updated {")) != told.npos;) told.replace(at, told.find('}', at) + 1 - at, "when");
        return told;
    };
    const auto test = [](std::string_view what, std::string_view name, std::string_view group) {
        return Format(R"({0} {"ab_name":"{1}","ab_group":"{2}","ab_config":"ads/spring"})", what, name, group);
    };
    EXPECT_EQ(apply("prices", "A"), "which, when, " + test("ab_start", "prices", "A"));
    EXPECT_EQ(apply("prices", "A"), "");
    // Another group of the same test is a new start, but no end, because the test's name stays.
    EXPECT_EQ(apply("prices", "B"), "which, when, " + test("ab_start", "prices", "B"));
    EXPECT_EQ(apply("hotels", "B"), "which, when, " + test("ab_start", "hotels", "B") + ", " + test("ab_end", "prices", "B"));
    EXPECT_EQ(apply("", ""), "which, when, " + test("ab_end", "hotels", "B"));
    // Outside of any test, a new link is enough for the version to be told again.
    EXPECT_EQ(apply("", "", "ads/summer"), "which, when");
    // 25 hours is more than the one day after which an unchanged variant is told again. The step
    // after that is silent, as the kept time is new.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(25));
    EXPECT_EQ(apply("", "", "ads/summer"), "which, when");
    EXPECT_EQ(apply("", "", "ads/summer"), "");
}

/// Only what remote settings have named, and only when it is another than the last time.
TEST(ConfigsAnalytics, TellWhetherNewDataSetsArrive) {
    TestShop game;
    ConfigMetaExtended meta;
    meta.SourceName = "FirebaseRemoteSettings";
    meta.Link = "https://summer";
    const auto load = [&](int time) {
        game.told.Take();
        EventManager::Fire(ConfigLoadedTechEvent{"AdInfoDataSet", meta, time, false});
        return game.told.Take();
    };
    EXPECT_EQ(load(100), R"(config {"meta_received":-1,"data_received":100,"from_cache":false,"config_key":"AdInfoDataSet",)"
                         R"("config_source":"","config_link":"https://summer","test_group":"","priority":0,"group":"",)"
                         R"("branch":0,"level":"0-0-000","level_type":"main"})");
    // Only the time differs, 200 instead of 100, and times don't count as a change.
    EXPECT_EQ(load(200), "");
    meta.TestGroup = "B";
    EXPECT_NE(load(300), "");
    EventManager::Fire(ConfigErrorTechEvent{"AdInfoDataSet", meta, ConfigErrorCode::LoadFailed, std::string(150, 'x')});
    // Of 150 letters, 100 are left.
    EXPECT_TRUE(game.told.Take().starts_with(R"(config_error {"error_code":"LoadFailed","error_msg":")" + std::string(100, 'x') + "\""));
    // The source's name decides here: with another one, nothing is told even though the load is
    // new.
    meta.SourceName = "SpreadSheetDefault";
    EXPECT_EQ(load(400), "");
}

}
