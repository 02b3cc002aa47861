#pragma once
#include "level/upgrades/UpgradeableValues.h"

namespace velmora {

ENUM(ItemTags, Cleaner, Gift, FoodProduct, Eating, Drinking, Addition, Raw);

/// What the game knows of one kind of thing.
struct ItemTypeData {
    std::string prefab;                // a template: the thing in somebody's hands
    std::string icon;                  // a picture, in hands, bubbles and hints
    UpgradeableIcon upgradeableIcon;   // in its place, as soon as the player has the upgrade
    std::string ghost;                 // a template that stands where one is awaited
    std::vector<ItemTags> tags;

    void Describe(Fields& f) { f(FIELDS(prefab, icon, upgradeableIcon, ghost, tags)); }
};

/// All things that people carry in hotels, their luggage too, by key: assets/items/Items.json.
struct ItemsConfig {
    static constexpr std::string_view folder = "items";
    void Describe(Fields& f) { f(FIELDS(itemsTypes)); }

    OrderedMap<std::string, ItemTypeData> itemsTypes;
};

}
