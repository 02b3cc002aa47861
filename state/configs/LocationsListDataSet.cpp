#include "state/configs/LocationsListDataSet.h"
#include "state/configs/SettingsEntry.h"
#include <set>

namespace velmora {

void LocationsListDataSetBase::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(locationsMainDataList));
}

void LocationsListDataSetBase::Check() const {
    std::set<std::string_view> names;
    for (const LocationMainInfo& location : locationsMainDataList)
        if (location.LocationName.empty() || !names.insert(location.LocationName).second)
            throw std::runtime_error("two locations have the name \"" + location.LocationName + "\", or one has none");
}

static const SettingsEntry<LocationsListDataSet> core("LocationsSettings");
static const SettingsEntry<BonusLocationsListDataSet> bonus("BonusHotelLocationsSettings");
static const SettingsEntry<AlternativeLocationsListDataSet> alternative("AlternativeHotelLocationsSettings");
static const SettingsEntry<RenovationLocationsListDataSet> renovation("RenovationHotelLocationsSettings");

}
