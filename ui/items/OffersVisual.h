#pragma once
#include "engine/asset/DataFile.h"
#include "engine/record/OrderedMap.h"
#include "state/wallet/ItemIds.h"

namespace velmora {

/// The pictures of an item.
struct PayoutIconsStruct {
    std::string BigRef, LittleRef;

    void Describe(Fields& f) { f(FIELDS(BigRef, LittleRef)); }
    void Check() {
        if (LittleRef.empty()) LittleRef = BigRef;   // most are drawn for every size
    }
};

/// All about an item that belongs to no family.
struct PayoutIconsExtended : PayoutIconsStruct {
    std::string CounterPrefix, CounterSuffix;   // around its count. With neither, it shows none
    std::string CounterTerm;                    // a text in its place
    std::string TooltipLocalizeKey;
    std::string OnlyWhile;   // this feature is active; else it isn't shown
    ItemIds::ItemType ItemType = ItemIds::ItemType::Common;

    void Describe(Fields& f) {
        PayoutIconsStruct::Describe(f);
        f(FIELDS(CounterPrefix, CounterSuffix, CounterTerm, TooltipLocalizeKey, OnlyWhile, ItemType));
    }
};

/// What the player can own, as it looks everywhere: assets/offers/OffersVisual.json.
class OffersVisual {
public:
    static constexpr std::string_view folder = "offers";
    void Describe(Fields& f) {
        f(FIELDS(coins, boostersConsumablesIcons, tokensConsumablesIcons, buffsConsumablesIcons, currenciesIcons, CommonItemsMap));
    }
    static const OffersVisual& Get();

    /// Null for an item without a picture.
    const PayoutIconsStruct* Find(std::string_view itemId) const;
    const PayoutIconsExtended* FindCommon(std::string_view itemId) const { return CommonItemsMap.Find(itemId); }

private:
    PayoutIconsStruct coins;
    OrderedMap<BoosterName, PayoutIconsStruct> boostersConsumablesIcons, tokensConsumablesIcons;
    OrderedMap<BuffName, PayoutIconsStruct> buffsConsumablesIcons;
    OrderedMap<CurrencyName, PayoutIconsStruct> currenciesIcons;
    OrderedMap<std::string, PayoutIconsExtended> CommonItemsMap;
};

}
