/*
 * Checks which hooks of components run, how often and in which order, while nodes are shown,
 * hidden, moved and destroyed. A Lamp adds its node's name and one letter for the hook to the
 * shared string heard. Frame plays the four steps of a frame in order, returns that string and
 * empties it, so an expectation sees what has happened since the last Frame or clear.
 */
#include "engine/LogRecorder.h"
#include "engine/object/Component.h"
#include "engine/object/NodeHooks.h"
#include "engine/object/Scenes.h"
#include <functional>
#include <gtest/gtest.h>

using namespace velmora;

namespace {

std::string heard;

class Lamp : public Component {
public:
    std::function<void()> atCreate, atEnable;

protected:
    void OnCreate() override { Say('c'), Do(atCreate); }
    void OnEnable() override { Say('e'), Do(atEnable); }
    void OnStart() override { Say('s'); }
    void OnDisable() override { Say('d'); }
    void OnDestroy() override { Say('x'); }

private:
    void OnUpdate() override { Say('u'); }
    void Say(char what) { heard += node->name + what + " "; }
    static void Do(const std::function<void()>& action) {
        if (action) action();
    }
};

class Switch : public Component {};

struct BrokenLamp : Component {
    void OnUpdate() override {
        if (isBroken) throw std::runtime_error("no bulb left");
    }
    bool isBroken = true;
};

struct NodeTest : testing::Test {
    NodeTest() { heard.clear(); }
    std::string Frame() {
        NodeHooks::Start();
        NodeHooks::Update();
        NodeHooks::LateUpdate();
        NodeHooks::Destroy();
        return std::exchange(heard, "");
    }
    // Must stand before room, which is made from it.
    Scenes scenes;
    Node& room = scenes.Kept().AddChild("room");
};

}

TEST_F(NodeTest, RunsTheHooksInOrderThroughTheWholeTree) {
    room.SetActive(false);
    Lamp& a = room.AddChild("a").Add<Lamp>();
    Lamp& b = a.node->AddChild("b").Add<Lamp>();
    EXPECT_EQ(Frame(), "");
    room.SetActive(true);
    // Only read, not emptied, so these four stand again at the front of the next Frame's result.
    EXPECT_EQ(heard, "ac bc ae be ");
    EXPECT_EQ(Frame(), "ac bc ae be as bs au bu ");
    b.SetActive(false);
    EXPECT_EQ(Frame(), "bd au ");
    b.SetActive(true);
    // No second start; b is appended to the update list again, behind a.
    EXPECT_EQ(Frame(), "be au bu ");
    Ref<Lamp> seen = &b;
    room.Destroy();
    EXPECT_TRUE(seen);
    EXPECT_EQ(Frame(), "au bu ad bd ax bx ");
    EXPECT_FALSE(seen);
    EXPECT_THROW(seen->SetActive(true), std::runtime_error);
}

TEST_F(NodeTest, GivesUpOneOfItsComponents) {
    Lamp &first = room.Add<Lamp>(), &second = room.Add<Lamp>();
    Ref<Lamp> seen = &first;
    Frame();
    first.Remove();
    first.Remove();
    // Both still update, as the removal waits for the end of the frame. The second request finds
    // its Ref dead, so d and x come once.
    EXPECT_EQ(Frame(), "roomu roomu roomd roomx ");
    EXPECT_FALSE(seen);
    EXPECT_EQ(&*room.Get<Lamp>(), &second);
    EXPECT_EQ(Frame(), "roomu ");
}

TEST_F(NodeTest, IsMadeReadyWhileItIsHidden) {
    Lamp& lamp = room.AddChild("a").Add<Lamp>();
    room.SetActive(false);
    Node& copy = room.AddChild("b");
    copy.Add<Lamp>();
    Node& unused = copy.AddChild("c");
    unused.Add<Lamp>();
    unused.SetActive(false);
    heard.clear();
    copy.Prepare();
    // c is switched off itself and is passed over; b is made ready although its parent is hidden.
    EXPECT_EQ(Frame(), "bc ");
    lamp.SetActive(false);
    room.SetActive(true);
    EXPECT_EQ(Frame(), "be bs bu ");
}

TEST_F(NodeTest, HooksMayChangeTheTreeAndFail) {
    room.SetActive(false);
    Lamp& hides = room.AddChild("a").Add<Lamp>();
    Lamp& fails = room.AddChild("b").Add<Lamp>();
    Lamp& last = room.AddChild("c").Add<Lamp>();
    hides.atCreate = [&] { hides.SetActive(false); };
    fails.atEnable = [&] {
        last.SetActive(false);
        throw std::runtime_error("no bulb");
    };
    room.SetActive(true);
    // a hides itself before it is enabled, b hides c before c's turn, and b starts and updates
    // although its OnEnable threw.
    EXPECT_EQ(Frame(), "ac bc cc be bs bu ");
    hides.atCreate = nullptr;
    hides.SetActive(true);
    EXPECT_EQ(Frame(), "ae as bu au ");
}

TEST_F(NodeTest, WhatFailsInEveryFrameIsLoggedOnce) {
    LogRecorder log;
    auto& lamp = room.AddChild("a").Add<BrokenLamp>();
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_EQ(log.errors, 1);
    // The good frame clears the mark of failure, so the next bad one is logged again: 1 + 1 = 2.
    for (bool isBroken : {false, true}) {
        lamp.isBroken = isBroken;
        Frame();
    }
    EXPECT_EQ(log.errors, 2);
}

TEST_F(NodeTest, FindsPartsAndMovesThem) {
    Node& shelf = room.AddChild("shelf");
    Node& cup = shelf.AddChild("cup");
    cup.Add<Switch>();
    shelf.SetActive(false);
    EXPECT_TRUE(room.Find<Switch>());
    EXPECT_FALSE(room.Find<Switch>(false));
    EXPECT_EQ(&*room.FindNode("shelf/cup"), &cup);
    EXPECT_EQ(&*room.FindNode("cup"), &cup);
    cup.SetParent(room);
    // It was hidden only through shelf.
    EXPECT_TRUE(cup.IsActive());
    EXPECT_EQ(cup.Index(), 1);
    cup.SetIndex(0);
    EXPECT_EQ(room.Children()[0], &cup);
    EXPECT_THROW(room.SetParent(cup), std::logic_error);
}
