#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"
#include "state/wallet/CashData.h"

namespace velmora {

struct HotelAccessConfigData {
    std::string hotelName;
    bool isActive = false;
    int upgradesPercentage = 100;   // of the hotel's upgrades, for all its stars
    CashData locationReward;        // when the next hotel is open already, or there is none
    void Describe(Fields& f) { f(FIELDS(hotelName, isActive, upgradesPercentage, locationReward)); }
};

/// Where upgrades earn stars.
struct HotelAccessDataSet : ConfigDataSet {
    std::string unlockLevelId;
    std::vector<HotelAccessConfigData> dataList;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(unlockLevelId, dataList));
    }
};

}
