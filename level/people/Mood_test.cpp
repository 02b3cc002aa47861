/*
 * Checks the happiness left by one order after a given wait, and the signs shown by a guest made
 * from a template. The first test writes its own scores and ages the order second by second.
 */
#include "level/people/Mood.h"
#include "app/GameServices.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/ui/Templates.h"
#include "level/orders/TestOrders.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

constexpr OrderTimeConfig patience{.fast = 10, .medium = 10, .slow = 10};

/// What a guest's happiness comes to whose order is served after so many seconds.
float HappinessAfter(int seconds, bool instantDecay) {
    TemporaryAssets assets;
    WriteWhole(assets / "moods/Guests.json",
               Format(R"({"initialScore": 5, "fastScore": 4, "mediumScore": 1, "slowScore": -2, "expiredScore": -5,
        "happyThreshold": 9, "angryThreshold": 0, "instantDecay": {0}})",
                      instantDecay ? "true" : "false"));
    TestOrders game;
    // Mood looks for its guest upwards, so it goes on a child of the guest's node.
    Node& sign = game.guest->node->AddChild("mood");
    Mood& mood = sign.Add<Mood>();
    Order& order = game.MakeOrder(patience);
    order.SetState(Order_State::SERVABLE);
    for (int i = 0; i < seconds; ++i) order.Update(1);
    // After 31 seconds the 30 of patience are used up; an expired order must not be completed as
    // well.
    if (order.State() == Order_State::SERVABLE) order.SetState(Order_State::COMPLETE);
    return mood.Happiness();
}

}

TEST(Mood, FollowsHowLongAGuestWaits) {
    // From a start of 5: fast gives 5 + 4, medium 5 + 1, slow 5 - 2, and expiry 5 - 5.
    EXPECT_EQ(HappinessAfter(1, false), 9);
    EXPECT_EQ(HappinessAfter(15, false), 6);
    EXPECT_EQ(HappinessAfter(25, false), 3);
    EXPECT_EQ(HappinessAfter(31, false), 0);
    // Here both stages were booked on the way: 5 + 1 - 2.
    EXPECT_EQ(HappinessAfter(25, true), 4) << "each stage counts once, its warning not at all";
}

TEST(Mood, AGuestShowsItAndBeginsEachVisitAnew) {
    GameServices game;
    Node& guest = Templates::Make("hotels/guest", game.Get<Scenes>().Kept());
    Ref<Mood> mood = guest.Find<Mood>();
    Ref<Node> happy = guest.FindNode("happy"), angry = guest.FindNode("angry");
    // The initial score lies between the thresholds, so neither sign shows.
    EXPECT_FALSE(happy->IsActive() || angry->IsActive());
    mood->SetHappiness(0);
    EXPECT_TRUE(!happy->IsActive() && angry->IsActive());
    mood->SetHappiness(100);
    EXPECT_TRUE(happy->IsActive() && !angry->IsActive());
    // Off and on again runs OnEnable, which replaces the 100 with the initial score.
    guest.SetActive(false);
    guest.SetActive(true);
    EXPECT_FALSE(happy->IsActive());
}
