#include "level/orders/OrderAssetRef.h"
#include "engine/asset/DataFile.h"
#include "engine/value/Variable.h"
#include "level/orders/OrdersAssetsList.h"

namespace velmora {

static const bool areKnown = (VariableKind::Add<OrderAssetRef>("order"), VariableKind::Add<std::vector<OrderAssetRef>>("orders"),
                              VariableKind::Add<Order_State>("state"), true);

const Ref<OrderAsset>& OrderAssetRef::Get() const {
    if (!asset && !name.empty()) {
        OrdersAssetsList& orders = Inject();
        asset = orders.GetOrder(name);
    }
    return asset;
}

void OrderAssetRef::DescribeValue(Fields& f) {
    f.Value(name);
    TellNamedFile(f, "orders", name);
    asset = {};
}

}
