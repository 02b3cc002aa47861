/*
 * Plays the park in a started game: the fall to the gate, the better car, the filter of offers,
 * the lobby's windows, and saves across several starts. The fixture sets clock and level and has
 * the park announced, so its tests begin with a park the player knows, at score 0. A test that
 * moves the date in a running game sets the clock and then fires State_AppFocus, after which the
 * schedule's new state is expected. The last test does without the fixture, because it starts the
 * game anew several times on one folder.
 */
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "events/hotelquests/HotelQuestController.h"
#include "events/lunapark/LunaParkLobbyWindow.h"
#include "events/lunapark/LunaParkMapController.h"
#include "events/lunapark/LunaParkModel.h"
#include "events/lunapark/LunaParkWindows.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "messages/HotelQuestData.h"
#include "messages/LunaParkData.h"
#include "messages/PlayerState.h"
#include "shop/Audience.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/LiveEvents.h"
#include "tests/OneStart.h"
#include "tests/StartedGame.h"
#include "ui/lobby/EventLobby.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

void OpenPark() {
    LunaParkModel& park = Inject();
    BeginNext(park);
}
const PreparedSample<LunaParkAnnouncementWindow> announced("", &OpenPark);

/// The fourth level of the third hotel, on the second day of a park.
struct LunaPark : QuietLobby, StartedGame {
    LunaPark() : QuietLobby({"LunaParkStartLobbyActivityGenerator", "LunaParkEndWindowActivityGenerator", "GiveOwedRewardsActivity"}) {
        Clock::SetUtcNow(DateTime(2027, 1, 1, 12));
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 2, 3});
        CloseCalendar();
        game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
        game.Get<HotelQuestController>().Saved().wasFirstWindowShow = true;
        // Clock and level are set before this, since the park is to begin under both.
        EventManager::Fire(State_AppFocus{true});
        // Counts as the player having seen the announcement; the filter of offers asks for that.
        park.HandleAnnounceShown();
    }
    void Play(bool isWon, int times = 1) {
        for (int i = 0; i < times; ++i) PlayLevel({0, 2, 3}, isWon);
    }
    int Crystals() { return game.Get<WalletController>().Commons.CurrentCrystals(); }
    LunaParkModel& park = game.Get<LunaParkModel>();
};

}

TEST_F(LunaPark, RollsBackToItsGateAndKeepsWhatWasReached) {
    // The rows go on from each other in one park, and the score is the total so far. Score 3
    // stands on pin 4 because pin 3 and the next gate share that target. What waits follows the
    // best score: the fall from 6 to 3 leaves all 4 presents. At 15 the road ends, a loss takes
    // nothing, and the 10th present is the main one.
    struct {
        int wins, losses, score, pin, waiting;
    } const cases[] = {{2, 0, 2, 2, 2}, {0, 1, 0, 0, 2}, {1, 0, 1, 1, 2},     {2, 0, 3, 4, 3},   {0, 1, 3, 4, 3},
                       {3, 0, 6, 5, 4}, {0, 1, 3, 4, 4}, {12, 0, 15, 11, 10}, {0, 1, 15, 11, 10}};
    for (const auto& [wins, losses, score, pin, waiting] : cases) {
        Play(true, wins);
        Play(false, losses);
        EXPECT_EQ(park.Score(), score);
        EXPECT_EQ(park.CurrentPin(), pin) << score;
        EXPECT_EQ(park.AvailableToReceiveRewardsCount(), waiting) << score;
        if (score == 6) {
            EXPECT_EQ(park.Place(), 5.5f) << "half the way to the next present";
        }
    }
    park.Receive(2);
    EXPECT_EQ(park.Saved().modelData->eventsData[0].pinRewards[0], 2 * 65536) << "as other saves have it";
}

TEST_F(LunaPark, StandsStillWithTheBetterCarWhichIsBoughtForOneParkOnly) {
    WalletController& wallet = game.Get<WalletController>();
    const CashData car{{ItemIds::LunaParkBonusItemId, 1}};
    Play(true, 2);
    const LevelInfo level{.LevelId = "0-2-003"};
    // The level begins before the car is bought, so its loss is already noted at the gate, which
    // is 0. The purchase has to lift that to 2.
    EventManager::Fire(Level_Started{level, LevelId(0, 2, 3)});
    wallet.Payroll(car, {"test"});
    EXPECT_EQ(park.Saved().modelData->eventsData[0].score, 2) << "who closes the game now has lost the level, and not his place";
    EventManager::Fire(Level_End{.LevelInfo = level});
    EXPECT_EQ(park.Score(), 2);
    EXPECT_TRUE(park.hasBraked);
    // The park's time is over but its end was not shown, so the save still names it. The car must
    // go under "next" all the same.
    Clock::SetUtcNow(DateTime(2027, 1, 5));
    wallet.Payroll(car, {"test"});   // paid late: the next one's
    EventManager::Fire(State_AppFocus{true});
    park.Owed()->pay();
    park.HandleEndShown();
    EXPECT_FALSE(park.IsActive());
    // Days 29 and 57 fall into the next two parks. The late car serves the first and must be gone
    // in the second.
    for (int day : {29, 57}) {
        Clock::SetUtcNow(DateTime(2027, 1, 1) + TimeSpan::FromDays(day));
        EventManager::Fire(State_AppFocus{true});
        ASSERT_TRUE(park.IsActive());
        EXPECT_EQ(park.IsBonusActivated(), day == 29);
        // Closes this park, so that the following one can begin.
        park.Scheduler().DebugEndEvent();
    }
}

/// Its offers wait until the player knows what a park is.
TEST_F(LunaPark, SellsNothingBeforeItIsAnnounced) {
    ConfigFilter onlyWithPark;
    onlyWithPark.FilterActiveEvent = "LunaPark";
    OffersFiltersController& filters = game.Get<OffersFiltersController>();
    EXPECT_TRUE(filters.Check(onlyWithPark));
    // Written straight into the save: the park still runs, and only the announcement is taken
    // back.
    game.Get<IStateProvider>().State().lunaPark->announcementWindowShowed = false;
    EXPECT_FALSE(filters.Check(onlyWithPark));
}

TEST_F(LunaPark, DrivesFromPresentToPresentAndHomeFromTheCastle) {
    const int before = Crystals();
    // Fifteen wins reach the road's end, so every present is waiting when the lobby opens.
    Play(true, 15);
    // With this note the bellboy's lesson is not due and can't come between the windows.
    park.Saved().tutors["luna_park_starting_tutor"] = true;
    game.Get<EventLobby>().Enter(MainMenuType::LunaPark);
    // Up to 120 steps of half a second, each trying both buttons, as windows and drives follow one
    // another. It stops as soon as the park is finished.
    for (int i = 0; i < 120 && park.IsActive(); ++i, Frames(0.5))
        for (const char* button : {"getBtn", "okButton"}) TapByName(scenes.Stage(), button);
    EXPECT_FALSE(park.IsActive()) << "he was told that he has won";
    EXPECT_FALSE(game.Get<EventLobby>().IsInside());
    // 32 crystals in all: 2, 4 and 6 on the way and 20 more.
    EXPECT_EQ(Crystals(), before + 2 + 4 + 6 + 20);
}

// Each OneStart lives in its own scope, so one game is gone before the next reads the same folder.
TEST(LunaParkAcrossStarts, RestsWithoutItsSettingFallsWithAKilledLevelAndPaysOnce) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    Clock::SetUtcNow(DateTime(2027, 1, 1, 12));
    const LevelInfo level{.LevelId = "0-2-003"};
    const CashData reward;
    const auto begin = [&] { EventManager::Fire(Level_Started{level, LevelId(0, 2, 3)}); };
    int crystals = 0;
    {
        OneStart game;
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 2, 3});
        EventManager::Fire(State_AppFocus{true});
        game.Get<LunaParkModel>().HandleAnnounceShown();
        for (int i = 0; i < 5; ++i) {
            begin();
            EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = reward});
        }
        crystals = game.Crystals();
    }
    {
        // In this start the park's own setting is replaced and no park runs. It must leave the
        // save alone: the next start still finds a score of 5.
        OneStart asleep({{"LunaParkRemoteData", ""}});
        EXPECT_FALSE(asleep.Get<LunaParkModel>().IsActive());
    }
    {
        OneStart game;
        EXPECT_EQ(game.Get<LunaParkModel>().Score(), 5);
        // The game goes away with the level unfinished. The loss was noted when the level began,
        // so the score is 3 at the next start.
        begin();
    }
    Clock::SetUtcNow(DateTime(2027, 1, 5));
    // Three starts after the end. The first finds the present and does not take it, the second is
    // paid 2 crystals and sees the end, the third finds no park and nothing owed.
    for (int start = 0; start < 3; ++start) {
        OneStart game;
        LunaParkModel& park = game.Get<LunaParkModel>();
        EXPECT_EQ(park.IsActive(), start < 2);
        if (start == 0) EXPECT_EQ(park.Score(), 3) << "at its gate";
        if (start == 1) {   // the time before, the game ended while they were shown
            park.Owed()->pay();
            EXPECT_TRUE(park.IsEndDue());
            park.HandleEndShown();
        }
        EXPECT_EQ(game.Crystals(), crystals + (start > 0 ? 2 : 0));
        EXPECT_EQ(bool(park.Owed()), start == 0);
    }
}

}
