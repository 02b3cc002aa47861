#pragma once
#include "core/kinds/MainMenuType.h"
#include "meta/rewards/RandomRewardProvider.h"
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigDataSet.h"
#include "state/configs/ConfigFilter.h"
#include "state/configs/ScheduleDataSet.h"

namespace velmora {

/// How a lot looks: the widget of this name in the template of its window.
ENUM(HotelSaleOfferLotType, None, CommonSmall = 1, CommonBig = 2, GoldSmall = 3, GoldBig = 4, IconHotel = 5, CommonMedium = 7);

/// One thing of an offer. A hotel is the item of its name.
struct HotelOfferLotData {
    std::string lotId;   // chance remembers by it what was drawn: no two offers share one
    HotelSaleOfferLotType viewType{};
    CashData reward;
    std::string randomReward;   // what chance adds, by its id in randomRewardConfigs
    int discount = 0;           // percent, of this lot alone
    void Describe(Fields& f) { f(FIELDS(lotId, viewType, reward, randomReward, discount)); }
};

struct HotelOfferData {
    std::string offerId;
    ConfigFilter filter;
    CashData price;
    int discount = 0;   // percent
    std::vector<HotelOfferLotData> lotsData;
    void Describe(Fields& f) { f(FIELDS(offerId, filter, price, discount, lotsData)); }
};

/// What is sold for some time. The first offer that is for this player is his.
struct HotelOfferScheduleData {
    std::string scheduleId;
    std::string skinId;                             // its look in offers/RecursiveOffersContentConfig.json
    int duration = 0;                               // hours from its beginning
    std::vector<MainMenuType> availableMenuTypes;   // lobbies with its tile; none: all
    ConditionContainers unlockConditions;
    OrderedMap<std::string, HotelOfferData> offerDictionary;
    ConfigFilter filter;
    void Describe(Fields& f);
    void Check();
};

/// Map: on the map, as long as the hotel is for sale. Scheduled: with a clock. Original: with a clock where there is no map.
ENUM(HotelSaleOfferSubType, Original, Map, Scheduled);

struct HotelSaleOfferScheduleData : HotelOfferScheduleData {
    std::string hotelName;
    HotelSaleOfferSubType subType{};
    void Describe(Fields& f);
};

struct HotelSaleOfferDataSetBase : ConfigDataSet {
    std::vector<HotelSaleOfferScheduleData> offerSchedules;
    void Describe(Fields& f);
};
struct HotelSaleOfferDataSet : HotelSaleOfferDataSetBase {};
struct AlternativeHotelSaleOfferDataSet : HotelSaleOfferDataSetBase {};
struct RenovationHotelSaleOfferDataSet : HotelSaleOfferDataSetBase {};

/// Furnishes a hotel, from this level of it on. In its data the offers are called groups.
struct HotelOpenOfferScheduleData : HotelOfferScheduleData {
    std::string targetBranch;
    LevelId targetLevelId;
    void Describe(Fields& f);
};

/// An upgrade that such an offer brings, from this level of the hotel on.
struct HotelOpenOfferUpgradeData {
    std::string upgradeId, targetBranch;
    LevelId targetLevelId;
    void Describe(Fields& f) { f(FIELDS(upgradeId, targetBranch, targetLevelId)); }
};

struct HotelOpenOfferDataSet : ConfigDataSet {
    std::vector<HotelOpenOfferScheduleData> offerSchedules;
    std::vector<HotelOpenOfferUpgradeData> hotelUpgrades;
    void Describe(Fields& f);
};

struct GroupSalePremiumHotelOfferDataSet : ConfigDataSet {
    std::vector<HotelOfferScheduleData> offerSchedules;
    std::vector<RandomRewardConfig> randomRewardConfigs;
    const RandomRewardConfig* FindRandomReward(std::string_view id) const;
    void Describe(Fields& f);
    void Check() const;   // refuses lots that draw from nothing, and two of one id
};

/// When schedules of all these offers come again: `settingId` is the schedule's. One without dates comes once, and at any time.
struct HotelOffersScheduleSet : ScheduleDataSet {};

}
