/*
 * Builds small scenes from JSON and checks what flowers, ghost bubbles and sprite bars do over
 * simulated time. The flower reports through scene callbacks into a string, so the order of its
 * events can be compared in one go.
 */
#include "ui/widgets/SceneViews.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/animator/Animator.h"
#include "engine/object/NodeHooks.h"
#include "engine/ui/ComponentTypes.h"
#include "state/progress/TestProgress.h"
#include "ui/widgets/SpriteBar.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

namespace {

struct Garden : Component {
    void Note(const std::string& what) { noted += what; }
    std::string noted;
};

}

TEST_F(WidgetsFixture, AFlowerGrowsInStagesAndBeginsAnewWhenItReturns) {
    ComponentTypes::Add<Garden>();
    AnimationEvents::Add<&Garden::Note>();
    Node& garden = Make(R"({"components": {"Garden": {}}, "children": [{"components": {"FlowerSkin": {
        "everyStageEvent": [{"call": "Garden.Note", "with": "-"}],
        "stageEvents": [[{"call": "Garden.Note", "with": "seed"}], [{"call": "Garden.Note", "with": "bud"}]]}}}]})");
    Ref<FlowerSkin> flower = garden.Find<FlowerSkin>();
    flower->IncreaseStage();
    flower->IncreaseStage();
    flower->SetActive(false);
    flower->SetActive(true);
    // Creation gives "-seed", the first increase "-bud", and the second only "-", since stage 2
    // has no entry. Switching off resets the stage, so the return gives "-seed" again.
    EXPECT_EQ(garden.Get<Garden>()->noted, "-seed-bud--seed");
}

TEST_F(WidgetsFixture, AGhostSpeaksAndFallsSilent) {
    // The node starts inactive, so Appear has to switch it on before its animator can play.
    Node& ghost =
        Make(R"({"active": false, "components": {"RoomGhostBubble": {}}, "children": [{"part": "animator", "components": {"Animator": {
        "states": [{"name": "Idle"}, {"name": "Appear", "clip": "appear"}, {"name": "Disappear", "clip": "disappear"}]}}}]})");
    Ref<RoomGhostBubble> bubble = ghost.Get<RoomGhostBubble>();
    Ref<Animator> animator = ghost.Find<Animator>();
    bubble->Appear();
    EXPECT_TRUE(ghost.IsActive() && animator->IsIn("Appear"));
    bubble->Disappear();
    EXPECT_TRUE(animator->IsIn("Disappear") && animator->IsFading());
}

TEST_F(WidgetsFixture, ABarGrowsFromWhereItIs) {
    Node& node = Make(R"({"sprite": "🟩", "components": {"SpriteBar": {"mode": "Vertical", "animationTime": 1}}})");
    SpriteBar& bar = *node.Get<SpriteBar>();
    bar.SetProgress(1);
    Run(0.5);
    EXPECT_NEAR(node.box.fill, 0.5, 0.05);
    bar.SetProgress(0);
    Run(0.5);
    // The way back starts at 0.5, not at 1, and again takes the full second: half of it leaves
    // 0.25.
    EXPECT_NEAR(node.box.fill, 0.25, 0.05);
    bar.AnimateTo(1.5f, 0);
    // Zero seconds shows the share at once, but still cuts 1.5 down to 1. SetInstant below keeps
    // the excess.
    EXPECT_EQ(bar.Progress(), 1);
    bar.SetInstant(1.5f);
    EXPECT_EQ(bar.Progress(), 1.5f);
    Run(1);
    EXPECT_EQ(bar.Progress(), 1.5f) << "nothing moves it any more";
}

}
