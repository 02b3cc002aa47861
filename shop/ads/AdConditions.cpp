#include "core/events/PurchaseEvents.h"
#include "messages/AdTypes.h"
#include "shop/Audience.h"
#include "shop/ads/AdsController.h"
#include "state/conditions/Counting.h"

namespace velmora {

namespace {

/// Rewarded advertisements that were watched to their end, "Any" or of one place in the game.
struct AdFilter {
    explicit AdFilter(const CountingFilter& filter) : type(filter.Text("")) {}
    std::string type;
};
const Counting ads("WatchRewardedAds", [](const Ads_RewardedEvent& e, const AdFilter& wanted) -> int {
    return wanted.type == ToText(e.Type) || ConditionStringUtils::IsSameName(wanted.type, "Any");
});
const QuestCounting watchRewardedAds("Ad_WatchRewardedAds", "WatchRewardedAds");

/// Whether the bank has a crystal for an ad.
const FilterCondition bankAdsUnlocked("BankAdsUnlocked", [] {
    AdsController& ads = Inject();
    return ads.IsAdUnlocked(AdTypes::BankAds);
});

}

}
