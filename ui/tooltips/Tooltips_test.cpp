/*
 * Plays a finger on nodes built from JSON and checks which tooltips are there afterwards. Sign
 * makes a node that can explain itself, Tap presses it and lets half a second pass, and Open looks
 * up the tooltips under the kept scene. Time passes only through Frame and Run, so the waits
 * between the steps decide what has opened, faded or run out. The first test needs none of this
 * and checks the choice of a side on bare rectangles.
 */
#include "core/EventManager.h"
#include "core/events/WindowEvents.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Templates.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/tooltips/VideoTooltipCommon.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

namespace {

struct Tooltips : WidgetsFixture {
    // The settings go unchanged between the braces of the component, so an empty string gives a
    // summoner with nothing to say.
    Node& Sign(std::string_view at, std::string_view settings) {
        return Make(R"({"skin": "green", "size": [90, 90], "at": )" + std::string(at) + R"(, "components": {"TooltipSummoner": {)" +
                    std::string(settings) + "}}}");
    }
    // Down and Up come at the same point without a frame between them. The half second afterwards
    // lets the opening or closing finish before a test looks.
    void Tap(Vec2 at) {
        Frame();
        container.Get<Pointer>().Down(at);
        container.Get<Pointer>().Up(at);
        Run(0.5);
    }
    void Tap(const Node& node) { Tap(Layout::OnScreen(node).Centre()); }
    std::vector<Ref<TooltipBase>> Open() { return scenes.Kept().FindAll<TooltipBase>(); }
};

}

TEST(Tooltip, StandsWhereThereIsRoom) {
    const Vec2 size{400, 100}, screen{1920, 1080};
    using enum TooltipAnchor;
    // Each node is 40 by 40 around its middle. At 900, 60 its top edge is at 40, too little for a
    // height of 100, so Top becomes Bottom. At 300, 500 there are 280 to its left, less than the
    // width of 400, so Left becomes Top. A bubble centred on 1820 would reach 2020, past the 1920
    // of the screen, and still stays on Top; at 1890 it gives way to Left.
    const struct {
        Vec2 middle;
        TooltipAnchor wanted, is;
    } cases[] = {{{900, 500}, Top, Top},   {{900, 500}, Left, Left},   {{30, 500}, Top, Right}, {{1890, 500}, Top, Left},
                 {{900, 60}, Top, Bottom}, {{900, 1000}, Bottom, Top}, {{300, 500}, Left, Top}, {{1820, 500}, Top, Top}};
    for (const auto& [middle, wanted, is] : cases)
        EXPECT_EQ(TooltipBase::GetAnchor({middle.x - 20, middle.y - 20, 40, 40}, size, screen, wanted), is) << middle.x << " " << middle.y;
    // A height of 1000 fits neither above nor below, which leaves the sides: 1720 are free to the
    // right of the first node, but only 120 to the right of the second.
    EXPECT_EQ(TooltipBase::GetAnchor({100, 100, 100, 100}, {400, 1000}, screen, Top), Right);
    EXPECT_EQ(TooltipBase::GetAnchor({1700, 100, 100, 100}, {400, 1000}, screen, Top), Left);
}

TEST_F(Tooltips, OneIsOpenAtATimeAndTheNextTapClosesIt) {
    Node& life = Sign("[0, 0, 300, 500]", R"("localeKey": "Tooltips/Lives/All")");
    Node& goal = Sign("[1, 0, 0, 500]", R"("localeKey": "Tooltips/Goal/NoTrash", "image": "🗑️")");
    Node& silent = Sign("[0, 0, 900, 500]", "");
    Tap(silent);
    EXPECT_TRUE(Open().empty());

    Tap(life);
    ASSERT_EQ(Open().size(), 1);
    EXPECT_EQ(Open()[0]->node->alpha, 1);
    // The press itself closes the tooltip, so the click must know from wasShowing that it was
    // open, or it would open it again.
    Tap(life);
    EXPECT_TRUE(Open().empty());

    // Called directly, without a pointer whose press could close the first one: the second opening
    // has to do that itself.
    life.Get<TooltipSummoner>()->ShowTooltip();
    goal.Get<TooltipSummoner>()->ShowTooltip();
    Run(0.5);
    ASSERT_EQ(Open().size(), 1);
    // The goal hangs at the right edge of the screen, so its tooltip has to go to the left.
    EXPECT_EQ(Open()[0]->Anchor(), TooltipAnchor::Left);
    EXPECT_TRUE(Layout::Holds({0, 0, 1920, 1080}, Layout::OnScreen(*Open()[0]->node->FindNode("body"))));

    EventManager::Fire(Window_Show{});
    Run(0.5);
    EXPECT_TRUE(Open().empty());
    life.Get<TooltipSummoner>()->ShowTooltip();
    EventManager::Fire(Window_Show{});   // before it has found its place
    Run(0.5);
    EXPECT_TRUE(Open().empty());

    // Disabling the summoner hides its tooltip through OnDisable, even in the frame in which it
    // was asked for.
    life.Get<TooltipSummoner>()->ShowTooltip();
    life.SetActive(false);
    Run(0.5);
    EXPECT_TRUE(Open().empty());
}

TEST_F(Tooltips, AButtonInsideCanBePressed) {
    int pressed = 0;
    auto said = std::make_shared<TooltipContentData_Prefab>();
    // The content finds its data under this key. The callback holds a reference to the local
    // counter, so it may only run within this test.
    said->parameters[std::string(TooltipContentPrefabTextWithButton::ParameterKey)] =
        TooltipContentPrefabTextWithButtonData{"Our union", [&] { ++pressed; }};
    Node& name = Sign("[0, 0, 900, 500]", R"("autoHideDelay": 3)");
    name.Get<TooltipSummoner>()->Init(said);
    Tap(name);
    ASSERT_EQ(Open().size(), 1);
    // A press inside the tooltip reaches the button and does not count as the tap that closes it.
    Tap(*Open()[0]->node->FindNode("button"));
    EXPECT_EQ(pressed, 1);
    EXPECT_EQ(Open().size(), 1);
    // Two taps have already taken a second since it opened, so these 3 bring it past its delay.
    Run(3);
    EXPECT_TRUE(Open().empty());
}

TEST_F(Tooltips, ABubbleInPlaceGoesWithAPressElsewhereOrAfterAWhile) {
    using State = ShowableTooltipWidget::State;
    Node& room =
        Make(R"({"grow": 1, "at": [0, 0, 0, 0], "children": [{"name": "bubble", "active": false, "skin": "card", "size": [300, 200],
        "components": {"ShowableTooltipWidget": {}}, "children": [{"name": "more", "skin": "green", "size": [90, 90], "components": {"Button": {}}}]}]})");
    Node& node = *room.FindNode("bubble");
    ShowableTooltipWidget& bubble = *node.Get<ShowableTooltipWidget>();
    bubble.Toggle();
    bubble.Toggle();   // it is on its way
    EXPECT_EQ(bubble.CurrentState(), State::Showing);
    Run(0.5);
    Tap(*node.FindNode("more"));
    EXPECT_EQ(bubble.CurrentState(), State::Shown);
    Tap({5, 5});
    EXPECT_EQ(bubble.CurrentState(), State::Hidden);
    EXPECT_FALSE(node.IsActive());

    bubble.Show(1);
    Run(0.1);
    // Hiding the parent in the middle of the opening must also switch off the bubble's own node,
    // or it would come back with the room.
    room.SetActive(false);
    room.SetActive(true);
    EXPECT_EQ(bubble.CurrentState(), State::Hidden);
    EXPECT_FALSE(node.IsActive());
    bubble.Show(1);
    Run(1.5);
    EXPECT_FALSE(node.IsActive());
}

TEST_F(Tooltips, AClipRunsAtTheSideWithMoreRoomUntilItsTimeIsOver) {
    for (const char* at : {"[0, 0.5, 400, 0]", "[1, 0.5, -400, 0]"}) {
        auto& summoner = Templates::MakeView<VideoTooltipSummonerCommon>(Make(R"({"flow": "Stack", "at": )" + std::string(at) + "}"));
        summoner.SetVideoClip("CoralPalace");
        Frame();
        Node& button = *summoner.node;
        const Ref<Node> film = &button;
        auto clip = [&] { return film->FindNode("tour"); };
        Tap(button);
        const Ref<Node> running = clip();
        ASSERT_TRUE(running);
        // The character after the bracket is the horizontal anchor: 0 puts the button at the left
        // edge, where the clip belongs to its right, and 1 at the right edge.
        EXPECT_EQ(Layout::OnScreen(*running).Centre().x > Layout::OnScreen(button).Centre().x, at[1] == '0');
        Run(4);
        // About 4.5 seconds have passed. If this tap began the 6 seconds anew, the clip would
        // still be there after the next 2.
        Tap(button);
        EXPECT_EQ(clip(), running) << "it goes on";
        Run(2);
        EXPECT_FALSE(clip());
        Tap(button);
        EXPECT_TRUE(clip());
    }
}

}
