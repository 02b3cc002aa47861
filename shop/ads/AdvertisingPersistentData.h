/*
 * Keeps what the game remembers about advertising, such as the interstitial limits, the no-ads
 * window and the switch for the campaign tag. Describe hands the fields to a Fields visitor. Code
 * that has the provider injected reads the record through Data() and changes it through Set() with
 * a pointer to the member, as PlayerAttributionInfo does.
 */
#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

/// Dates are written as "dd/MM/yyyy".
struct AdvertisingPersistentDataBase : PersistentDataBase {
    static constexpr std::string_view File = "Advertising";
    static constexpr int LocalVersion = 1;
    std::vector<std::string> adsOrderReceivedRewardIds;
    bool autoTagTcpiEnabled = false;
    int interstitialAdViewLimit = 0;   // still allowed today
    std::string lastInterstitialAdViewLimitUpdateTime;
    std::string lastInterstitialAdInfoId;
    std::string endInterstitialNoAdsWindowLifetime;
    bool interstitialNoAdsWindowActivate = false;
    bool interstitialShownFirstTime = false;
    bool interstitialSkipCheckDaysPassedAfterInstall = false;
    bool useInterstitialInsteadOfRewarded = false;
    int noAdsWindowLifeTimeDay = 0;
    // A new field must be added to this list too, or whatever walks the record through Describe
    // won't see it.
    void Describe(Fields& f) {
        f(FIELDS(adsOrderReceivedRewardIds, autoTagTcpiEnabled, interstitialAdViewLimit, lastInterstitialAdViewLimitUpdateTime,
                 lastInterstitialAdInfoId, endInterstitialNoAdsWindowLifetime, interstitialNoAdsWindowActivate, interstitialShownFirstTime,
                 interstitialSkipCheckDaysPassedAfterInstall, useInterstitialInsteadOfRewarded, noAdsWindowLifeTimeDay));
    }
};

using AdvertisingPersistentDataProvider = PersistentDataProvider<AdvertisingPersistentDataBase>;

}
