/*
 * Checks the life of a super-hard level in a started game: it is offered at level 6, marked as
 * used once started or declined, and followed by the usual level with the same number. The fixture
 * sets the level and starts it through the hotel; the tests compare the level being played with
 * the one the controller would give next. The lessons are checked by letting a player play, and
 * the rounding of rewards needs no game at all.
 */
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/TutorialEvents.h"
#include "level/session/LevelController.h"
#include "level/superhard/SuperHardLevelDeclineWindow.h"
#include "messages/LocationState.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "tests/EventRecorder.h"
#include "tests/PlayedLevel.h"
#include "tests/Player.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/lobby/LevelStarter.h"

namespace velmora {

/// What the last won level paid besides its coins.
struct WinReward : Object {
    WinReward() { Listen<&WinReward::OnEnd>(); }
    // Stays empty until a level ends with a reward, which the lesson test uses as its sign to
    // stop.
    void OnEnd(const Level_End& e) { id = e.WinReward ? e.WinReward->CashId : ""; }
    std::string id;
};

struct SuperHardLevel : StartedGame {
    SuperHardLevel() {
        progress.DebugSetLevel({0, 0, 6});
        Frames(1);
    }
    // Read afresh at each call from the first hotel of region 0, so it shows what is in the
    // progress now.
    Values<std::int32_t>& Used() { return progress.Progress().regionsMap.Find(0)->locations[0].usedSuperHardLevels; }
    const LevelInfo& Played() { return *level->FindActualLevelInfo(); }
    void Start() {
        // Windows are closed before the start and again after it, since one left open would keep
        // the level from playing.
        windows.HideAllWindows();
        Frames(1);
        hotel->StartLevel();
        Frames(8);
        windows.HideAllWindows();
        Frames(3);
        ASSERT_TRUE(level->IsPlaying());
    }

    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
    SuperHardLevelController& superHard = game.Get<SuperHardLevelController>();
    WindowManager& windows = game.Get<WindowManager>();
    SceneSingleton<LevelController> level;
};

TEST_F(SuperHardLevel, IsPlayedOnceAndPaysLikeAHardOneBeforeTheUsualLevelComes) {
    WinReward reward;
    EXPECT_TRUE(superHard.IsOnSuperHardLevel()) << "the lobby knows it before";
    Start();
    EXPECT_TRUE(Played().IsSuperHard());
    // Used up by the start alone, whatever the result will be.
    EXPECT_EQ(Used(), Values<std::int32_t>{6});
    // The next level is already the usual one, yet the controller must still treat it as
    // super-hard until the current play is over.
    EXPECT_FALSE(superHard.FindCurrentLevelInfo()->IsSuperHard());
    EXPECT_TRUE(superHard.IsSuperHardLevelInfo(superHard.FindCurrentLevelInfo())) << "as long as it is played";

    level->GameEnd(true);
    EXPECT_EQ(reward.id, "HardLevelWin");
    EXPECT_EQ(progress.CurrentLevelId().level, 6) << "it stands beside the story";
    hotel->StartMenu();
    EXPECT_FALSE(superHard.IsOnSuperHardLevel());
    Start();
    EXPECT_TRUE(Played().IsLinear());
}

TEST_F(SuperHardLevel, IsAnOrdinaryOneAtTheNextAttempt) {
    Start();
    // Losing doesn't give the level back: the retry plays the usual one.
    level->GameEnd(false);
    Frames(2);
    windows.HideAllWindows();
    SceneSingleton<LevelStarter> starter;
    starter->RetryLevel();
    Frames(2);
    EXPECT_TRUE(Played().IsLinear());
    EXPECT_FALSE(superHard.IsOnSuperHardLevel());
    EXPECT_EQ(Used(), Values<std::int32_t>{6});
    EventManager::Fire(Level_End{});
    EXPECT_EQ(log.faults.find("can't start"), std::string::npos) << "the ghost hunter rests";
}

TEST_F(SuperHardLevel, CanBeDeclinedForGood) {
    // Other activities could open windows of their own and take the back key or the tap.
    game.Get<ActivitiesController>().DestroyAllActivities();   // nothing else pops up
    Task<> window = windows.ShowWindowCoroutine<SuperHardLevelDeclineWindow>("lobby");
    Frames(2);
    game.Get<Pointer>().BackKey();
    Frames(2);
    EXPECT_TRUE(window.IsDone() && superHard.IsOnSuperHardLevel()) << "the back key gives nothing up";
    window = windows.ShowWindowCoroutine<SuperHardLevelDeclineWindow>("lobby");
    Frames(2);
    EXPECT_TRUE(TapByName(scenes.Stage(), "declineButton"));
    Frames(2);
    EXPECT_EQ(Used(), Values<std::int32_t>{6});
    EXPECT_FALSE(superHard.IsOnSuperHardLevel());
    // Declining closes every window, so nothing may be left waiting.
    EXPECT_FALSE(windows.IsBusy());
    Start();
    EXPECT_TRUE(Played().IsLinear());
}

TEST_F(SuperHardLevel, IsExplainedBeforeItInItsWindowAndAtTheFirstGhost) {
    EventRecorder lessons;
    lessons.Only<TutorialEnd>();
    lessons.Show<&TutorialEnd::Id>();
    WinReward reward;
    Player player;
    Task<> playing = player.Play(1);
    // Ends at the first won level, or after 240 seconds if the player gets nowhere.
    for (int second = 0; second < 240 && reward.id.empty(); ++second) Frames(1);
    playing.Stop();
    const std::string given = lessons.Take();
    // Only the end is compared, as other lessons may come before these three.
    EXPECT_TRUE(
        given.ends_with("TutorialEnd(SuperHardLevel_LobbyTutor), TutorialEnd(SuperHardLevel_PlayWindowTutor), "
                        "TutorialEnd(SuperHardLevel_HotelTutor)"))
        << given;
}

TEST(SuperHard, RewardsAreDoubledAndHalvedToTheNextEvenNumber) {
    EXPECT_EQ(SuperHardLevelController::MultiplyLevelReward(7), 14);
    // Halves go to the even neighbour: 5 gives 2.5 and so 2, 7 gives 3.5 and so 4. Always rounding
    // up would turn 5 into 3, cutting off would turn 7 into 3.
    for (auto [amount, half] : {std::pair(5, 2), {7, 4}, {3, 2}, {-3, -2}})
        EXPECT_EQ(SuperHardLevelController::DeMultiplyLevelReward(amount), half) << amount;
}

}
