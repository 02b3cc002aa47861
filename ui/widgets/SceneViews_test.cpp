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
    EXPECT_EQ(garden.Get<Garden>()->noted, "-seed-bud--seed");
}

TEST_F(WidgetsFixture, AGhostSpeaksAndFallsSilent) {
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

TEST_F(WidgetsFixture, AHolderTellsWhetherAnyoneIsInIt) {
    ComponentTypes::Add<Garden>();
    AnimationEvents::Add<&Garden::Note>();
    Node& garden = Make(R"({"components": {"Garden": {}, "UpdateDependingOnChildren": {"childHolder": "#bed",
        "ifAnyActiveChildren": [{"call": "Garden.Note", "with": "+"}], "ifNoActiveChildren": [{"call": "Garden.Note", "with": "-"}]}},
        "children": [{"name": "bed", "active": false, "children": [{"name": "rose", "active": false}]}]})");
    garden.Get<Garden>()->noted.clear();
    for (bool isThere : {true, false}) {
        garden.FindNode("rose")->SetActive(isThere);
        Frame();
        Frame();
    }
    EXPECT_EQ(garden.Get<Garden>()->noted, "++--") << "whether the bed shows or not";
}

TEST_F(WidgetsFixture, WhatIsBoundToAHiddenNodeTakesNoRoom) {
    Node& row = Make(R"({"flow": "Row", "gap": 0, "children": [{"name": "label", "size": [100, 50]}, {"name": "other", "size": [30, 50]},
        {"name": "price", "size": [50, 50], "components": {"IgnoreLayoutElementMatch": {"layoutElement": "#label"}}}]})");
    auto width = [&] { return Frame(), row.rect.w; };
    EXPECT_EQ(width(), 180);
    row.FindNode("price")->SetActive(false);
    EXPECT_EQ(width(), 30);
    row.FindNode("price")->Get<IgnoreLayoutElementMatch>()->SetLayoutElement(row.FindNode("other"));
    EXPECT_EQ(width(), 100) << "the label is as it was";
    row.FindNode("price")->SetActive(true);
    EXPECT_EQ(width(), 180);
}

TEST_F(WidgetsFixture, ABarGrowsFromWhereItIs) {
    Node& node = Make(R"({"sprite": "🟩", "components": {"SpriteBar": {"mode": "Vertical", "animationTime": 1}}})");
    SpriteBar& bar = *node.Get<SpriteBar>();
    bar.SetProgress(1);
    Run(0.5);
    EXPECT_NEAR(node.box.fill, 0.5, 0.05);
    bar.SetProgress(0);
    Run(0.5);
    EXPECT_NEAR(node.box.fill, 0.25, 0.05);
    bar.AnimateTo(1.5f, 0);
    EXPECT_EQ(bar.Progress(), 1);
    bar.SetInstant(1.5f);
    EXPECT_EQ(bar.Progress(), 1.5f);
    Run(1);
    EXPECT_EQ(bar.Progress(), 1.5f) << "nothing moves it any more";
}

TEST(HideBeforeLevel, ShowsItsNodeOnceTheFeatureIsOpen) {
    TestProgress game;
    game.AddHotel("Core", "Harbour", 0, 0);
    AvailabilityDataSet opening;
    FromJson(R"({"sheetLocksDataList": [{"Name": "Gifts", "LevelId": "0-0-002"}]})", opening);
    game.availability = ApplicationConfig<AvailabilityDataSet>(opening);
    game.Load();
    Scenes scenes;
    auto add = [&](const char* fields) -> Node& {
        Node& node = scenes.Kept().AddChild();
        FromJson(fields, node.Add<HideBeforeLevel>());
        return node;
    };
    Node &gifts = add(R"({"lockId": "Gifts"})"), &lives = add(R"({"lockId": "Lives"})");
    NodeHooks::Start();
    EXPECT_FALSE(gifts.IsActive());
    EXPECT_TRUE(lives.IsActive());
    for (int level : {1, 2}) {
        game.Core().DebugSetLevel({0, 0, level});
        EventManager::Fire(Level_Complete{});
        EXPECT_EQ(gifts.IsActive(), level == 2);
    }
}

}
