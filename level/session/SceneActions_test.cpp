/*
 * Builds small scenes from JSON and drives their actions by name, as a scene would, then lets time
 * run and looks at the nodes. One test follows a wait that is started anew, the other a table of
 * calls on a counter and a switch that both steer the same particle component.
 */
#include "engine/animator/AnimationEvents.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

TEST_F(WidgetsFixture, SceneActionsWaitAndThenPutThingsAway) {
    Node& scene = Make(R"({"name": "scene", "components": {
        "ActionWait": {"duration": 0.5, "onWaitCompeted": [{"call": "ActionDisableAllChildren.DisableAllChildren"}]},
        "ActionDisableAllChildren": {"except": "#stays"}, "ActionRectTransformWidth": {"rectTransform": "#stays"}},
        "children": [{"name": "stays"}, {"name": "goes"}]})");
    AnimationEvents::Call(scene, "ActionWait.StartWaiting");
    Run(0.3);
    // The first wait would end at 0.5 seconds. This call at 0.3 moves the end to 0.8, so the node
    // is still there at 0.6 and gone at 0.9.
    AnimationEvents::Call(scene, "ActionWait.StartWaiting");
    Run(0.3);
    EXPECT_TRUE(scene.FindNode("goes")->IsActiveSelf()) << "it waits anew";
    Run(0.3);
    EXPECT_FALSE(scene.FindNode("goes")->IsActiveSelf());
    EXPECT_TRUE(scene.FindNode("stays")->IsActiveSelf());
    // The width comes as text and reaches the method as a number.
    AnimationEvents::Call(scene, "ActionRectTransformWidth.ChangeWidth", "120");
    EXPECT_EQ(scene.FindNode("stays")->box.size.x, 120);
}

TEST_F(WidgetsFixture, SceneActionsCountWhoComesAndGoes) {
    Node& scene = Make(R"({"components": {
        "FirstEnterLastExitDecorator": {"onFirstEnter": [{"call": "ParticlesSystemsActivator.PlayByIndex", "with": "0"}],
                                        "onLastExit": [{"call": "ParticlesSystemsActivator.ClearByIndex", "with": "0"}]},
        "IntCountSwitch": {"choices": [[{"call": "ParticlesSystemsActivator.PlayByIndex", "with": "1"}],
                                       [{"call": "ParticlesSystemsActivator.StopByIndex", "with": "1"}]]},
        "ParticlesSystemsActivator": {"particleSystems": ["#lamp", "#smoke"]}},
        "children": [{"name": "lamp", "active": false}, {"name": "smoke", "active": false}]})");
    // Each row names a call and what must be visible after it; the rows build on each other. The
    // third Exit takes the count to -1, so the Enter after it only reaches 0 and the lamp stays
    // dark. With two choices, -3 plays the smoke and 9 stops it.
    struct {
        const char *call, *with;
        bool lamp, smoke;
    } steps[] = {{"FirstEnterLastExitDecorator.Enter", "", true, false},
                 {"FirstEnterLastExitDecorator.Enter", "", true, false},
                 {"FirstEnterLastExitDecorator.Exit", "", true, false},
                 {"FirstEnterLastExitDecorator.Exit", "", false, false},
                 {"FirstEnterLastExitDecorator.Exit", "", false, false},
                 {"FirstEnterLastExitDecorator.Enter", "", false, false},
                 {"IntCountSwitch.Invoke", "-3", false, true},
                 {"IntCountSwitch.Invoke", "9", false, false},
                 {"IntCountSwitch.Invoke", "1", false, true}};
    for (const auto& [call, with, lamp, smoke] : steps) {
        AnimationEvents::Call(scene, call, with);
        // Longer than the one second in which StopByIndex fades, so the smoke is already switched
        // off when it is looked at.
        Run(1.1);
        EXPECT_EQ(scene.FindNode("lamp")->IsActive(), lamp) << call;
        EXPECT_EQ(scene.FindNode("smoke")->IsActive(), smoke) << call << with;
    }
    // The 9 faded the smoke to 0, and the last play must have brought it back.
    EXPECT_EQ(scene.FindNode("smoke")->alpha, 1);
}

}
