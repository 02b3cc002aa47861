#pragma once
#include "messages/AdTypes.h"
#include "state/configs/ConfigDataSet.h"
#include "state/configs/ConfigFilter.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// How often the ads of one place in the game may be watched, by players of one tier.
struct AdInfo {
    AdTypes type{};
    float cooldownHours = 0;               // once so many have been watched; 0: none
    int cooldownIntermediateMinutes = 0;   // after each one before that; 0: none
    int amount = 0;                        // below 1 there are no such ads
    int tier = -1;                         // -1: for those below all tiers, and where no other row fits
    LevelId unlockLevel = LevelId::Start;
    std::string campaignTag;   // of those who came by this campaign
    ConfigFilter Filter;
    void Describe(Fields& f) {
        f(FIELDS(type, cooldownHours, cooldownIntermediateMinutes, amount, tier, unlockLevel, campaignTag, Filter));
    }
};

/// A place in a television's row: one of these presents stands there.
struct TVMilestone {
    int MilestoneId = 0;
    std::vector<std::string> AvailableRewards;   // by their CashId
    void Describe(Fields& f) { f(FIELDS(MilestoneId, AvailableRewards)); }
};

/// So many cards of a reward lie in the deck of ordered ads.
struct AdsOrderRewardDeckItem {
    std::string id;   // its CashId
    int amount = 0;
    void Describe(Fields& f) { f(FIELDS(id, amount)); }
};

/// In minutes: how long after any ad it may come, and how long after the last time when no level was won meanwhile.
struct FlyingAdConfig {
    int rewardedAdInterval = 0, lobbyShowAdTimer = 0;
    std::string skinId;
    void Describe(Fields& f) { f(FIELDS(rewardedAdInterval, lobbyShowAdTimer, skinId)); }
};

/// How often ads may come by themselves.
struct InterstitialAdInfo {
    std::string id, placement;
    int cooldownMinutes = 0;
    int limit = 0;   // a day
    int daysAfterInstall = 0;
    bool showNoAdsWindow = false;   // offers to be rid of them, for so many days
    int noAdsWindowLifeTimeDay = 0;
    std::string campaignTag;
    ConfigFilter Filter;
    void Describe(Fields& f) {
        f(FIELDS(id, placement, cooldownMinutes, limit, daysAfterInstall, showNoAdsWindow, noAdsWindowLifeTimeDay, campaignTag, Filter));
    }
};

/// Players by what a thousand ads for them bring in, in dollars.
struct EcpmSegmentInfo {
    std::string segmentName;
    float minEcpm = 0, maxEcpm = 0;   // both belong to it; 0: no upper bound
    void Describe(Fields& f) { f(FIELDS(segmentName, minEcpm, maxEcpm)); }
};

/// An event that tells what ads have brought in, each time when it is so much.
struct TotalRevAdsInfo {
    std::string eventName;
    OrderedMap<std::string, double> countriesDictionary;   // dollars, by country; "default" for all others
    void Describe(Fields& f) { f(FIELDS(eventName, countriesDictionary)); }
};

/// What films on an expedition bring, in energy. Those without a row of their own have that of "Default".
struct ExpeditionAdSetting {
    std::string eventId;
    int expClockTimerSec = 0;   // how long the alarm clock rings
    int expClockEnergy = 0, expShopOfferEnergy = 0, expGiftboxEnergy = 0;
    bool IsEmpty() const { return expClockEnergy <= 0 && expShopOfferEnergy <= 0 && expGiftboxEnergy <= 0; }
    void Describe(Fields& f) { f(FIELDS(eventId, expClockTimerSec, expClockEnergy, expShopOfferEnergy, expGiftboxEnergy)); }
};

struct AdInfoDataSet : ConfigDataSet {
    std::vector<AdInfo> adInfoData;
    std::vector<std::string> availableCampaignsTags;
    std::vector<TVMilestone> tvMilestones, uniqueHotelTVMilestones;
    std::vector<CashData> tvRewards, uniqueHotelTVRewards;
    std::vector<InterstitialAdInfo> interstitialAdInfos;
    FlyingAdConfig flyingAdConfig;
    std::vector<CashData> flyingAdRewards;
    std::vector<CashData> adOrderRewards;
    std::vector<AdsOrderRewardDeckItem> adOrderRewardsDeck;
    std::vector<EcpmSegmentInfo> ecpmSegments;   // the first that fits
    std::vector<TotalRevAdsInfo> totalRevAdsInfos;
    std::vector<ExpeditionAdSetting> expeditionAdSettings;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(adInfoData, availableCampaignsTags, tvMilestones, tvRewards, uniqueHotelTVMilestones, uniqueHotelTVRewards, adOrderRewards,
                 adOrderRewardsDeck, flyingAdConfig, flyingAdRewards, interstitialAdInfos, ecpmSegments, totalRevAdsInfos,
                 expeditionAdSettings));
    }
    void Check() const;   // refuses presents that are not there
    void MergeWithOverriding(const ConfigDataSet& other) override;

    /// The player's tier first, then the nearest below it. Null where there are no such ads.
    const AdInfo* GetAdInfo(AdTypes type, int playerTier, std::string_view campaignTag, std::string_view platform) const;
};

}
