/*
 * Leads a place with a small test widget through the life of a feature: starting, changing its
 * look during and after loading, being hidden by the widget or by someone else, ending unseen, and
 * failing to load. The place is asked to check itself before most of the answers are read.
 */
#include "core/EventManager.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

namespace {

struct PetShowButton : Component, IWidgetLoadedManager {
    bool IsVisible() const override { return isWanted; }
    // The count reveals a widget that is switched on for just a moment.
    void OnEnable() override { ++timesShown; }
    bool isWanted = true;
    int timesShown = 0;
};

struct PetShowPlace : WidgetPreloaderBase {
    bool IsFeatureActive() const override { return isRunning; }
    std::string CurrentSkinId() const override { return skin; }
    Node& CreateInstance() override {
        // The node bears the name of its look, so the test can tell which one was made.
        Node& button = node->AddChild(skin);
        button.Add<PetShowButton>();
        CheckWidgetLoad();   // it has changed something that its place listens to
        return button;
    }
    bool isRunning = false;
    std::string skin;
};

}

TEST_F(WidgetsFixture, AFeaturesWidgetStandsInItsPlaceInThePresentLook) {
    container.Get<Assets>().AddCatalog("test", R"({"groups": {"poodles": [], "parrots": []}})");
    PetShowPlace& place = scenes.Kept().AddChild().Add<PetShowPlace>();
    // Checks the place, leaves 0.1 seconds for loading, and returns the name of the widget, or
    // nothing when it is missing or hidden.
    auto shown = [&] {
        place.CheckWidgetLoad();
        Run(0.1);
        const Ref<Node>& widget = place.WidgetObject();
        return widget && widget->IsActive() ? widget->name : "";
    };
    place.skin = "poodles";
    EXPECT_EQ(shown(), "");
    place.isRunning = true;
    place.CheckWidgetLoad();
    place.skin = "parrots";   // while the first is on its way
    EXPECT_EQ(shown(), "parrots");
    place.skin = "poodles";
    EXPECT_EQ(shown(), "poodles");
    // The earlier looks were destroyed and not just hidden.
    EXPECT_EQ(place.node->Children().size(), 1u);

    PetShowButton& button = *place.WidgetObject()->Get<PetShowButton>();
    button.isWanted = false;
    button.OnChangeVisibleStateEvent();
    EXPECT_EQ(shown(), "");
    button.isWanted = true;
    button.OnChangeVisibleStateEvent();
    EXPECT_EQ(shown(), "poodles");
    // The button's address serves as a second source here, apart from the widget's own wish, which
    // is entered under the place.
    place.SetVisibleState(&button, false);
    EXPECT_EQ(shown(), "");
    place.SetVisibleState(&button, true);
    EXPECT_EQ(shown(), "poodles");
    place.node->SetActive(false);
    // Nothing checks the place now, so the old widget is still there when its node is switched on
    // again.
    place.isRunning = false;   // while nobody looks
    const int timesShown = button.timesShown;
    place.node->SetActive(true);
    // The widget is gone before it could be enabled once more.
    EXPECT_EQ(button.timesShown, timesShown);
    EXPECT_EQ(shown(), "");
    // The catalog above has no such group, so loading fails and leaves the place empty.
    place.skin = "nobody knows them", place.isRunning = true;
    EXPECT_EQ(shown(), "");
    place.skin = "parrots";
    EXPECT_EQ(shown(), "parrots") << "a failure doesn't stand in its way";
    place.skin = "";   // it came with the game
    shown();
    // The parrots had to make room here too.
    EXPECT_EQ(place.node->Children().size(), 1u);
}

}
