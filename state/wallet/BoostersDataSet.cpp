/*
 * Reads the config of booster packs and joins its sheets. Describe names the fields to fill, then
 * Check matches each pack with its price and builds the map that Boosters() returns, which stays
 * empty until then. A wrong entry stops Check with an exception that names it.
 */
#include "state/wallet/BoostersDataSet.h"
#include "engine/Format.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<BoostersDataSet> settings("BoostersSettings");

void BoostersDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(sheetBoostersDataList, sheetBoostersPricesDataList, infiniteBuffsList, hotelBuffsList, guestBoosterDataList,
             boosterShopItemList));
}

void BoostersDataSet::Check() {
    // Without this a second Check on the same object would refuse its own packs as duplicates.
    boosters.Clear();
    for (const SheetBoosterData& pack : sheetBoostersDataList) {
        // The sheet leaves out the ending of the item id: "Rocket" is looked up as
        // "RocketBooster".
        const std::optional<BoosterName> booster = ItemIds::TryGetBoosterName(pack.Name + "Booster");
        if (!booster) throw std::runtime_error("there is no booster \"" + pack.Name + "\"");
        if (boosters.Has(*booster)) throw std::runtime_error("two packs of the booster \"" + pack.Name + "\"");
        // Packs may share a price; if an id stands twice in the price sheet, the first one counts.
        const auto price = std::ranges::find(sheetBoostersPricesDataList, pack.PriceId, &CashData::CashId);
        if (price == sheetBoostersPricesDataList.end() || pack.PackAmount < 1)
            throw std::runtime_error("the pack of \"" + pack.Name + "\" has no price or no content");
        boosters[*booster] = {*price, pack.PackAmount};
    }
    for (const BoosterShopItemData& item : boosterShopItemList)
        if (item.price.IsEmpty() || item.reward.IsEmpty())
            throw std::runtime_error(Format("the journal's booster {0} has no price or no content", item.booster));
}

bool BoostersDataSet::IsBuffInfinite(BuffName buff) const { return std::ranges::find(infiniteBuffsList, buff) != infiniteBuffsList.end(); }
bool BoostersDataSet::IsHotelBuff(BuffName buff) const { return std::ranges::find(hotelBuffsList, buff) != hotelBuffsList.end(); }

}
