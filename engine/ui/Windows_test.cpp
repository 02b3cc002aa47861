/*
 * Checks whole windows: laid out from the names of their parts, built from templates made by hand,
 * looked over by WindowCheck, and long lists that make few items. LevelWindow and LotView stand in
 * for a real window and its list items. Open clears the stage, makes a new LevelWindow and
 * arranges it at 1920 by 1080, so that places can be compared right afterwards.
 */
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/NodePlan.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/WindowCheck.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

class LotView : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(id, icon, title, buyButton)); }
    void OnEnable() override { Listen<&LotView::Buy>(buyButton->OnClick); }
    void Buy() {}

    std::string id;
    Ref<Image> icon;
    Ref<Text> title;
    Ref<Button> buyButton;
};

// Has no layout of its own: where its parts go is decided by their names or by a template.
// `window` comes to point to the view itself.
class LevelWindow : public Component {
public:
    void Describe(Fields& f) override {
        f(FIELDS(HideButton, softHeader, softHeaderText, hardHeader, hotelImage, hintText, boostersRoot, boosters, quitButton, playButton,
                 closeButton));
        f(FIELDS(window, glowEffect, lots));
    }
    void OnEnable() override {
        softHeaderText->SetText("Level 12");
        // HideButton is left out because it ends up as the same button as closeButton; listening
        // to both would count one press twice.
        for (Ref<Button> button : {playButton, quitButton, closeButton}) Listen<&LevelWindow::Press>(button->OnClick);
        for (Ref<Toggle> booster : boosters) Listen<&LevelWindow::Press>(booster->OnClick);
    }
    void Press() { ++presses; }

    // Shared by all windows, since the check opens a new one for each button and a count kept in
    // the window would start again at 0.
    static inline int presses;
    Ref<Node> softHeader, hardHeader, boostersRoot, glowEffect;
    Ref<Text> softHeaderText, hintText;
    Ref<Image> hotelImage;
    Ref<Button> HideButton, quitButton, playButton, closeButton;
    std::vector<Ref<Toggle>> boosters;
    std::vector<Ref<LotView>> lots;
    Ref<LevelWindow> window;
};

struct WindowsTest : testing::Test {
    WindowsTest() {
        container.Single(finger);
        ForgetPlans();
        // The count is static and would carry over from the test before.
        LevelWindow::presses = 0;
    }
    LevelWindow& Open() {
        // Goes through a copy of the list, as the children are destroyed on the way.
        for (Node* old : std::vector(scenes.Kept().Children())) Object::Destroy(old);
        LevelWindow& view = Templates::MakeView<LevelWindow>(scenes.Kept());
        Layout::Arrange(scenes.Stage(), {0, 0, 1920, 1080});
        return view;
    }
    TemporaryAssets folder;
    Container container;
    Scenes scenes;
    Pointer finger{scenes.Stage()};
    WindowCheck check{scenes.Stage()};
};

}

TEST_F(WindowsTest, AViewWithoutATemplateIsLaidOutFromTheNamesOfItsParts) {
    LevelWindow& view = Open();
    EXPECT_EQ(view.window, Ref<LevelWindow>(&view));
    EXPECT_EQ(view.HideButton, view.closeButton);
    EXPECT_EQ(view.boosters.size(), 3u);
    EXPECT_EQ(view.boosters[1]->node->Parent(), &*view.boostersRoot);
    EXPECT_EQ(view.softHeaderText->node->Parent(), &*view.softHeader);
    EXPECT_FALSE(view.hardHeader->IsActive());   // waits until it is a hard one
    EXPECT_EQ(view.playButton->node->box.text, "Play");

    auto place = [](auto& part) { return part->node->rect.Centre(); };
    EXPECT_LT(view.softHeader->rect.y, view.hotelImage->node->rect.y);
    EXPECT_LT(place(view.hotelImage).x, place(view.boosters[0]).x);
    EXPECT_GT(place(view.closeButton).x, place(view.playButton).x);
    EXPECT_GT(place(view.playButton).x, place(view.quitButton).x);
    // A larger y lies further down, so the play button is below the boosters.
    EXPECT_GT(place(view.playButton).y, place(view.boosters[0]).y);

    EXPECT_EQ(check.Check([this]() -> Node& { return *Open().node; }), WindowCheck::Faults());
    // Play, quit, close and three boosters, each pressed once in a window of its own.
    EXPECT_EQ(LevelWindow::presses, 6);
}

TEST_F(WindowsTest, ATemplateMadeByHandGetsTheRestInItsSlotsAndCanBeWrittenOut) {
    // "$id" takes the id from the list entry below, so "coins" arrives both in the field and in
    // the title.
    WriteWhole(folder / "widgets/LotView.json",
               R"({"skin": "card", "children": [{"part": "title", "text": "$id"}, {"part": "buyButton", "text": "Buy"}]})");
    // Offers two slots for the parts it does not place itself. The close button finds room in
    // them; the quit button does not and stays inactive.
    WriteWhole(folder / "windows/LevelWindow.json", R"({
        "lists": {"lots": [{"id": "coins"}]},
        "children": [{"part": "playButton", "skin": "red", "text": "Go"}, {"slot": "corner"}, {"slot": "body"}]})");
    // The second round builds from what the first wrote out, so the written template has to give
    // the same window again.
    for (int round : {1, 2}) {
        LevelWindow& view = Open();
        EXPECT_EQ(view.playButton->node->box.text, "Go");
        EXPECT_TRUE(view.closeButton->IsActive());
        EXPECT_FALSE(view.quitButton->IsActive());   // no slot for it
        ASSERT_EQ(view.lots.size(), 1u);
        EXPECT_EQ(view.lots[0]->id, "coins");
        EXPECT_EQ(view.lots[0]->title->GetText(), "coins");
        if (round == 1) WriteWhole(folder / "windows/LevelWindow.json", Templates::Write(TypeOf<LevelWindow>()));
        // Without this the second round would still use the plan read in the first.
        ForgetPlans();
    }
}

TEST_F(WindowsTest, TheCheckFindsWhatAPlayerWouldStumbleOver) {
    LevelWindow& view = Open();
    // The lid floats over the row of the quit button and grows across it, which covers the play
    // button as well.
    Node &root = *view.node, &lost = root.AddChild("lost"), &lid = view.quitButton->node->Parent()->AddChild("lid");
    lost.box.text = "somewhere";
    // Far beyond the right edge of a stage 1920 wide.
    lost.position = {3000, 0};
    // Nobody listens to this button, and as it sits in the play button it lies under the lid too,
    // so it is reported twice.
    view.playButton->node->AddChild("mute").Add<Button>().node->box.size = {10, 10};
    lid.box.isFloating = true;
    lid.box.skin = "card";
    lid.box.grow = 1;
    std::string found;
    // Shortens each fault to its kind and the last name in the path: "covered: a/b/quitButton"
    // becomes "covered/quitButton".
    for (const std::string& fault : check.Look(root)) found += fault.substr(0, fault.find(':')) + fault.substr(fault.rfind('/')) + " ";
    // The faults come in the order of the walk; "lost" was added to the window last, so it closes
    // the list.
    EXPECT_EQ(found, "covered/quitButton covered/playButton covered/mute no answer/mute off screen/lost the text is too small/lost ");
}

TEST_F(WindowsTest, ALongListMakesOnlyWhatIsInSight) {
    ScrollList& list = scenes.Kept().AddChild("list").Add<ScrollList>();
    Text& sample = list.node->AddChild("sample").Add<Text>();
    sample.node->box.size = {100, 40};
    list.node->box.maxHeight = 200;
    auto arrange = [&] { Layout::Arrange(scenes.Stage(), {0, 0, 1920, 1080}); };
    list.Show<Text>(1000, sample, [](Text& text, int index) { text.SetText(std::to_string(index)); });
    arrange();
    // Each row takes 40 and a gap of 10, with no gap after the last, and 200 are in sight: 50000 -
    // 10 - 200 = 49790.
    EXPECT_EQ(list.node->scrollRange.y, 1000 * 50 - 10 - 200);
    list.ScrollTo(500);
    arrange();
    ASSERT_TRUE(list.ItemAt(500));
    EXPECT_EQ(list.ItemAt(500)->box.text, "500");
    EXPECT_NEAR(list.ItemAt(500)->rect.Centre().y, list.node->rect.Centre().y, 5);
    EXPECT_FALSE(list.ItemAt(0));
    // At most five rows of 50 can show in a height of 200, so eight leaves a little to spare and
    // is still far from 1000.
    EXPECT_LE(list.node->FindAll<Text>().size(), 8u);

    list.SetHeights([](int index) { return index == 0 ? 90.f : 40.f; });
    list.ScrollTo(0);
    arrange();
    // The first row is now 90 high, and the gap adds 10.
    EXPECT_EQ(list.ItemAt(1)->rect.y - list.ItemAt(0)->rect.y, 100);

    Node& header = list.node->AddChild("header");
    header.box.size = {100, 70};
    list.SetHeader(&header);
    list.Show<Text>(1000, sample, [](Text&, int) {});
    arrange();
    EXPECT_EQ(header.rect.y, list.node->rect.y);
    // The rows begin below the header: its height of 70 and the gap of 10.
    EXPECT_EQ(list.ItemAt(0)->rect.y - header.rect.y, 80);
    list.ScrollTo(999);
    arrange();
    // The last row is 40 high, and its lower edge meets that of the list.
    EXPECT_EQ(list.ItemAt(999)->rect.y + 40, list.node->rect.y + 200) << "the last one is in sight";
}
