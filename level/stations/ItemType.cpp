/*
 * Answers questions about a kind of item by looking its key up in the Items data on each call.
 */
#include "level/stations/ItemType.h"
#include "engine/Log.h"
#include "engine/asset/DataFile.h"
#include "engine/ui/Templates.h"
#include "level/stations/ItemsConfig.h"
#include <algorithm>

namespace velmora {

// Without the data the answer is an empty record, which means no node, a blank icon and no tags.
static ItemTypeData Know(const std::string& key) {
    const DataFile<ItemsConfig> items("Items");
    return items ? items->itemsTypes.Get(key) : ItemTypeData();
}

Node* ItemType::Instantiate(Node& parent) const {
    const std::string prefab = Know(key).prefab;
    return prefab.empty() ? nullptr : &Templates::Make(prefab, parent);
}

std::string ItemType::Icon() const {
    const ItemTypeData known = Know(key);
    const std::string finer = known.upgradeableIcon.Value();
    return finer.empty() ? known.icon : finer;
}

bool ItemType::IsFood() const {
    const std::vector<ItemTags> tags = Know(key).tags;
    return std::ranges::find(tags, ItemTags::FoodProduct) != tags.end();
}

// Only a kind that has a prefab is warned about; the blank name is still returned.
std::string ItemType::Ghost() const {
    const ItemTypeData known = Know(key);
    if (known.ghost.empty() && !known.prefab.empty())
        Log::Warning("Item type {0} does not have a ghost object. Please set in HotelConfig!", key);
    return known.ghost;
}

}
