#include "core/ISceneLoader.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/task/Background.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesRewardController.h"
#include "level/session/LevelController.h"
#include "level/windows/ObjectivesWindow.h"
#include "level/windows/WinWindow.h"
#include "state/GameState.h"
#include "tests/EventRecorder.h"
#include "ui/lobby/GameController.h"
#include "ui/windows/WindowsFixture.h"

namespace velmora {

namespace {

/// A new game, in whose first hotel a level is played.
struct LevelWindows : testing::Test {
    LevelWindows() {
        Folders::SetPersistent(folder / "");
        GameState::TryCreate();
        while (!game.Get<GameState>().ControllersPostLoaded()) {
            game.Get<GameState>().Update();
            Frames(0.01);
        }
        for (const char* scene : {"EntryPoint", "OldNewYork"})
            for (Task<> loading = game.Get<ISceneLoader>().LoadScene(scene); !loading.IsDone();) Frames(0.01);
        game.Get<ObjectivesRewardController>().PassObjectiveTuror(ObjectiveType::Gold);   // so that no lesson is given
        hotel->StartLevel();
    }
    ~LevelWindows() override {
        for (Node* scene : std::vector(scenes.Loaded())) scenes.Unload(scene->name);
        Frames(0.01);
        if (HasFailure()) std::puts(log.text.c_str());
    }
    void Frames(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            Background::WaitForAll();
            Loop::Frame(1 / 60.0);
            Layout::Arrange(scenes.Stage(), {0, 0, 1920, 1080});
        }
    }
    void Tap(std::string_view button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(1);
    }
    bool Shows(std::string_view name) {
        Ref<WindowController> top = windows.CurrentWindow();
        Ref<Node> node = top ? top->node->FindNode(name) : nullptr;
        return node && node->IsActive();
    }

    LogRecorder log;
    TemporaryFolder folder;
    GameServices game;
    Scenes& scenes = game.Get<Scenes>();
    WindowManager& windows = game.Get<WindowManager>();
    SceneSingleton<GameController> hotel;
};

}

TEST_F(LevelWindows, LetTheLevelRestAndThePlayerLeave) {
    Frames(5);
    ASSERT_TRUE(LevelController::IsPlayingToGame());
    EventManager::Fire(State_AppFocus{false});
    Frames(1);
    ASSERT_TRUE(windows.IsWindowOpenedAndShown(WindowType::PauseWindow));
    EXPECT_TRUE(game.Get<PauseController>().IsPaused());
    EXPECT_FALSE(Shows("quitButton")) << "he has only looked elsewhere";
    Tap("continueButton");
    EXPECT_FALSE(game.Get<PauseController>().IsPaused());

    EventRecorder events;
    events.Only<Level_End, Level_Out>();
    Tap("pauseButton");
    Tap("quitButton");
    Tap("stayButton");
    EXPECT_EQ(events.Take(), "");
    Tap("quitButton");
    Tap("exitButton");
    EXPECT_EQ(events.Take(), "Level_End, Level_Out");
    EXPECT_TRUE(windows.IsFree());
    EXPECT_FALSE(game.Get<PauseController>().IsPaused());
}

TEST_F(LevelWindows, CountTheCoinsOfAWonLevelAndHurryWhenTapped) {
    struct {
        int gold, likes;
        bool isHard;
        const char* shown;
    } cases[] = {{34, 12, false, "46"}, {34, 12, true, "92"}, {99, 1, false, "100"}, {0, 7, false, "7"}, {123456, 0, false, "99999"}};
    for (const auto& [gold, likes, isHard, shown] : cases)
        for (bool isHurried : {false, true}) {
            windows.HideAllWindows();
            Frames(4);
            OrderedMap<ObjectiveType, int> coins;
            coins[ObjectiveType::Gold] = gold;
            coins[ObjectiveType::Likes] = likes;
            windows.ShowWindow<WinWindow>("test", coins, LevelInfo{.IsHard = isHard});
            Frames(1);
            if (isHurried) Tap("skipperButton");
            else Frames(6);
            std::string digits;
            for (const Ref<WinWindowGoldDigit>& wheel : windows.CurrentWindow()->node->FindAll<WinWindowGoldDigit>(false))
                digits += wheel->node->FindNode("digit")->box.text;
            EXPECT_EQ(digits, shown);
            EXPECT_EQ(Shows("x2Marker"), isHard);
            EXPECT_TRUE(Shows("continueButton"));
        }
}

}
