/*
 * Checks the products and countries of the settings, and gathers the dollar prices of what is sold
 * for money. The prices come from three places: the offers, the web bank and the data set. They
 * are merged at the first request and kept for later ones, so LocalStore and others can ask by
 * product id.
 */
#include "shop/purchases/InAppsDataSet.h"
#include "core/Installer.h"
#include "core/utils/EnumerableExtensions.h"
#include "shop/OffersController.h"
#include "shop/webbank/WebViewBankSelectorController.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

static const SettingsEntry<InAppsDataSet> settings("InAppsSettings");
static const Installer inAppProductsInstaller("InAppProducts", [](Container& c) { c.Single<InAppProducts>(); });

const InAppCountryData* InAppsDataSet::GetCountryDataFromCountryIso(std::string_view countryCode) const {
    return FindBy(countries, countryCode, &InAppCountryData::CountryCodeA2);
}

void InAppsDataSet::Check() const {
    for (const auto& [id, product] : InApps)
        if (product.DollarPrice <= 0) throw std::runtime_error("the product \"" + id + "\" has no price");
    for (const InAppCountryData& country : countries)
        if (GetCountryDataFromCountryIso(country.CountryCodeA2) != &country)
            throw std::runtime_error("the country \"" + country.CountryCodeA2 + "\" is there twice");
}

const OrderedMap<std::string, int>& InAppProducts::DollarPrices() {
    // Once filled, the list is not built again. An empty one is, at the next call.
    if (!prices.IsEmpty()) return prices;
    for (const OfferPtr& offer : offers->Offers())
        if (offer->IsInApp()) prices[offer->Price.CashId] = offer->Price.DollarPrice;
    for (const WebViewOfferSettings& there : webBank.DataSet().offers) prices[there.Price.CashId] = there.Price.DollarPrice;
    // The order decides who wins: a later source overwrites an earlier one, so if an offer says 5
    // and the data set 10 for the same id, the price is 10.
    for (const auto& [id, product] : config.DataSet().InApps) prices[id] = product.DollarPrice;
    return prices;
}

std::optional<int> InAppProducts::TryGetDollarPrice(std::string_view inAppId) {
    const int* price = DollarPrices().Find(inAppId);
    return price ? std::optional(*price) : std::nullopt;
}

}
