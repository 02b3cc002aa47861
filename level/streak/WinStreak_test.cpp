/*
 * Plays win streaks in a started game, mostly without a real level: the helpers set the level,
 * fire the level events and move the clock, and the tests then read the streak's state and the
 * wallet. The tests share the fixture's lobby blocker, which keeps windows away until a test lets
 * them in. The end of the file prepares window samples, each putting the game into the state its
 * window reads.
 */
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/ui/Pointer.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "level/streak/WinStreakWindows.h"
#include "messages/PlayerState.h"
#include "messages/WinStreakState.h"
#include "meta/lessons/TutorScreen.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

using enum StreakState;

static ProgressStrategy& Core() {
    ProgressControllerFacade& progress = Inject();
    return *progress["Core"];
}

/// As a level does. Super-hard ones are declined.
static void PlayLevel(bool win) {
    SuperHardLevelController& superHard = Inject();
    // A super-hard level stands beside the story, so winning it would not bring the next level
    // that the streak counts.
    if (superHard.IsOnSuperHardLevel()) superHard.SkipCurrentSuperHardLevel();
    // The streak hears of a level through these events, so they have to enclose the result just as
    // in a real level.
    EventManager::Fire(Level_Prepare{});
    if (win) Core().CompleteLevel(true);
    else Core().LoseLevel();
    EventManager::Fire(Level_End{.Win = win});
}

// Level 4 is won first because a streak is offered only after a won level; it then starts at level
// 5.
static void BeginStreak() {
    WinStreakController& streak = Inject();
    Core().DebugSetLevel({0, 0, 4});
    PlayLevel(true);
    streak.StartStreak();
}

struct WinStreak : StartedGame {
    void Tap(std::string_view button) {
        // Tries again after each second, as the button may still be on its way. If it never comes
        // the test goes on, and a later expectation fails.
        for (int second = 0; second < 20 && !TapByName(scenes.Stage(), button); ++second) Frames(1);
    }
    // The event takes hours, so 90 minutes go in as 1.5. The short frame afterwards lets the game
    // notice the new time.
    void Pass(double minutes) { EventManager::Fire(State_PlusTime{.Hours = float(minutes / 60)}), Frames(0.1); }
    int Crystals() { return wallet.GetItemCount(ItemIds::Crystals); }

    WinStreakController& streak = game.Get<WinStreakController>();
    WalletController& wallet = game.Get<WalletController>();
    // Optional, so that a test can reset it and let the windows come.
    std::optional<ActivityBlocker> lobby{"test"};   // nothing pops up
};

TEST_F(WinStreak, IsOfferedAfterAWonLevelAndPaysForEachUntilItsCup) {
    Core().DebugSetLevel({0, 0, 4});
    PlayLevel(false);
    // The level is moved on by hand, so that only the lost result can stand in the way of an
    // offer.
    Core().DebugSetLevel({0, 0, 5});
    EXPECT_FALSE(streak.IsStreakStartAvailable()) << "the last level was lost";
    BeginStreak();
    ASSERT_EQ(streak.CurrentState(), InProgress);
    EXPECT_FALSE(streak.StartStreak()) << "one at a time";

    EventManager::Fire(Level_Prepare{});
    EXPECT_EQ(streak.GoldenOrdersLeft, 2);
    // Three of the four levels; the fourth one below wins the streak.
    for (int paid : {20, 30, 30}) {
        const int coins = wallet.GetItemCount(ItemIds::Coins);
        PlayLevel(true);
        EXPECT_EQ(wallet.GetItemCount(ItemIds::Coins), coins + paid);
    }
    EXPECT_EQ(streak.GoldenOrdersCount(), 4) << "beyond a milestone";
    PlayLevel(true);
    EXPECT_EQ(streak.CurrentState(), Win);
    const int crystals = Crystals();
    PlayLevel(false);
    EXPECT_EQ(streak.CurrentState(), Win) << "nobody takes it away again";
    streak.ApplyEndedStreakReward();
    // The second call must add nothing: 8 crystals in all, not 16.
    streak.ApplyEndedStreakReward();
    EXPECT_EQ(Crystals(), crystals + 8);
    EXPECT_EQ(streak.CurrentState(), Inactive);
}

TEST_F(WinStreak, IsNotWonByALaterHotelThatIsOpenAlready) {
    Core().DebugSetLevel({0, 0, 4});
    PlayLevel(true);
    // Visits the next hotel and comes back, so that it is open before the streak starts.
    Core().SetCurrentLocation(0, 1, true);
    Core().SetCurrentLocation(0, 0, true);
    ASSERT_TRUE(streak.StartStreak());
    Frames(1);
    EXPECT_EQ(streak.CurrentState(), InProgress);
    for (int level = 0; level < 4; ++level) PlayLevel(true);
    EXPECT_EQ(streak.CurrentState(), Win);
}

TEST_F(WinStreak, EndsWithALostLevelAlsoWhenTheGameWasKilledInIt) {
    BeginStreak();
    PlayLevel(true);
    Core().SetCurrentLocation(0, 1, true);
    EXPECT_EQ(streak.CurrentState(), Inactive) << "it rests in another hotel";
    // This loss happens in the other hotel and must not end the streak.
    PlayLevel(false);
    Core().SetCurrentLocation(0, 0, true);
    EXPECT_EQ(streak.CurrentState(), InProgress);

    game.Get<SuperHardLevelController>().SkipCurrentSuperHardLevel();
    // A level that was prepared but never ended, as a killed game leaves it. Init has to read that
    // as a loss.
    EventManager::Fire(Level_Prepare{});
    streak.Init();   // as at the next start
    EXPECT_EQ(streak.CurrentState(), Lose);
    const int coins = wallet.GetItemCount(ItemIds::Coins);
    game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
    // From here the ending may show itself, so the blocker goes before the lobby is loaded.
    lobby.reset();
    LoadScene("OldNewYork");
    SceneSingleton<TutorScreen> hostess;
    for (int second = 0; second < 20 && !hostess->IsShown(); ++second) Frames(1);
    // The talk lies over the window, so it is clicked away before the buttons are tapped.
    hostess->Click();
    Tap("okButton");
    Tap("getBtn");
    Frames(2);
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Coins), coins + 50);
    EXPECT_EQ(streak.CurrentState(), Inactive);
    EXPECT_FALSE(streak.IsStreakStartAvailable());
}

// The streak lasts 60 minutes: at 59 nothing is due, at 61 it is. Bought time counts from the
// purchase, so 20 minutes are left and 21 more end it for good.
TEST_F(WinStreak, MayBuyMoreTimeOnce) {
    BeginStreak();
    Pass(59);
    EXPECT_FALSE(streak.IsProlongationDue());
    Pass(2);
    ASSERT_TRUE(streak.IsProlongationDue());
    wallet.Payroll({{ItemIds::Crystals, 100}}, {"test"});
    const int crystals = Crystals(), price = streak.Price().GetCrystals();
    streak.ProlongStreak();
    streak.ProlongStreak();
    EXPECT_EQ(Crystals(), crystals - price) << "a second press costs nothing";
    EXPECT_NEAR(streak.StreakTimeLeft().TotalMinutes(), 20, 0.1);
    Pass(21);
    EXPECT_EQ(streak.CurrentState(), TimeOver);

    streak.ApplyEndedStreakReward();
    Core().DebugSetLevel({0, 0, 10});
    PlayLevel(true);
    ASSERT_TRUE(streak.StartStreak());
    Pass(61);
    EXPECT_TRUE(streak.IsProlongationDue()) << "the next one may, too";
    // An offer to prolong lapses by itself when the player stays away for a day.
    Pass(24 * 60);
    EXPECT_EQ(streak.CurrentState(), TimeOver) << "but nobody is asked for yesterday's";
}

/// A clock that was ahead makes no streak longer.
TEST_F(WinStreak, LastsAsLongAsItSaysWhateverTheClockDoes) {
    BeginStreak();
    // Setting the clock back a day must leave 60 minutes, not 60 plus 1440.
    Pass(-24 * 60);
    EXPECT_NEAR(streak.StreakTimeLeft().TotalMinutes(), 60, 0.1);
}

// All its windows are looked at and pressed

static void Offer() {
    WinStreakController& streak = Inject();
    // A streak left from an earlier sample is stopped first, or no new one could be offered.
    streak.ForceStop();
    streak.SetStreakStartAvailableDebug();
    Core().DebugSetLevel({0, 0, 5});
}
static void NearTheCup() {
    WinStreakController& streak = Inject();
    Offer();
    streak.StartStreak();
    // The streak has begun at level 5, so this puts the bellboy two levels along the track.
    Core().DebugSetLevel({0, 0, 7});
}
static void OutOfTime() {
    NearTheCup();
    IStateProvider& state = Inject();
    // Moves the start back instead of the clock forward, which leaves the rest of the game's time
    // alone.
    AddTime(state.State().winStreak->streakStartDate, TimeSpan::FromMinutes(-61));
}
/// The windows that come after these are those of a new player.
static void BackToTheStart() {
    // There is no variable here to tell Inject which type is wanted, so the cast does.
    static_cast<WinStreakController&>(Inject()).ForceStop();
    Core().DebugSetLevel({0, 0, 0});
}
// The event type is all that the end window reads from a config.
static Shared<WinStreakConfig> Ended() {
    auto ended = New<WinStreakConfig>();
    ended->eventType = "Sports";
    return ended;
}
static const PreparedSample<WinStreakStartWindow> offered("offered", &Offer);
static const PreparedSample<WinStreakWindow> running("running", &NearTheCup);
static const PreparedSample<WinStreakProlongWindow> outOfTime("out of time", &OutOfTime);
static const PreparedSample<WinStreakEndWindow> won("won", &BackToTheStart, Win, Ended());
// State and config are handed over directly, so these need no preparation.
static const WindowSample<WinStreakEndWindow> lost("lost", Lose, Ended()), late("late", TimeOver, Ended());

}
