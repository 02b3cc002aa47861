#pragma once
#include "level/orders/OrderQueue.h"
#include "level/orders/PerformOrder.h"

namespace velmora {

/// The guest takes the next order of a queue, and waits there until one comes.
class DirectedOrder : public PerformOrder, public IQueuedGuest {
public:
    void Describe(Fields& f) override;
    bool TryAssignOrder(QueuedOrder& queued) override;
    Node& Who() const override { return Own(); }

protected:
    void OnStart() override;
    TaskStatus OnUpdate() override;
    void OnEnd() override;

private:
    void ApplyOrderModifiers(IOrder& made) override;

    bool isWaiting = false;
    Var<int> forgetfulOrdersCount;   // so many of his next ones he forgets from time to time
    Var<std::string> orderQueue;
    Var<std::vector<OrderAssetRef>> filter;   // what he doesn't want
};

/// From now on the guest doesn't want this again.
class FilterOrder : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(order)); }

private:
    TaskStatus OnUpdate() override;
    OrderAssetRef order;
};

}
