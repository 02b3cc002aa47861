/*
 * Builds small trees of nodes under one root, arranges them, and compares the rectangles with
 * numbers worked out by hand. Each test gets a fresh root: Group says how it lays out its
 * children, Put adds a child, and Arrange has to run before a rectangle, a scroll range or a place
 * on screen is read.
 */
#include "engine/ui/Layout.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

struct LayoutTest : testing::Test {
    // Tests hold references to several nodes at once, so a new child must not move those that are
    // already there.
    Node& Put(Node& parent, Vec2 size, float grow = 0) {
        Node& node = parent.AddChild();
        node.box.size = size;
        node.box.grow = grow;
        return node;
    }
    Node& Group(Flow flow, float gap = 10) {
        root.box.flow = flow;
        root.box.gap = gap;
        return root;
    }
    void Arrange(float w, float h) { Layout::Arrange(root, {0, 0, w, h}); }
    Node root;
};

}

TEST_F(LayoutTest, ColumnsAndRowsShareTheSpareRoomByGrowth) {
    Group(Flow::Row).box.pad = {5, 5};
    Node &a = Put(root, {20, 10}), &b = Put(root, {0, 0}, 1), &c = Put(root, {10, 10}, 3);
    Put(root, {50, 50}).SetActive(false);
    // Inside the pad are 150 by 50. Two gaps and the widths 20 and 10 leave 100 to share, 25 for b
    // and 75 for c; the hidden child costs no gap.
    Arrange(160, 60);
    EXPECT_EQ(a.rect, (Rect{5, 25, 20, 10}));
    EXPECT_EQ(b.rect, (Rect{35, 5, 25, 50}));
    EXPECT_EQ(c.rect, (Rect{70, 5, 85, 50}));

    Group(Flow::Column);
    b.box.grow = c.box.grow = 0;
    root.box.align = {1, 0};
    a.box.lift = 4;   // sticks out at the top and makes room for the next
    // The first stands at 5 - 4 = 1 and ends at 11, and after a gap of 10 comes c at 21. The empty
    // b between them takes no gap.
    Arrange(160, 60);
    EXPECT_EQ(a.rect, (Rect{135, 1, 20, 10}));
    EXPECT_EQ(c.rect, (Rect{145, 21, 10, 10}));
}

TEST_F(LayoutTest, LinesBreakWhereTheRoomEnds) {
    Group(Flow::Wrap).box.align = {0, 0.5f};
    Node &a = Put(root, {40, 20}), &b = Put(root, {40, 10}), &c = Put(root, {40, 10});
    // Two of 40 with a gap make 90 and fit into 100; a third would need 140, so it begins a line
    // at 20 + 10 = 30.
    Arrange(100, 100);
    EXPECT_EQ(b.rect, (Rect{50, 5, 40, 10}));
    EXPECT_EQ(c.rect, (Rect{0, 30, 40, 10}));
    EXPECT_EQ(Layout::SizeOf(root, 100), (Vec2{90, 40}));
    EXPECT_EQ(Layout::SizeOf(root, 30), (Vec2{40, 60}));
    EXPECT_EQ(a.rect.x, 0);
}

TEST_F(LayoutTest, FloatingOnesStandAtTheEdgeAndFreeOnesInTheMiddle) {
    Group(Flow::Free);
    Node &free = Put(root, {20, 10}), &corner = Put(root, {20, 10});
    corner.box.isFloating = true;
    corner.box.anchor = {1, 0};
    corner.box.shift = {6, -4};
    free.position = {30, 0};
    free.scale = {2, 2};
    Arrange(100, 50);
    EXPECT_EQ(free.rect, (Rect{40, 20, 20, 10}));
    // The middle moves from 50 to 80, and the doubled width of 40 reaches 20 to each side, so it
    // begins at 60.
    EXPECT_EQ(Layout::OnScreen(free), (Rect{60, 15, 40, 20}));
    EXPECT_EQ(corner.rect, (Rect{86, -4, 20, 10}));
}

TEST_F(LayoutTest, WhatIsHigherThanItsBoxScrolls) {
    Node& list = Put(root, {0, 0});
    list.box.maxHeight = 50;
    list.box.gap = 0;
    for (int i = 0; i < 10; ++i) Put(list, {30, 20});
    Node& last = *list.Children()[9];
    Arrange(100, 100);
    EXPECT_EQ(list.rect.h, 50);
    EXPECT_EQ(list.scrollRange.y, 150);
    Layout::Reveal(last, root);
    EXPECT_EQ(list.scroll.y, 150);
    EXPECT_EQ(last.rect.y + last.rect.h, list.rect.y + 50);
}

TEST_F(LayoutTest, AWindowLosesHeightWhereItScrolls) {
    Group(Flow::Stack);
    Node &window = Put(root, {0, 0}), &title = Put(window, {30, 20}), &words = Put(window, {0, 0}), &text = Put(words, {30, 200});
    Put(window, {30, 20});
    window.box.gap = 0;
    words.box.maxHeight = 1000;
    // Title and last line keep their 20 each, which leaves 60 of 100 for the words; their text is
    // 200 high, so 140 are out of sight.
    Arrange(100, 100);
    EXPECT_EQ(title.rect.y, 0);
    EXPECT_EQ(words.rect, (Rect{35, 20, 30, 60}));
    EXPECT_EQ(words.scrollRange.y, 140);
    Layout::Reveal(text, root);
    Arrange(100, 400);
    EXPECT_EQ(words.rect.h, 200);
    EXPECT_EQ(words.scrollRange.y, 0);
}

TEST_F(LayoutTest, WhatMovesToAnotherParentStaysInSight) {
    Group(Flow::Free);
    Node &world = Put(root, {400, 300}), &overlay = Put(root, {600, 400});
    world.box.flow = overlay.box.flow = Flow::Free;
    world.scale = {2, 2};
    world.turn = 90;
    world.position = {10, 20};
    Put(overlay, {30, 30});
    Node& chip = Put(world, {20, 10});
    chip.position = {50, -30};
    Arrange(600, 400);
    const Rect before = Layout::OnScreen(chip);
    Layout::Move(chip, overlay);
    Arrange(600, 400);
    const Rect after = Layout::OnScreen(chip);
    EXPECT_EQ(chip.Parent(), &overlay);
    EXPECT_NEAR(after.x, before.x, 0.01);
    EXPECT_NEAR(after.y, before.y, 0.01);
    EXPECT_NEAR(after.w, before.w, 0.01);
    EXPECT_NEAR(after.h, before.h, 0.01);
}
