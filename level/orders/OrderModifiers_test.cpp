/*
 * Checks on a test stage that modifiers work on a live order: one hides and shows the bubble's
 * picture over time, the other changes the patience of an order already under way.
 */
#include "level/orders/OrderModifiers.h"
#include "engine/animator/Animator.h"
#include "level/hud/TestStage.h"
#include "level/orders/OrderTimeCalculator.h"

namespace velmora {

struct OrderModifiers : TestStage {
    OrderModifiers() { Begin({.Gold = 30}); }
    Guest& guest = AddGuest({0, 200});
    OneOf<OrderModifierAsset> Modifier(const std::string& json) {
        OneOf<OrderModifierAsset> made;
        FromJson(json, made);
        return made;
    }
    // Moves the stage and the order together in steps of a tenth of a second, so timers on both
    // sides keep pace.
    void Wait(Order& order, double seconds) {
        for (double t = 0; t < seconds; t += 0.1) Frame(0.1), order.Update(0.1f);
    }
    /// What the bubble shows now.
    std::string Shown(Order& order) { return dynamic_cast<Component&>(*order.Bubble()).node->FindNode("icon")->box.sprite; }
};

TEST_F(OrderModifiers, LetAGuestForgetWhatHeWantsUntilHeRunsOutOfPatience) {
    Order& order = AddOrder(guest, "juice", {10, 10, 10});
    order.Attach(Make<ForgottenOrderModifier>(order, ForgottenOrderTimeData{2, 3}));
    // The modifier acts only on an update in SERVABLE, so the order leaves that state and returns
    // once the modifier is listening.
    order.SetState(Order_State::NON_SERVABLE);
    order.SetState(Order_State::SERVABLE);
    const std::string hidden = "pictures/hud/forgotten";
    Wait(order, 1);
    EXPECT_EQ(Shown(order), "juice");
    // Three seconds in all, past the 2 for which he remembers.
    Wait(order, 2);
    EXPECT_EQ(Shown(order), hidden);
    EXPECT_TRUE(guest.Animator()->GetBool("Think"));
    // Now 5.5 seconds, past 2 + 3, so he has thought it over.
    Wait(order, 2.5);
    EXPECT_EQ(Shown(order), "juice");
    order.Decay(Order_Speed::SLOW);
    // Four seconds would be enough to forget again, were he not in the last stage.
    Wait(order, 4);
    EXPECT_EQ(Shown(order), "juice") << "now he knows it for good";
    order.Renew();
    Wait(order, 3);
    EXPECT_EQ(Shown(order), hidden);
    // The order ends while the picture is hidden, which must bring it back and stop his thinking.
    order.SetState(Order_State::COMPLETE);
    EXPECT_EQ(Shown(order), "juice");
    EXPECT_FALSE(guest.Animator()->GetBool("Think"));
}

TEST_F(OrderModifiers, GiveMoreTimeAtOnceOrWhenItBegins) {
    Order& order = AddOrder(guest, "juice", {10, 10, 10});
    Wait(order, 5);
    // From 10 each, fast becomes 10 + 10 = 20 and slow 10 - 5 = 5. The share already waited stays:
    // 5 of 10 seconds turns into 10 of 20.
    Modifier(R"({"type": "ModifyOrderTime", "fast": "10", "slow": "-5"})")->Modify(order);
    EXPECT_EQ(order.Config().fast, 20);
    EXPECT_EQ(order.Config().slow, 5);
    EXPECT_NEAR(order.StageDecay(), 0.5f, 0.01f) << "he has waited for half of the time";
}

}
