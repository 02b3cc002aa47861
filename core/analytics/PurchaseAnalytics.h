#pragma once
#include "core/analytics/AnalyticsController.h"

namespace velmora {

ENUM(RevenueType, Purchase, Ads);

/// Tells what the player pays, and what else he brings in. Some services want the sums as texts, others as numbers.
class PurchaseAnalytics {
public:
    /// With real money. The parameters tell the player's tier, "payer_tier", and the store's "transaction_id".
    void PurchaseEvent(float price, std::string_view isoCurrency, EventParameters parameters);
    void FirstPurchaseEvent(float price, std::string_view isoCurrency, EventParameters parameters);
    void InAppPurchaseEvent(std::string_view productId, double price, int value, std::string_view currency, int quantity,
                            EventParameters parameters = {});
    /// Coins for crystals.
    void CrystalExchangeBuy(EventParameters parameters);

    void TotalRevenueEvent(double localPrice, double priceUsd, std::string_view currency, RevenueType type);
    /// The advertisements that the player saw have brought in so much.
    void TotalRevAdsPackEvent(std::string_view name, double revenueUsd, std::string_view country, RevenueType type);

private:
    bool AddPrice(EventParameters& parameters, float price, std::string_view isoCurrency);
    void SetPlayerTier(const EventParameters& parameters);

    AnalyticsController& analytics = Inject();
};

}
