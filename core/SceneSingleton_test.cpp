/*
 * Loads small scenes from temporary files and checks whose component SceneSingleton finds as
 * scenes are reordered, hidden and unloaded. One singleton is kept for most of the test, so it
 * must give up a remembered result that no longer holds.
 */
#include "core/SceneSingleton.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/NodePlan.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {
class Reception : public Component {};
}

TEST(SceneSingleton, IsTheNewestThatIsShown) {
    TemporaryAssets folder;
    ForgetPlans();
    ComponentTypes::Add<Reception>();
    Container container;
    container.Single<Scenes>();
    Scenes& scenes = container.Get<Scenes>();
    SceneSingleton<Reception> reception;
    auto load = [&](const char* name, const char* text) {
        WriteWhole(folder / ("scenes/" + std::string(name) + ".json"), text);
        scenes.Load(name, false);
        Tasks::Update();
        return scenes.Find(name);
    };
    EXPECT_FALSE(reception);
    Ref<Node> hotel = load("Hotel", R"({"components": {"Reception": {}}})");
    Ref<Node> ship = load("Ship", R"({"components": {"Reception": {}}})");
    load("Beach", R"({"active": false, "components": {"Reception": {}}})");
    ship->SetIndex(0);   // drawn behind the others
    // The order of loading decides, not that of drawing; Beach is newer but hidden.
    EXPECT_EQ(reception->node->Parent(), &*ship);
    ship->SetActive(false);
    EXPECT_EQ(reception->node->Parent(), &*hotel);
    scenes.Unload("Hotel");
    EXPECT_TRUE(reception) << "a hidden one is better than none";
    scenes.Unload("Ship");
    scenes.Unload("Beach");
    WriteWhole(folder / "scenes/House.json", R"({"components": {"Reception": {}}})");
    // Prepared but not shown, so its active component must not win.
    Task<Ref<Node>> waits = scenes.Prepare("House");
    while (!waits.IsDone()) Tasks::Update();
    Ref<Node> island = load("Island", R"({"children": [{"active": false, "components": {"Reception": {}}}]})");
    // A fresh singleton has no earlier find to fall back on. The component sits on a child here,
    // hence one parent more.
    EXPECT_EQ(SceneSingleton<Reception>()->node->Parent()->Parent(), &*island) << "not that of a scene that waits unseen";
    ForgetPlans();
}
