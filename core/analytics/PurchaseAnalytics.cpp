/*
 * Builds the events about money and sends each to the services that take it. The two real-money
 * purchase events go through AddPrice first, which stops them when the currency is blank. Where a
 * sum goes to Attribution, With writes it as a text into a copy, and the number stays in the
 * parameters for the calls that follow.
 */
#include "core/analytics/PurchaseAnalytics.h"
#include "core/analytics/AnalyticsUtils.h"
#include "engine/Log.h"

namespace velmora {

using enum AnalyticsAdapterType;

static constexpr std::size_t MaxStringValueLength = 100;

// Takes the parameters by value, so that the change stays in the returned copy and the caller's
// set keeps its number.
static EventParameters With(EventParameters parameters, const std::string& name, EventValue value) {
    parameters[name] = std::move(value);
    return parameters;
}

// On a blank currency it logs, returns false and leaves the parameters untouched. Otherwise it
// fills them in place, with currency and price set after the base parameters so that these two
// values stand.
bool PurchaseAnalytics::AddPrice(EventParameters& parameters, float price, std::string_view isoCurrency) {
    if (AnalyticsUtils::IsBlank(isoCurrency)) return Log::Error("Analytics 'inAppISOCode' is not valid: {0}", isoCurrency), false;
    parameters = analytics.BaseParameters(std::move(parameters));
    parameters["currency_code"] = isoCurrency;
    parameters["localized_price"] = price;
    return true;
}

// An event without "payer_tier" leaves the tier that the services already know as it is.
void PurchaseAnalytics::SetPlayerTier(const EventParameters& parameters) {
    if (const EventValue* tier = parameters.Find("payer_tier")) analytics.SetUserProperty("payer_tier", *tier);
}

void PurchaseAnalytics::PurchaseEvent(float price, std::string_view isoCurrency, EventParameters parameters) {
    if (!AddPrice(parameters, price, isoCurrency)) return;
    // This goes out before the transaction id is cut below, so Attribution gets the id at full
    // length.
    analytics.SendEventTo({Attribution}, "real_purchase", With(parameters, "localized_price", Format("{0}", price)));
    if (EventValue* transaction = parameters.Find("transaction_id"))
        *transaction = AnalyticsUtils::Cut(transaction->ToText(), MaxStringValueLength);
    SetPlayerTier(parameters);
    analytics.SendEventTo({RemoteAnalytics, Pelk, ConversionTracking}, "real_purchase", parameters);
    analytics.SendEventTo({AdMediation}, "purchase", parameters);
}

void PurchaseAnalytics::FirstPurchaseEvent(float price, std::string_view isoCurrency, EventParameters parameters) {
    if (!AddPrice(parameters, price, isoCurrency)) return;
    SetPlayerTier(parameters);
    analytics.SendEventTo({Attribution}, "first_purchase", With(parameters, "localized_price", Format("{0}", price)));
    analytics.SendEventTo({RemoteAnalytics, Pelk}, "first_purchase", parameters);
    analytics.SendTypedEventTo({EngineAnalytics, SocialNetwork}, "first_purchase", parameters);
}

void PurchaseAnalytics::InAppPurchaseEvent(std::string_view productId, double price, int value, std::string_view currency, int quantity,
                                           EventParameters parameters) {
    parameters = analytics.BaseParameters(std::move(parameters));
    parameters["product_id"] = productId;
    parameters["price"] = price;
    parameters["value"] = value;
    parameters["currency"] = currency;
    parameters["quantity"] = quantity;
    // Sent as typed, so that price, value and quantity can stay numbers.
    analytics.SendTypedEventTo({RemoteAnalytics, Pelk}, "in_app_purchase", std::move(parameters));
}

void PurchaseAnalytics::CrystalExchangeBuy(EventParameters parameters) {
    SetPlayerTier(parameters);
    analytics.SendEventTo({RemoteAnalytics, Pelk}, "crystal_exchange_buy", parameters);
    analytics.SendTypedEventTo({EngineAnalytics, SocialNetwork}, "crystal_exchange_buy", parameters);
    // The move belongs in the last call, because both sends above still read the parameters.
    analytics.SendEventTo({Attribution}, "crystal_exchange_buy", std::move(parameters));
}

void PurchaseAnalytics::TotalRevenueEvent(double localPrice, double priceUsd, std::string_view currency, RevenueType type) {
    EventParameters parameters = analytics.BaseParameters({{"revenue_type", type}, {"currency", currency}, {"value", localPrice}});
    analytics.SendEventTo({Attribution}, "total_revenue", With(parameters, "value", Format("{0}", localPrice)));
    analytics.SendTypedEventTo({RemoteAnalytics, Pelk}, "total_revenue", parameters);
    // One payment is told twice, in the local currency and in dollars. The same set is reused, so
    // these two lines must stay after the sends of the local sum.
    parameters["value"] = priceUsd;
    parameters["currency"] = "USD";
    analytics.SendTypedEventTo({RemoteAnalytics, Pelk}, "total_revenue_usd", std::move(parameters));
}

void PurchaseAnalytics::TotalRevAdsPackEvent(std::string_view name, double revenueUsd, std::string_view country, RevenueType type) {
    analytics.SendCustomEvent(name,
                              {{"revenue_type", type}, {"country", country}, {"currency", "USD"}, {"value", Format("{0}", revenueUsd)}});
}

}
