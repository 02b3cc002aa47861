/*
 * Plays the first level until it ends early and follows what comes after: the payment, a lesson in
 * two steps and the window of the win. Win() stops in the very frame that brings Level_End, so the
 * tests can watch the rest in small steps. For that the recorder must let Level_End through before
 * Win() is called.
 */
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/draw/Screen.h"
#include "level/early/EarlyLevelCompletionTutorialController.h"
#include "level/early/EarlyLevelCompletionWindow.h"
#include "level/goals/ObjectivesController.h"
#include "level/windows/WinWindow.h"
#include "tests/EventRecorder.h"
#include "tests/PlayedLevel.h"
#include "tests/Player.h"
#include <cstdlib>

namespace velmora {

namespace {

/// What a level pays first: all that was earned in it.
struct Purse : Object {
    Purse() { Listen<&Purse::OnCoins>(); }
    void OnCoins(const Coins_CountChange& e) {
        // Only the first change that isn't 0 is kept; later payments leave it alone.
        if (first == 0) first = e.Diff;
    }
    int first = 0;
};

/// The first level, with three guests of whom the first ones reach the goal.
struct EarlyEnd : PlayedLevel {
    /// Until the level is over.
    void Win() {
        Player player;
        Task<> playing = player.Play(1);
        // Each Take() empties the recorder, so whatever came before the end is dropped. The
        // verdict is cleared first, or a second call would stop at once on the old one.
        for (verdict = ""; !verdict.starts_with("Level_End"); verdict = events.Take()) Frames(1 / 60.0);
        playing.Stop();
    }
    /// With SHOTS=FOLDER.
    void SavePicture(const std::string& name) {
        // Without the variable no picture is drawn.
        if (const char* shots = std::getenv("SHOTS"))
            Screen(false, 1920, 1080).SaveScreenshot(scenes.Stage(), std::string(shots) + "/" + name + ".png");
    }

    EventRecorder events;
    std::string verdict;
    SceneSingleton<TutorScreen> lesson;
};

}

TEST_F(EarlyEnd, PaysForWhoNeedNotBeServedAnyMoreAndIsExplainedOnce) {
    events.Only<Level_End, Game_SpawnGuest>();
    events.Show<&Level_End::Win, &Level_End::EarlyLevelCompletion>();
    ObjectivesController& objectives = game.Get<ObjectivesController>();
    auto& lessons = game.Get<EarlyLevelCompletionTutorialController>();
    // Made before the level, since it hears only the payments that come while it lives.
    Purse purse;
    Win();
    EXPECT_EQ(verdict, "Level_End(True True)");
    const int bonus = objectives.ScoreObjective.Score()[ObjectiveType::EarlyCompletionGold];
    EXPECT_GT(bonus, 0);
    const int earned = ObjectivesController::GetLevelWinTotalCoins(objectives.GetEarnedCoins(), false);
    // The whole sum of the level has to come in the first payment, not in parts.
    EXPECT_EQ(purse.first, earned);

    // Waits at most 30 seconds in halves. The step is counted inside the check: at the first the
    // window of the win must not be there yet, at the second it must.
    int steps = 0;
    for (int half = 0; half < 60 && !Shows("continueButton"); ++half) {
        SavePicture("early-" + std::to_string(half));
        Frames(0.5);
        if (!lesson->IsShown()) continue;
        EXPECT_EQ(bool(windows.CurrentWindow<WinWindow>()), ++steps == 2) << "first in the hotel, then at the coins";
        SavePicture("lesson-" + std::to_string(steps));
        Frames(1);   // a tap that came sooner would have meant the hotel
        lesson->Click();
        // Gives the lesson up to two seconds to go, or the next turn would count the same step
        // twice.
        for (int i = 0; i < 20 && lesson->IsShown(); ++i) Frames(0.1);
    }
    EXPECT_EQ(steps, 2);
    EXPECT_TRUE(lessons.IsTutorialShown());
    EXPECT_FALSE(ScreenLock::IsAny());
    EXPECT_EQ(events.Take(), "") << "nobody has come since";

    bool goesOn = false;   // a tap may first end the counting
    for (int half = 0; half < 20 && !(goesOn = TapByName(scenes.Stage(), "continueButton")); ++half) Frames(0.5);
    EXPECT_TRUE(goesOn);
    Frames(4);
    hotel->StartLevel();
    // The second time there is no lesson. After 2.5 seconds the window is still to come, and a
    // touch in the middle of the screen brings it within a second.
    Win();
    Frames(2.5);
    EXPECT_FALSE(windows.CurrentWindow<WinWindow>());
    game.Get<Pointer>().Down({960, 540});
    Frames(1);
    EXPECT_TRUE(windows.CurrentWindow<WinWindow>()) << "who knows it may go on";
}

// Goes to the menu while the first step is still on the screen. No lock and no window may stay,
// and the lesson must not count as shown.
TEST_F(EarlyEnd, LeavesNothingBehindWhenThePlayerGoes) {
    events.Only<Level_End>();
    Win();
    while (!lesson->IsShown()) Frames(0.1);
    hotel->StartMenu();
    Frames(5);
    EXPECT_FALSE(ScreenLock::IsAny());
    EXPECT_FALSE(windows.CurrentWindow<EarlyLevelCompletionWindow>() || windows.CurrentWindow<WinWindow>());
    EXPECT_FALSE(game.Get<EarlyLevelCompletionTutorialController>().IsTutorialShown()) << "he has not seen the end of it";
}

}
