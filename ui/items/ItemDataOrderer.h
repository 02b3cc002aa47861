#pragma once
#include "engine/record/OrderedMap.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

class Fields;

/// In which order a look shows items: lower ones first, equal ones as they stood. An item's id counts before its kind.
struct ItemDataOrderer {
    OrderedMap<std::string, int> itemDataNameOrders, itemDataTypeOrders;
    int defaultOrder = 0;

    void Describe(Fields& f);
    int GetItemOrder(const ItemVisualData& item) const;
    void OrderItemVisualsInPlace(std::vector<ItemVisualData>& items) const;
};

}
