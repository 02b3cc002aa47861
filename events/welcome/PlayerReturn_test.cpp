/*
 * Drives the return welcome through events, the clock and taps, and checks when a present is due
 * and that it is paid once. The fixture blocks the lobby so that the controller can be asked
 * directly; one test lifts the block to see the window come up. Another builds its own game
 * services to follow two starts in one folder. Samples at the end put each window into a prepared
 * state.
 */
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/ui/Pointer.h"
#include "events/welcome/PlayerReturnWindows.h"
#include "messages/PlayerReturnState.h"
#include "messages/PlayerState.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/OneStart.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

struct PlayerReturn : StartedGame {
    PlayerReturn() {
        core.DebugSetLevel({0, 0, 4});
        Frames(1);
    }
    // The event takes hours: 2.9 days are fired as 69.6.
    void StayAway(double days) { EventManager::Fire(State_PlusTime{.Hours = float(24 * days)}); }
    void Win(int levels) {
        for (int i = 0; i < levels; ++i) EventManager::Fire(Level_End{.Win = true});
    }
    int Crystals() { return game.Get<WalletController>().GetItemCount(ItemIds::Crystals); }
    int Coins() { return game.Get<WalletController>().GetItemCount(ItemIds::Coins); }

    PlayerReturnController& welcome = game.Get<PlayerReturnController>();
    ProgressStrategy& core = *game.Get<ProgressControllerFacade>()["Core"];
    std::optional<ActivityBlocker> lobby{"test"};   // nothing pops up
};

TEST_F(PlayerReturn, GetsOnePresentAtOnceAndAnotherAfterThreeWonLevels) {
    StayAway(2.9);
    EXPECT_FALSE(welcome.IsRewardAvailable());
    StayAway(3.1);
    Win(1);
    ASSERT_TRUE(welcome.IsRewardAvailable()) << "a level that came first takes nothing from him";
    const int coins = Coins(), crystals = Crystals();
    welcome.OnRewardConfirmed(false);
    welcome.OnRewardConfirmed(false);
    // The main present is asked for too early here, so the crystals must stay as they are.
    welcome.OnRewardConfirmed(true);
    EXPECT_EQ(Coins(), coins + 100) << "a second press brings nothing";
    EXPECT_EQ(Crystals(), crystals);

    // Two wins, a loss and a win make three: the lost level does not count, and neither does the
    // one won before the welcome, or the present would be due already at the next check.
    Win(2);
    EventManager::Fire(Level_End{.Win = false});
    EXPECT_FALSE(welcome.IsRewardAvailable());
    Win(1);
    welcome.OnRewardConfirmed(true);
    welcome.OnRewardConfirmed(true);
    EXPECT_EQ(Crystals(), crystals + 8);

    // Before the first welcome 3.1 days were enough. Now four are too few and five suffice.
    StayAway(4);
    EXPECT_FALSE(welcome.IsRewardAvailable()) << "it takes longer from the second time on";
    StayAway(5);
    EXPECT_TRUE(welcome.IsRewardAvailable());
}

TEST_F(PlayerReturn, IsWelcomedMostAfterWeeksUnlessHeIsNew) {
    StayAway(30);
    EXPECT_EQ(welcome.TextName(), "Bustler");
    // From this level on he is no longer new: 20 days leave him Unstable and 21 make him a Ghost,
    // while even 30 did not do so before.
    core.DebugSetLevel({0, 1, 0});
    StayAway(20);
    EXPECT_EQ(welcome.TextName(), "Unstable");
    StayAway(21);
    EXPECT_EQ(welcome.TextName(), "Ghost");
    EXPECT_EQ(welcome.GetReward().GetCoins(), 500);
}

/// A clock that was years ahead once keeps nobody from being missed.
TEST_F(PlayerReturn, IsWelcomedAlsoWhenTheGameStayedOpen) {
    Win(1);
    game.Get<TimeController>().DebugMove(TimeSpan::FromDays(7));
    Win(1);
    EXPECT_TRUE(welcome.IsRewardAvailable());
}

TEST_F(PlayerReturn, CountsFromTodayWhenTheLastDayIsStillToCome) {
    IStateProvider& state = Inject();
    // A saved time 900 days ahead must give zero days passed, and PostLoad must also pull it back
    // to now or earlier.
    SetTime(state.State().playerReturn->lastSessionTime, game.Get<TimeController>().DateTimeNow() + TimeSpan::FromDays(900));
    welcome.PostLoad();
    EXPECT_EQ(welcome.DaysPassed(), 0);
    EXPECT_LE(ToDateTime(state.State().playerReturn->lastSessionTime), game.Get<TimeController>().DateTimeNow());
}

TEST(PlayerReturnInASlowStart, IsMissedSinceHeLeft) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    const DateTime left = DateTime(2027, 1, 8, 12);
    Clock::SetUtcNow(left);
    { OneStart game; }
    // The first start has ended before the clock moves. Counting from the second start instead
    // would put the exit 780 minutes after left, far over the five allowed.
    Clock::SetUtcNow(left + TimeSpan::FromHours(13));
    GameServices game;
    GameState::TryCreate();
    while (!game.Get<GameState>().ControllersPostLoaded()) {
        Background::WaitForAll();
        Loop::Frame(2);   // seconds
    }
    EXPECT_LT((game.Get<PlayerReturnController>().LastExitGameDateUtc() - left).TotalMinutes(), 5);
}

TEST_F(PlayerReturn, FindsTheHouseAtTheDoor) {
    StayAway(4);
    const int coins = Coins();
    lobby.reset();
    WindowManager& windows = game.Get<WindowManager>();
    for (int second = 0; second < 20 && !windows.CurrentWindow<PlayerReturnStartWindow>(); ++second) Frames(1);
    ASSERT_TRUE(windows.CurrentWindow<PlayerReturnStartWindow>());
    TapByName(scenes.Stage(), "okButton");
    // No frame runs between the two taps, and still only 100 coins may come.
    TapByName(scenes.Stage(), "okButton");
    Frames(2);
    EXPECT_EQ(Coins(), coins + 100);
    EXPECT_TRUE(welcome.InProgress());
}

// All its windows are looked at and pressed

static void Prepare(double days, int wins) {
    IStateProvider& state = Inject();
    auto& saved = state.State().playerReturn.OrNew();
    saved.isGhost = days > 20;
    saved.playerType = ReturnedPlayerType::Bustler;
    // Without wins the present is still to be confirmed. With two wins the return is under way,
    // and a shownWins of 0 leaves both marks to be popped.
    saved.baseRewardConfirmed = wins > 0;
    saved.wins = wins;
    saved.shownWins = 0;
}
static const PreparedSample<PlayerReturnStartWindow> back("back", [] { Prepare(30, 0); });
static const PreparedSample<PlayerReturnProgressWindow> halfway("two won", [] { Prepare(30, 2); });
static const PreparedSample<PlayerReturnFinishWindow> won("won", [] { Prepare(30, 3); });

}
