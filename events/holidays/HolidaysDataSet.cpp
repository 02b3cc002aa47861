/*
 * Reads the holidays' settings and finds holidays, upgrades and rewards in them by id. Check
 * prepares a holiday for use: it sorts the presents by points and throws when an id leads nowhere
 * or an upgrade offers no real choice. The lookups give null for an unknown id, and Check builds
 * on that.
 */
#include "events/holidays/HolidaysDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "state/configs/MergeUtils.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<HolidaysDataSet> holidays("HolidaysSettings");
static const SettingsEntry<HolidaysScheduleSet> schedule("HolidaysScheduleSettings");

void HolidayRoomUpgrade::Describe(Fields& f) {
    f(FIELDS(UpgradeId, Lockers, Variants, CurrencyId, CurrencyPrice, UpgradeType, DefaultVariant, ActionType, UpgradePoints));
}

void Holiday::Describe(Fields& f) {
    f(FIELDS(HolidayId, SceneName, EventEndRewardId, MinLevelReward, MaxLevelReward, MinLevelRewardHard, MaxLevelRewardHard, currenciesList,
             upgradesList, upgradeRoomRewards, rewards));
}

const HolidayRoomUpgrade* Holiday::GetRoomUpgrade(std::string_view id) const {
    return FindBy(upgradesList, id, &HolidayRoomUpgrade::UpgradeId);
}
const CashData* Holiday::GetReward(std::string_view cashId) const { return FindBy(rewards, cashId, &CashData::CashId); }

void Holiday::Check() {
    auto need = [this](bool isThere, std::string_view what, std::string_view name) {
        if (!isThere) throw std::runtime_error(Format("{0} has no {1} \"{2}\"", HolidayId, what, name));
    };
    // SetUpgradePurchased walks this list in order, so presents reached by one purchase are saved
    // from the fewest points up.
    std::ranges::sort(upgradeRoomRewards, {}, &UpgradeRoomReward::UpgradePoints);
    need(GetReward(EventEndRewardId), "reward", EventEndRewardId);
    for (const UpgradeRoomReward& each : upgradeRoomRewards) need(GetReward(each.RewardIdBase), "reward", each.RewardIdBase);
    for (const HolidayRoomUpgrade& each : upgradesList) {
        for (const std::string& locker : each.Lockers) need(GetRoomUpgrade(locker), "upgrade", locker);
        // A dialogue costs nothing and offers no choice, so only its lockers are checked.
        if (each.UpgradeType == HolidayUpgradeType::Dialogue) continue;
        need(FindBy(currenciesList, each.CurrencyId, &HolidayCurrencyData::Name), "currency", each.CurrencyId);
        // The default already stands in the hall and may not be offered again: with the default
        // "old", the variants "new" and "old" are refused, while "new" alone passes.
        if (each.Variants.empty() || std::ranges::count(each.Variants, each.DefaultVariant))
            throw std::runtime_error(Format("{0}: {1} has nothing new to choose from", HolidayId, each.UpgradeId));
    }
}

void HolidaysDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(holidaysData));
}

const Holiday* HolidaysDataSet::GetHolidayData(std::string_view id) const { return FindBy(holidaysData, id, &Holiday::HolidayId); }

void HolidaysDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    // Holidays are matched by HolidayId. Without a set of the same type nothing is merged.
    if (auto* same = MergeUtils::CheckConfigType<HolidaysDataSet>(other))
        MergeUtils::MergeWithOverriding(holidaysData, same->holidaysData, &Holiday::HolidayId);
}

}
