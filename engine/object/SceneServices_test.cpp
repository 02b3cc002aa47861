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

std::string heard;

struct Stove : Object {
    ~Stove() override { heard += "stove "; }
};

struct KitchenServices : SceneServices {
    KitchenServices() { container.Single<Stove>(); }
};

struct Market : Object {
    Task<> Deliver() {
        co_await Until([this] { return isOpen; });
        heard += "delivered ";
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
    Task<> Shop() {
        co_await market.Deliver();
        heard += "too late ";
    }
    Task<> Cook() {
        AtEnd tidied([] { heard += "chef "; });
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
    EXPECT_EQ(heard, "");

    scenes.Load("Grill", true);   // stands before the other has ended
    frame();
    EXPECT_EQ(heard, "chef stove ");
    EXPECT_NE(&scenes.Current()->Find<Chef>()->stove, first);
    EXPECT_EQ(&scenes.Current()->Find<Chef>()->stove, &static_cast<Stove&>(Inject()));

    heard.clear();
    scenes.Unload("Grill");
    NodeHooks::Destroy();
    game.Get<Market>().isOpen = true;
    Tasks::Update();
    EXPECT_EQ(heard, "chef stove delivered delivered ") << "what others do for a scene goes on";
}
