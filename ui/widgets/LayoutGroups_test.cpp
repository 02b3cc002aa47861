/*
 * Arranges small groups and compares where their children end up with positions worked out by
 * hand. The fixture keeps one current group: Group creates it, Put adds children to it, and
 * Arrange lays it out at the origin in its own box size. Corners arranges by itself, whereas
 * MiddleOf just reads the last arrangement, so Arrange has to come before it.
 */
#include "ui/widgets/LayoutGroups.h"
#include "ui/widgets/WidgetsFixture.h"
#include <cmath>
#include <gtest/gtest.h>

using namespace velmora;

namespace {

struct LayoutGroups : testing::Test {
    template <class T> T& Group(Vec2 size) {
        group = &scenes.Kept().AddChild();
        group->box.size = size;
        // Without this the free space would shift the first child, and the expected corners could
        // not begin at 0, 0.
        group->box.align = {0, 0};
        return group->Add<T>();
    }
    void Put(std::initializer_list<Vec2> sizes) {
        for (Vec2 size : sizes) group->AddChild().box.size = size;
    }
    void Arrange() { Layout::Arrange(*group, {0, 0, group->box.size.x, group->box.size.y}); }
    std::vector<Vec2> Corners() {
        Arrange();
        std::vector<Vec2> corners;
        for (const Node* child : group->Children()) corners.push_back({child->rect.x, child->rect.y});
        return corners;
    }
    // Counted from the group's middle with y downwards, so what stands above it is negative.
    Vec2 MiddleOf(std::size_t child) { return group->Children()[child]->rect.Centre() - group->rect.Centre(); }

    Scenes scenes;
    Node* group = nullptr;
};

using Places = std::vector<Vec2>;

}

TEST_F(LayoutGroups, RowsAndColumnsAreAsLargeAsTheirLargestAndBreakBeforeTheyAreFull) {
    auto& flow = Group<CustomFlowLayoutGroup>({320, 400});
    flow.spacing = {10, 10};
    Put({{100, 50}, {100, 80}, {100, 20}, {60, 20}});
    // After two children 220 of 320 are used, and a third with its gap would need 330. The second
    // row starts at 80 + 10 = 90, below the higher of the two.
    EXPECT_EQ(Corners(), (Places{{0, 0}, {110, 0}, {0, 90}, {110, 90}}));
    // A second pass must give the same, so nothing may add up between arrangements.
    EXPECT_EQ(Corners(), (Places{{0, 0}, {110, 0}, {0, 90}, {110, 90}}));

    flow.horizontal = false;
    group->box.size = {320, 150};
    EXPECT_EQ(Corners(), (Places{{0, 0}, {0, 60}, {110, 0}, {110, 30}}));
    EXPECT_EQ(Layout::SizeOf(*group, 1000).x, 320);
    // Without a size of its own the box asks the layout, which still finds the height of 150 in
    // the rect, as nothing has been arranged since.
    group->box.size = {0, 0};
    EXPECT_EQ(Layout::SizeOf(*group, 1000), (Vec2{210, 100})) << "two columns at the present height";
}

TEST_F(LayoutGroups, CellsSayWhereTheFlowBegins) {
    auto& flow = Group<CustomFlowLayoutGroup>({500, 300});
    group->box.align = {0.5f, 1};
    Put({{100, 100}, {100, 100}});
    EXPECT_EQ(Corners(), (Places{{150, 200}, {250, 200}}));
    // With neither cell nor gap the grid has no extent, so the whole room is shared out: 500 * 0.5
    // = 250 and 300 * 1 = 300. The children keep their own sizes.
    flow.cellSize = {};
    EXPECT_EQ(Corners(), (Places{{250, 300}, {350, 300}}));
}

TEST_F(LayoutGroups, AnEllipseSpreadsItsChildrenFromLeftToRight) {
    auto& ellipse = Group<SemiEllipseLayout>({400, 400});
    ellipse.SemiMajorAxis = 200;
    ellipse.SemiMinorAxis = 100;
    Put({{40, 40}, {40, 40}, {40, 40}});
    Arrange();
    const float half = std::sqrt(0.5f);
    const Vec2 expected[] = {{-200 * half, -100 * half}, {0, -100}, {200 * half, -100 * half}};
    for (std::size_t i = 0; i < 3; ++i) {
        EXPECT_NEAR(MiddleOf(i).x, expected[i].x, 0.01f);
        EXPECT_NEAR(MiddleOf(i).y, expected[i].y, 0.01f);
    }
}

TEST_F(LayoutGroups, RewardsStandInTheArcForTheirNumber) {
    Group<ManualSemiEllipseLayout>({100, 100});
    Put({{40, 40}, {40, 40}, {40, 40}, {40, 40}});
    Arrange();
    EXPECT_FLOAT_EQ(MiddleOf(1).x, -280.7f);
    EXPECT_FLOAT_EQ(MiddleOf(1).y, -1056.4f);
    EXPECT_EQ(group->Children()[1]->scale, (Vec2{1, 1}));
    // Six in all: the arc changes, and the four that were there before shrink as well.
    Put({{40, 40}, {40, 40}});
    Arrange();
    EXPECT_FLOAT_EQ(MiddleOf(5).x, 725);
    EXPECT_EQ(group->Children()[1]->scale, (Vec2{0.8f, 0.8f}));
    Put({{40, 40}, {40, 40}, {40, 40}, {40, 40}});
    // Read before the ten are arranged, so this is still the place in the arc for six.
    const Vec2 before = MiddleOf(5);
    Arrange();
    EXPECT_EQ(MiddleOf(5), before) << "ten are too many";
}

TEST_F(WidgetsFixture, ASizeIsTakenOverWithinItsLimits) {
    Node& view = Make(
        R"({"components": {"RectSizeTranslater": {"fromTransform": "#from", "toTransform": "#to", "maxSize": [400, 0], "minSize": [450, 90]}},
        "children": [{"name": "from", "size": [500, 70]}, {"name": "to", "size": [10, 10]}]})");
    Frame();
    // 500 is cut to 400 and then raised to the least of 450; the height of 70 has no upper limit
    // and rises to 90.
    EXPECT_EQ(view.FindNode("to")->rect.w, 450);
    EXPECT_EQ(view.FindNode("to")->rect.h, 90);
}
