/*
 * Checks that boosters and costume buffs change the patience of waiting orders, and only of those
 * they are meant for. Each test builds its own hotel, whose container holds the buffs.
 */
#include "level/boosters/CostumeBuffs.h"
#include "level/boosters/RocketBooster.h"
#include "level/boosters/TestCostumes.h"
#include "level/orders/TestOrders.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Rocket, LetsThoseWhoWaitToBeServedBeginAnew) {
    TestOrders hotel;
    Order& order = hotel.MakeOrder({2, 2, 2});
    order.SetState(Order_State::SERVABLE);
    order.Decay(Order_Speed::SLOW);
    RocketBooster::Use(*hotel.guest);
    EXPECT_EQ(order.Speed(), Order_Speed::FAST);
    // The order is slowed again, but now it is being served, so the rocket must leave it SLOW.
    order.Decay(Order_Speed::SLOW);
    order.SetState(Order_State::IN_SERVICE);
    RocketBooster::Use(*hotel.guest);
    EXPECT_EQ(order.Speed(), Order_Speed::SLOW);
}

TEST(CostumeBuffs, GiveThoseWhoWaitTimeForSomebodyWhoWasServedFast) {
    TestOrders hotel;
    // Listens from its construction on, so it must exist before the first event is fired.
    OrderTimeGiverBuffHandler handler(BuffName::ZuvGreenOrderTimeGiver, Order_Speed::FAST, ServantRole::Bellboy, 3);
    Order& waiting = hotel.MakeOrder({10, 10, 10});
    waiting.SetState(Order_State::SERVABLE);
    waiting.Decay(Order_Speed::MEDIUM);
    const float left = waiting.GetRemainingTime();
    // A fresh order matches the handler's speed and role, which leaves the buff as the only
    // difference between the two events.
    Order served;
    EventManager::Fire(Order_Finished{&served});
    EXPECT_EQ(waiting.GetRemainingTime(), left) << "without the buff";
    hotel.game.container.Get<BuffController>().AddBuff(BuffName::ZuvGreenOrderTimeGiver, 60);
    EventManager::Fire(Order_Finished{&served});
    EXPECT_EQ(waiting.GetRemainingTime(), left + 3);
}

TEST(CostumeBuffs, LetGuestsWaitLonger) {
    TestOrders hotel;
    TestCostumes costumes(hotel.game.container, {.moveInOrderAdditionalTime{.slow = 3}, .orderAdditionalTime{.slow = 3}});
    auto& buffs = hotel.game.container.Get<BuffController>();
    Order& order = hotel.MakeOrder({10, 10, 10});
    order.SetState(Order_State::SERVABLE);
    // This order is not for moving in, so the first buff leaves 10 and the second makes it 13.
    for (auto [buff, slow] : {std::pair(BuffName::MoveInOrderAdditionalTime, 10.f), {BuffName::OrderAdditionalTime, 13.f}}) {
        buffs.AddBuff(buff, 60);
        order.OnPatienceChanged();
        EXPECT_EQ(order.Config().slow, slow) << ToText(buff);
    }
    // Moving in gets both: 3 + 3.
    EXPECT_EQ(GetBuffedPatience(true).slow, 6);
}

}
