#pragma once
#include "core/StateController.h"
#include "core/analytics/PurchaseAnalytics.h"
#include "shop/ads/IAdsAdapter.h"

namespace velmora {

namespace state::advertisement {
struct AdsState;
}

class IStateProvider;
class PurchasesController;
struct AdInfoDataSet;
struct AnalyticsInfoDataSet;
template <class T> class ApplicationConfig;

/// Adds up what the ads that a player sees bring in, and tells it in the sums that the statistics ask for.
class AdsAnalyticsController : public StateControllerBase {
public:
    AdsAnalyticsController();
    void PostLoad() override;

    double TotalAdsRevenue() const;   // dollars

private:
    void OnImpression(const AdImpression& shown);
    void UpdateSegment(double revenue);
    void CalcAndSendAnalytics(double revenue);
    void SendAnalyticsWithInApp();
    state::advertisement::AdsState& Saved() const;

    IAdsAdapter& adapter = Inject();
    IStateProvider& state = Inject();
    AnalyticsController& analytics = Inject();
    PurchaseAnalytics& sums = Inject();
    PurchasesController& purchases = Inject();
    ApplicationConfig<AdInfoDataSet>& config = Inject();
    ApplicationConfig<AnalyticsInfoDataSet>& thresholds = Inject();
};

}
