/*
 * Builds a room with a hidden sample and a pool, then takes coins and gives them back. The tests
 * follow a node through its parent, its active flag and its address: the same address means it was
 * reused. Destroyed nodes go when NodeHooks::Destroy runs, so the tests call it before they look.
 */
#include "core/utils/ObjectPool.h"
#include "engine/animator/Animator.h"
#include "engine/object/NodeHooks.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct ObjectPoolTest : testing::Test {
    ObjectPoolTest() {
        sample.SetActive(false);
        pool.sample = &sample;
    }
    static void NextFrame() {
        Clock::Advance(0.02);
        NodeHooks::LateUpdate();
    }
    Scenes scenes;
    Node& room = scenes.Kept().AddChild("Room");
    Node& sample = room.AddChild("Coin");
    ObjectPool& pool = room.AddChild("Pool").Add<ObjectPool>();
};

}

TEST_F(ObjectPoolTest, GivesCopiesThatCanBeSpokenToWhileTheyAreHidden) {
    struct Dancer : Component {
        void OnCreate() override { isReady = true; }
        bool isReady = false;
    };
    sample.Add<Dancer>();
    EXPECT_TRUE(pool.Get(room).Get<Dancer>()->isReady);
    // The sample was never active or prepared, so its own OnCreate hasn't run.
    EXPECT_FALSE(sample.Get<Dancer>()->isReady);
}

TEST_F(ObjectPoolTest, MakesOnlyWhatIsNotThere) {
    int made = 0;
    auto count = [&](Node&) { ++made; };
    Node& coin = pool.Get(room, count);
    EXPECT_FALSE(coin.IsActiveSelf());
    EXPECT_EQ(coin.Parent(), &room);
    coin.SetActive(true);
    ReturnToPool(coin);
    // The second return must change nothing, or both calls of Get below would give this coin.
    ReturnToPool(coin);
    EXPECT_EQ(coin.Parent(), &*pool.node);
    EXPECT_EQ(&pool.Get(room, count), &coin);
    EXPECT_NE(&pool.Get(room, count), &coin);
    // The first and the third Get had to make one; the second reused the coin.
    EXPECT_EQ(made, 2);
    pool.InstantiateSample(2);
    pool.ReturnAll();
    // Two from Get and two made in advance.
    EXPECT_EQ(pool.AllObjectsCount(), 4);
    EXPECT_EQ(pool.node->Children().size(), 4u);
}

TEST_F(ObjectPoolTest, ForgetsWhatWasDestroyedAndDestroysWhatOutlivesIt) {
    Ref<Node> lost = &pool.Get(room), kept = &pool.Get(room);
    lost->Destroy();
    NodeHooks::Destroy();
    EXPECT_EQ(pool.AllObjectsCount(), 1);
    pool.node->Destroy();
    NodeHooks::Destroy();
    // The pool is gone, so the coin is destroyed instead of being put away.
    ReturnToPool(*kept);
    NodeHooks::Destroy();
    EXPECT_FALSE(kept);
}

TEST_F(ObjectPoolTest, TakesBackWhatStandsInsideOfAnother) {
    auto& bags = room.AddChild("Bags").Add<ObjectPool>();
    bags.sample = &room.AddChild("Bag");
    Node& bag = bags.Get(room);
    Node& coin = pool.Get(bag);
    // Both nodes are still hidden, as Get leaves them, so inactive ones must be included. Each
    // goes to its own pool.
    ReturnToPool(bag, true, true);
    EXPECT_EQ(coin.Parent(), pool.node);
    EXPECT_EQ(&pool.Get(room), &coin);
    EXPECT_EQ(&bags.Get(room), &bag);
}

TEST_F(ObjectPoolTest, TakesBackWhatAnAnimationHasEnded) {
    auto& animator = sample.Add<Animator>();
    // The coin goes back either on entering "Landed" or on leaving "Flies"; the same Play causes
    // both.
    for (const char* states :
         {R"({"states": [{"name": "Flies"}, {"name": "Landed", "hooks": [{"type": "ReturnToPool"}]}]})",
          R"({"states": [{"name": "Flies", "hooks": [{"type": "ReturnToPool", "onExit": true}]}, {"name": "Landed"}]})"}) {
        // Without this the second round would reuse a coin copied with the first round's states.
        pool.Clear();
        FromJson(states, animator);
        Node& coin = pool.Get(room);
        coin.SetActive(true);
        NextFrame();
        EXPECT_TRUE(coin.IsActive()) << states;
        coin.Get<Animator>()->Play("Landed");
        NextFrame();
        EXPECT_FALSE(coin.IsActive()) << states;
        EXPECT_EQ(coin.Parent(), &*pool.node);
    }
}
}
