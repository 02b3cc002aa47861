/*
 * Checks the ticker, the pause and the time without absences together, since all of them follow
 * the same static clock and events. The tests move that clock by hand and call Tick or
 * Tasks::Update themselves, so each frame is a deliberate step.
 */
#include "core/time/Ticker.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/GameTimeProvider.h"
#include "core/time/PauseController.h"
#include "engine/LogRecorder.h"
#include "engine/object/Container.h"
#include "engine/object/Owned.h"
#include "tests/EventRecorder.h"
#include <cmath>
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Feature : Object {
    explicit Feature(Ticker& ticker) {
        Listen<&Feature::OnFrame>(ticker.OnTick);
        Listen<&Feature::OnSecond>(ticker.OnOneSecondTickUnscaled);
    }
    void OnFrame() { ++frames; }
    void OnSecond() {
        ++seconds;
        // Throws after counting, so the test can tell that it was called and still failed.
        if (isBroken) throw std::runtime_error("a timer without a state");
    }
    int frames = 0, seconds = 0;
    bool isBroken = false;
};

}

TEST(Ticker, BringsOneSecondPerFrameAtMostAndAFailingFeatureStopsNoOther) {
    LogRecorder log;
    Ticker ticker;
    Feature broken(ticker), sound(ticker);
    broken.isBroken = true;
    // Seconds are real time, so they must go on with the game's time standing still.
    Clock::SetScale(0);
    // The first tick sets the mark for the next second, and the counts then start afresh. The
    // error it logged stays in the log, which explains the extra one expected below.
    ticker.Tick();
    broken.seconds = sound.seconds = 0;

    // Goes to a whole second and 3.5 beyond: from 7.2 to 11.5. The first of three ticks brings one
    // second and sets the mark to 12, so the others bring none; 0.6 later, at 12.1, the next is
    // due.
    Clock::Advance(std::ceil(Clock::RealNow()) - Clock::RealNow() + 3.5);
    for (int i = 0; i < 3; ++i) ticker.Tick();
    EXPECT_EQ(sound.seconds, 1);
    Clock::Advance(0.6);
    ticker.Tick();
    EXPECT_EQ(sound.seconds, 2);
    EXPECT_EQ(broken.seconds, 2);
    EXPECT_EQ(log.errors, broken.seconds + 1);
    // The scale is shared by all tests in the process, so it is put back.
    Clock::SetScale(1);
}

TEST(Ticker, LeavesTheLobbyAloneWhileALevelIsPlayed) {
    Ticker ticker;
    struct Offer : Object {
        explicit Offer(Ticker& ticker) {
            // Both lists feed one counter, so a tick in the lobby that brings a second counts 2.
            Listen<&Offer::Refresh>(ticker.OnTickOnlyLobby);
            Listen<&Offer::Refresh>(ticker.OnOneSecondTickOnlyLobby);
        }
        void Refresh() { ++refreshed; }
        int refreshed = 0;
    } offer(ticker);
    auto refreshedInASecond = [&] {
        // A full second reaches the next mark wherever the clock stood before.
        Clock::Advance(1);
        ticker.Tick();
        return std::exchange(offer.refreshed, 0);
    };
    EXPECT_EQ(refreshedInASecond(), 2);
    EventManager::Fire(Level_Prepare{});
    EXPECT_EQ(refreshedInASecond(), 0);
    EventManager::Fire(Level_Reset{});
    EXPECT_EQ(refreshedInASecond(), 2);
}

TEST(PauseController, StandsStillUntilTheLastHolderLetsGo) {
    EventRecorder events;
    events.Show<&Game_Paused::isPaused>();
    PauseController pause;
    Object window, tutorial;
    pause.PauseBy(window);
    // The window pauses twice, yet letting go once removes both entries, and only the tutorial is
    // left to hold the pause.
    pause.PauseBy(window);
    pause.PauseBy(tutorial);
    pause.UnpauseBy(window);
    EXPECT_EQ(Clock::Scale(), 0);
    pause.UnpauseBy(tutorial);
    EXPECT_EQ(Clock::Scale(), 1);
    // Nothing is paused any more, so these two calls fire no further event.
    pause.UnpauseBy(tutorial);
    pause.UnpauseAll();
    EXPECT_EQ(events.Take(), "Game_Paused(True), Game_Paused(False)");

    auto gone = Make<Object>();
    pause.PauseBy(*gone);
    // The holder goes without letting go, and the update gives the watching task its chance to
    // notice.
    gone.reset();
    Tasks::Update();
    EXPECT_EQ(Clock::Scale(), 1) << "nobody is left to let go";
    EXPECT_EQ(events.Take(), "Game_Paused(True), Game_Paused(False)");
}

TEST(GameTimeProvider, LeavesOutTheTimeAway) {
    Container container;
    container.Single<Ticker>();
    container.Single<GameTimeProvider>();
    auto& time = container.Get<GameTimeProvider>();
    int before = time.TimeSinceStartupUnfocus();

    EventManager::Fire(State_AppFocus{false});
    Clock::Advance(50);
    // The player is already away, so the pause doesn't move the mark, and the return of focus
    // takes out the whole 120 s.
    EventManager::Fire(Game_Paused{true});
    Clock::Advance(70);
    EventManager::Fire(State_AppFocus{true});
    EXPECT_EQ(time.TimeSinceStartupUnfocus(), before);
    Clock::Advance(10);
    // The clock alone changes nothing here: the stored time is refreshed by the tick of a second.
    container.Get<Ticker>().Tick();
    EXPECT_EQ(time.TimeSinceStartupUnfocus(), before + 10);
    EXPECT_EQ(time.TimeSinceStartup(), int(Clock::RealNow()));
}

}
