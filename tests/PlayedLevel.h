#pragma once
#include "core/ISceneLoader.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/task/Background.h"
#include "level/goals/ObjectivesRewardController.h"
#include "state/GameState.h"
#include "ui/lobby/GameController.h"
#include "ui/windows/WindowsFixture.h"

namespace velmora {

/// A new game, in whose first hotel a level is played.
struct PlayedLevel : testing::Test {
    PlayedLevel() {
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
    ~PlayedLevel() override {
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
