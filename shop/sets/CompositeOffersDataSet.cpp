/*
 * Loads the settings, groups, offers and rewards of the sets and registers their schedule and
 * chests. The records refer to each other by id or by the beginning of an id: settings lead to
 * groups, groups to offers, and both to rewards. Check copies the map keys into the records and
 * throws on a broken reference, and the prefix searches then follow the links.
 */
#include "shop/sets/CompositeOffersDataSet.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "meta/rewards/ConfiguredChestItems.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<CompositeOffersDataSet> sets("CompositeOffersSettings");
static const Installer chests("CompositeOfferChestItemInstaller", [](Container& c) {
    c.Single<ConfiguredChestItems<CompositeOffersDataSet, &CompositeOffersDataSet::chestItemsConfig>>().As<IChestItems>();
});
static const SettingsEntry<CompositeOffersScheduleSet> schedule("CompositeOffersScheduleSettings");

void CompositeOfferSettings::Describe(Fields& f) {
    f(FIELDS(SettingId, OverrideRewardId, Filter, GroupPrefix, IsBoxReward, mainMenuTypes));
}
void CompositeGroup::Describe(Fields& f) { f(FIELDS(GroupId, Filter, RewardId, RandomReward, OfferPrefix)); }
void CompositeOffer::Describe(Fields& f) {
    f(FIELDS(OfferId, InApp, Reward, RandomReward, BlockedBy, Discount, GiftRewardId, Image, Conditions));
}
void CompositeOffersDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(CompositeSettings, CompositeGroups, CompositeOffers, CompositeRewards, chestItemsConfig));
}

void CompositeOffersDataSet::Check() {
    // An empty reward id is allowed and means no reward; any other must be in CompositeRewards.
    auto needsReward = [this](const std::string& reward, const std::string& of) {
        if (!reward.empty() && !CompositeRewards.Has(reward)) throw std::runtime_error("\"" + of + "\" has no reward \"" + reward + "\"");
    };
    // The assignment in the argument also stores the key in the record, so the id in the map wins
    // over one written in the record.
    for (auto& [id, settings] : CompositeSettings) needsReward(settings.OverrideRewardId, settings.SettingId = id);
    for (auto& [id, group] : CompositeGroups) needsReward(group.RewardId, group.GroupId = id);
    for (auto& [id, offer] : CompositeOffers) {
        needsReward(offer.GiftRewardId, offer.OfferId = id);
        // An offer that waits for itself or for one that doesn't exist could never be bought.
        if (!offer.BlockedBy.empty() && (offer.BlockedBy == id || !CompositeOffers.Has(offer.BlockedBy)))
            throw std::runtime_error("\"" + id + "\" waits for \"" + offer.BlockedBy + "\"");
    }
    for (auto& [id, reward] : CompositeRewards) reward.CashId = id;
}

// Keeps the order of the map, and an empty prefix finds all records. With "tea_" it finds
// "tea_cup" and "tea_pot". The pointers lead into the map, so they hold only as long as its
// records stay where they are.
template <class Records> static auto ByPrefix(const Records& records, std::string_view prefix) {
    std::vector<decltype(&records.begin()->value)> found;
    for (const auto& [id, record] : records)
        if (id.starts_with(prefix)) found.push_back(&record);
    return found;
}
std::vector<const CompositeGroup*> CompositeOffersDataSet::GetGroupsByPrefix(std::string_view prefix) const {
    return ByPrefix(CompositeGroups, prefix);
}
std::vector<const CompositeOffer*> CompositeOffersDataSet::GetOffersByPrefix(std::string_view prefix) const {
    return ByPrefix(CompositeOffers, prefix);
}

}
