#include "core/events/PurchaseEvents.h"
#include "messages/AdTypes.h"
#include "shop/Audience.h"
#include "shop/ads/AdsController.h"
#include "state/conditions/ConditionBase.h"
#include "state/conditions/ConditionComparer.h"

namespace velmora {

namespace {

/// Rewarded advertisements that were watched to their end, "Any" or of one place in the game.
class WatchRewardedAdsCondition : public AccumulatingConditionBase {
public:
    WatchRewardedAdsCondition() { Listen<&WatchRewardedAdsCondition::OnRewarded>(); }

private:
    void OnRewarded(const Ads_RewardedEvent& e) { RecordAmount(1, ToText(e.Type)); }
    bool Counts(const ConditionData& condition, std::string_view type) const override {
        return condition.argValue == type || ConditionStringUtils::IsSameName(condition.argValue, "Any");
    }
};
const ConditionKind watchRewardedAds("Ad_WatchRewardedAds", &ConditionKind::Make<WatchRewardedAdsCondition>);

/// Whether the bank has a crystal for an ad.
const FilterCondition bankAdsUnlocked("BankAdsUnlocked", [] {
    AdsController& ads = Inject();
    return ads.IsAdUnlocked(AdTypes::BankAds);
});

}

}
