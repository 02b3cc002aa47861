/*
 * Follows the lesson of the first level by its recorded events, once played through and otherwise
 * interrupted. Play() runs one headless game with a list of taps, while a Player or a Pupil acts
 * beside them in a task of its own. The folder belongs to the test, so a second Play() goes on
 * from what the first has saved.
 */
#include "app/Game.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/TutorialEvents.h"
#include "engine/file/TemporaryFolder.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorScreen.h"
#include "tests/EventRecorder.h"
#include "tests/Player.h"
#include "tests/ToTheLastGuest.h"
#include "ui/windows/WindowManager.h"
#include <gtest/gtest.h>

namespace velmora {

class PauseWindow;

namespace {

/// Interrupts a lesson, in ways that no tap on the hotel could.
struct Pupil : Object {
    /// Rests between two steps. The back key leads nowhere then.
    Task<> PauseAfterStep(int step) {
        Listen<&Pupil::OnStep>();
        // Between two steps the lock is on but the lesson's screen is hidden; both are asked,
        // since the step's number alone stays the same while it is shown. The pause window is then
        // opened directly.
        co_await Until([this, step] { return lastStep == step && ScreenLock::IsAny() && !lesson->IsShown(); });
        pointer->BackKey();
        EXPECT_FALSE(windows->IsBusy());
        windows->ShowWindow(windowType<PauseWindow>);
    }
    /// Looks at something else while a step is shown, and comes back by the back key.
    Task<> LookAwayAtStep(int step) {
        Listen<&Pupil::OnStep>();
        co_await Until([this, step] { return lastStep == step && lesson->IsShown(); });
        // Losing the focus is what brings up the pause window here, and the back key may be
        // pressed only once it is shown.
        EventManager::Fire(State_AppFocus{false});
        co_await windows->WaitWindowShownAsync<PauseWindow>();
        pointer->BackKey();
    }
    void OnStep(const TutorialStep& e) { lastStep = e.Step; }

    // The steps count from 1, so 0 matches none before the first has come.
    int lastStep = 0;
    SceneSingleton<TutorScreen> lesson;
    Lazy<Pointer> pointer = Inject();
    Lazy<WindowManager> windows = Inject();
};

struct FirstLevel : testing::Test {
    FirstLevel() {
        events.Only<Level_Started, TutorialStart, TutorialStep, TutorialEnd, Level_End>();
        events.Show<&TutorialStep::Step>();
        events.Show<&Level_End::Win, &Level_End::Forced>();
    }
    // Takes the actor's method as a pointer, so that Player and Pupil share one way to play. The
    // actor is made after the game, into which its members reach, and its task is stopped before
    // both go.
    template <class Who> std::string Play(double seconds, std::vector<std::string> taps, Task<> (Who::*act)(int), int number) {
        EventManager::isQuitting = false;
        Game game({.isHeadless = true, .seconds = seconds, .data = folder / "", .taps = std::move(taps)});
        Who who;
        ToTheLastGuest whole;
        Task<> acting = (who.*act)(number);
        EXPECT_EQ(game.Play(), 0);
        acting.Stop();
        return events.Take();
    }
    TemporaryFolder folder;
    EventRecorder events;
    const std::string wholeLesson =
        "Level_Started, TutorialStart, TutorialStep(1), TutorialStep(2), TutorialStep(3), TutorialStep(4), "
        "TutorialStep(5), TutorialStep(6), TutorialStep(7), TutorialEnd, ";
};

}

TEST_F(FirstLevel, IsTaughtFromItsFirstStepToItsLastAndThenWon) {
    EXPECT_EQ(Play(200, {}, &Player::Play, 1), wholeLesson + "Level_End(True False)");
}

TEST_F(FirstLevel, IsTaughtAnewUntilTheLessonIsOverAndThenNoMore) {
    const std::string begun = "Level_Started, TutorialStart, TutorialStep(1), TutorialStep(2), TutorialStep(3)";
    // Three taps pass the steps 1 to 3, then the level is left. It starts the lesson again from
    // step 1, and the last two taps bring it to step 3 once more.
    EXPECT_EQ(
        Play(60, {"okButton", "playButton", "hole", "hole", "hole", "quitButton", "exitButton", "hole", "hole"}, &Pupil::PauseAfterStep, 3),
        begun + ", Level_End(False True), " + begun);
    // Looking away at step 1 costs nothing: seven taps pass all seven steps. The level begun after
    // leaving has no TutorialStart any more.
    EXPECT_EQ(Play(120,
                   {"playButton", "hole", "hole", "hole", "hole", "hole", "hole", "hole", "pauseButton", "quitButton", "exitButton"},
                   &Pupil::LookAwayAtStep, 1),
              wholeLesson + "Level_End(False True), Level_Started");
}

}
