/*
 * Sorts items for display by configured numbers, looked up by id first and by kind second.
 */
#include "ui/items/ItemDataOrderer.h"
#include "engine/record/Fields.h"
#include <algorithm>

namespace velmora {

void ItemDataOrderer::Describe(Fields& f) { f(FIELDS(itemDataNameOrders, itemDataTypeOrders, defaultOrder)); }

int ItemDataOrderer::GetItemOrder(const ItemVisualData& item) const {
    // With 5 for its id and 2 for its kind, an item gets 5; without the id 2, and with neither
    // defaultOrder.
    return itemDataNameOrders.Get(item.ItemName, itemDataTypeOrders.Get(ToText(item.ItemType), defaultOrder));
}

void ItemDataOrderer::OrderItemVisualsInPlace(std::vector<ItemVisualData>& items) const {
    std::ranges::stable_sort(items, {}, [this](const ItemVisualData& item) { return GetItemOrder(item); });
}

}
