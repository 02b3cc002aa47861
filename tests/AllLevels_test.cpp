/*
 * Lets an automatic player go through whole hotels and checks that they can be won with few
 * losses. Both tests work alike: fix the random seed, bring the game to the hotel, start
 * Player::Play as a task and advance frames until enough different levels are won or the rounds
 * run out. Wins listens to the bus meanwhile and does the counting, so it must exist before the
 * play begins.
 */
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/TutorialEvents.h"
#include "engine/Random.h"
#include "hotels/events/EventHotel.h"
#include "state/progress/HotelsId.h"
#include "state/progress/LocationDataProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/PlayedLevel.h"
#include "tests/Player.h"
#include <set>

namespace velmora {

namespace {

struct Wins : Object {
    Wins() {
        Listen<&Wins::OnEnd>();
        Listen<&Wins::OnLesson>();
    }
    // A level won twice counts once, because the set holds ids; losses are counted one by one.
    void OnEnd(const Level_End& e) { e.Win ? void(levels.insert(e.LevelInfo->LevelId)) : void(++losses); }
    void OnLesson(const TutorialStep& e) { lessons += e.Id == "alpenglow" || e.Id == "lantern-lagoon"; }
    std::set<std::string> levels;
    int losses = 0, lessons = 0;
};

}

struct AllLevels : PlayedLevel, testing::WithParamInterface<const char*> {};

TEST_P(AllLevels, CanBeWonByWhoIsQuickAndHasBoughtNothing) {
    Random::Shared() = Random(7);
    frame = 1 / 30.0;   // as a phone shows it that is not the fastest
    const std::string hotelName = GetParam();
    const LocationInfoRef hotel = game.Get<LocationDataProvider>().TryGetLocationInfo(hotelName, HotelsId::CoreHotelId);
    ASSERT_TRUE(hotel);
    // A hotel with location index 0 is played where the game already stands; the others need
    // progress moved and their scene loaded.
    if (hotel->Main.LocationIndex > 0) {
        game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({hotel->Main.RegionIndex, hotel->Main.LocationIndex, 0});
        windows.HideAllWindows();
        Frames(1);
        LoadScene(hotelName);
    }
    Player player;
    Wins wins;
    const auto all = std::size_t(hotel->Balance().DefaultLevelsCount());
    // Eight plays more than there are levels leave room for second tries. The loop below gives up
    // after four rounds a level, 160 for a hotel of 40, so a player who is stuck fails the test
    // and does not hang it.
    Task<> playing = player.Play(int(all) + 8);
    for (std::size_t minute = 0; minute < 4 * all && wins.levels.size() < all; ++minute) Frames(60);
    playing.Stop();
    EXPECT_EQ(wins.levels.size(), all) << "the last one: " << *wins.levels.rbegin();
    EXPECT_LE(wins.losses, 6) << "without upgrades one in five wants a second try";
    EXPECT_EQ(wins.lessons, hotelName == "Alpenglow" ? 9 : hotelName == "LanternLagoon" ? 12 : 0) << "one for each thing that only this hotel has";
}
INSTANTIATE_TEST_SUITE_P(Hotels, AllLevels, testing::Values("OldNewYork", "Regrata", "Alpenglow", "LanternLagoon"),
                         [](const auto& hotel) { return std::string(hotel.param); });

struct EventHouse {
    const char* line;
    const char* life;
    DateTime opened;
};
struct EventHouses : StartedGame, testing::WithParamInterface<EventHouse> {
    // The clock is shared by the whole program, so without this the event's date would stay for
    // the tests that follow.
    ~EventHouses() override { Clock::SetUtcNow(before); }
    const DateTime before = Clock::UtcNow();
};

/// Stations that come with a level must be there without a restart.
TEST_P(EventHouses, CanBeWonInOneEvening) {
    Random::Shared() = Random(7);
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
    CloseCalendar();
    // For an event opened on 29 December 2026 this is noon of the 30th. The focus event comes
    // after it, so that whoever looks at the time then sees the new date.
    Clock::SetUtcNow(GetParam().opened + TimeSpan::FromHours(36));
    HideHoliday();
    EventManager::Fire(State_AppFocus{true});
    Frames(5);
    EventHotel& house = *EventHotel::Find(GetParam().line);
    ASSERT_TRUE(house.IsOpen());
    house.Enter();
    Frames(6);
    Player player;
    Wins wins;
    game.Get<WalletController>().Payroll({{GetParam().life, 10}}, {"test"});
    // Nine plays for six different wins leave three to spare.
    Task<> playing = player.Play(9);
    for (int minute = 0; minute < 30 && wins.levels.size() < 6; ++minute) Frames(60);
    playing.Stop();
    EXPECT_GE(wins.levels.size(), 6u) << "by then all stations are there";
    EXPECT_LE(wins.losses, 2);
}
INSTANTIATE_TEST_SUITE_P(Hotels, EventHouses,
                         testing::Values(EventHouse{"July4", "July4Live", {2026, 12, 29}},
                                         EventHouse{"DodozTreasures", "DodozTreasuresLive", {2027, 5, 7}},
                                         EventHouse{"GrandPrix", "GrandPrixTicket", {2027, 1, 28}}),
                         [](const auto& house) { return std::string(house.param.line); });

}
