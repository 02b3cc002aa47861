/*
 * Finds the tier of an upgrade, works out how much waiting one speed-up removes, and lists the
 * fields of the upgrade records.
 */
#include "state/objectives/UpgradeData.h"
#include <algorithm>

namespace velmora {

const UpgradeTierData* UpgradeItemData::GetTier(int tier) const {
    // The test for a negative tier must precede the cast below: -1 would turn into a huge size and
    // pick the last tier.
    if (tier < 0 || Tiers.empty()) return nullptr;
    return &Tiers[std::min(std::size_t(tier), Tiers.size() - 1)];
}

TimeSpan UpgradeTierData::GetSpeedupTime(TimeSpan left) const {
    if (left <= TimeSpan::FromMinutes(SkipDeliveryByAdMinTime)) return left;
    // With 60 minutes left, 10 percent and 5 absolute, 6 + 5 = 11 minutes come off, and never more
    // than is left.
    return std::min(left, left * (SpeedupRelative / 100.0) + TimeSpan::FromMinutes(SpeedupAbsolute));
}

void UpgradeFmsData::Describe(Fields& f) { f(FIELDS(Fast, Medium, Slow)); }

void UpgradeTierData::Describe(Fields& f) {
    f(FIELDS(ItemId, Tier, ShopOrder, Hidden, Price, DeliveryTime, RecommendLevel, UnlocksAtLevel, SpeedupAbsolute, SpeedupRelative));
    f(FIELDS(SkipDeliveryByAdMinTime, Slots, RecommendationOrder, OperationTime, OperationServant, CoinsIncomeType, CoinsIncome));
    f(FIELDS(Patience, ScorePoints, IsJokerSuite));
}

void UpgradeItemData::Describe(Fields& f) { f(FIELDS(ItemId, Price, ShopOrder, Hidden, Tiers)); }

}
