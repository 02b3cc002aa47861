/*
 * Checks how templates written as JSON become trees of nodes and components. The tests write their
 * files into a temporary asset folder, build from them below a room node or by way of scenes, and
 * compare fields, parts, places and error texts. Shop and Price exist for these tests and hold the
 * kinds of field that need filling: plain values, single parts, lists of parts, and records with
 * parts inside.
 */
#include "engine/ui/Templates.h"
#include "engine/LogRecorder.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/NodePlan.h"
#include "engine/ui/Text.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

// A part with parts of its own. Shop lists it, so filling has to work on both levels.
class Price : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(amount, label, coin)); }
    int amount = 0;
    Ref<Text> label;
    Ref<Image> coin;
};

class Shop : public Component {
public:
    // Not a component but a plain record, so its body can be filled only through the description
    // of the Shop that holds it.
    struct Page {
        void Describe(Fields& f) { f(FIELDS(title, body)); }
        std::string title;
        Ref<Node> body;
    };
    void Describe(Fields& f) override { f(FIELDS(city, buyButton, prices, back, pages, hint)); }
    // Remembers whether the parts were there when this ran; looking after the build could not tell
    // early filling from late. The count of two fits the first test and its copy.
    void OnCreate() override {
        wasWholeAtCreate = buyButton && hint && prices.size() == 2 && prices[1]->label && !pages.empty() && pages[0].body;
    }

    std::string city;
    Ref<Button> buyButton;
    std::vector<Ref<Price>> prices;
    Ref<Node> back;
    std::vector<Page> pages;
    Ref<Text> hint;
    bool wasWholeAtCreate = false;
};

struct TemplatesTest : testing::Test {
    TemplatesTest() {
        // Plans read by an earlier test must not answer for the files of this one.
        ForgetPlans();
        ComponentTypes::Add<Shop, Price>();
    }
    void File(const std::string& key, std::string_view text) { WriteWhole(folder / (key + ".json"), text); }
    // Gives the message only when the failed build left the room empty, otherwise a text that
    // matches no case. An empty result means that nothing was thrown.
    std::string ErrorOf(std::string_view text) {
        // Every case writes to the same key, so the plan read for the last one has to go first.
        ForgetPlans();
        File("scenes/Wrong", text);
        try {
            Templates::Make("scenes/Wrong", room);
        } catch (const std::exception& error) { return room.Children().empty() ? error.what() : "something was left behind"; }
        return "";
    }

    TemporaryAssets folder;
    Container container;
    Scenes scenes;
    Node& room = scenes.Kept().AddChild("room");
};

}

TEST_F(TemplatesTest, FillsPartsFieldsAndTheTemplatesInside) {
    File("widgets/Price",
         R"({"flow": "Row", "gap": 3, "children": [{"part": "coin", "sprite": "$icon"}, {"part": "label", "text": "?"}]})");
    // The last two numbers of "at" arrive as the box's shift, and an ink of six digits comes out
    // opaque.
    File("widgets/frame", R"({"skin": "$color", "pad": [4, 5], "at": [1, 0, 8, -8], "ink": "FFEECC", "children": [{"name": "inner"}]})");
    // One price stands inside the buy button and the other beside it: parts are found at any depth
    // and listed in the order of the tree. No "hint" is placed, to see what becomes of a part left
    // out.
    File("scenes/Shop", R"({
        "components": {"Shop": {"city": "Rome", "back": "#inner", "pages": [{"title": "all", "body": "#wall"}]}},
        "children": [
            {"part": "buyButton", "text": "Buy", "children": [{"part": "prices", "data": {"amount": 5, "icon": "🪙"}}]},
            {"part": "prices", "gap": 9, "data": {"amount": 7, "icon": "💎"}},
            {"name": "wall", "active": false, "template": "widgets/frame", "data": {"color": "red"}, "radius": 3}]})");
    Node& made = Templates::Make("scenes/Shop", room);
    Shop& shop = *made.Get<Shop>();
    EXPECT_TRUE(shop.wasWholeAtCreate);
    EXPECT_EQ(shop.city, "Rome");
    EXPECT_EQ(shop.buyButton->node->name, "buyButton");
    EXPECT_EQ(shop.prices[0]->node->Parent(), &*shop.buyButton->node);
    EXPECT_EQ(shop.prices[1]->amount, 7);
    EXPECT_EQ(shop.prices[1]->coin->GetSprite(), "💎");
    EXPECT_EQ(shop.prices[1]->node->box.flow, Flow::Row);
    // What is written at the place of use wins over the widget: 9 instead of its 3, while the Row
    // above stays.
    EXPECT_EQ(shop.prices[1]->node->box.gap, 9);

    Node& wall = *shop.pages[0].body;
    EXPECT_FALSE(wall.IsActive());
    EXPECT_EQ(wall.box.skin, "red");
    EXPECT_EQ(wall.box.radius, 3);
    EXPECT_EQ(wall.box.shift, (Vec2{8, -8}));
    EXPECT_EQ(wall.box.ink, (Color{0xFF, 0xEE, 0xCC, 0xFF}));
    // The name "#inner" is found although it stands in a template used further down.
    EXPECT_EQ(&*shop.back, wall.Children()[0]);
    EXPECT_FALSE(shop.hint->IsActive());   // stands nowhere in the template

    Shop& copy = Templates::Copy(shop, room);
    EXPECT_FALSE(copy.IsActive());
    copy.SetActive(true);
    EXPECT_TRUE(copy.wasWholeAtCreate);
    EXPECT_EQ(copy.city, "Rome");
    // The copy's parts must be its own children; if they still pointed into the original, these
    // two would fail.
    EXPECT_EQ(&*copy.prices[1]->node, copy.node->Children()[1]);
    EXPECT_EQ(&*copy.pages[0].body, copy.node->Children()[2]);
    EXPECT_EQ(copy.prices[1]->amount, 7);
}

TEST_F(TemplatesTest, MeanTheirOwnNodesWhenUsedTwice) {
    // Each "#door" has to be the one in its own use of the widget. "#sign" is not in the widget at
    // all, so the search must go on outside it.
    File("widgets/room", R"({"components": {"Shop": {"back": "#door", "pages": [{"body": "#sign"}]}}, "children": [{"name": "door"}]})");
    File("scenes/House", R"({"children": [{"name": "sign"}, {"template": "widgets/room"}, {"template": "widgets/room"}]})");
    for (Ref<Shop>& shop : Templates::Make("scenes/House", room).FindAll<Shop>()) {
        EXPECT_EQ(shop->back->Parent(), &*shop->node);
        EXPECT_EQ(shop->pages[0].body->name, "sign");
    }
}

TEST_F(TemplatesTest, AreWhatScenesAreMadeOf) {
    File("scenes/Mall", R"({"grow": 1, "components": {"Shop": {"city": "Oslo"}}, "children": [{"part": "prices"}, {"part": "prices"}]})");
    File("scenes/Ruin", R"({"part": "roof"})");
    LogRecorder log;
    scenes.Load("Mall", true);
    // Its top node claims a part with no component around it, so this load fails. It is logged,
    // and Mall stays the current scene.
    scenes.Load("Ruin", false);
    // Loading goes on in tasks, so a few updates must pass before the result can be checked.
    for (int i = 0; i < 5; ++i) Tasks::Update();
    EXPECT_EQ(scenes.Current()->Find<Shop>(false)->city, "Oslo");
    EXPECT_NE(log.text.find("The scene Ruin can't be loaded: "), std::string::npos);

    // Prepare loads a second Mall but keeps it inactive; Show then swaps it with the one in sight.
    scenes.Prepare("Mall");
    Tasks::Update();
    Ref<Node> shown = scenes.Current(), hidden = scenes.Loaded().back();
    EXPECT_FALSE(hidden->IsActive());
    EXPECT_TRUE(hidden->Find<Shop>());
    scenes.Show(*hidden, true);
    EXPECT_TRUE(hidden->IsActive());
    EXPECT_FALSE(shown->IsActive());
}

TEST_F(TemplatesTest, RefusesMistakesWithTheirPlaceAndLeavesNothingBehind) {
    // Uses itself as a child, so building would never end if the circle went unnoticed.
    File("widgets/loop", R"({"children": [{"template": "widgets/loop"}]})");
    // Each pair is a template and how its error begins. Nodes without a name go by their index:
    // the wrong gap is in the first child of "door", hence "door/0".
    const std::pair<const char*, const char*> cases[] = {
        {R"({"colour": "red"})", "scenes/Wrong.json: unknown key \"colour\""},
        {R"({"children": [{}, {"name": "door", "children": [{"gap": "wide"}]}]})",
         "scenes/Wrong.json/door/0: gap must be a number, not \"wide\""},
        {R"({"pad": [1]})", "scenes/Wrong.json: pad must be 2 numbers, not [1]"},
        {R"({"ink": "red"})", "scenes/Wrong.json: ink: a colour is written #RRGGBB"},
        {R"({"components": {"Shopp": {}}})", "scenes/Wrong.json: there is no component Shopp"},
        {R"({"components": {"Shop": {"town": 1}}})", "scenes/Wrong.json: Shop has no field \"town\""},
        {R"({"components": {"Shop": {"city": 1}}})", "scenes/Wrong.json: Shop/city must be a text, not 1"},
        {R"({"components": {"Shop": {"back": "#attic"}}})", "scenes/Wrong.json: there is no node \"#attic\""},
        {R"({"components": {"Shop": {}}, "children": [{"part": "roof"}]})",
         "scenes/Wrong.json/roof: no component around it has a part \"roof\""},
        {R"({"components": {"Shop": {}}, "children": [{"part": "back"}, {"part": "back"}]})",
         "scenes/Wrong.json/back: the part \"back\" stands elsewhere too"},
        {R"({"template": "widgets/none"})", "scenes/Wrong.json: there is no template widgets/none"},
        {R"({"template": "widgets/loop"})", "widgets/loop.json contains itself"},
        {"{\n\"gap\" 1}", "scenes/Wrong.json: the JSON is wrong in line 2: syntax error"},
    };
    // Only the beginning is compared, so a message may go on after it.
    for (auto& [text, error] : cases) EXPECT_EQ(ErrorOf(text).substr(0, strlen(error)), error);
}
