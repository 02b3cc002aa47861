/*
 * Plays the upgrade and smile lessons in a started game, with simulated time and taps on nodes
 * found by name. The fixture sets the level, clears open windows and earlier events, and then
 * records only TutorialStart and TutorialEnd. Tests start a lesson, let frames pass, and compare
 * the recorded events, the shop, the windows and the input lock. Take is used between phases so
 * that each comparison sees only new events.
 */
#include "level/tutorial/Tutors.h"
#include "core/events/TutorialEvents.h"
#include "engine/Format.h"
#include "engine/draw/Screen.h"
#include "level/tutorial/ShowTutor.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/UpgradesController.h"
#include "level/windows/PlayWindow.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorScreen.h"
#include "meta/rewards/PurchaseSuccessPresentWindow.h"
#include "state/configs/GeneralConfigs.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/EventRecorder.h"
#include "tests/PlayedLevel.h"
#include "ui/lobby/ActivityBlocker.h"

namespace velmora {

struct UpgradeLessons : StartedGame {
    UpgradeLessons() {
        game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 0, 8});
        game.Get<UpgradesController>().PushAutoUnlocks();
        windows.HideAllWindows();
        Frames(1);
        // Drops what the start of the game has recorded, so a test begins with an empty list.
        lessons.Take();
        lessons.Only<TutorialStart, TutorialEnd>();
        lessons.Show<&TutorialEnd::Id>();
    }
    /// Taps what the hand points at, for so many seconds.
    void FollowTheHand(int seconds) {
        // Half a second passes before each tap, so ten seconds make twenty tries. Tries that find
        // no hole do no harm.
        for (int half = 0; half < 2 * seconds; ++half) Frames(0.5), TapByName(scenes.Stage(), "hole");
    }
    bool IsLocked() const { return ScreenLock::IsAny(); }

    ActivityBlocker onlyTheLesson{"test"};
    EventRecorder lessons;
    WindowManager& windows = game.Get<WindowManager>();
    UpgradeShop& shop = game.Get<UpgradeShop>();
    SceneSingleton<TutorScreen> screen;
};

TEST_F(UpgradeLessons, PayForTheFirstOneWhoCanNot) {
    // Taken before the lesson, since the gift and the price must cancel out.
    const int coins = game.Get<UpgradesController>().Coins();
    Task<> lesson = game.Get<Tutors>().SoapUpgradeTutor();
    FollowTheHand(10);
    EXPECT_EQ(shop.GetTierState("ny_soap", 1), UpgradeTierState::OnItsWay);
    EXPECT_EQ(game.Get<UpgradesController>().Coins(), coins) << "he has paid with what he was given";
    EXPECT_EQ(lessons.Take(), "TutorialStart, TutorialEnd(soap_upgrade)");
    EXPECT_FALSE(IsLocked());
    // The first run would go on to start the level, so it is stopped before the second call. That
    // one finds the tier no longer missing and must fire nothing.
    lesson.Stop();
    game.Get<Tutors>().SoapUpgradeTutor();
    Frames(2);
    EXPECT_EQ(lessons.Take(), "") << "he knows it";
}

TEST_F(UpgradeLessons, LeaveNothingBehindWhenTheJournalIsClosed) {
    Task<> lesson = game.Get<Tutors>().SandwicherTutor();
    // Runs until HurryForNothing sets the flag, for at most 200 * 0.2 = 40 seconds.
    for (int i = 0; i < 200 && !GeneralConfigs::FreePayoff; ++i) {
        Frames(0.2);
        // Steps that accept a tap anywhere may offer no hole to tap, so the screen itself is
        // clicked then.
        if (!TapByName(scenes.Stage(), "hole")) screen->Click();
    }
    EXPECT_TRUE(GeneralConfigs::FreePayoff) << "the messenger runs for nothing";
    screen->HideTutor();
    // Takes the journal away in the middle of the step; the flag must be reset although the player
    // never tapped.
    windows.HideAllWindows();
    Frames(6);
    EXPECT_FALSE(GeneralConfigs::FreePayoff);
    FollowTheHand(5);
    EXPECT_FALSE(IsLocked());
    log.faults.clear();   // the lesson was lost with its window
}

TEST_F(UpgradeLessons, LeaveHimThePresentThatCameMeanwhile) {
    Task<> lesson = game.Get<Tutors>().SandwicherTutor();
    // Opened while the lesson runs, so the present is among the windows that CloseJournal has to
    // wait for.
    windows.ShowWindow<PurchaseSuccessPresentWindow>("test", RewardDisplayingModel{.CashData = {{ItemIds::Crystals, 5}}});
    for (int i = 0; i < 200 && !lesson.IsDone(); ++i) {
        Frames(0.3);
        if (!TapByName(scenes.Stage(), "hole") && screen->IsShown()) screen->Click();
        // The present's button is tapped only while input is unlocked, so the lesson can finish
        // only if it gives control back in time.
        if (!IsLocked()) TapByName(scenes.Stage(), "getBtn");
    }
    EXPECT_EQ(lessons.Take(), "TutorialStart, TutorialEnd(sandwitcher)");
    EXPECT_FALSE(windows.IsWindowOpened<PurchaseSuccessPresentWindow>());
}

TEST_F(UpgradeLessons, ExplainSmilesWhereALevelWantsThem) {
    game.Get<Tutors>().SmileGoalTutor();
    lessons.Show<&TutorialStart::Id>();
    // A single call to SmileGoalTutor serves both levels: the window of the first has no smile
    // goal and must pass silently, and the second starts the lesson.
    for (const auto& [level, heard] : {std::pair{LevelId(0, 0, 5), ""}, {LevelId(0, 1, 2), "TutorialStart(smile_goal)"}}) {
        game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel(level);
        windows.ShowWindow<PlayWindow>("test");
        Frames(3);
        EXPECT_EQ(lessons.Take(), heard);
        // Pictures are saved only if the environment variable SHOTS names a folder.
        if (const char* folder = std::getenv("SHOTS"))
            Screen(false, 1280, 720).SaveScreenshot(scenes.Stage(), Format("{0}/smiles{1}.png", folder, level.level));
        windows.HideAllWindows();
        Frames(3);
    }
    EXPECT_FALSE(IsLocked()) << "its window has gone";
    log.faults.clear();   // and its lesson with it
}

TEST_F(UpgradeLessons, WaitForWindowsThatAreOpen) {
    windows.ShowWindow<JournalWindow>("test");
    ShowTutor activity;
    ASSERT_TRUE(activity.IsWanted()) << "also for who has closed the game after the level before";
    Task<> lesson = activity.Show();
    // Three seconds with the journal open must start nothing; one second after it closes the
    // lesson has begun.
    Frames(3);
    EXPECT_EQ(lessons.Take(), "") << "its hand would point at what the window hides";
    windows.HideAllWindows();
    Frames(1);
    EXPECT_EQ(lessons.Take(), "TutorialStart");
}

}
