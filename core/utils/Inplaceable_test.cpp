/*
 * Loads an Oven from a template written to a temporary folder and watches its two values. One
 * stands in place, the other follows an Upgrade node until that is destroyed.
 */
#include "core/utils/Inplaceable.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Upgrade : Component, IValueProvider<float> {
    float Value() const override { return seconds; }
    float seconds = 4;
};

struct Oven : Component {
    void Describe(Fields& f) override { f(FIELDS(heating, baking)); }
    InplaceableFloat heating, baking = 8;
};

}

TEST(Inplaceable, IsConfiguredInATemplateAndFollowsItsProviderWhileThereIsOne) {
    TemporaryFolder folder;
    std::string assets = Folders::Assets();
    Folders::SetAssets(folder / "");
    ComponentTypes::Add<Upgrade, Oven>();
    // `baking` names no value, so its 8 from the declaration stays behind the reference as the
    // fallback.
    WriteWhole(folder / "scenes/Kitchen.json", R"({
        "components": {"Oven": {"heating": {"value": 3}, "baking": {"useReference": true, "reference": "#upgrade"}}},
        "children": [{"name": "upgrade", "components": {"Upgrade": {}}}]})");
    Scenes scenes;
    Node& kitchen = Templates::Make("scenes/Kitchen", scenes.Kept());
    // The template has been read by now, so the former assets folder can come back.
    Folders::SetAssets(assets);

    Oven& oven = *kitchen.Get<Oven>();
    EXPECT_EQ(oven.heating, 3);
    kitchen.Find<Upgrade>()->seconds = 2;
    // Value() asks the provider at each reading, so the 2 set just now shows without a new load.
    EXPECT_EQ(oven.baking, 2);
    Object::Destroy(&*kitchen.FindNode("upgrade"));
    // The reference is empty now, and Value() falls back to 8 although useReference is still true.
    EXPECT_EQ(oven.baking, 8);
    oven.heating = 7;
    EXPECT_EQ(oven.heating, 7);
}

}
