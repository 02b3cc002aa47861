#include "level/boosters/RocketBooster.h"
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
    order.Decay(Order_Speed::SLOW);
    order.SetState(Order_State::IN_SERVICE);
    RocketBooster::Use(*hotel.guest);
    EXPECT_EQ(order.Speed(), Order_Speed::SLOW);
}

}
