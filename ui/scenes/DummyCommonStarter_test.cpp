/*
 * Builds a small scene from a template and checks the order in which it comes to life: the starter
 * first, then the nodes it holds back. The scene carries a second starter inside the first one's
 * deferred node, so one template covers both the waking and the refusal. Afterwards the starter's
 * events and the locking of controls are tried.
 */
#include "app/GameServices.h"
#include "core/events/StateEvents.h"
#include "engine/LogRecorder.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Scenes.h"
#include "engine/task/Background.h"
#include "engine/ui/Input.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Templates.h"
#include "tests/EventRecorder.h"
#include "ui/scenes/CommonStarter.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(DummyCommonStarter, BringsASceneToLifeThatIsOpenedOnItsOwn) {
    LogRecorder log;
    TemporaryFolder saves;
    Folders::SetPersistent(saves / "");
    GameServices game;
    Node& stage = game.Get<Scenes>().Stage();
    {
        TemporaryAssets assets;
        // The root wakes the room, which creates the room's own starter. That one is refused
        // before it reaches its list, so the hall stays asleep.
        WriteWhole(assets / "scenes/Trial.json", R"({"components": {"DummyCommonStarter": {"deferredActivates": ["#room"]}}, "children": [
            {"name": "room", "active": false, "components": {"DummyCommonStarter": {"deferredActivates": ["#hall"]}}},
            {"name": "hall", "active": false}]})");
        // The scene's file is needed only while the node tree is made from it; the assets folder
        // goes at the end of this block.
        Templates::Make("scenes/Trial", stage);
    }
    EXPECT_TRUE(stage.FindNode("room")->IsActive());
    EXPECT_FALSE(stage.FindNode("hall")->IsActive()) << "a second starter does nothing";
    EXPECT_NE(log.text.find("CommonStarter(DummyCommonStarter) already created!"), std::string::npos);

    EventRecorder events;
    events.Only<State_AppFocus, State_AppPause>();
    Input& input = game.Get<Input>();
    input.OnFocusChanged(false);
    input.OnPauseChanged(true);
    input.OnPauseChanged(false);
    input.OnFocusChanged(true);
    EXPECT_EQ(events.Take(), "State_AppFocus, State_AppPause, State_AppPause, State_AppFocus");

    // Found by its base class, although the template names the derived one.
    Ref<CommonStarter> starter = stage.Find<CommonStarter>();
    starter->LockAllControls();
    // The lock is asked for on the starter but shows in the game's one pointer.
    EXPECT_TRUE(game.Get<Pointer>().IsLocked());
    starter->UnlockAllControls();
    EXPECT_FALSE(starter->IsControlsLocked());
    Background::WaitForAll();
}

}
