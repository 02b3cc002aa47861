/*
 * Counts started, completed and expired orders as their state changes. The base class listens and
 * counts, and each handler decides through CheckCanHandle which orders are its own. An order may
 * be counted by several handlers, since each keeps its own numbers, and all of them begin again
 * when a level starts.
 */
#include "level/goals/OrderStats.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "engine/object/Container.h"
#include "level/orders/MultiOrder.h"
#include "level/orders/Order.h"
#include <numeric>

namespace velmora {

static const Installer orderStatsHandlerInstaller("OrderStatsHandlerInstaller", [](Container& c) {
    c.Single<MultiOrderStatsHandler>();
    c.Single<OrderStatsHandler>();
    c.Single<GrandPrixAnyMusicShowOrderStatsHandler>();
    c.Single<GrandPrixDoubleMusicShowOrderStatsHandler>();
});

// CheckCanHandle is pure virtual here, so it must not be called from this constructor; it is asked
// later, when an event comes.
OrderStatsHandlerBase::OrderStatsHandlerBase() {
    Listen<&OrderStatsHandlerBase::OnOrderStateChanged>();
    Listen<Level_Started, &OrderStatsHandlerBase::Reset>();
}

void OrderStatsHandlerBase::Reset() {
    CompletedOrders = StartedOrders = {};
    expiredOrders = 0;
}

void OrderStatsHandlerBase::OnOrderStateChanged(const Order_StateChange& e) {
    // An event that repeats the same state is dropped, so that it can't count an order twice.
    if (!e.order || e.state == e.prevState || !CheckCanHandle(*e.order)) return;
    // The speed is read at the moment of the change, so an order may start in one slot and
    // complete in another. There are three slots, and at() throws for a speed outside 0 to 2.
    if (e.state == Order_State::COMPLETE) ++CompletedOrders.at(int(e.order->Speed()));
    if (e.state == Order_State::IN_SERVICE) ++StartedOrders.at(int(e.order->Speed()));
    if (e.state == Order_State::EXPIRED) ++expiredOrders;
}

bool MultiOrderStatsHandler::CheckCanHandle(const IOrder& order) const { return dynamic_cast<const MultiOrder*>(&order); }
bool OrderStatsHandler::CheckCanHandle(const IOrder& order) const {
    // Leaves out a MultiOrder even where it is an Order too, so that this handler and
    // MultiOrderStatsHandler share none.
    return dynamic_cast<const Order*>(&order) && !dynamic_cast<const MultiOrder*>(&order);
}

bool GrandPrixAnyMusicShowOrderStatsHandler::CheckCanHandle(const IOrder& order) const {
    return order.Asset() && order.Asset()->Name.starts_with("Pit");
}
bool GrandPrixDoubleMusicShowOrderStatsHandler::CheckCanHandle(const IOrder& order) const {
    return GrandPrixAnyMusicShowOrderStatsHandler::CheckCanHandle(order) && dynamic_cast<const MultiOrder*>(&order);
}
}
