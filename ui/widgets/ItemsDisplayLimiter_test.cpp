/*
 * Checks which items a column keeps in sight when its height runs out, first without a drawer,
 * where the rest is hidden, then with a drawer that takes the rest in. The first test calls the
 * item's callback by hand and reads the result at once. The fixture for the other tests builds a
 * stage from JSON and lets half a second pass so that the column can settle. Its tests then run
 * for 1.2 seconds where they need the once-a-second question to the tiles to have been asked
 * again.
 */
#include "ui/widgets/ItemsDisplayLimiter.h"
#include "core/EventManager.h"
#include "core/events/TutorialEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Pointer.h"
#include "ui/widgets/TileDrawer.h"
#include "ui/widgets/WidgetsFixture.h"
#include "ui/windows/BackButtonController.h"

namespace velmora {

namespace {

// An item whose priority, height and presence are set by the test. `isThere` is not among the
// described fields, so JSON cannot set it, and whoever changes it has to call
// OnDisplayStateChanged for the column to notice.
struct Offer : RestrictedDisplayItemBase {
    void Describe(Fields& f) override { f(FIELDS(priority, height)); }
    int DisplayPriority() const override { return priority; }
    Vec2 SizeView() const override { return {50, height}; }
    bool CanDisplay() const override { return isThere; }
    void SetDisplayState(bool isShown) override { SetActive(isShown); }
    void SetAsLastSibling() override {}
    int priority = 0;
    float height = 0;
    bool isThere = true;
};

// Names come in the order of the children, not by priority, so the more important `a` still reads
// after `c`.
std::string Shown(const Node& column) {
    std::string names;
    for (const Node* child : column.Children())
        if (child->IsActiveSelf()) names += child->name;
    return names;
}

}

// `a` comes first with 100. Adding `b` would need 100 + 20 + 200 = 320 of 300, so it is passed
// over, and `c` fits with 100 + 20 + 60 = 180. Without `a`, the other two take 200 + 20 + 60 =
// 280, and the padding of 10 at both ends makes that exactly 300.
TEST_F(WidgetsFixture, ShowsWhatFitsTheMostImportantFirst) {
    ComponentTypes::Add<Offer>();
    constexpr std::string_view children = R"("pad": [0, 10], "gap": 20, "children": [
        {"name": "c", "size": [50, 60], "components": {"AlwaysDisplayItem": {"displayPriority": 1}}},
        {"name": "b", "components": {"Offer": {"priority": 2, "height": 200}}},
        {"name": "a", "components": {"Offer": {"priority": 3, "height": 100}}}]})";
    Node& column = Make(R"({"components": {"ItemsDisplayLimiter": {"limitArea": [0, 300]}}, )" + std::string(children));
    Ref<ItemsDisplayLimiter> limiter = column.Get<ItemsDisplayLimiter>();
    EXPECT_EQ(Shown(column), "ca");
    EXPECT_EQ(limiter->CountDisplayItems(), 2);

    Ref<Offer> first = column.FindNode("a")->Get<Offer>();
    first->isThere = false;
    first->OnDisplayStateChanged();
    EXPECT_EQ(Shown(column), "cb");
    first->isThere = true;
    first->OnDisplayStateChanged();
    EXPECT_EQ(Shown(column), "ca");
}

namespace {

/// Five tiles of a lobby, each a button of its name.
struct TileDrawerTest : WidgetsFixture {
    // Priorities run from 'z' - 'a' = 25 down to 21 for `e`, the one tile that gives something.
    // Four tiles of 150 with three gaps of 18 take 654 of the 660, but the drawer's own tile wants
    // a place too, so three stay outside.
    TileDrawerTest() {
        ComponentTypes::Add<Tile>();
        std::string tiles;
        for (const char tile : std::string_view("abcde"))
            tiles += (tiles.empty() ? "" : ", ") + std::string(R"({"name": ")") + tile +
                     R"(", "components": {"AlwaysDisplayItem": {"displayPriority": )" + std::to_string('z' - tile) +
                     R"(, "door": "cake"}}, "children": [{"name": "button)" + tile +
                     R"(", "size": [150, 150], "components": {"Tile": {"gives": )" + (tile == 'e' ? "true" : "false") + "}}}]}";
        Make(R"({"flow": "Stack", "size": [1920, 1080], "children": [{"at": [0, 0, 30, 30], "children": [
            {"name": "column", "gap": 18, "components": {"ItemsDisplayLimiter": {"limitArea": [0, 660], "drawer": "#drawer"}}, "children": [)" +
             tiles + R"(]}, {"template": "widgets/DrawerTile", "name": "tile", "data": {"name": "drawerButton"}}]},
            {"template": "widgets/TileDrawer", "name": "drawer", "at": [0, 1, 228, -195], "data": {"title": "Doors/OnToday"},
             "components": {"TileDrawer": {"tile": "#tile"}}}]})");
        Run(0.5);
    }

    struct Tile : Button, IGivingTile {
        void Describe(Fields& f) override { Button::Describe(f), f(FIELDS(gives)); }
        bool HasPresent() override { return gives; }
        bool HasNews() override { return tells; }
        void Click() override { ++presses; }
        bool gives = false, tells = false;
        int presses = 0;
    };
    Ref<Node> Find(std::string_view name) { return scenes.Stage().FindNode(name); }
    std::string Outside() { return Shown(*Find("column")); }
    Ref<TileDrawer> Drawer() { return Find("drawer")->Get<TileDrawer>(); }
};

}

TEST_F(TileDrawerTest, HoldsWhatHasNoRoomAndLetsItWorkOn) {
    EXPECT_EQ(Outside(), "abe") << "first who gives something, then by priority";
    EXPECT_TRUE(Find("tile")->IsActive());
    // `c` lies in the closed drawer, yet its button must still have a place on the screen.
    const Vec2 apart = Layout::OnScreen(*Find("buttonc")).Centre() - Layout::OnScreen(*Find("tile")).Centre();
    EXPECT_LT(std::hypot(apart.x, apart.y), 60) << "what flies to a tile in it flies to the drawer";

    TapByName(scenes.Stage(), "drawerButton");
    TapByName(scenes.Stage(), "drawerButton");
    Run(0.5);
    EXPECT_TRUE(Drawer()->IsOpen()) << "two quick taps are one";
    Find("buttonc")->SetActive(false);   // its event ends
    Run(1.2);
    EXPECT_FALSE(Find("c")->Parent()->IsActive());
    EXPECT_FALSE(Drawer()->Tile()->newsMark->IsActive());
    // `d` is in the drawer too, so its news has to show on the drawer's tile.
    Find("buttond")->Get<Tile>()->tells = true;
    AlwaysDisplayItem& newcomer = Templates::Copy(*Find("b")->Get<AlwaysDisplayItem>(), *Find("column"));
    Drawer()->column->RegisterItem(newcomer);
    Run(1.2);
    EXPECT_EQ(Outside(), "abe") << "nobody pushes in beside the open drawer";
    EXPECT_TRUE(Drawer()->Tile()->newsMark->IsActive());
    // The copy goes before the drawer closes, or it could compete with `d` for the free room.
    newcomer.node->Destroy();
    // The result goes unused: the call is there so that the controller exists when the back key
    // comes.
    container.Get<BackButtonController>();
    container.Get<Pointer>().BackKey();
    EXPECT_FALSE(Drawer()->IsOpen());
    Run(1.2);
    // `c` needs no height while its button is hidden, so the other four take 4 * 150 + 3 * 18 =
    // 654 of 660 and the drawer is left empty.
    EXPECT_EQ(Outside(), "abecd") << "there is room for the last one";
    EXPECT_FALSE(Find("tile")->IsActive());
}

TEST_F(TileDrawerTest, IsOpenedByWhoeverLooksForATile) {
    EXPECT_TRUE(TapByName(scenes.Stage(), "buttond"));
    EXPECT_EQ(Find("buttond")->Get<Tile>()->presses, 1);
    EXPECT_TRUE(Drawer()->IsOpen());
    EventManager::Fire(Tutor_LockState_Changed{true});
    EXPECT_FALSE(Drawer()->IsOpen()) << "a lesson needs the room";
    // The button inside `d` is passed, not the item itself. `b` makes way although its priority of
    // 24 beats the 22 of `d` and the 21 of `e`, because `e` has something to give.
    Drawer()->column->BringOut(*Find("buttond"));
    EXPECT_EQ(Outside(), "aed") << "a lesson points at it";
    // The next regular check must not undo what was brought out.
    Run(1.2);
    EXPECT_EQ(Outside(), "aed");
    Drawer()->Open();
    Run(0.5);
    EXPECT_LT(Layout::OnScreen(*Find("buttonb")).Centre().x, Layout::OnScreen(*Find("buttonc")).Centre().x) << "each keeps its place";
}

}
