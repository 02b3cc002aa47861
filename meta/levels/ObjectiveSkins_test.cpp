/*
 * Checks the choice of the look together with the switcher that shows it. Two fake reskins are
 * turned on and off by hand, and after each change the test reads the controller's look and which
 * of the two nodes is active.
 */
#include "engine/LogRecorder.h"
#include "meta/levels/ObjectiveSkinController.h"
#include "tests/LoadGameState.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

namespace {

struct Reskin : IObjectiveReskin {
    explicit Reskin(ObjectivesConfigType skin) : skin(skin) {}
    ObjectivesConfigType Skin() const override { return skin; }
    bool IsActive() const override { return isActive; }
    // The flag is set before the signal, because the controller asks IsActive again while it is
    // being told.
    void Set(bool active) {
        isActive = active;
        DataUpdated();
    }
    ObjectivesConfigType skin;
    bool isActive = false;
};

struct ObjectiveSkins : WidgetsFixture {
    ObjectiveSkins() {
        Folders::SetPersistent(folder / "");
        LoadGameState(container);
        // The design is registered before the top grade, so the test would notice if the first one
        // registered won.
        container.Single(design).As<IObjectiveReskin>();
        container.Single(topGrade).As<IObjectiveReskin>();
    }
    Reskin design{ObjectivesConfigType::HotelDesign}, topGrade{ObjectivesConfigType::TopGrade};
};

}

TEST_F(ObjectiveSkins, TheTopGradeGoesFirstAndWhatHasNoLookOfItsOwnKeepsTheUsualOne) {
    Node& place = Make(
        R"({"components": {"ObjectiveSkinSwitcher": {"skinsDict": [{"Skin": "Default", "Shown": "#usual"}, {"Skin": "TopGrade", "Shown": "#top"}]}}, "children": [
        {"name": "usual"}, {"name": "top"}]})");
    auto& skins = container.Get<ObjectiveSkinController>();
    auto shown = [&] {
        return Format("{0} {1} {2}", skins.CurrentSkin(), place.FindNode("usual")->IsActive(), place.FindNode("top")->IsActive());
    };
    EXPECT_EQ(shown(), "Default True False");
    // The switcher has no entry for HotelDesign, so the usual node stays on although the look has
    // changed.
    design.Set(true);
    EXPECT_EQ(shown(), "HotelDesign True False");
    EXPECT_EQ(skins.CurrentConfigKey(), "ObjectivesBase");
    topGrade.Set(true);
    EXPECT_EQ(shown(), "TopGrade False True");
    design.Set(false);
    topGrade.Set(false);
    EXPECT_EQ(shown(), "Default True False");
}

}
