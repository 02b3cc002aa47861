/*
 * Checks single orders without behavior trees: TestOrders makes an order, and the test moves its
 * clock by calling Update and its state by calling SetState. Most orders here have three stages of
 * ten seconds, so the numbers expected can be reckoned from thirty seconds in all. The later tests
 * follow what an order causes elsewhere, such as rewards, events and bubbles, and the formulas
 * that change times and rewards.
 */
#include "level/orders/Order.h"
#include "engine/object/Scenes.h"
#include "level/orders/GiveReward.h"
#include "level/orders/TestOrders.h"
#include <gtest/gtest.h>

namespace velmora {

using enum Order_State;
using enum Order_Speed;

TEST(Order, WaitsThroughItsStagesAndExpiresAfterTheLast) {
    TestOrders game;
    Order& order = game.MakeOrder({10, 10, 10});
    order.Update(5);
    EXPECT_EQ(order.GetRemainingTime(), 30) << "nobody serves it yet";
    order.SetState(SERVABLE);
    struct Step {
        float seconds;
        Order_Speed speed;
        // Each step adds to the time before: the warning is off at 6.9 seconds and on at 7, and
        // the next stage starts at 10 with the warning off again. The last step ends at exactly
        // 30, where the order is still open.
        bool warning;
    } steps[] = {{6.9f, FAST, false}, {0.1f, FAST, true}, {3, MEDIUM, false}, {7, MEDIUM, true}, {3, SLOW, false}, {10, SLOW, true}};
    for (const Step& step : steps) {
        order.Update(step.seconds);
        EXPECT_EQ(order.Speed(), step.speed) << order.GetRemainingTime();
        EXPECT_EQ(order.DecayWarning(), step.warning) << order.GetRemainingTime();
    }
    EXPECT_EQ(game.decays, 5);
    EXPECT_EQ(order.State(), SERVABLE);
    // Expiry needs more than the whole time, so this small step past 30 brings it.
    order.Update(0.1f);
    EXPECT_EQ(order.State(), EXPIRED);
    // Renewing helps only before the order has expired; afterwards the time left stays below zero.
    order.Renew();
    EXPECT_LT(order.GetRemainingTime(), 0) << "it is too late";
}

TEST(Order, NeverExpiresWhenItsTimesSaySo) {
    TestOrders game;
    const float infinity = std::numeric_limits<float>::infinity();
    // Two ways to wait without end: the flag, here with an empty second stage, and a first stage
    // of infinite length.
    for (OrderTimeConfig times : {OrderTimeConfig{10, 0, 10, true}, OrderTimeConfig{infinity, 10, 10}}) {
        Order& order = game.MakeOrder(times);
        order.TimeConfigModifier().AddModification("0", "0", "BASE*0.5");
        order.SetState(SERVABLE);
        order.Update(1000);
        // Reckons the times anew in the middle of the wait; neither the empty nor the infinite
        // stage may make the order expire or move on.
        order.OnPatienceChanged();
        order.Update(1000);
        EXPECT_EQ(order.State(), SERVABLE);
        EXPECT_EQ(order.StageDecay(), 0);
        order.SetState(COMPLETE);
        // The infinite order never leaves its first stage and earns the 3 of FAST, while the
        // flagged one earns 1.
        EXPECT_EQ(order.Reward()[ObjectiveType::Gold], times.neverExpires ? 1 : 3);
    }
}

TEST(Order, MayBeSavedAtTheLastMoment) {
    TestOrders game;
    // The event comes before the state changes, so a listener that renews the order within it
    // keeps the order open.
    struct Rescuer : Object {
        Rescuer() { Listen<&Rescuer::OnWantsToExpire>(); }
        void OnWantsToExpire(const Order_WantsToExpire& e) { e.Order->Renew(); }
    };
    Order& order = game.MakeOrder({10, 10, 10});
    order.SetState(SERVABLE);
    {
        // Lives only in this block, so nobody answers the second Expire and the order is lost.
        Rescuer rescuer;
        order.Expire();
        EXPECT_EQ(order.State(), SERVABLE);
        EXPECT_EQ(order.GetRemainingTime(), 30);
    }
    order.Expire();
    EXPECT_EQ(order.State(), EXPIRED);
}

TEST(Order, ItsClockCanBeTurnedAndHeld) {
    TestOrders game;
    Order& order = game.MakeOrder({10, 10, 10});
    order.SetState(SERVABLE);
    order.Decay(SLOW);
    EXPECT_EQ(order.GetRemainingTime(), 10);
    EXPECT_EQ(order.Speed(), SLOW);
    // Time can be given back only up to the full length: 10 + 100 stops at 30.
    order.AddTime(100);
    EXPECT_EQ(order.GetRemainingTime(), 30);

    // Freezes are kept by name and not counted, so one release undoes both calls.
    order.Freeze("tutorial", true);
    order.Freeze("tutorial", true);
    order.Update(5);
    EXPECT_EQ(order.GetRemainingTime(), 30);
    order.Freeze("tutorial", false);
    order.Update(5);
    EXPECT_EQ(order.GetRemainingTime(), 25);
}

TEST(Order, KeepsItsShareOfTheStageWhenItsGuestBecomesMorePatient) {
    TestOrders game;
    Order& order = game.MakeOrder({10, 10, 10});
    order.SetState(SERVABLE);
    // Fifteen seconds use up the first stage and half of the second. With ten seconds more the
    // second lasts 20, half of it is left, and the third adds 10: 20 in all.
    order.Update(15);
    Patience& patience = game.guest->node->Add<Patience>();
    patience.patience = {0, 10, 0};
    // Setting the field tells nobody, so the order has to be told.
    order.OnPatienceChanged();
    EXPECT_EQ(order.GetRemainingTime(), 20) << "half of the second stage has gone";
    EXPECT_EQ(game.guest->currentOrderConfig.medium, 20);
}

TEST(Order, EarnsWhatItsStageGivesAndChangesWhileItIsPaid) {
    TestOrders game;
    game.modifier.AddModification(ObjectiveType::Gold, "BASE*10");
    EventRecorder events;
    events.Only<Order_Finished, Order_StateChange>();
    events.Show<&Order_StateChange::prevState, &Order_StateChange::state>();
    struct Case {
        float waited;
        bool isGolden;
        int gold;
    } cases[] = {{0, false, 33}, {10, false, 22}, {25, false, 11}, {25, true, 33}};
    for (const Case& each : cases) {
        // The total adds up over orders, so each case starts from nothing.
        game.rewards.total = {};
        Order& order = game.MakeOrder({10, 10, 10});
        order.SetState(SERVABLE);
        if (each.isGolden) order.SetUsedBooster(BoosterName::GuestGoldenOrder);
        order.Update(each.waited);
        // Drops the events up to here, so that only those of the payment are compared.
        events.Take();
        order.SetState(COMPLETE);
        EXPECT_EQ(events.Take(), "Order_Finished, Order_StateChange(SERVABLE COMPLETE)");
        EXPECT_EQ(game.rewards.total[ObjectiveType::Gold], each.gold);
        EXPECT_EQ(order.Reward()[ObjectiveType::Gold], each.gold);
    }
}

TEST(Order, ShowsOneBubbleHoweverOftenItWaits) {
    // Pool and bubble in one, so the order is given this object and each Display is counted here.
    struct Bubbles : Component, IBubblePools, IGuestBubble {
        Ref<IGuestBubble> GetBubble(ServantRole) override { return this; }
        Ref<IGuestBubble> GetBubble(BubbleType) override { return {}; }
        void SetSpriteSets(const BubbleIcons&) override {}
        void Display(IOrder& order) override { shown = &order, ++times; }
        Ref<IOrder> Order() const override { return shown; }
        Ref<IOrder> shown;
        int times = 0;
    };
    TestOrders game;
    Bubbles& bubbles = game.scenes.Stage().AddChild().Add<Bubbles>();
    Order& order = game.MakeOrder({10, 10, 10});
    for (Order_State state : {SERVABLE, IN_SERVICE, SERVABLE}) order.SetState(state);
    EXPECT_EQ(bubbles.times, 1);
    EXPECT_EQ(order.Bubble(), Ref<IGuestBubble>(&bubbles));
}

TEST(Order, MayEndWithTheLevelThatItWins) {
    TestOrders game;
    Order& order = game.MakeOrder({10, 10, 10});
    order.SetState(SERVABLE);
    // The guest loses his order while SetState is still paying for it. After that the test asks
    // only the guest, because the order may be gone.
    game.rewards.onReward = [&] { game.guest->SetOrder({}); };
    order.SetState(COMPLETE);
    EXPECT_FALSE(game.guest->Order());
}

TEST(Order, IsNotNeededToEarnSomething) {
    struct Score : Component, IScoreWidget {
        // Copies the reward during the call, so the check does not depend on how long the order
        // lives.
        void AnimateScores(Ref<Node>, IOrder& order, Ref<IGuestBubble>) override { shown = order.Reward(); }
        OrderReward shown;
    };
    TestOrders game;
    Score& score = game.scenes.Stage().AddChild().Add<Score>();
    OrderReward tip;
    tip.Set(ObjectiveType::Gold, 7);
    GiveRewardInLevel(tip, game.guest->node);
    EXPECT_EQ(score.shown, tip);
    EXPECT_EQ(game.rewards.total, tip);
    EXPECT_EQ(game.rewards.categories, std::vector{RewardOrderCategory::Unknown});
}

TEST(Order, AFormulaThatIsWrongChangesNothing) {
    TestOrders game;
    Order& order = game.MakeOrder({10, 10, 10});
    order.TimeConfigModifier().AddModification("BASE+", "2", "BASE*0.5");
    order.SetState(SERVABLE);
    // The broken formula leaves 10, a plain 2 is added to make 12, and BASE*0.5 adds half to make
    // 15.
    EXPECT_EQ(order.GetRemainingTime(), 10 + 12 + 15);

    FormulaNumericModifier modifier;
    for (auto formula : {"2", "BASE*0.5", "2"}) modifier.AddModification(formula);
    // Takes away one of the two equal formulas: 10 + 2 + 5 = 17.
    modifier.RemoveModification("2");
    EXPECT_EQ(modifier.Modify(10), 17);
    // The amount added is rounded, not the total: half of 5 is 2.5 and counts as 2, so 5 + 2 + 2 =
    // 9. Half of 7 counts as 4, which gives 13.
    EXPECT_EQ(modifier.Modify(5), 9) << "halves go to the even number";
    EXPECT_EQ(modifier.Modify(7), 13);
}

}
