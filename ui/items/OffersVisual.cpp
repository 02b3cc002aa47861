/*
 * Gives access to the one shared table of item pictures and finds an item's entry by the family of
 * its id.
 */
#include "ui/items/OffersVisual.h"

namespace velmora {

const OffersVisual& OffersVisual::Get() {
    static const DataFile<OffersVisual> asset("OffersVisual");
    static const OffersVisual nothing;
    return asset ? *asset : nothing;
}

const PayoutIconsStruct* OffersVisual::Find(std::string_view itemId) const {
    // The first family that knows the id decides: a booster missing from its map gives null and
    // isn't looked for among the common items.
    if (auto booster = ItemIds::TryGetBoosterName(itemId)) return boostersConsumablesIcons.Find(*booster);
    if (auto token = ItemIds::TryGetTokenName(itemId)) return tokensConsumablesIcons.Find(*token);
    if (auto buff = ItemIds::TryGetBuffName(itemId)) return buffsConsumablesIcons.Find(*buff);
    if (auto currency = ItemIds::TryGetCurrencyName(itemId)) return currenciesIcons.Find(*currency);
    if (ItemIds::TryGetCoinsRegion(itemId)) return &coins;
    return FindCommon(itemId);
}

}
