#pragma once
#include "core/events/HotelPlayEvents.h"
#include <array>

namespace velmora {

class IOrder;

/// Counts the orders of a level by how long their guests had waited.
class OrderStatsHandlerBase : public Object {
public:
    OrderStatsHandlerBase();

    int GetStartedOrdersCount(Order_Speed speed) const { return StartedOrders.at(int(speed)); }
    int GetCompletedOrdersCount(Order_Speed speed) const { return CompletedOrders.at(int(speed)); }
    int ExpiredOrdersCount() const { return expiredOrders; }
    int TotalCompletedOrders() const { return CompletedOrders[0] + CompletedOrders[1] + CompletedOrders[2]; }

protected:
    virtual bool CheckCanHandle(const IOrder& order) const = 0;

private:
    void OnOrderStateChanged(const Order_StateChange& e);
    void Reset();

    std::array<int, 3> CompletedOrders{}, StartedOrders{};
    int expiredOrders = 0;
};

/// All orders of one thing.
class OrderStatsHandler : public OrderStatsHandlerBase {
    bool CheckCanHandle(const IOrder& order) const override;
};

/// Those of several.
class MultiOrderStatsHandler : public OrderStatsHandlerBase {
    bool CheckCanHandle(const IOrder& order) const override;
};

/// What the racing car wants at its stops: the show of a Grand Prix.
class GrandPrixAnyMusicShowOrderStatsHandler : public OrderStatsHandlerBase {
protected:
    bool CheckCanHandle(const IOrder& order) const override;
};

/// Where that are two things.
class GrandPrixDoubleMusicShowOrderStatsHandler : public GrandPrixAnyMusicShowOrderStatsHandler {
    bool CheckCanHandle(const IOrder& order) const override;
};
}
