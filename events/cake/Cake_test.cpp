/*
 * Plays the cake event through levels, windows and restarts, and checks its score, presents and
 * texts. The samples at the top prepare an event for single windows. The Cake fixture starts a
 * game with the event announced, and its Begin, End and Play send the level events that move the
 * score. In the sums below an easy win brings 10, and a loss falls back to the last whole tier, at
 * 20, 50 or 90. The last test starts the game several times over one folder to see what survives.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "events/cake/WinStreakCakeWindows.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "level/windows/PlayWindow.h"
#include "level/windows/WinWindow.h"
#include "messages/WinStreakCakeData.h"
#include "messages/WinStreakCakeEventData.h"
#include "state/PlayerStateRefWrapper.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/WalletController.h"
#include "tests/LiveEvents.h"
#include "tests/OneStart.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

// The names are enough for windowType, through which these two windows are opened.
class LevelExitWindow;
class RetryLevelWindow;

namespace {

// Brings the running or next event up to the given score. It does nothing when no event can begin,
// and a score already higher stays.
void Bake(int points) {
    WinStreakCakeFacade& cake = Inject();
    if (!BeginNext(cake)) return;
    cake.HandleAnnounceShown();
    if (cake.Score() < points) cake.HandleScoreEarned(points - cake.Score(), {"test", ""});
}
const PreparedSample<WinStreakCakeAnnounceWindow> announced("", [] { Bake(0); });
const PreparedSample<WinStreakCakeMainWindow> begun("", [] { Bake(10); });
// Begins an event, clears what is saved of it and begins again, so an earlier score cannot exceed
// the wanted one. The points are a template argument because the samples take a function without
// parameters.
template <int points> void BakeAnew() {
    Bake(0);
    WinStreakCakeFacade& cake = Inject();
    cake.ClearSavedEventsData();
    Bake(points);
}
const PreparedSample<WinStreakCakeApplyRewardWindow> present("", &BakeAnew<20>), all("all", &BakeAnew<140>);
const PreparedSample<WinStreakCakeEventInfoWindow> info("", [] { Bake(0); });
const PreparedSample<WinStreakCakePointInfoWindow> points("", [] { Bake(0); });

/// The third level of the second hotel, on the second day of a cake. With SHOTS=FOLDER its pictures stay there.
struct Cake : QuietLobby, StartedGame {
    Cake() : QuietLobby({"WinStreakCakeStartEventActivity", "WinStreakCakeShowMainWindow", "LevelStarter"}) {
        // Set before the focus event, so that the event is looked up by this date.
        Clock::SetUtcNow(DateTime(2026, 12, 25, 12));
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 2});
        CloseCalendar();
        game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
        EventManager::Fire(State_AppFocus{true});
        cake.HandleAnnounceShown();
        cake.SavedEvent()->statTutorialShown = true;
    }
    // Puts the same level into the stored info and into the event, since End later sends that info
    // again.
    void Begin(int number = 2) {
        level.LevelId = LevelId(0, 1, number).ToString();
        EventManager::Fire(Level_Started{level, LevelId(0, 1, number)});
    }
    void Play(bool isWon, int number = 2) {
        Begin(number);
        End(isWon);
    }
    void End(bool isWon) {
        const CashData reward;
        if (isWon) EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = reward});
        else EventManager::Fire(Level_End{.LevelInfo = level});
    }
    int Crystals() { return game.Get<WalletController>().Commons.CurrentCrystals(); }
    // Does nothing unless SHOTS is set.
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS"))
            Screen(false, 1280, 720).SaveScreenshot(scenes.Stage(), Format("{0}/cake-{1}.png", folder, name));
    }
    /// Anywhere on the screen: the flower's present may lie above the window.
    bool Says(std::string_view words) {
        const std::vector<Ref<Text>> texts = scenes.Stage().FindAll<Text>(false);
        // Compares the whole text, so "+10" is not found in "+100".
        return std::ranges::any_of(texts, [&](const Ref<Text>& text) { return text->GetText() == words; });
    }
    void CloseAll() {
        windows.HideAllWindows();
        Frames(1);
    }

    LevelInfo level;
    // The base with the started game is built before the members, so both references can be taken
    // from it here.
    WinStreakCakeFacade& cake = game.Get<WinStreakCakeFacade>();
    WindowManager& windows = game.Get<WindowManager>();
};

}

TEST_F(Cake, GetsPointsByTheLevelAndTwiceAsManyForAHardOne) {
    // Level number, whether it is hard, and the points expected: the same level 25 brings 15, or
    // 30 when hard.
    for (auto [number, isHard, worth] : {std::tuple(2, false, 10), {9, false, 10}, {10, false, 12}, {25, false, 15}, {25, true, 30}}) {
        level.IsHard = isHard;
        Begin(number);
        EXPECT_EQ(cake.Stake().worth, worth) << number;
    }
    game.Get<ProgressControllerFacade>()["Core"]->SetCurrentLocation(0, 0);
    Play(false);
    EXPECT_FALSE(cake.Stake().counts) << "an old hotel";
}

TEST_F(Cake, ShowsAroundALevelWhatItBringsAndWhatALostOneCosts) {
    // Three wins make 30 points, enough for the first present at 20, which is taken next.
    for (bool isWon : {true, true, true}) Play(isWon);
    cake.Receive(0);
    windows.ShowWindow<PlayWindow>("test");
    Frames(2);
    EXPECT_TRUE(Says("+10"));
    Shoot("play");
    EXPECT_TRUE(TapByName(scenes.Stage(), "cakeWidget"));
    Frames(1);
    Shoot("tip");
    CloseAll();
    // The fourth win makes 40, and the next tier is whole at 50.
    Play(true);
    windows.ShowWindow<WinWindow>("test", OrderedMap<ObjectiveType, int>(), level);
    Frames(8);
    EXPECT_TRUE(Says("+10"));
    EXPECT_TRUE(Says("40/50"));
    Shoot("win");
    CloseAll();
    // Begun but not ended, so the exit window can tell what leaving costs: from 40 back to 20.
    Begin();
    windows.ShowWindow(windowType<LevelExitWindow>, "test");
    Frames(2);
    EXPECT_TRUE(Says("-20"));
    Shoot("exit");
    CloseAll();
    End(false);
    EXPECT_EQ(cake.Score(), 20);
    windows.ShowWindow(windowType<RetryLevelWindow>, "test");
    Frames(2.2);
    Shoot("lost");
    EXPECT_TRUE(Says("-20"));
    CloseAll();
    // At 20 the score already stands on a whole tier, so this loss takes nothing.
    Play(false);
    windows.ShowWindow(windowType<RetryLevelWindow>, "test");
    Frames(1);
    EXPECT_FALSE(Says("-20")) << "there was nothing more to lose";
    CloseAll();
    // This win makes 30, and declining the next level brings it back to 20.
    Play(true);
    game.Get<SuperHardLevelController>().Skipped();
    EXPECT_EQ(cake.Score(), 20) << "who declines a level has lost it";
    // From 20 to 50, exactly a whole tier, so the window already counts towards 90.
    for (int i = 0; i < 3; ++i) Play(true);
    windows.ShowWindow<WinWindow>("test", OrderedMap<ObjectiveType, int>(), level);
    Frames(8);
    EXPECT_TRUE(Says("50/90")) << "a tier is whole, and the next one begins";
    Shoot("win-next-tier");
}

TEST_F(Cake, GivesAllItsPresentsAtOnceAndPaysEachOnce) {
    const int before = Crystals();
    // Six wins make 60 points, past 20 and 50, so the presents 0 and 1 are due together.
    for (int i = 0; i < 6; ++i) Play(true);
    Frames(1);
    // Waits for the window to be fully shown, but gives up when the real clock has moved on by 20.
    for (double end = Clock::RealNow() + 20; !windows.IsWindowOpenedAndShown<WinStreakCakeApplyRewardWindow>() && Clock::RealNow() < end;)
        Frames(0.5);
    Shoot("present");
    EXPECT_TRUE(TapByName(scenes.Stage(), "takeButton"));
    Frames(4);
    Shoot("taken");
    EXPECT_TRUE(cake.IsReceived(0) && cake.IsReceived(1));
    EXPECT_EQ(Crystals(), before + 2);
    // From 60 to 100, and the loss after it falls to 90; the third tier stays whole, so its
    // present remains due.
    for (int i = 0; i < 4; ++i) Play(true);
    Play(false);
    EXPECT_EQ(cake.Score(), 90);
    EXPECT_TRUE(cake.IsAvailableToReceive(2));
    // Past the end of the event: the present not taken is now owed, and paying it adds the other 5
    // crystals.
    Clock::SetUtcNow(DateTime(2026, 12, 29));
    EventManager::Fire(State_AppFocus{true});
    const std::optional<OwedReward> owed = cake.Owed();
    ASSERT_TRUE(owed);
    owed->pay();
    EXPECT_EQ(Crystals(), before + 7);
    EXPECT_FALSE(cake.IsActive());
    EXPECT_FALSE(cake.Owed());
}

TEST_F(Cake, ExplainsItselfOnceAndTellsOfTheNextOne) {
    // The fixture has already begun the event; clearing it lets the door go through the
    // introduction again.
    cake.ClearSavedEventsData();
    TapDoor(*this, "cake");
    // Taps near the upper edge until the level window opens, in at most 20 rounds.
    for (int i = 0; i < 20 && !windows.IsWindowOpened<PlayWindow>(); ++i, Frames(1)) {
        game.Get<Pointer>().Down({960, 40});
        game.Get<Pointer>().Up({960, 40});
    }
    EXPECT_TRUE(windows.IsWindowOpened<PlayWindow>()) << "it leads to the next level";
    EXPECT_TRUE(cake.IsOpen());
    CloseAll();
    cake.ClearSavedEventsData();
    windows.ShowWindow<WinStreakCakeAnnounceWindow>("test");
    Frames(3);
    EXPECT_TRUE(TapByName(scenes.Stage(), "startButton"));
    Frames(2);
    EXPECT_TRUE(windows.IsWindowOpened<WinStreakCakeMainWindow>());
    EXPECT_TRUE(TapByName(scenes.Stage(), "infoButton"));
    Frames(2);
    for (bool hasNext : {true, true, false}) EXPECT_EQ(TapByName(scenes.Stage(), "nextButton"), hasNext), Frames(1);
}

TEST_F(Cake, LeadsFromAnOldHotelToTheOneWhereLevelsCount) {
    // In this hotel levels do not count for the cake, so playButton has to travel first.
    game.Get<ProgressControllerFacade>()["Core"]->SetCurrentLocation(0, 0);
    LoadScene("OldNewYork");
    windows.ShowWindow<WinStreakCakeMainWindow>("test");
    Frames(2);
    EXPECT_FALSE(cake.IsAvailableCurrentRegion());
    EXPECT_TRUE(TapByName(scenes.Stage(), "playButton"));
    for (int i = 0; i < 30 && !windows.IsWindowOpened<PlayWindow>(); ++i) Frames(0.5);
    EXPECT_TRUE(cake.IsAvailableCurrentRegion());
    EXPECT_TRUE(windows.IsWindowOpened<PlayWindow>());
}

TEST_F(Cake, GetsNothingFromALevelThatBeganInAnotherSave) {
    PlayerStateRefWrapper& state = game.Get<PlayerStateRefWrapper>();
    Play(true);
    // A copy of the state at 10 points, which later stands for the other save.
    const PlayerState other = state.State();
    for (bool isWon : {true, false}) {
        // Makes 20, then begins a level that is still running when the save with 10 is put in
        // place. Neither its win nor its loss may change those 10.
        Play(true);
        Begin();
        state.Replace(other);
        EventManager::Fire(State_Loaded());
        Frames(0.1);
        End(isWon);
        EXPECT_EQ(cake.Score(), 10) << isWon;
    }
}

TEST(CakeAcrossStarts, RestsWithoutItsSettingFallsWithAKilledLevelAndPaysOnce) {
    // Outlives each start below, so every OneStart finds what the one before it saved. The blocks
    // end one game before the next begins.
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    Clock::SetUtcNow(DateTime(2026, 12, 25, 12));
    const LevelInfo level{.LevelId = "0-1-002"};
    const CashData reward;
    const auto begin = [&] { EventManager::Fire(Level_Started{level, LevelId(0, 1, 2)}); };
    int crystals = 0;
    {
        OneStart game;
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 2});
        EventManager::Fire(State_AppFocus{true});
        game.Get<WinStreakCakeFacade>().HandleAnnounceShown();
        for (int i = 0; i < 6; ++i) {
            begin();
            EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = reward});
        }
        crystals = game.Crystals();
    }
    {
        // With an empty setting the event is not active; the start after it still finds the 60
        // points.
        OneStart asleep({{"WinStreakCakeRemoteData", ""}});
        EXPECT_FALSE(asleep.Get<WinStreakCakeFacade>().IsActive());
    }
    {
        OneStart game;
        EXPECT_EQ(game.Get<WinStreakCakeFacade>().Score(), 60);
        // Left without an end, as when the game is killed in the middle of a level. The next start
        // counts it as lost, and 60 falls to 50.
        begin();
    }
    Clock::SetUtcNow(DateTime(2026, 12, 29));
    // Start 0 finds two presents owed and leaves them unpaid, start 1 still finds them and pays 2
    // crystals, and start 2 finds the event closed, nothing owed and the crystals unchanged.
    for (int start = 0; start < 3; ++start) {
        OneStart game;
        WinStreakCakeFacade& cake = game.Get<WinStreakCakeFacade>();
        EXPECT_EQ(cake.IsActive(), start < 2);
        if (start == 0) EXPECT_EQ(cake.Score(), 50);
        if (start == 1) cake.Owed()->pay();   // the time before, the game ended while they were shown
        EXPECT_EQ(game.Crystals(), crystals + (start > 0 ? 2 : 0));
        EXPECT_EQ(bool(cake.Owed()), start == 0);
    }
}

}
