#pragma once
#include "level/orders/Order.h"
#include "level/orders/OrderAsset.h"

namespace velmora {

/// Nothing: it is complete from the start, earns nothing and tells nobody.
class EmptyOrder : public Order {
public:
    EmptyOrder() : Order(Order_State::COMPLETE) {}
};
/// The same, but the task that performs it fails.
class EmptyTaskFailureOrder : public EmptyOrder {};

template <class T> class EmptyOrderAssetOf : public OrderAsset {
public:
    Owned<IOrder> CreateOrder(Guest& guest) override {
        auto order = Make<T>();
        order->Initialize(guest, *this, {});
        return order;
    }
};
class EmptyOrderAsset : public EmptyOrderAssetOf<EmptyOrder> {};
class EmptyTaskFailureOrderAsset : public EmptyOrderAssetOf<EmptyTaskFailureOrder> {};

}
