/*
 * Checks how people move: first the bare PathMovement against distances and velocities worked out
 * by hand, then a PersonWalker in a small hotel of three floors and two lifts. The Walks fixture
 * builds that hotel from JSON and steps the frame loop itself, so a walk goes on just while a test
 * calls Run. Its Source objects write down what the walker tells them, and the tests compare that
 * text with the news they expect.
 */
#include "level/people/PersonWalker.h"
#include "engine/Loop.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "level/people/HotelMap.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(PathMovement, SpeedsUpHoldsItsTopSpeedAndBrakesInTime) {
    PathMovement movement;
    EXPECT_THROW(movement.Start({{0, 0}, {10, 0}}, 2, 0, 0, PathMovement::State::Acceleration), std::runtime_error);
    struct Case {
        float length, seconds, walked, velocity;
    };
    // Top speed 2 at acceleration 10 takes 0.2 seconds and 0.2 units to reach, and as much again
    // to brake. Of 10 units that leaves 9.6 at full speed, so braking begins after 5 seconds at
    // 9.8, and 0.1 seconds later the walk is at 9.8 + 0.2 - 0.05 = 9.95. A length of 0.1 is too
    // short for top speed: braking begins halfway, at velocity 1.
    for (const auto& [length, seconds, walked, velocity] : {Case{10, 0.1f, 0.05f, 1},
                                                            {10, 0.2f, 0.2f, 2},
                                                            {10, 5, 9.8f, 2},
                                                            {10, 5.1f, 9.95f, 1},
                                                            {10, 5.3f, 10, 0},
                                                            {0.1f, 0.1f, 0.05f, 1},
                                                            {0.1f, 0.15f, 0.0875f, 0.5f},
                                                            {0, 0.1f, 0, 0}}) {
        movement.Start({{0, 0}, {length, 0}}, 2, 10, 0, PathMovement::State::Acceleration);
        EXPECT_NEAR(movement.Update(seconds).x, walked, 1e-3) << length << " after " << seconds;
        if (walked < length) EXPECT_NEAR(movement.Velocity(), velocity, 1e-3) << length << " after " << seconds;
        else EXPECT_EQ(movement.CurrentState(), PathMovement::State::Stopped) << length << " after " << seconds;
    }
}

TEST(PathMovement, CoastsWhenItIsPausedAndGoesOnToTheEnd) {
    PathMovement movement;
    movement.Start({{0, 0}, {10, 0}}, 2, 10, 0, PathMovement::State::Acceleration);
    movement.Update(1);
    movement.Pause(true);
    // One second has brought it to 0.2 + 0.8 * 2 = 1.8. The first update after the pause still
    // covers 2 units, the second none.
    EXPECT_NEAR(movement.Update(1).x, 3.8f, 1e-3);
    EXPECT_NEAR(movement.Update(1).x, 3.8f, 1e-3);
    movement.Pause(false);
    movement.SetMaxVelocity(4);
    // It sets off from rest again: half of 10 * 0.4 * 0.4 is 0.8, on top of 3.8.
    EXPECT_NEAR(movement.Update(0.4f).x, 4.6f, 1e-3);
    movement.Update(9);
    EXPECT_EQ(movement.CurrentState(), PathMovement::State::Stopped);
}

struct Walks : testing::Test, Object {
    struct Source : Object, IMovementSource {
        void OnDestinationChanged() override { news += "changed "; }
        void OnDestinationReached() override { news += "reached "; }
        std::string news;
    };
    Walks() {
        container.Single(scenes);
        hotel.box.flow = Flow::Free;
        FromJson(R"({"floors": [{"area": {"x": 0, "y": 1000, "w": 1500, "h": 0}}, {"area": {"x": 300, "y": 700, "w": 1200, "h": 0}},
                                {"area": {"x": 0, "y": 400, "w": 1500, "h": 0}, "servantsOnly": true}],
                     "lifts": [{"x": 1200, "top": 400, "bottom": 1000}, {"x": 600, "top": 700, "bottom": 1000}]})",
                 hotel.Add<HotelMap>());
        walker.node->position = {100, 1000};
    }
    void Run(float seconds) {
        for (float past = 0; past < seconds; past += 0.02f) Loop::Frame(0.02);
    }
    Container container;
    Scenes scenes;
    Node& hotel = scenes.Kept().AddChild("hotel");
    PersonWalker& walker = hotel.AddChild("guest").Add<PersonWalker>();
    Source source, other;
};

TEST_F(Walks, TakeTheShortestWayOverFloorsAndLifts) {
    Node& room = hotel.AddChild("room");
    room.position = {900, 690};
    walker.SetDestination(&room, &source);
    bool usesLift = false;
    // By the lift at 600 he goes 800 units sideways, by the one at 1200 it would be 1400, with the
    // same 300 up. The loop gives him at most 200 frames.
    for (int i = 0; i < 200 && source.news.empty(); ++i) {
        Run(0.02f);
        usesLift |= walker.IsOnLift() && std::abs(walker.Spot().x - 600) < 1;
    }
    EXPECT_TRUE(usesLift);
    EXPECT_EQ(source.news, "reached ");
    EXPECT_EQ(walker.node->position, (Vec2{900, 700}));
    EXPECT_FALSE(walker.IsFacingLeft());
}

TEST_F(Walks, TellWhoeverAskedWhenAnotherWayIsTakenOrThereIsNone) {
    Node& door = hotel.AddChild("door");
    door.position = {1500, 1000};
    walker.SetDestination(&door, &source);
    Run(0.5f);
    walker.SetDestination(&door, &other);
    EXPECT_EQ(source.news, "changed ");
    // The walk belongs to the other source by now, so this must not end it.
    walker.Stop(&source);
    Run(3);
    EXPECT_EQ(other.news, "reached ");
    walker.SetDestination(&door, &source);
    walker.Stop(&source);
    Run(1);
    EXPECT_EQ(source.news, "changed ");
}

}
