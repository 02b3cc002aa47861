/*
 * Plays a real level with a win streak running and taps through its windows by the names of their
 * buttons. One test leaves the level by way of the pause window, the other loses it, and both look
 * at what is shown of the streak.
 */
#include "engine/draw/Screen.h"
#include "level/session/LevelController.h"
#include "level/streak/WinStreakController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/PlayedLevel.h"

namespace velmora {

class LevelExitWindow;
class PauseWindow;
class SecondChanceWindow;
class StreakLoseConfirmWindow;

/// With SHOTS=FOLDER it leaves pictures there.
struct LevelOfAStreak : PlayedLevel {
    // The streak starts at level 5, and the level is then moved on to 7 before it is entered.
    // Windows that the start menu has opened are closed first.
    LevelOfAStreak() {
        hotel->StartMenu();
        Core().DebugSetLevel({0, 0, 5});
        streak.SetStreakStartAvailableDebug();
        streak.StartStreak();
        Core().DebugSetLevel({0, 0, 7});
        streak.SetLessonShown();
        Frames(1);
        windows.HideAllWindows();
        hotel->StartLevel();
        Frames(9);
    }
    ProgressStrategy& Core() { return *game.Get<ProgressControllerFacade>()["Core"]; }
    // Does nothing unless SHOTS is set. With SHOTS=out, "leave" gives out/streak-leave-1280.png
    // and out/streak-leave-1024.png.
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS"))
            for (const auto& [width, height] : {std::pair(1280, 720), std::pair(1024, 768)})
                Screen(false, width, height).SaveScreenshot(scenes.Stage(), Format("{0}/streak-{1}-{2}.png", folder, name, width));
    }
    WinStreakController& streak = game.Get<WinStreakController>();
};

TEST_F(LevelOfAStreak, IsNotLeftWithoutAWordAboutTheStreak) {
    windows.ShowWindow(windowType<PauseWindow>);
    Frames(1);
    Tap("quitButton");
    ASSERT_TRUE(windows.IsWindowOpened<StreakLoseConfirmWindow>());
    Shoot("leave");
    Tap("returnButton");
    EXPECT_TRUE(windows.IsWindowOpenedAndShown<PauseWindow>());
    Tap("quitButton");
    Tap("giveUpButton");
    ASSERT_TRUE(windows.IsWindowOpenedAndShown<LevelExitWindow>());
    // Giving up in the warning only leads on to the exit window; the streak is lost with the exit
    // button there.
    EXPECT_EQ(streak.CurrentState(), StreakState::InProgress) << "he may still stay";
    Tap("exitButton");
    EXPECT_EQ(streak.CurrentState(), StreakState::Lose);
}

TEST_F(LevelOfAStreak, ShowsWhatFallsWhenItIsLost) {
    windows.ShowWindow(windowType<SecondChanceWindow>);
    Frames(2);
    Tap("HideButton");
    EXPECT_TRUE(Shows("WinStreakStakeWidget")) << "while the player may still save it";
    Shoot("stake");
    windows.HideAllWindows();
    Frames(1);
    SceneSingleton<LevelController> level;
    level->GameEnd(false);
    Frames(4);
    Shoot("lost");
    EXPECT_TRUE(Shows("WinStreakLostWidget"));
}

}
