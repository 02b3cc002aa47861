/*
 * Loads two scenes in turn and notes in one string what ends, and in which order. Each scene has a
 * Stove of its own, while the Market belongs to the game and outlives both. Frames are played by
 * hand: first the tasks run, then destroyed nodes are cleared away.
 */
#include "engine/object/SceneServices.h"
#include "engine/AtEnd.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/object/NodeHooks.h"
#include "engine/object/Scenes.h"
#include "engine/ui/ComponentTypes.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

std::string sceneHeard;

struct Stove : Object {
    ~Stove() override { sceneHeard += "stove "; }
};

struct KitchenServices : SceneServices {
    KitchenServices() { container.Single<Stove>(); }
};

struct Market : Object {
    Task<> Deliver() {
        co_await Until([this] { return isOpen; });
        sceneHeard += "delivered ";
    }
    bool isOpen = false;
};

struct Chef : Component {
    Stove& stove = Inject();
    Market& market = Inject();
    void OnEnable() override {
        Cook();
        Shop();
    }
    // Deliver is the Market's own task and goes on, but the wait for it here ends with the Chef.
    Task<> Shop() {
        co_await market.Deliver();
        sceneHeard += "too late ";
    }
    // Waits without end, so "chef " is heard when the task is stopped.
    Task<> Cook() {
        AtEnd tidied([] { sceneHeard += "chef "; });
        co_await NextFrame();
        co_await Until([] { return false; });
    }
};

}

TEST(SceneServices, BelongToTheirSceneAndEndWithIt) {
    ComponentTypes::Add<KitchenServices, Chef>();
    TemporaryAssets folder;
    for (const char* name : {"Diner", "Grill"})
        WriteWhole(folder / "scenes/" + name + ".json",
                   R"({"components": {"KitchenServices": {}}, "children": [{"components": {"Chef": {}}}]})");
    Container game;
    game.Single<Scenes>();
    game.Single<Market>();
    Scenes& scenes = game.Get<Scenes>();
    auto frame = [] {
        Tasks::Update();
        NodeHooks::Destroy();
    };
    scenes.Load("Diner", true);
    frame();
    Stove* first = &scenes.Current()->Find<Chef>()->stove;
    EXPECT_EQ(sceneHeard, "");

    scenes.Load("Grill", true);   // stands before the other has ended
    frame();
    // The task ends before the Stove that its Chef still refers to.
    EXPECT_EQ(sceneHeard, "chef stove ");
    EXPECT_NE(&scenes.Current()->Find<Chef>()->stove, first);
    EXPECT_EQ(&scenes.Current()->Find<Chef>()->stove, &static_cast<Stove&>(Inject()));

    sceneHeard.clear();
    scenes.Unload("Grill");
    NodeHooks::Destroy();
    game.Get<Market>().isOpen = true;
    Tasks::Update();
    // Both scenes left a Deliver waiting, so it is heard twice, and "too late " not at all.
    EXPECT_EQ(sceneHeard, "chef stove delivered delivered ") << "what others do for a scene goes on";
}
