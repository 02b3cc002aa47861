#pragma once
#include "engine/object/Component.h"
#include "engine/object/Owned.h"
#include "level/orders/OrderAssetRef.h"

namespace velmora {

/// An order that waits for a guest to take it.
class QueuedOrder : public Object {
public:
    explicit QueuedOrder(Ref<OrderAsset> asset) : asset(asset) {}
    const Ref<OrderAsset>& GetOrderAsset() const { return asset; }
    CallbackList<Ref<IOrder>> OnOrderAssigned;   // with what was made from it

private:
    Ref<OrderAsset> asset;
};

/// A guest who waits for an order.
class IQueuedGuest {
public:
    virtual ~IQueuedGuest() = default;
    /// False when he doesn't want this one.
    virtual bool TryAssignOrder(QueuedOrder& queued) = 0;
    virtual Node& Who() const = 0;
};

/// Brings orders and guests together, in the order in which they came. What finds no partner waits. Trees know it by its name.
class OrderQueue : public Component {
public:
    static constexpr std::string_view DefaultQueue = "default";
    ~OrderQueue();
    void Describe(Fields& f) override { f(FIELDS(name, emergencyPack)); }

    /// None, and an error in the log, when the scene has none of that name.
    static Ref<OrderQueue> Get(const std::string& name);
    static Ref<OrderQueue> Find(std::string_view name);   // without the error

    void Add(Ref<IQueuedGuest> guest);
    void Remove(const Ref<IQueuedGuest>& guest);
    /// None when a guest took it at once. It ends when one takes it.
    Ref<QueuedOrder> Add(Owned<QueuedOrder> order);
    void Remove(const Ref<QueuedOrder>& order);
    void ClearOrders();
    void ShuffleOrders();
    std::vector<Ref<OrderAsset>> Orders() const;   // in their turn
    bool Contains(const Node& guest) const;

    /// Guests on their way count on so many of the orders.
    void ReserveOneOrder() { ++reservedOrdersCount; }
    void UnReserveOneOrder() { reservedOrdersCount = std::max(reservedOrdersCount - 1, 0); }
    int ReservedOrdersCount() const { return reservedOrdersCount; }
    int UnReservedOrdersCount() const { return int(orders.size()) - reservedOrdersCount; }

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Reset();
    void RefreshCounters();

    static inline std::vector<OrderQueue*> queues;   // of two with one name the newer one counts
    std::string name{DefaultQueue};
    std::vector<OrderAssetRef> emergencyPack;   // one of them for a guest who finds nothing
    std::vector<Ref<IQueuedGuest>> guests;
    std::vector<Owned<QueuedOrder>> orders;
    int reservedOrdersCount = 0;
};

}
