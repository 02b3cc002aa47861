/*
 * Turns each ad impression into analytics events and into sums kept in the saved ads state.
 * OnImpression leads the way: a rewarded ad first sets the player's segment, then the event goes
 * out, then the sum of each configured row grows, then the running totals. A successful purchase
 * reports the rows' sums as they are, without changing them. No sum is held in the controller
 * itself; all go through the state that Saved hands out.
 */
#include "shop/ads/AdsAnalyticsController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "messages/AdsState.h"
#include "messages/PlayerState.h"
#include "shop/ads/AdInfoDataSet.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/AnalyticsInfoDataSet.h"
#include "state/configs/ApplicationConfig.h"
#include <algorithm>

namespace velmora {

static const Installer adsAnalyticsControllerInstaller("AdsAnalyticsController", [](Container& c) {
    c.Single<AdsAnalyticsController>().As<IStateControllerInterface>();
});

static constexpr const char* DefaultCountryKey = "default";

AdsAnalyticsController::AdsAnalyticsController() {
    Listen<&AdsAnalyticsController::OnImpression>(adapter.OnImpression);
    Listen<&AdsAnalyticsController::SendAnalyticsWithInApp>(purchases.OnPurchaseSuccess);
}

// OnImpression calls this again after each ad, so that the property follows the total within a
// session too.
void AdsAnalyticsController::PostLoad() { analytics.SetUserProperty("life_time_value_ads", TotalAdsRevenue()); }

state::advertisement::AdsState& AdsAnalyticsController::Saved() const { return state.State().advertising.OrNew(); }
double AdsAnalyticsController::TotalAdsRevenue() const { return Saved().totalRewardedAdsRevenue; }

void AdsAnalyticsController::OnImpression(const AdImpression& shown) {
    const bool isAskedFor = shown.format == AdFormat::Rewarded;
    if (isAskedFor) UpdateSegment(shown.revenue);
    analytics.SendEvent("ad_impression", {{"ad_platform", adapter.SourceName()},
                                          {"mediation_network", adapter.SourceName()},
                                          {"ad_source", adapter.SourceName()},
                                          {"ad_unit_name", shown.place},
                                          {"ad_placement", shown.place},
                                          {"ad_format", isAskedFor ? "rewarded_video" : "interstitial"},
                                          {"currency", "USD"},
                                          {"value", shown.revenue}});
    sums.TotalRevenueEvent(shown.revenue, shown.revenue, "USD", RevenueType::Ads);
    CalcAndSendAnalytics(shown.revenue);

    // Read before the sums grow, since SendReached gets the total from before and from after this
    // ad, both in cents.
    const double before = TotalAdsRevenue();
    (isAskedFor ? Saved().totalRevenueRewardVideosAds : Saved().totalRevenueInterstitialAds) += shown.revenue;
    // Takes in both formats, whatever its name says; only the two sums above keep them apart.
    Saved().totalRewardedAdsRevenue += shown.revenue;
    StateChangedEvent::Fire();
    PostLoad();
    SendReached(analytics, thresholds.DataSet().analyticsRevenue, before * 100, TotalAdsRevenue() * 100);
}

void AdsAnalyticsController::UpdateSegment(double revenue) {
    // One ad's revenue scaled to a thousand ads: 0.0013 gives 1.3, which falls into a row from 1
    // to 3.
    const double ofAThousand = revenue * 1000;
    const auto& segments = config.DataSet().ecpmSegments;
    const auto segment = std::ranges::find_if(segments, [ofAThousand](const EcpmSegmentInfo& each) {
        // Both ends belong to a row and the first match wins, so with rows 0 to 1 and 1 to 3 a
        // value of 1 takes the first. A maxEcpm of 0 means no upper end.
        return ofAThousand >= double(each.minEcpm) && (each.maxEcpm == 0 || ofAThousand <= double(each.maxEcpm));
    });
    if (segment == segments.end()) return;
    analytics.SendEvent("ironSourceCpmSegment",
                        {{"playerecpm", Format("{0}", revenue)}, {"ironsource_segment", segment->segmentName}});
    Saved().ecpmSegment = segment->segmentName;
}

/// Where a sum has no row for the player's country, he counts as from anywhere, for those that follow too.
void AdsAnalyticsController::CalcAndSendAnalytics(double revenue) {
    std::string country = Saved().country;
    for (const TotalRevAdsInfo& info : config.DataSet().totalRevAdsInfos) {
        if (!info.countriesDictionary.Has(country)) country = DefaultCountryKey;
        const double* enough = info.countriesDictionary.Find(country);
        if (!enough) continue;
        Saved().country = country;
        double& sum = Saved().totalRevAds[info.eventName];
        if (revenue <= 0) return;
        sum += revenue;
        // The whole sum goes out and starts again from 0, the excess included: with a limit of
        // 0.01 and 0.0013 an ad, the seventh gives 0.0091 and the eighth sends 0.0104.
        if (sum >= *enough) sums.TotalRevAdsPackEvent(info.eventName, std::exchange(sum, 0), country, RevenueType::Ads);
    }
}

/// With each purchase all sums are told as they stand.
void AdsAnalyticsController::SendAnalyticsWithInApp() {
    for (const TotalRevAdsInfo& info : config.DataSet().totalRevAdsInfos)
        if (const double* sum = Saved().totalRevAds.Find(info.eventName))
            sums.TotalRevAdsPackEvent(info.eventName, *sum, Saved().country, RevenueType::Ads);
}

}
