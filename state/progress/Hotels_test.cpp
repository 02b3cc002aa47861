/*
 * Tests how hotels are found, ordered, opened and played, with a small world of two branches
 * loaded through TestProgress. The constructor only sets hotels up, so a test can still change
 * lists, descriptions or settings before it calls Load. Errors are counted through the log, which
 * is how a silent miss is told from a reported one.
 */
#include "core/events/ConfigEvents.h"
#include "core/events/ProgressEvents.h"
#include "engine/LogRecorder.h"
#include "state/configs/GeneralConfigs.h"
#include "state/progress/HotelUnlockProgressCalculator.h"
#include "state/progress/LocationDataProvider.h"
#include "state/progress/LocationScheduleController.h"
#include "state/progress/RegionAndHotelProgressInfo.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/TestProgress.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct HotelsTest : testing::Test {
    HotelsTest() {
        // Core has A and B in region 0 and C in region 1. Bonus has a C too, so a name alone does
        // not settle the branch.
        game.AddHotel("Core", "A", 0, 0);
        game.AddHotel("Core", "B", 0, 1);
        game.AddHotel("Core", "C", 1, 0);
        game.AddHotel("Bonus", "C", 0, 0);
        game.container.Single<LocationDataProvider>();
        game.container.Single<HotelUnlockProgressCalculator>();
        game.container.Single<RegionAndHotelProgressInfo>();
    }
    HotelLocationInfosProvider& Core() { return *game.container.Get<HotelLocationInfosFacade>()["Core"]; }

    LogRecorder log;
    TestProgress game;
};

}

// Chapters start at 0, 5 and 10, and the last one has five levels that repeat. Level 27 is 17 past
// its start, 17 mod 5 is 2, and so 0-1-012 is played.
TEST_F(HotelsTest, AfterItsStoryTheLastChapterIsPlayedAgainAndAgain) {
    game.Load();
    struct Case {
        int level, chapter, chapterLevel;
        std::string_view played;
    } cases[] = {{0, 0, 0, "0-1-000"},  {4, 0, 4, "0-1-004"},  {5, 1, 0, "0-1-005"}, {9, 1, 4, "0-1-009"},
                 {10, 2, 0, "0-1-010"}, {15, 2, 0, "0-1-010"}, {27, 2, 2, "0-1-012"}};
    for (const Case& test : cases) {
        LevelId level(0, 1, test.level);
        EXPECT_EQ(Core().GetChapterPlace(level).chapter, test.chapter) << test.level;
        EXPECT_EQ(Core().GetChapterPlace(level).level, test.chapterLevel) << test.level;
        EXPECT_EQ(Core().FindAppropriateLevelInfo(level)->LevelId, test.played) << test.level;
    }
    // A negative level in a known hotel gives null silently, whereas region 4 has no hotel and is
    // logged once.
    EXPECT_FALSE(Core().FindAppropriateLevelInfo({0, 1, -1}));
    EXPECT_EQ(log.errors, 0);
    EXPECT_FALSE(Core().FindAppropriateLevelInfo({4, 0, 0}));
    EXPECT_EQ(log.errors, 1);
}

TEST_F(HotelsTest, AStoryMayReachToTheLastLevelAndItsLastChapterBeginAnew) {
    auto& chapters = game.configs.infos["Core"]["B"]->BalanceDictionary["Default"].Chapters;
    // Doubles the last chapter and makes the first of the two part of the story, which now runs
    // through level 14. The copy begins at 15 but holds the same levels, so 15 plays 0-1-010
    // again, and 21, six further on, plays 0-1-011.
    chapters.push_back(chapters.back());
    chapters[2].IsCycled = false;
    game.Load();
    EXPECT_EQ(Core().GetLocationInfo("B")->FirstCycledLevel(), LevelId(0, 1, 15));
    for (auto [level, chapter, played] : {std::tuple(14, 2, "0-1-014"), {15, 3, "0-1-010"}, {21, 3, "0-1-011"}}) {
        EXPECT_EQ(Core().GetChapterPlace({0, 1, level}).chapter, chapter) << level;
        EXPECT_EQ(Core().FindAppropriateLevelInfo({0, 1, level})->LevelId, played) << level;
    }
}

TEST_F(HotelsTest, TheListsInUseAreToldToWhoeverRemembersThem) {
    EventRecorder events;
    events.Only<ConfigApplied>();
    events.Show<&ConfigApplied::configType>();
    game.Load();
    // Each branch reports its list once, also those for which the fixture added no hotel.
    EXPECT_EQ(events.Take(),
              "ConfigApplied(LocationsListDataSet), ConfigApplied(BonusLocationsListDataSet), "
              "ConfigApplied(AlternativeLocationsListDataSet), ConfigApplied(RenovationLocationsListDataSet), "
              "ConfigApplied(GrandPrixLocationsListDataSet), ConfigApplied(FashionFeverLocationsListDataSet), "
              "ConfigApplied(July4LocationsListDataSet), ConfigApplied(DodozTreasuresLocationsListDataSet)");
}

TEST_F(HotelsTest, OneWhoseTimeHasNotComeIsKnownOnlyByName) {
    auto& list = game.configs.List("Core").locationsMainDataList;
    // C is last in the list, and an hour ahead is far enough for it to stay hidden during the
    // load.
    list.back().StartDateTimeUTC = Clock::UtcNow() + TimeSpan::FromHours(1);
    game.Load();
    // The description is found by name regardless of the start, but the number leads nowhere until
    // C opens, which makes B the last hotel.
    EXPECT_TRUE(Core().GetLocationInfo("C"));
    EXPECT_FALSE(Core().GetLocationInfo(1, 0, true));
    EXPECT_TRUE(Core().IsLastLocation({0, 1, 0}));
    EXPECT_EQ(Core().GetMaxProgress(), LevelId(0, 1, 10));
    EventManager::Fire(LocationBecameAvailable{"C"});
    // Fired twice on purpose: a hotel added again would make the highest number in region 1 a 1
    // instead of 0.
    EventManager::Fire(LocationBecameAvailable{"C"});
    EXPECT_EQ(Core().GetLocationInfo(1, 0)->Name, "C");
    EXPECT_EQ(*Core().TryGetNextLocationNum({0, 1, 0}), LevelId(1, 0, 0));
    EXPECT_EQ(*Core().TryGetPrevLocationNum({1, 0, 0}), LevelId(0, 1, 0));
    EXPECT_EQ(Core().GetMaxLocationNum(1), 0);
    // A and B come before it, so C is number 2 counted from 0.
    EXPECT_EQ(Core().GlobalLocation({1, 0, 0}), 2);
}

TEST_F(HotelsTest, OpenWhenTheirDayComesOneInEachSecond) {
    auto& list = game.configs.List("Core").locationsMainDataList;
    // Both are due at the same second, to show that they still open one after the other.
    list[1].StartDateTimeUTC = list[2].StartDateTimeUTC = Clock::UtcNow() + TimeSpan::FromSeconds(10);
    game.container.Single<LocationScheduleController>();
    // Fetched before the load so that the controller exists by then; the test does not use it
    // directly.
    game.container.Get<LocationScheduleController>();
    EventRecorder events;
    events.Only<LocationBecameAvailable>();
    events.Show<&LocationBecameAvailable::LocationName>();
    game.Load();
    std::string seen;
    for (int second = 0; second < 13; ++second) {
        Clock::Advance(1);
        game.container.Get<Ticker>().Tick();
        seen += events.Take() + "|";
    }
    // Each second adds one bar. Nine pass empty, B opens in the tenth and C has to wait for the
    // eleventh, though its time came together with B's.
    EXPECT_EQ(seen, "|||||||||LocationBecameAvailable(B)|LocationBecameAvailable(C)|||");
    EXPECT_TRUE(Core().GetLocationInfo(1, 0));
}

TEST_F(HotelsTest, HaveVariantsOfTheirLevelsThatARemoteSettingAllows) {
    for (const char* settings : {"", R"({"Enabled": true})"}) {
        // A game of its own for each setting, since the settings and the balance must be in place
        // before the load.
        TestProgress other;
        other.settings.values = {{"SimplifiedAutoDifficulty", settings}};
        LocationBalanceInfo& balance = other.AddHotel("Core", "A", 0, 0).BalanceDictionary["Default"];
        balance.Phases = {{"hasty"}, {"easy"}};
        // Level 3 gets a second version for the phase easy; level 4 has none and so falls back to
        // the plain one even when phases are allowed.
        balance.Levels.emplace_back(balance.Levels[3]).Phase = "easy";
        other.Load();
        HotelLocationInfosProvider& hotels = *other.container.Get<HotelLocationInfosFacade>()["Core"];
        EXPECT_EQ(hotels.FindAppropriateLevelInfo({0, 0, 3})->Phase, *settings ? "easy" : "");
        EXPECT_EQ(hotels.FindAppropriateLevelInfo({0, 0, 4})->Phase, "");
    }
}

TEST_F(HotelsTest, OneWhoseDescriptionIsMissingLeavesItsRegionTheUsualCoins) {
    game.configs.infos["Core"].Find("A")->get()->BalanceDictionary["Default"].Main.InitialCoins = 70;
    // C stays in the list but loses its description, so it can be reached and yet has no balance
    // to read coins from.
    game.configs.infos["Core"].Remove("C");
    game.AddHotel("Core", "D", 2, 0);
    game.Load();
    EXPECT_EQ(Core().GetInitialCoins({0, 0, 0}), 70);
    // D lies in region 2, so the jump there passes region 1, whose coins must then come from the
    // general settings.
    game.Core().SetCurrentLocation(2, 0, true);
    EXPECT_EQ(*game.container.Get<HotelActualCoinProvider>()["Core"]->GetAmount({"Core", 1}), GeneralConfigs::GetInitialCoins(1, "Core"));

    auto& hotels = game.container.Get<HotelLocationInfosFacade>();
    // Bonus has its own description of C, which the removal from Core does not touch.
    EXPECT_TRUE(hotels.GetLocationInfo("Bonus", "C", "Offer"));
    EXPECT_FALSE(hotels.GetLocationInfo("Core", "C", "Offer"));
    EXPECT_NE(log.text.find("Offer. Location not found: 'C'"), std::string::npos);
}

TEST_F(HotelsTest, TheWayToALevelLeadsThroughAllHotelsBefore) {
    game.Load();
    game.Core().SetCurrentLocation(0, 1, true);
    auto way = [this](LevelId level) {
        std::string text;
        for (const HotelUnlockProgress& hotel : game.container.Get<HotelUnlockProgressCalculator>().GetUnlockProgress(level))
            text += Format("{0} {1}/{2} {3}, ", hotel.LocationName, hotel.CurrentProgress, hotel.RequiredProgress, int(hotel.State));
        return text;
    };
    // The last number is the state: 1 Locked, 2 Completed, 3 InProgress. The jump to B leaves A at
    // level 0 but Completed, because a later hotel is the last one reached.
    EXPECT_EQ(way({1, 0, 3}), "A 0/10 2, B 0/10 3, C 0/3 1, ");
    EXPECT_EQ(way(LevelId::Unknown), "");
    game.Core().DebugSetLevel({1, 0, 3});
    // With the goal reached, even C, the last hotel, counts as Completed instead of InProgress.
    EXPECT_EQ(way({1, 0, 3}), "A 0/10 2, B 0/10 2, C 3/3 2, ");
}

TEST_F(HotelsTest, AreNobodysNeighboursUntilTheyOpen) {
    game.configs.List("Core").locationsMainDataList.back().StartDateTimeUTC = Clock::UtcNow() + TimeSpan::FromHours(1);
    game.Load();
    auto& locations = game.container.Get<LocationDataProvider>();
    EXPECT_EQ(locations.GetNextLocationName("A", "Core"), "B");
    // B has no next hotel as long as C is hidden, and the same question is answered with C right
    // after it opens.
    EXPECT_EQ(locations.GetNextLocationName("B", "Core"), "");
    Core().OnLocationBecameAvailable("C");
    EXPECT_EQ(locations.GetNextLocationName("B", "Core"), "C");
    EXPECT_EQ(locations.GetPreviousLocationName("C", "Core"), "B");
}

TEST_F(HotelsTest, AreFoundByNameInTheirBranch) {
    game.Load();
    auto& locations = game.container.Get<LocationDataProvider>();
    EXPECT_EQ(locations.GetNextLocationName("A", "Core"), "B");
    EXPECT_EQ(locations.GetPreviousLocationName("A", "Core"), "");
    EXPECT_EQ(locations.GetNextLocationName("C", "Core"), "");
    // An unknown name gives an empty string just as the end of the row does, and logs nothing, as
    // the error count below confirms.
    EXPECT_EQ(locations.GetNextLocationName("Nowhere", "Core"), "");
    EXPECT_EQ(locations.TryGetLocationProgressBranch("C"), "Core");
    EXPECT_FALSE(locations.IsLocationAvailable("B", "Core"));
    auto& begun = game.container.Get<RegionAndHotelProgressInfo>();
    EXPECT_TRUE(begun.IsActualHotel("A"));
    EXPECT_TRUE(begun.CurrentHotelIsActualCoreHotel());
    EXPECT_FALSE(begun.IsLastHotelInCore());
    EXPECT_EQ(log.errors, 0);
    // Branch ids are compared with their case, so this one is unknown and logged.
    EXPECT_FALSE(locations.IsLocationAvailable("B", "core"));
    EXPECT_EQ(log.errors, 1);

    // The ticket and the location's progress data are set up before the switch to Bonus. C exists
    // in both branches, and the answer changes from Core to Bonus once that is the branch being
    // played.
    ExternalBranchHotelSaveProvider(*FindHotelBranch("Bonus")).SetHasTicket("C", true);
    game.Progress()["Bonus"]->InitLocationProgressData("C");
    game.Progress().SwitchProgressStrategy("Bonus");
    EXPECT_EQ(locations.TryGetLocationProgressBranch("C"), "Bonus");
}

}
