#include "core/ISceneLoader.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/audio/Audio.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/net/Http.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/task/Background.h"
#include "engine/ui/Input.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "state/GameState.h"
#include "state/wallet/LivesController.h"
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

/// A new game, in the lobby of its first hotel.
struct Lobby : testing::Test {
    Lobby() {
        Folders::SetPersistent(folder / "");
        game.Single<Assets>();
        game.Single<Texts>();
        game.Single<Http>();
        game.Single<Preferences>();
        game.Single<Audio>();
        game.Single<Scenes>();
        game.Single<Pointer>().As<ITickable>();
        game.Single<Input>();
        Installer::InstallAll(game);
        scenes = &game.Get<Scenes>();

        GameState::TryCreate();
        while (!game.Get<GameState>().ControllersPostLoaded()) {
            game.Get<GameState>().Update();
            Frames(0.01);
        }
        for (Task<> loading = game.Get<ISceneLoader>().LoadScene("OldNewYork"); !loading.IsDone();) Frames(0.01);
        level = &hotel->node->Add<Level>();
        Frames(2);
    }
    ~Lobby() override {
        for (Node* scene : std::vector(scenes->Loaded())) scenes->Unload(scene->name);
        Frames(0.01);
        if (HasFailure()) std::puts(log.text.c_str());
    }
    void Frames(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            Background::WaitForAll();
            Loop::Frame(1 / 60.0);
            Layout::Arrange(scenes->Stage(), {0, 0, 1920, 1080});
        }
    }
    bool Play(double seconds = 1) {
        bool isTapped = TapByName(scenes->Stage(), "playButton");
        Frames(seconds);
        return isTapped;
    }
    bool HasLogged(std::string_view line) const { return log.text.find(line) != std::string::npos; }

    LogRecorder log;
    TemporaryFolder folder;
    Container game;
    Ref<Scenes> scenes;
    Ref<Level> level;
    SceneSingleton<GameController> hotel;
    SceneSingleton<MainMenuController> lobby;
    SceneSingleton<LevelStarter> starter;
};

}

TEST_F(Lobby, LeadsIntoTheLevelAndBack) {
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "level ");
    EXPECT_TRUE(GameController::IsPlayingToGame());
    EXPECT_FALSE(lobby->IsActive());
    EXPECT_FALSE(Play());
    hotel->StartMenu();
    Frames(2);
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "level level ");
    starter->RetryLevel();
    EXPECT_EQ(level->prepared, "level level again ");
}

TEST_F(Lobby, StaysUsableWhenALevelCanNotStart) {
    level->isBroken = true;
    EXPECT_TRUE(Play());
    EXPECT_TRUE(HasLogged("no director"));
    EXPECT_TRUE(lobby->IsActive());
    level->isBroken = false;
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "level ");
}

TEST_F(Lobby, TellsWhyPlayLeadsNowhere) {
    {
        ActivityBlocker conflict("save_conflict"), same("save_conflict");
        EXPECT_TRUE(Play(3));
        EXPECT_TRUE(HasLogged("Play has led nowhere for 2 seconds: blocked by save_conflict"));
        EXPECT_EQ(level->prepared, "");
    }
    Frames(1);
    EXPECT_EQ(level->prepared, "level ") << "the press is not forgotten";
}

TEST_F(Lobby, StartsNoLevelWithoutALife) {
    LivesController& lives = game.Get<LivesController>();
    while (lives.Lives() > 0) lives.DropLive();
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "");
    lives.AddLive();
    EXPECT_TRUE(Play());
    EXPECT_EQ(level->prepared, "level ");
}

}
