/*
 * Checks the starter on a real stage: it refuses a second of its class, passes focus and pause on
 * as events, and notices a long gap between frames. The recorder is emptied by each Take, so every
 * expectation covers only what happened since the one before.
 */
#include "ui/scenes/CommonStarter.h"
#include "app/GameServices.h"
#include "core/events/StateEvents.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/task/Background.h"
#include "engine/ui/Input.h"
#include "state/GameState.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {
// Two classes, because the refusal compares type names: a Starter stops another Starter but not a
// NextStarter.
struct Starter : CommonStarter {};
struct NextStarter : CommonStarter {};
}

TEST(CommonStarter, TellsTheGameWhenThePlayerLooksAwayAndRefusesASecond) {
    LogRecorder log;
    TemporaryFolder saves;
    Folders::SetPersistent(saves / "");
    GameServices game;
    Node& stage = game.Get<Scenes>().Stage();
    stage.AddChild("hotel").Add<Starter>();
    EXPECT_TRUE(stage.Find<Starter>()->IsRunning());
    EXPECT_FALSE(stage.AddChild("second").Add<Starter>().IsRunning());
    EXPECT_NE(log.text.find("CommonStarter(Starter) already created!"), std::string::npos);

    EventRecorder events;
    events.Only<State_AppFocus, State_AppPause>();
    Input& input = game.Get<Input>();
    input.OnFocusChanged(false);
    input.OnPauseChanged(true);
    input.OnPauseChanged(false);
    input.OnFocusChanged(true);
    EXPECT_EQ(events.Take(), "State_AppFocus, State_AppPause, State_AppPause, State_AppFocus");
    Loop::Frame(0.5);
    // Half a second is below the 5 seconds that count as sleep.
    EXPECT_EQ(events.Take(), "");
    Loop::Frame(3600);   // the machine has slept
    // The gap is told as a loss of focus and its return, hence two events.
    EXPECT_EQ(events.Take(), "State_AppFocus, State_AppFocus");
    input.HasFocus = false;   // while a scene was loaded
    // A new starter reads the input's present state as it is created, which makes up for the
    // change that raised no callback. The pause state is the same as before and gives no event.
    stage.AddChild("house").Add<NextStarter>();
    EXPECT_EQ(events.Take(), "State_AppFocus");
    game.Get<GameState>().OnAppFocus(true);
    // Work in the background has to end while the game and the temporary folder still exist.
    Background::WaitForAll();
}

}
