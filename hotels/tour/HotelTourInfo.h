#pragma once
#include "meta/rewards/RewardDisplayingModel.h"

namespace velmora {

class LocationInfo;

/// A present of a hotel's tour.
struct HotelTourReward {
    int chapter = 0;
    int chapterLevel = 0;   // counted in the chapter. The last one's is the chapter's length
    int level = 0;          // so many levels of the hotel are won when it is reached
    CashData reward;
    FreeOrPaidRewardType rewardType{};
    std::string idReward;   // by which it is saved; without one its type, chapter and level

    std::string IdReward() const;
    void Describe(Fields& f) { f(FIELDS(chapter, chapterLevel, level, reward, rewardType, idReward)); }
};

/// The tour of a hotel. It stands in the hotel's balance, as `HotelTourInfo`.
struct HotelTourLocationInfo {
    std::vector<HotelTourReward> hotelTourRewards;
    std::vector<HotelTourReward> cycleHotelTourRewards;   // one chapter, which comes again and again after these
    std::vector<CashData> additionalRewards;              // paid here in place of other features' rewards of that name
    std::vector<CashData> prices;                         // of upgrades while the tour runs, in place of those of that name

    void Describe(Fields& f) { f(FIELDS(hotelTourRewards, cycleHotelTourRewards, additionalRewards, prices)); }
    void Check() const;
};

/// What the ticket of a hotel's tour costs. It stands in the list of hotels, as `HotelTourTicket`.
struct HotelTourOfferData {
    std::string offerId;
    CashData inApp, reward;   // the ticket is an item: "Branch[Core]_Hotel[Regrata]_HotelTourTicket"
    void Describe(Fields& f) { f(FIELDS(offerId, inApp, reward)); }
    static HotelTourOfferData Of(const LocationInfo& hotel);   // without an id: it sells none
};

}
