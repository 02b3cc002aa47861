/*
 * Checks the hands display together with a real bellboy on a test stage. PickUp makes an item and
 * gives it to him, Shown turns both slots into a short text, and Press clicks a button by its node
 * name. The tests compare that text, the buttons' visibility and the goal that forbids trash after
 * each step.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "level/hud/HandsView.h"
#include "level/hud/TestStage.h"
#include "level/people/Servant.h"
#include "level/stations/Item.h"

using namespace velmora;

struct Hands : TestStage {
    // Gives back whether he took it, which is false when both hands are full.
    bool PickUp(const char* key, bool indestructible = false) {
        Node& item = *ItemType(key).Instantiate(hotel);
        item.Add<PooledObject>();
        item.Get<Item>()->indestructible = indestructible;
        return bellboy->PickUpItem(item);
    }
    /// What the player sees: "juice -" with only the left hand full.
    std::string Shown() {
        std::string shown;
        for (const char* place : {"leftPos", "rightPos"}) {
            Node& slot = *stage->node->FindNode(place);
            const std::string& picture = slot.box.sprite;
            // Keeps what follows the last slash; without one, rfind gives npos, and npos + 1 is 0,
            // so the whole name stays.
            shown += (shown.empty() ? "" : " ") + (slot.IsActive() ? picture.substr(picture.rfind('/') + 1) : "-");
        }
        return shown;
    }
    void Press(const char* button) { stage->node->FindNode(button)->Get<Button>()->Click(); }

    // Made with the fixture, so he can carry things before Begin is called.
    Ref<Servant> bellboy = Make(R"({"template": "hotels/servant", "data": {"role": "Bellboy"}})").Get<Servant>();
};

TEST_F(Hands, ShowWhatTheBellboyCarriesAndThrowItAway) {
    // Taken before Begin and the coffee after it, to cover both the first reading and a later
    // addition.
    PickUp("juice");
    Begin({.Gold = 30, .NoTrash = true});
    PickUp("coffee");
    Run(0.8);
    SavePicture("hands");
    EXPECT_EQ(Shown(), "juice coffee");
    for (const char* thing : {"leftPos", "rightPos"}) {
        const Ref<PointerTarget> tapped = Pointer::TargetAt(scenes.Stage(), Layout::OnScreen(*stage->node->FindNode(thing)).Centre());
        EXPECT_FALSE(tapped && dynamic_cast<Button*>(&*tapped)) << "only its cross throws away";
    }

    Press("leftButton");
    EXPECT_EQ(Shown(), "- coffee") << "the other thing stays where it is";
    EXPECT_FALSE(Objectives().NoTrash.IsComplete());
    PickUp("coffee");
    // Two alike show that a drop clears the hand that was pressed, not just the first match.
    EXPECT_EQ(Shown(), "coffee coffee");
    Press("leftButton");
    EXPECT_EQ(Shown(), "- coffee");
    EXPECT_FALSE(stage->node->FindNode("trashButton")->IsActive()) << "one thing has its own button";
    bellboy->UseItem({"coffee"});
    EXPECT_EQ(Shown(), "- -");
    for (const char* thing : {"coffee", "coffee"}) PickUp(thing);
    EXPECT_TRUE(stage->node->FindNode("trashButton")->IsActive());
    Press("trashButton");
    EXPECT_EQ(Shown(), "- -");
    EXPECT_EQ(bellboy->ItemsCarriedCount(), 0);
}

TEST_F(Hands, KeepWhatMayNotBeThrownAway) {
    Begin({.Gold = 30, .NoTrash = true});
    PickUp("juice", true);
    PickUp("coffee");
    EXPECT_FALSE(stage->node->FindNode("leftButton")->IsActive());
    EXPECT_TRUE(stage->node->FindNode("rightButton")->IsActive());
    // Clicked although hidden, so the drop itself must refuse as well.
    Press("leftButton");
    EXPECT_EQ(Shown(), "juice coffee");
    EXPECT_TRUE(Objectives().NoTrash.IsComplete());
    EXPECT_FALSE(stage->node->FindNode("trashButton")->IsActive());

    EXPECT_FALSE(PickUp("soap"));
    HandsView::EnableJugglerTest = true;
    EXPECT_TRUE(PickUp("soap"));
    // The flag is static and would otherwise stay on for later tests.
    HandsView::EnableJugglerTest = false;
    EXPECT_EQ(Shown(), "juice soap") << "who juggles drops what he can";
}
