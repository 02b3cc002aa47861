/*
 * Checks the ad settings, merges a variant into them and finds the row that holds for a player.
 * Check throws at the first reward id that leads nowhere, so code that draws by id may count on
 * finding it.
 */
#include "shop/ads/AdInfoDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "state/configs/MergeUtils.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <stdexcept>
#include <tuple>

namespace velmora {

static const SettingsEntry<AdInfoDataSet> ads("AdInfoSettings");

static void CheckReward(const std::string& id, const std::vector<CashData>& rewards) {
    const auto* reward = FindBy(rewards, id, &CashData::CashId);
    // A reward that exists but holds nothing is refused as well.
    if (!reward || reward->IsEmpty()) throw std::runtime_error("ads: there is no reward " + id);
}

static void CheckRewards(const std::vector<TVMilestone>& row, const std::vector<CashData>& rewards) {
    for (const TVMilestone& place : row) {
        if (place.AvailableRewards.empty()) throw std::runtime_error(Format("television: place {0} has no present", place.MilestoneId));
        for (const std::string& id : place.AvailableRewards) CheckReward(id, rewards);
    }
}

void AdInfoDataSet::Check() const {
    CheckRewards(tvMilestones, tvRewards);
    CheckRewards(uniqueHotelTVMilestones, uniqueHotelTVRewards);
    for (const AdsOrderRewardDeckItem& card : adOrderRewardsDeck) CheckReward(card.id, adOrderRewards);
}

void AdInfoDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    const AdInfoDataSet* variant = MergeUtils::CheckConfigType<AdInfoDataSet>(other);
    if (!variant) return;
    // Rows of both sets are matched by these four values together. No other list is merged here.
    MergeUtils::MergeWithOverriding(adInfoData, variant->adInfoData, [](const AdInfo& ad) {
        return std::tuple(ad.type, ad.tier, ad.campaignTag, ad.Filter.FilterPlatform);
    });
}

const AdInfo* AdInfoDataSet::GetAdInfo(AdTypes type, int playerTier, std::string_view campaignTag, std::string_view platform) const {
    const int tier = std::max(playerTier, -1);
    const AdInfo *ofOtherCampaign = nullptr, *below = nullptr;
    for (const AdInfo& ad : adInfoData) {
        if (ad.type != type) continue;
        // Keeps the nearest lower tier: with rows for -1, 1 and 3, a player of tier 2 gets row 1.
        // Among equal tiers the first row stays.
        if ((ad.tier < tier || ad.tier == -1) && (!below || ad.tier > below->tier)) below = &ad;
        if (ad.tier != tier || (!ad.Filter.FilterPlatform.empty() && ad.Filter.FilterPlatform != platform)) continue;
        if (ad.campaignTag == campaignTag) return &ad;
        // Only players with a campaign tag get here a row of their tier whose tag differs; those
        // without one fall back to `below`.
        if (!ofOtherCampaign && !campaignTag.empty()) ofOtherCampaign = &ad;
    }
    return ofOtherCampaign ? ofOtherCampaign : below;
}

}
