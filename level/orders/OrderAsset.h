#pragma once
#include "engine/object/Owned.h"
#include "engine/record/OneOf.h"
#include "level/orders/IOrder.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

class HotelLocationInfosFacade;
class IUpgradeTiers;
class OrdersAssetsList;
class ProgressControllerFacade;

/// From what orders are made: an item, a room, or a deck that draws one of several. It stands in a file of its own, as
/// assets/orders/OrderJuice.json with {"type": "OrderItemAsset", …}, and is known by its name.
class OrderAsset : public Object {
public:
    std::string Name;

    /// None when there is nothing to order.
    virtual Owned<IOrder> CreateOrder(Guest& guest) = 0;
    /// Takes its values from the balance of the hotel that is played. What that does not say stays.
    virtual void FillValues() {}
    virtual void Describe(Fields& f) {}

    /// What the level takes off the times of orders whose times it may reduce.
    OrderTimeConfig LevelTimeReduce(OrderTimeConfig LevelInfo::*reduce) const;

protected:
    const LocationBalanceInfo& Balance() const;
    /// The record of this asset's own name; none and a line in the log when the balance has none.
    template <class Data> const Data* FindData(const std::vector<Data>& records) const {
        for (const Data& data : records)
            if (data.Name == Name) return &data;
        LogMissingData();
        return nullptr;
    }

    bool isTimeReduced = false;
    Lazy<OrdersAssetsList> orders = Inject();
    Lazy<IUpgradeTiers> upgrades = Inject();

private:
    void LogMissingData() const;

    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
};

}
