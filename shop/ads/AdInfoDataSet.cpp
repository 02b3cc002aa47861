#include "shop/ads/AdInfoDataSet.h"
#include "state/configs/MergeUtils.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <tuple>

namespace velmora {

static const SettingsEntry<AdInfoDataSet> ads("AdInfoSettings");

void AdInfoDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    const AdInfoDataSet* variant = MergeUtils::CheckConfigType<AdInfoDataSet>(other);
    if (!variant) return;
    MergeUtils::MergeWithOverriding(adInfoData, variant->adInfoData, [](const AdInfo& ad) {
        return std::tuple(ad.type, ad.tier, ad.campaignTag, ad.Filter.FilterPlatform);
    });
}

const AdInfo* AdInfoDataSet::GetAdInfo(AdTypes type, int playerTier, std::string_view campaignTag, std::string_view platform) const {
    const int tier = std::max(playerTier, -1);
    const AdInfo *ofOtherCampaign = nullptr, *below = nullptr;
    for (const AdInfo& ad : adInfoData) {
        if (ad.type != type) continue;
        if ((ad.tier < tier || ad.tier == -1) && (!below || ad.tier > below->tier)) below = &ad;
        if (ad.tier != tier || (!ad.Filter.FilterPlatform.empty() && ad.Filter.FilterPlatform != platform)) continue;
        if (ad.campaignTag == campaignTag) return &ad;
        if (!ofOtherCampaign && !campaignTag.empty()) ofOtherCampaign = &ad;
    }
    return ofOtherCampaign ? ofOtherCampaign : below;
}

}
