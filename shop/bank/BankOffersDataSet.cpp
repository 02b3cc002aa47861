/*
 * Ties the bank's lots to their settings and to the samples that draw them. The Describe methods
 * list the fields to be read. Check refuses a data set that names a look which ShopLotSamplesAsset
 * does not have.
 */
#include "shop/bank/BankOffersDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<BankOffersDataSet> settings("BankOffersSettings");

void BankOfferData::Describe(Fields& f) {
    f(FIELDS(OfferId, Priority, Lifetime, Cooldown, Quantity, LotViewSmall, LotViewBig, OfferShowPlace, Disabled, IgnoreFilter, Conditions,
             Filter));
}

void BankOffersDataSet::Describe(Fields& f) {
    BaseOffersDataSet::Describe(f);
    f(FIELDS(offers, offersTierDecays, presetsDictionary));
}

// An empty view passes, so a lot shown in one half need not name a look for the other.
void BankOffersDataSet::Check() {
    BaseOffersDataSet::Check();
    const ShopLotSamplesAsset& samples = ShopLotSamplesAsset::Get();
    for (const BankOfferData& lot : offers)
        for (const std::string& view : {lot.LotViewSmall, lot.LotViewBig})
            if (!view.empty() && !samples.LotSamples.Has(view))
                throw std::runtime_error("the bank has no lots that look like \"" + view + "\"");
}

const BankOfferData* BankOffersDataSet::FindOffer(std::string_view id) const { return FindBy(offers, id, &BankOfferData::OfferId); }

// Both statics are made at the first call. Without the file the default serves: it has no samples,
// so Check then throws for a lot that names a view.
const ShopLotSamplesAsset& ShopLotSamplesAsset::Get() {
    static const DataFile<ShopLotSamplesAsset> asset("ShopLotSamplesAsset");
    static const ShopLotSamplesAsset nothing;
    return asset ? *asset : nothing;
}

}
