#include "content/scenes/SceneStateProvider.h"
#include "content/scenes/ScenesLoadingController.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/audio/Audio.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/net/Http.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Input.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "meta/progression/TestProgress.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/activities/ActivitiesDataSet.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/lobby/GameController.h"
#include "ui/lobby/ILevelSession.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/MainMenuController.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Level : Component, ILevelSession {
    void Prepare(bool isRetryLevel) override {
        if (isBroken) throw std::runtime_error("no director");
        prepared += isRetryLevel ? "again " : "level ";
    }
    void Reset() override {}
    std::string prepared;
    bool isBroken = false;
};

ActivitiesDataSet ReadActivities() {
    ActivitiesDataSet dataSet;
    FromJson(*ReadWhole(Folders::Assets() + "/Configs/ActivitiesDataSet.json"), dataSet);
    return dataSet;
}

/// The real lobby over a hotel, in a game that begins.
struct Lobby : testing::Test {
    Lobby() {
        engine.Single<Assets>();
        engine.Single<Texts>();
        engine.Single<Http>();
        engine.Single<Audio>();
        engine.Single<Scenes>();
        engine.Single<Pointer>().As<ITickable>();
        engine.Single<Input>();
        Installer::InstallAll(engine);
        game.container.Single(activities);
        game.container.Single<SceneStateProvider>();
        game.container.Single<ScenesLoadingController>();
        game.AddHotel("Core", "Harbour", 0, 0);
        game.Load();

        Node& stage = engine.Get<Scenes>().Stage();
        Templates::Make("scenes/GameScene", stage);
        Node& scene = stage.AddChild("Harbour");
        hotel = &scene.Add<GameController>();
    }
    ~Lobby() override {
        for (Node* scene : std::vector(engine.Get<Scenes>().Stage().Children())) scene->Destroy();
        Frames(0.01);
        Background::WaitForAll();
        if (HasFailure()) std::puts(log.text.c_str());
    }
    void Frames(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            game.container.Get<Ticker>().Tick();
            Loop::Frame(1 / 60.0, [] {});
            Layout::Arrange(engine.Get<Scenes>().Stage(), {0, 0, 1920, 1080});
        }
    }
    bool Play() {
        bool isTapped = TapByName(engine.Get<Scenes>().Stage(), "playButton");
        Frames(1);
        return isTapped;
    }

    LogRecorder log;
    Container engine;
    TestProgress game;
    ApplicationConfig<ActivitiesDataSet> activities{ReadActivities()};
    Ref<GameController> hotel;
    SceneSingleton<MainMenuController> lobby;
    SceneSingleton<LevelStarter> starter;
};

}

TEST_F(Lobby, LeadsIntoTheLevelAndBack) {
    Ref<Level> level = &hotel->node->Add<Level>();
    hotel->StartMenu();
    Frames(2);
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "level ");
    EXPECT_FALSE(lobby->IsActive());
    EXPECT_FALSE(Play());
    hotel->StartMenu();
    Frames(2);
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "level level ");
    starter->RetryLevel();
    EXPECT_EQ(level->prepared, "level level again ");
}

}
