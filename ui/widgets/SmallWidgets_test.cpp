/*
 * Tests the smaller widgets in whole scenes built from JSON, with time moved on by hand. Most
 * tests change a value or press a button, let some time run and then compare what is shown: text,
 * fill, scroll or active nodes. Values are often read halfway through an animation, so the
 * tolerances allow for the length of a frame.
 */
#include "engine/LogRecorder.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/asset/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/BanknotesBalanceWidgetBase.h"
#include "ui/widgets/HorizontalRewardScroller.h"
#include "ui/widgets/MultiTouchController.h"
#include "ui/widgets/ScrollHelper.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

namespace {

// A plate whose balance the test sets by hand. UpdateForce has to be called after each change of
// amount.
struct Banknotes : BanknotesBalanceWidgetBase {
    bool Takes(std::string_view itemId) const override { return itemId == "Banknote"; }
    int GetTargetAmount() const override { return amount; }
    int amount = 50;
};

}

TEST_F(WidgetsFixture, TwoFingersRestAsLongAsAnyoneIsAgainstThem) {
    LogRecorder log;
    Pointer& pointer = container.Get<Pointer>();
    Node& album = Make(R"({"components": {"MultiTouchDisableComponent": {}}})");
    Node& page = Make(R"({"components": {"MultiTouchDisableComponent": {}}})");
    album.SetActive(false);
    // The page is still active and holds multi-touch off. It comes back when the last of the two
    // has gone.
    EXPECT_FALSE(pointer.isMultiTouchEnabled);
    page.SetActive(false);
    EXPECT_TRUE(pointer.isMultiTouchEnabled);
    EXPECT_NE(log.text.find("CheckMultiTouchEnabled: from=MultiTouchDisableComponent; lastStatus=False; newStatus=True;"), log.text.npos);
}

TEST_F(WidgetsFixture, WhatLiesBelowAToastIsPressedAsBefore) {
    Node& cupboard = Make(R"({"size": [1920, 1080], "components": {"Button": {}}})");
    container.Get<ToastNotificationsModel>().Invoke("Captions/Copied");
    Loop::Frame(0.3);
    Layout::Arrange(scenes.Stage(), {0, 0, 1920, 1080});
    // The toast lies over the middle, yet the cupboard is what is found there.
    EXPECT_EQ(&*Pointer::NodeAt(scenes.Stage(), {960, 540}), &cupboard);
    Pointer& pointer = container.Get<Pointer>();
    EXPECT_TRUE(pointer.MeantAt({960, 540}));
    cupboard.Get<Button>()->costs = true;
    // With costs set, a press on the covered spot no longer counts. Near the lower edge, at y
    // 1000, the same button can still be pressed.
    EXPECT_FALSE(pointer.MeantAt({960, 540})) << "nobody sees that price";
    EXPECT_TRUE(pointer.MeantAt({960, 1000}));
}

TEST_F(WidgetsFixture, OnANarrowScreenASideColumnIsSmallAndKeepsToTheEdge) {
    Make(
        R"({"flow": "Stack", "grow": 1, "children": [{"at": [0, 1, 30, 0], "components": {"NarrowScreen": {"scale": 0.8, "closer": 20, "columns": ["#column"]}},
        "children": [{"name": "column", "children": [{"name": "chest", "size": [200, 100]}, {"name": "tile", "size": [100, 100]}]}]}]})");
    const auto left = [this](std::string_view name) { return Layout::OnScreen(*scenes.Stage().FindNode(name)).x; };
    const auto show = [this](float height) {
        // The second round lets what was worked out from the first layout show in the positions.
        for (int frame = 0; frame < 2; ++frame) Loop::Frame(1 / 60.0), Layout::Arrange(scenes.Stage(), {0, 0, 1920, height});
    };
    // At 1080 the chest begins at 30 and the tile, half as wide, is centred below it: 30 + (200 -
    // 100) / 2 = 80. At 1440 the column moves 20 closer and both begin at 10. The third row goes
    // back to 1080 to prove that nothing of the narrow layout stays behind.
    for (const auto& [height, chest, tile] : {std::array{1080.f, 30.f, 80.f}, {1440.f, 10.f, 10.f}, {1080.f, 30.f, 80.f}}) {
        show(height);
        EXPECT_NEAR(left("chest"), chest, 0.1f) << height;
        EXPECT_NEAR(left("tile"), tile, 0.1f) << height;
    }
}

TEST_F(WidgetsFixture, BanknotesAreCountedUpAndHeldBackWhileTheyFly) {
    ComponentTypes::Add<Banknotes>();
    Banknotes& plate = *Make(R"({"components": {"Banknotes": {}}, "children": [{"part": "amountText"}, {"part": "flyingResourceTarget"}]})")
                            .Get<Banknotes>();
    const std::string& shown = plate.node->FindNode("amountText")->box.text;
    EXPECT_EQ(shown, "50");
    plate.amount = 80;
    plate.UpdateForce();
    Run(0.5);
    EXPECT_TRUE(plate.IsAnimating());
    // Halfway from 50 to 80 is 65. The other half has ended by the next check, after 1.1 seconds
    // in all.
    EXPECT_NEAR(std::stoi(shown), 65, 2);
    Run(0.6);
    EXPECT_EQ(shown, "80");

    plate.amount = 110;
    plate.UpdateForce();
    // 30 of the 110 are held back, so the plate stays at 80. Each release shows its part at once:
    // 90, then 110, with no time run in between.
    plate.Retain(30);
    Run(1);
    EXPECT_EQ(shown, "80");
    plate.Release(10);
    EXPECT_EQ(shown, "90");
    plate.Release(20);
    EXPECT_EQ(shown, "110");
}

TEST_F(WidgetsFixture, AListScrollsNoFurtherThanThereIsSomethingToSee) {
    std::string lines;
    for (int i = 0; i < 10; ++i) lines += R"({"size": [100, 100]},)";
    // JSON allows no comma after the last item.
    lines.pop_back();
    Node& view = Make(R"({"children": [{"gap": 0, "maxHeight": 300, "children": [)" + lines + "]}]}");
    Node& list = *view.Children()[0];
    const std::vector<Node*>& items = list.Children();
    // The view is 300 high and its content 1000, so the scroll ends at 700. Item 5 begins at 500:
    // its middle over the middle gives 400, top on top 500, bottom on bottom 300. Item 9 would
    // need 800 and item 0 would need -100, so both are cut to the range.
    const struct {
        int item;
        Vec2 alignment;
        float scroll;
    } cases[] = {{5, {0.5f, 0.5f}, 400}, {5, {0, 0}, 500}, {5, {0, 1}, 300}, {9, {0.5f, 0.5f}, 700}, {0, {0.5f, 0.5f}, 0}};
    for (const auto& [item, alignment, scroll] : cases) {
        ScrollHelper::CentredOnChild(list, *items[std::size_t(item)], alignment);
        // The items' rects must follow the new scroll before the next case reads them.
        Frame();
        EXPECT_EQ(list.scroll, (Vec2{0, scroll})) << item;
    }
    // A negative alignment leaves y where the last case put it, at 0, although item 5 is out of
    // sight.
    ScrollHelper::CentredOnChild(list, *items[5], {0.5f, -1});
    EXPECT_EQ(list.scroll.y, 0);

    // Item 2 is centred at scroll 100, a way of 0.1 seconds at this speed. The lower limit of one
    // second applies.
    ScrollHelper::CentredOnChildBySpeed(list, *items[2], 1000);
    Run(0.9);
    EXPECT_LT(list.scroll.y, 100);   // a second, however near it is
    Run(0.2);
    EXPECT_EQ(list.scroll.y, 100);
    // The list now shows 100 to 400 and item 2 covers 200 to 300, so there is nothing to do and
    // the tween is empty.
    EXPECT_FALSE(ScrollHelper::ScrollToChildSmart(list, *items[2]).IsActive());
    // Item 5 lies below the middle of the list, which sends it to the very end, not just to the
    // item.
    ScrollHelper::ScrollToChildSmart(list, *items[5]);
    Run(0.5);
    EXPECT_EQ(list.scroll.y, 700);
}

TEST_F(WidgetsFixture, ARowHasAButtonWhereverMoreOfItIs) {
    Node& view = Make(R"({"flow": "Stack", "components": {"HorizontalRewardScroller": {"scrollStep": 0.5}}, "children": [
        {"part": "scrollRect", "flow": "Row", "gap": 0, "maxWidth": 300, "children": [{"size": [300, 100]}]},
        {"part": "leftButton", "name": "left"}, {"part": "rightButton", "name": "right"}]})");
    Node& row = view.Get<HorizontalRewardScroller>()->Row();
    const Ref<Node> left = view.FindNode("left"), right = view.FindNode("right");
    auto buttons = [&] {
        // Time for a scroll that a click has begun to end before the buttons are read.
        Run(0.5);
        return std::string(left->IsActive() ? "<" : "") + (right->IsActive() ? ">" : "");
    };
    EXPECT_EQ(buttons(), "") << "all of it can be seen";
    // Three pictures of 300 in a view of 300 leave 600 to scroll, of which one click covers half.
    for (int i = 0; i < 2; ++i) Templates::Copy(*row.Children()[0], row).SetActive(true);
    EXPECT_EQ(buttons(), ">");
    right->Get<Button>()->Click();
    EXPECT_EQ(buttons(), "<>");
    EXPECT_EQ(row.scroll.x, 300);
    right->Get<Button>()->Click();
    // One click more than the row has room for: it stays at its end, and a single click left
    // brings both buttons back.
    right->Get<Button>()->Click();
    EXPECT_EQ(buttons(), "<");
    left->Get<Button>()->Click();
    EXPECT_EQ(buttons(), "<>");
}

TEST_F(WidgetsFixture, ABarGrowsAndFallsAtOnce) {
    Node& view = Make(R"({"size": [400, 40], "components": {"AnimatedProgressBar": {"progressText": "#text", "vfx": "#spark"}},
        "children": [{"name": "text", "term": "Lives/All"}, {"name": "spark", "at": [0.5, 0.5, 0, 0], "active": false}]})");
    AnimatedProgressBar& bar = *view.Get<AnimatedProgressBar>();
    const Ref<Node> text = view.FindNode("text"), spark = view.FindNode("spark");
    bar.Init(2.6f, 10);
    EXPECT_FLOAT_EQ(view.box.fill, 0.26f);
    // The text shows whole numbers only and rounds 2.6 down, while the fill keeps the fraction.
    EXPECT_EQ(text->box.text, "2/10");

    Task<> first = bar.InitAsync(5, 10, 1);
    Run(0.5);
    // Halfway from 2.6 to 5.
    EXPECT_NEAR(bar.CurrentValue(), 3.8f, 0.1f);
    EXPECT_TRUE(spark->IsActive());
    Task<> second = bar.InitAsync(12, 10, 1);   // before the first has ended
    Run(0.5);
    EXPECT_TRUE(first.IsDone());
    // The first run is over, but the spark belongs to the second one as well and must not go out
    // with it.
    EXPECT_TRUE(spark->IsActive());
    Run(0.6);
    EXPECT_TRUE(second.IsDone());
    EXPECT_FALSE(spark->IsActive());
    // 12 of 10 is shown as a full bar, in the text too.
    EXPECT_EQ(view.box.fill, 1);
    EXPECT_EQ(text->box.text, "10/10");

    Task<> down = bar.InitAsync(4, 10, 1);
    Frame();
    // One frame is enough, although a second was given: only growth is animated.
    EXPECT_FLOAT_EQ(view.box.fill, 0.4f);
}

}
