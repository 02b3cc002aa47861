/*
 * Takes a LivesController from a test game and leads it through level starts, wins, waiting and
 * clock changes. Start puts a number into the save, runs Init and throws away the events of that.
 * Pass moves the clock and then calls Update once, because lives come back in Update and not by
 * the clock alone. The recorder keeps changes of the count and leaves timer events out. The
 * numbers expected rest on 5 usual lives and 30 minutes for each.
 */
#include "state/wallet/LivesController.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/TimeController.h"
#include "engine/LogRecorder.h"
#include "messages/LivesState.h"
#include "messages/OffTimerData.h"
#include "messages/TimeData.h"
#include "state/progress/TestProgress.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct LivesTest : testing::Test {
    LivesTest() {
        events.Only<Lives_CountChange>();
        events.Show<&Lives_CountChange::Lives>();
    }
    void Start(int saved) {
        game.State().lives.OrNew().lives = saved;
        lives->Init();
        events.Take();
    }
    // Minutes become the seconds that the clock takes. Pass(0) is a bare Update.
    void Pass(double minutes) {
        Clock::Advance(60 * minutes);
        lives->Update();
    }

    LogRecorder log;
    TestProgress game;
    EventRecorder events;
    LivesController* lives = &game.container.Get<LivesController>();
};

}

TEST_F(LivesTest, ANewPlayerHasAllAndEachComesBackInItsTime) {
    lives->Init();
    EXPECT_EQ(lives->Lives(), 5);
    EXPECT_EQ(lives->LiveTimer(), TimeSpan());
    lives->DropLive();
    lives->DropLive();
    lives->DropLive();
    EXPECT_EQ(lives->Lives(), 2);
    Pass(20);
    EXPECT_NEAR(lives->LiveTimer().TotalMinutes(), 10, 0.01);
    // 65 minutes in all: two lives are back and 5 minutes of the third wait are over, which leaves
    // 25.
    Pass(45);
    EXPECT_EQ(lives->Lives(), 4);
    EXPECT_NEAR(lives->LiveTimer().TotalMinutes(), 25, 0.01);
    Pass(1000);
    EXPECT_EQ(lives->Lives(), 5);
}

TEST_F(LivesTest, AreAllThereWhileTheyNeverEnd) {
    Start(2);
    // The start of the buff refills 2 to 5, and the drop after it sends no event.
    EventManager::Fire(Buff_TimerChange{BuffName::Immortality, true});
    lives->DropLive();
    EXPECT_EQ(events.Take(), "Lives_CountChange(5)");
    EventManager::Fire(Buff_TimerChange{BuffName::Immortality, false});
    lives->DropLive();
    EXPECT_EQ(events.Take(), "Lives_CountChange(4)");
}

TEST_F(LivesTest, AWonLevelGivesItsLifeBackOnce) {
    Start(5);
    lives->DropLive();
    lives->RestoreDroppedLive();
    lives->RestoreDroppedLive();
    EXPECT_EQ(events.Take(), "Lives_CountChange(4), Lives_CountChange(5)");
    // Two drops lead to 3, but one drop is remembered, so the two restores give one life.
    lives->DropLive();
    lives->DropLive();
    lives->RestoreDroppedLive();
    lives->RestoreDroppedLive();
    EXPECT_EQ(lives->Lives(), 4);
}

TEST_F(LivesTest, MoreThanTheUsualNumberIsLostOneByOne) {
    Start(7);
    // 7 is above the usual number and so already the maximum: nothing is added.
    lives->AddLives(3);
    EXPECT_EQ(lives->Lives(), 7);
    lives->DropLive();
    lives->RestoreDroppedLive();
    EXPECT_EQ(lives->Lives(), 7);
    for (int left : {6, 5, 4}) {
        lives->DropLive();
        EXPECT_EQ(lives->Lives(), left);
    }
    // Three intervals pass, yet one life is missing, and the count stops at the usual 5.
    Pass(100);
    EXPECT_EQ(lives->Lives(), 5);
}

TEST_F(LivesTest, NoneComesBackWhileALevelIsPlayed) {
    Start(5);
    lives->DropLive();
    EventManager::Fire(Level_Prepare{});
    Pass(31);
    EXPECT_EQ(lives->Lives(), 4);
    EventManager::Fire(Level_Reset{});
    // The timer's start stayed in the save during the level, so its 31 minutes count at the first
    // Update afterwards.
    Pass(0);
    EXPECT_EQ(lives->Lives(), 5);
}

TEST_F(LivesTest, ASaveWithoutATimerStillGetsItsLivesBack) {
    Start(0);
    // This Update starts the missing timer; without it the 31 minutes would have nothing to count
    // from.
    Pass(0);
    Pass(31);
    EXPECT_EQ(lives->Lives(), 1);
    lives->AddLives(INT32_MAX);
    EXPECT_EQ(lives->Lives(), 5);
    Start(1);
    lives->RestoreAllLives();
    EXPECT_EQ(events.Take(), "Lives_CountChange(5)");
}

TEST_F(LivesTest, AClockThatWasSetBackCostsNoLives) {
    Start(5);
    lives->DropLive();
    // A start one year ahead, in milliseconds, looks the same as a clock set back by a year. The
    // next Update begins a new wait of 30 minutes.
    game.State().lives->liveTimer->startTime->epochTimestamp += 1000ll * 60 * 60 * 24 * 365;
    Pass(0);
    Pass(31);
    EXPECT_EQ(lives->Lives(), 5);
}

TEST_F(LivesTest, ComeBackAlsoInTimeThatATesterSkips) {
    Start(3);
    Pass(0);
    // 36 minutes, moved in TimeController, from which the lives take their time: enough for one
    // life.
    game.container.Get<TimeController>().DebugMove(TimeSpan::FromHours(0.6));
    Pass(0);
    EXPECT_EQ(lives->Lives(), 4);
}

TEST_F(LivesTest, LevelsCostNothingBeforeTheLobbyOpens) {
    AvailabilityDataSet opening;
    FromJson(R"({"sheetLocksDataList": [{"Name": "MainMenu", "LevelId": "0-0-001"}]})", opening);
    game.availability = ApplicationConfig<AvailabilityDataSet>(opening);
    game.AddHotel("Core", "Harbour", 0, 0);
    game.Load();
    Start(5);
    lives->DropLive();
    EXPECT_EQ(lives->Lives(), 5);
    // Completing the level opens the lock on "MainMenu", and from then on a drop costs a life.
    game.Core().CompleteLevel(true);
    lives->DropLive();
    EXPECT_EQ(lives->Lives(), 4);
}

}
