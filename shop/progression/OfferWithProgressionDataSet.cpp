/*
 * Describes and checks the bonuses that a set gives for buying lot after lot. The base data set is
 * read and checked first, since the bonuses refer to its groups and rewards. Check also sorts them
 * by number, and throws at the first entry that doesn't fit.
 */
#include "shop/progression/OfferWithProgressionDataSet.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<OfferWithProgressionDataSet> offers("OfferWithProgressionSettings");
static const SettingsEntry<OfferWithProgressionScheduleSet> schedule("OfferWithProgressionScheduleSettings");

void PurchaseBonuse::Describe(Fields& f) { f(FIELDS(BonusId, BonusNumber, RewardId, RandomReward)); }
void PurchaseBonuseGroup::Describe(Fields& f) { f(FIELDS(GroupId, PurchaseBonuses)); }
void OfferWithProgressionDataSet::Describe(Fields& f) {
    CompositeOffersDataSet::Describe(f);
    f(FIELDS(purchaseBonusGroups));
}

void OfferWithProgressionDataSet::Check() {
    CompositeOffersDataSet::Check();
    // A count other than 1 refuses a group without bonuses as well as one that is listed twice.
    for (const auto& [id, group] : CompositeGroups)
        if (std::ranges::count(purchaseBonusGroups, id, &PurchaseBonuseGroup::GroupId) != 1)
            throw std::runtime_error("\"" + id + "\" needs one group of bonuses");
    for (PurchaseBonuseGroup& group : purchaseBonusGroups) {
        std::ranges::sort(group.PurchaseBonuses, {}, &PurchaseBonuse::BonusNumber);
        const std::size_t lots = GetOffersByPrefix(CompositeGroups.Get(group.GroupId).OfferPrefix).size();
        for (const PurchaseBonuse& bonus : group.PurchaseBonuses) {
            // Numbers start at 0: with three lots 0, 1 and 2 can be earned, while 3 would need a
            // fourth purchase.
            if (bonus.BonusNumber < 0 || bonus.BonusNumber >= int(lots)) throw std::runtime_error("nobody earns \"" + bonus.BonusId + "\"");
            if (!bonus.RewardId.empty() && !CompositeRewards.Has(bonus.RewardId))
                throw std::runtime_error("\"" + bonus.BonusId + "\" has no reward \"" + bonus.RewardId + "\"");
        }
    }
}

}
