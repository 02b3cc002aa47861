#pragma once
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigDataSet.h"
#include "state/configs/LocationMainInfo.h"

namespace velmora {

/// What must hold before a special hotel shows itself on the map.
struct HotelUnlockCondition {
    std::string hotelId;
    ConditionContainers unlockConditions;
    void Describe(Fields& f) { f(FIELDS(hotelId, unlockConditions)); }
};

/// The locations of one hotel branch.
class LocationsListDataSetBase : public ConfigDataSet {
public:
    std::vector<LocationMainInfo> locationsMainDataList;     // names differ
    std::vector<HotelUnlockCondition> conditionContainers;   // a hotel without any is there from the beginning

    virtual std::string_view Id() const = 0;
    void Describe(Fields& f);
    void Check();   // sorts by region and place; refuses two locations of one name, one without content, and places left out
};

struct LocationsListDataSet : LocationsListDataSetBase {
    std::string_view Id() const override { return "Core"; }
    void Check();   // and refuses a game without any
};
struct BonusLocationsListDataSet : LocationsListDataSetBase {
    std::string_view Id() const override { return "Bonus"; }
};
struct AlternativeLocationsListDataSet : LocationsListDataSetBase {
    std::string_view Id() const override { return "Alternative"; }
};
struct RenovationLocationsListDataSet : LocationsListDataSetBase {
    std::string_view Id() const override { return "Renovation"; }
};
struct GrandPrixLocationsListDataSet : LocationsListDataSetBase {
    std::string_view Id() const override { return "GrandPrix"; }
};
struct FashionFeverLocationsListDataSet : LocationsListDataSetBase {
    std::string_view Id() const override { return "FashionFever"; }
};
struct July4LocationsListDataSet : LocationsListDataSetBase {
    std::string_view Id() const override { return "July4"; }
};
struct DodozTreasuresLocationsListDataSet : LocationsListDataSetBase {
    std::string_view Id() const override { return "DodozTreasures"; }
};

}
