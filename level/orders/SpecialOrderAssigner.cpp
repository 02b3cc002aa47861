/*
 * Lets features such as the golden orders mark some of the orders that guests receive during a
 * level. Each assigned order is offered to each feature in turn. The chance is the number a
 * feature has left over the number of orders still expected, so the marks spread out instead of
 * going to the first guests.
 */
#include "level/orders/SpecialOrderAssigner.h"
#include "core/Installer.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/object/Container.h"
#include "level/goals/ObjectivesController.h"
#include "level/orders/MoveInOrder.h"
#include "level/people/Guest.h"
#include "level/streak/WinStreakController.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static constexpr int minOrdersForNotSpawned = 3;   // that a guest who has not come yet will have

static const Installer specialOrderAssignerInstaller("SpecialOrderAssigner", [](Container& c) {
    c.Single<GoldenOrders>().As<ISpecialOrders>();
    c.Single<SpecialOrderAssigner>().As<IStateControllerInterface>();
});

SpecialOrderAssigner::SpecialOrderAssigner() {
    Listen<Level_Prepare, &SpecialOrderAssigner::HandleLevelPrepare>();
    Listen<Level_End, &SpecialOrderAssigner::HandleLevelEnd>();
    Listen<&SpecialOrderAssigner::HandleOrderAssigned>();
}

void SpecialOrderAssigner::HandleOrderAssigned(const PerformOrder_OrderAssigned& e) {
    if (!isLevel || !e.Order) return;
    for (ISpecialOrders& feature : features)
        if (CheckSpecialOrder(*e.Order, feature.LeftFor(*e.Order))) feature.Mark(*e.Order);
}

int GetApproximateOrdersLeft() {
    ObjectivesController& objectives = Inject();
    const IGuestObjective& guests = objectives.GuestsObjective;
    // With 10 guests in all, 4 of them spawned and 3 of those counted below, this gives 6 * 3 + 3
    // = 21.
    int left = std::max(0, guests.TotalGuests() - guests.GuestsSpawned()) * minOrdersForNotSpawned;   // some levels count none
    for (const Guest* guest : Guest::EnabledGuests()) {
        const auto* order = guest->Order() ? dynamic_cast<const MoveInOrder*>(&*guest->Order()) : nullptr;
        // A guest who is evicted or moving out will order nothing more.
        left += !guest->IsEvicted() && !(order && order->IsMoveOut());
    }
    return left;
}

bool CheckSpecialOrder(const IOrder& order, int specialOrderLeft) {
    if (order.GetRewardOrderCategory() == RewardOrderCategory::MultiOrder) return false;
    const int ordersLeft = GetApproximateOrdersLeft();
    const bool isOneLeft = specialOrderLeft >= 1 && ordersLeft >= 1;
    // With 2 left for 20 orders, a draw below 0.1 wins. Once as many are left as orders, each
    // suitable one wins.
    const bool isDrawn = Random::Shared().Float(0, 1) * float(ordersLeft) < float(specialOrderLeft) || specialOrderLeft >= ordersLeft;
    return isOneLeft && isDrawn && std::isfinite(order.InitialTimeConfig().fast) && !order.Icon().empty();
}

// An order that is golden already gets 0, so it cannot use up a second one.
int GoldenOrders::LeftFor(const IOrder& order) const { return order.IsGolden() ? 0 : streak.GoldenOrdersLeft; }

void GoldenOrders::Mark(IOrder& order) {
    order.SetGolden();
    // The decrement inside this call is what counts the order; without the message the number
    // would never fall.
    Log::Info("WinStreak. GoldenOrder Assigned. GoldenOrdersLeft:{0}", --streak.GoldenOrdersLeft);
}

}
