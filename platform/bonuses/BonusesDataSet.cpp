/*
 * Says how the bonus settings are read into fields and how an entry is found. Entries are told
 * apart by Code, both in the lookup and when one configuration overrides another.
 */
#include "platform/bonuses/BonusesDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "state/configs/MergeUtils.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<BonusesDataSet> settings("BonusesSettings");

void BonusesData::Describe(Fields& f) {
    f(FIELDS(Code, Window, Title, Body, FirstLaunch, LockedUntilLevelId, SetNotLessLevel, Coin, CoinRegion, Crystal, WardrobeReward,
             OfferId));
    // Each booster here has two fields, one under its own name and one with "Tokens" added. A
    // booster or buff missing from these lists is not read from the settings.
    for (BoosterName booster :
         {BoosterName::SuperStaff, BoosterName::SuperStation, BoosterName::DoubleIncome, BoosterName::Rocket, BoosterName::DjinnTonic}) {
        f(ToText(booster), boosters[booster]);
        f(std::string(ToText(booster)) + "Tokens", tokens[booster]);
    }
    for (BuffName buff : {BuffName::Immortality, BuffName::AutoSuperStaff, BuffName::AutoSuperStation, BuffName::AutoDoubleIncome,
                          BuffName::InstantDelivery})
        f(ToText(buff), buffs[buff]);
}

void BonusesDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(data, chestItemDatas));
}

// Code is the whole key, with the object id, as in "blogger/0". Callers take null to mean an
// unknown gift.
const BonusesData* BonusesDataSet::GetBonusesData(std::string_view code) const { return FindBy(data, code, &BonusesData::Code); }

void BonusesDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    // Only data is merged here; chestItemDatas keeps what it had.
    if (auto* same = MergeUtils::CheckConfigType<BonusesDataSet>(other))
        MergeUtils::MergeWithOverriding(data, same->data, &BonusesData::Code);
}

}
