#pragma once
#include "engine/tree/TreeTask.h"
#include "engine/tree/Var.h"
#include "level/orders/OrderQueue.h"

namespace velmora {

/// Puts an order into a queue, and waits until a guest has taken it; not so an instant one.
class IssueOrder : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(orderAsset, orderQueue, instantAction)); }

private:
    void OnStart() override;
    TaskStatus OnUpdate() override;
    void OnEnd() override;

    Var<OrderAssetRef> orderAsset;
    Var<std::string> orderQueue;
    bool instantAction = false;
    Ref<OrderQueue> queue;
    Ref<QueuedOrder> queued;   // until somebody takes it
};

/// One of several that chance picks. Each may come only so often, and only so many at a time.
class IssueRandomOrderShared : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(orders, orderQueue, instantAction)); }

private:
    struct OrderInfo {
        Var<OrderAssetRef> orderAsset;
        Var<bool> limited;
        Var<int> limit;   // how many are left
        Var<bool> limitConcurrent;
        Var<int> existingConcurrentOrders, maximalConcurrentOrders;

        bool IsAvailable() const { return !orderAsset->IsEmpty() && !(*limited && *limit <= 0); }
        bool HasRoom() const { return !*limitConcurrent || *existingConcurrentOrders < *maximalConcurrentOrders; }
        void Describe(Fields& f) {
            f(FIELDS(orderAsset, limited, limit, limitConcurrent, existingConcurrentOrders, maximalConcurrentOrders));
        }
    };
    /// One that was put into the queue, and counts among those that exist until it ends.
    class Issued : public Object {
    public:
        Issued(QueuedOrder& queued, OrderInfo& info) : queued(&queued), info(info) { Listen<&Issued::OnAssigned>(queued.OnOrderAssigned); }
        Ref<QueuedOrder> queued;
        bool isAssigned = false, hasEnded = false;

    private:
        void OnAssigned(const Ref<IOrder>& order);
        void OnEnded();
        OrderInfo& info;
    };

    OrderInfo* Pick();
    void Issue(OrderInfo& info);
    void OnStart() override;
    TaskStatus OnUpdate() override;
    void OnEnd() override;

    std::vector<OrderInfo> orders;
    Var<std::string> orderQueue;
    bool instantAction = false;
    std::vector<Owned<Issued>> issued;
    Ref<Issued> current;
};

/// Fills a queue anew with so many orders, and leaves them there.
class FillOrderQueue : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(orders, totalCount, filler, orderQueue, shuffle)); }
    const std::string& QueueName() const { return *orderQueue; }
    int PlannedOrders() const;

private:
    struct OrderCount {
        Var<OrderAssetRef> order;
        Var<int> count;
        void Describe(Fields& f) { f(FIELDS(order, count)); }
    };

    TaskStatus OnUpdate() override;

    std::vector<OrderCount> orders;
    Var<int> totalCount;
    OrderAssetRef filler;   // when those have been used up
    Var<std::string> orderQueue;
    Var<bool> shuffle{true};
};

}
