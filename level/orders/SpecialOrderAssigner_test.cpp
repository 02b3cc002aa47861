/*
 * Checks in a played level which orders turn golden and how often the draw succeeds. Give makes an
 * order, hands it to a guest and fires the event that the assigner listens to, so the order has
 * been judged when it returns. The first test removes chance by having enough golden orders for
 * all; the second measures the chance over many draws.
 */
#include "level/orders/SpecialOrderAssigner.h"
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "level/goals/ObjectivesController.h"
#include "level/orders/Order.h"
#include "level/orders/OrderAsset.h"
#include "level/people/Guest.h"
#include "level/streak/WinStreakController.h"
#include "tests/PlayedLevel.h"

namespace velmora {

struct SpecialOrders : PlayedLevel {
    SpecialOrders() {
        while (Guest::EnabledGuests().empty()) Frames(0.5);
        guest = Guest::EnabledGuests()[0];
    }
    /// Announced as if he had just asked for it.
    Ref<Order> Give(OrderValues values) {
        auto order = Make<Order>();
        order->Initialize(*guest, asset, values);
        // Taken before ownership goes to the guest, since the event and the caller still need the
        // order.
        const Ref<Order> made = &*order;
        guest->SetOrder(std::move(order));
        EventManager::Fire(PerformOrder_OrderAssigned{&*made});
        return made;
    }
    // Orders need an asset to be initialized with, but Give builds them itself, so this one
    // creates none.
    struct NoOrderAsset : OrderAsset {
        Owned<IOrder> CreateOrder(Guest&) override { return nullptr; }
    } asset;
    Ref<Guest> guest;
    WinStreakController& golden = game.Get<WinStreakController>();
    const OrderValues juice{.icon = "🧃", .config = {10, 10, 10}};
};

TEST_F(SpecialOrders, AreAllThatSuitWhenThereIsOneForEach) {
    // With as many golden orders as expected orders, the draw always succeeds, and only the other
    // conditions can refuse.
    golden.GoldenOrdersLeft = GetApproximateOrdersLeft();
    const int all = golden.GoldenOrdersLeft;
    EXPECT_FALSE(Give({.config = {10, 10, 10}})->IsGolden()) << "has no picture";
    EXPECT_FALSE(Give({.icon = "🧃", .config = {std::numeric_limits<float>::infinity()}})->IsGolden()) << "never expires";
    const Ref<Order> order = Give(juice);
    EXPECT_TRUE(order->IsGolden());
    EXPECT_EQ(golden.GoldenOrdersLeft, all - 1);
    EventManager::Fire(PerformOrder_OrderAssigned{&*order});
    EXPECT_EQ(golden.GoldenOrdersLeft, all - 1) << "it is golden already";
    EventManager::Fire(Level_End{});
    EXPECT_FALSE(Give(juice)->IsGolden()) << "the level is over";
}

TEST_F(SpecialOrders, AreSpreadOverTheLevel) {
    const Ref<Order> order = Give(juice);
    const int guests = int(Guest::EnabledGuests().size()), toCome = game.Get<ObjectivesController>().GuestsObjective.TotalGuests() - guests;
    EXPECT_EQ(GetApproximateOrdersLeft(), 3 * toCome + guests);
    int special = 0;
    for (int i = 0; i < 10000; ++i) special += CheckSpecialOrder(*order, 2);
    // Each draw wins with a chance of 2 / left, so 10000 draws give about 20000 / left. The margin
    // of 300 allows for chance.
    EXPECT_NEAR(special, 20000 / GetApproximateOrdersLeft(), 300);
    EXPECT_FALSE(CheckSpecialOrder(*order, 0));
}

}
