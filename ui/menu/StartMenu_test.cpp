/*
 * Loads the real entry scene and follows the start menu from waiting to ready, then switches it
 * off and on. The nodes show what the player sees, and the recorder shows which analytics events
 * were sent.
 */
#include "ui/menu/StartMenu.h"
#include "app/GameServices.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/animator/Animator.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/task/Background.h"
#include "engine/ui/Button.h"
#include "tests/AnalyticsRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(StartMenu, WaitsUntilTheHotelIsKnownAndTellsItOnce) {
    LogRecorder log;
    TemporaryFolder folder;
    // Has to come before GameServices is created, so that the services find the temporary folder
    // and no saved state from elsewhere.
    Folders::SetPersistent(folder / "");
    GameServices game;
    AnalyticsRecorder told(game, AnalyticsAdapterType::Pelk);
    Scenes& scenes = game.Get<Scenes>();
    // Background work is finished before each frame, so the result doesn't hang on how fast its
    // threads run. At 1/60 s a frame, 120 frames are two seconds of game time.
    auto frames = [](int count) {
        while (count--) {
            Background::WaitForAll();
            Loop::Frame(1 / 60.0);
        }
    };
    scenes.Load("EntryPoint", true);
    while (!scenes.Find("EntryPoint")) frames(1);

    Ref<StartMenu> menu = scenes.Stage().Find<StartMenu>();
    Ref<Button> play = menu->node->FindNode("playButton")->Get<Button>();
    Ref<Node> spinner = menu->node->FindNode("playLoading");
    Ref<Animator> person = menu->node->FindNode("skeletonGraphics")->Get<Animator>();
    // No frame runs between finding the scene and these checks, so the menu is still caught
    // waiting.
    EXPECT_TRUE(spinner->IsActive());
    EXPECT_FALSE(play->IsInteractable() || person->IsEnabled());
    EXPECT_EQ(told.Take().find("ButtonPlayGame"), std::string::npos);

    frames(120);
    EXPECT_FALSE(spinner->IsActive());
    EXPECT_TRUE(play->IsInteractable() && person->IsEnabled());
    EXPECT_NE(told.Take().find("ButtonPlayGame"), std::string::npos);

    // Runs OnEnable and thus Refresh a second time. "ScreenShown" proves that it ran, and the
    // missing "ButtonPlayGame" that the first loading isn't reported twice.
    menu->SetActive(false);
    menu->SetActive(true);
    const std::string again = told.Take();
    EXPECT_NE(again.find("ScreenShown"), std::string::npos);
    EXPECT_EQ(again.find("ButtonPlayGame"), std::string::npos);
    scenes.Unload("EntryPoint");
    frames(2);
}

}
