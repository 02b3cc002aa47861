#pragma once
#include "engine/object/Owned.h"
#include "engine/record/OneOf.h"
#include "level/orders/IOrder.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

/// From what orders are made: an item, a room, or a deck that draws one of several. It stands in a file of its own, as
/// assets/orders/OrderJuice.json with {"type": "OrderItemAsset", …}, and is known by its name.
///
/// Both the hotel's list and the trees' variables hold it as std::shared_ptr<OrderAsset>.
class OrderAsset : public Object {
public:
    std::string Name;

    /// None when there is nothing to order.
    virtual Owned<IOrder> CreateOrder(Guest& guest) = 0;
    /// Takes its values from the balance of the location that is played.
    virtual void FillValues() = 0;
    virtual void Describe(Fields&) {}

protected:
    LocationInfoRef locationInfo;
};
using OrderAssetRef = std::shared_ptr<OrderAsset>;

}
