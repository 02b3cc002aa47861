#pragma once
#include "engine/object/Inject.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

class OffersController;
struct WebViewBankSelectorDataSet;
template <class T> class ApplicationConfig;

/// The money of a country.
struct InAppCountryData {
    std::string CountryCodeA2, CurrencyCode;
    void Describe(Fields& f) { f(FIELDS(CountryCodeA2, CurrencyCode)); }
};

/// What the game sells for money, by the store's ids.
struct InAppsDataSet : ConfigDataSet {
    OrderedMap<std::string, CashData> InApps;
    std::vector<InAppCountryData> countries;

    /// Null for a country that is not listed.
    const InAppCountryData* GetCountryDataFromCountryIso(std::string_view countryCode) const;

    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(InApps, countries));
    }
    void Check() const;   // refuses a product without a price, and a country that is there twice
};

/// All products with their prices in dollars: those of the data set, and what the offers name besides.
class InAppProducts {
public:
    const OrderedMap<std::string, int>& DollarPrices();
    std::optional<int> TryGetDollarPrice(std::string_view inAppId);

private:
    ApplicationConfig<InAppsDataSet>& config = Inject();
    ApplicationConfig<WebViewBankSelectorDataSet>& webBank = Inject();
    Lazy<OffersController> offers = Inject();
    OrderedMap<std::string, int> prices;
};

}
