#pragma once
#include "core/StateController.h"
#include "core/analytics/EventParameters.h"
#include "shop/purchases/PurchasesController.h"

namespace velmora {

class AnalyticsController;
class OffersAvgBillCalculator;
class PurchaseAnalytics;

/// Tells what the player buys, and what kind of payer he is.
class PurchasingAnalyticsController : public StateControllerBase {
public:
    PurchasingAnalyticsController();
    void PostLoad() override;

    /// Each window of an offer tells that it was seen: statistics, and the conditions that count it.
    void OfferWindowShow(const Offer& offer, std::string_view source, const EventParameters& more = {});

private:
    void OnPurchaseSuccess(const OfferPtr& offer, const PurchaseRequest& request, const Payment& payment);
    void OnCrystalExchangeBuy(const OfferPtr& offer, const std::string& source);
    void UpdatePayer();

    AnalyticsController& analytics = Inject();
    PurchaseAnalytics& events = Inject();
    PurchasesController& purchases = Inject();
    OffersController& offers = Inject();
    OffersAvgBillCalculator& avgBill = Inject();
    WalletController& wallet = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
};

}
