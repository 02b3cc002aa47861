/*
 * Ties the field names in the settings to the structs that hold hotel offers, and binds six
 * settings entries to their data sets. Each data set describes its base's fields first and then
 * its own; the Check functions then complete or refuse what was read. A lot leads to its random
 * reward by id, so both must stand in the same set.
 */
#include "level/offers/HotelOffersData.h"
#include "core/utils/EnumerableExtensions.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <set>

namespace velmora {

static const SettingsEntry<HotelSaleOfferDataSet> bonus("HotelSaleOffersSettings");
static const SettingsEntry<AlternativeHotelSaleOfferDataSet> alternative("AlternativeHotelSaleOffersSettings");
static const SettingsEntry<RenovationHotelSaleOfferDataSet> renovation("RenovationHotelSaleOffersSettings");
static const SettingsEntry<HotelOpenOfferDataSet> furniture("HotelOpenOffersSettings");
static const SettingsEntry<GroupSalePremiumHotelOfferDataSet> groups("GroupSalePremiumHotelOfferSettings");
static const SettingsEntry<HotelOffersScheduleSet> dates("HotelOffersScheduleSettings");

void HotelOfferScheduleData::Describe(Fields& f) {
    f(FIELDS(scheduleId, skinId, duration, availableMenuTypes, unlockConditions, offerDictionary, filter));
}

// The key in the dictionary overwrites an offerId that was read as a field, so the two cannot
// differ.
void HotelOfferScheduleData::Check() {
    for (auto& [id, offer] : offerDictionary) offer.offerId = id;
}

void HotelSaleOfferScheduleData::Describe(Fields& f) {
    HotelOfferScheduleData::Describe(f);
    f(FIELDS(hotelName, subType));
}

void HotelSaleOfferDataSetBase::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(offerSchedules));
}

// Does not call the base's Describe: here offerDictionary is read from "groups", and
// availableMenuTypes, unlockConditions and filter keep their defaults. A new field of the base
// reaches furniture only if it is listed here too.
void HotelOpenOfferScheduleData::Describe(Fields& f) {
    f(FIELDS(scheduleId, targetBranch, targetLevelId, skinId, duration));
    f("groups", offerDictionary);
}

void HotelOpenOfferDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(offerSchedules, hotelUpgrades));
}

void GroupSalePremiumHotelOfferDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(offerSchedules, randomRewardConfigs));
}

const RandomRewardConfig* GroupSalePremiumHotelOfferDataSet::FindRandomReward(std::string_view id) const {
    return FindBy(randomRewardConfigs, id, &RandomRewardConfig::id);
}

void GroupSalePremiumHotelOfferDataSet::Check() const {
    // One set serves all schedules, so a lot id may not come back in another schedule either. It
    // holds views into the lots, which is why the loops below go by reference.
    std::set<std::string_view> lots;
    for (const HotelOfferScheduleData& schedule : offerSchedules)
        for (const auto& [id, offer] : schedule.offerDictionary)
            for (const HotelOfferLotData& lot : offer.lotsData) {
                if (!lot.randomReward.empty() && !FindRandomReward(lot.randomReward))
                    throw std::runtime_error("RandomRewardConfig for " + lot.randomReward + " not found");
                if (!lots.insert(lot.lotId).second) throw std::runtime_error("two lots have the id \"" + lot.lotId + "\"");
            }
}

}
