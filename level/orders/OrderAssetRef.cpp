/*
 * Resolves an order's name through the hotel's list at first use, and makes such references known
 * as variables.
 */
#include "level/orders/OrderAssetRef.h"
#include "engine/asset/DataFile.h"
#include "engine/value/Variable.h"
#include "level/orders/OrdersAssetsList.h"

namespace velmora {

static const bool orderAssetRefAreKnown =
    (VariableKind::Add<OrderAssetRef>("order"), VariableKind::Add<std::vector<OrderAssetRef>>("orders"),
     VariableKind::Add<Order_State>("state"), true);

const Ref<OrderAsset>& OrderAssetRef::Get() const {
    if (!asset && !name.empty()) {
        OrdersAssetsList& orders = Inject();
        asset = orders.GetOrder(name);
    }
    return asset;
}

// Does not keep what it finds, so a later Get() still asks the list itself.
Ref<OrderAsset> OrderAssetRef::Peek() const {
    if (asset || name.empty()) return asset;
    OrdersAssetsList& orders = Inject();
    const Ref<OrderAsset> known = orders.Find(name);
    return known ? known : orders.GetOrder(name);
}

void OrderAssetRef::DescribeValue(Fields& f) {
    f.Value(name);
    TellNamedFile(f, "orders", name);
    // The name may have changed, and the old asset would otherwise be returned for it.
    asset = {};
}

}
