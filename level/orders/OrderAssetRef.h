#pragma once
#include "engine/record/Fields.h"
#include "level/orders/OrderAsset.h"

namespace velmora {

/// An order as trees and settings name it: "OrderJuice". The hotel's list is asked when it is first used.
class OrderAssetRef {
public:
    OrderAssetRef(std::string name = "") : name(std::move(name)) {}
    OrderAssetRef(Ref<OrderAsset> asset) : name(asset ? asset->Name : ""), asset(asset) {}

    /// None, and a line in the log, when the hotel has not got it.
    const Ref<OrderAsset>& Get() const;
    /// The same for who only looks: a deck that is in use goes on with its round.
    Ref<OrderAsset> Peek() const;
    bool IsEmpty() const { return name.empty(); }
    bool operator==(const OrderAssetRef& other) const { return name == other.name; }
    void DescribeValue(Fields& f);

private:
    std::string name;
    mutable Ref<OrderAsset> asset;
};

}
