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
    AnimationEvents::Call(scene, "ActionWait.StartWaiting");
    Run(0.3);
    EXPECT_TRUE(scene.FindNode("goes")->IsActiveSelf()) << "it waits anew";
    Run(0.3);
    EXPECT_FALSE(scene.FindNode("goes")->IsActiveSelf());
    EXPECT_TRUE(scene.FindNode("stays")->IsActiveSelf());
    AnimationEvents::Call(scene, "ActionRectTransformWidth.ChangeWidth", "120");
    EXPECT_EQ(scene.FindNode("stays")->box.size.x, 120);
}

}
