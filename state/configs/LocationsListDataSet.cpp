/*
 * Checks the lists of locations and ties each kind of list to the name of its settings. The shared
 * Check refuses missing or repeated names and entries without a source, then sorts the list and
 * makes sure that the places in each region run from 0 without a gap. It therefore changes the
 * data: later users find it ordered by region and place.
 */
#include "state/configs/LocationsListDataSet.h"
#include "engine/Format.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <set>
#include <utility>

namespace velmora {

void LocationsListDataSetBase::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(locationsMainDataList, conditionContainers));
}

void LocationsListDataSetBase::Check() {
    // Holds views into the names in the list, so it must not be used once the sort below has moved
    // them.
    std::set<std::string_view> names;
    for (const LocationMainInfo& location : locationsMainDataList)
        if (location.LocationName.empty() || !names.insert(location.LocationName).second)
            throw std::runtime_error("two locations have the name \"" + location.LocationName + "\", or one has none");
    for (const LocationMainInfo& location : locationsMainDataList)
        if (location.ConfigPath.empty() && location.RemoteURL.empty())
            throw std::runtime_error("nothing is said about the location \"" + location.LocationName + "\"");

    // Saves know a hotel by its place among those of its region.
    std::ranges::sort(locationsMainDataList, {}, [](const LocationMainInfo& l) { return std::pair(l.RegionIndex, l.LocationIndex); });
    int region = -1, next = 0;
    for (const LocationMainInfo& location : locationsMainDataList) {
        // The exchange stores the new region and returns the former one; when they differ,
        // counting starts again at 0.
        if (std::exchange(region, location.RegionIndex) != location.RegionIndex) next = 0;
        // After the increment next - 1 is the place that was expected. With 0, 1, 3 the third
        // entry fails and the message names place 2.
        if (location.LocationIndex != next++)
            throw std::runtime_error(Format("the place {0} of region {1} is left out or taken twice", next - 1, region));
    }
}

void LocationsListDataSet::Check() {
    // The shared check accepts an empty list, so this one has to refuse it itself.
    if (locationsMainDataList.empty()) throw std::runtime_error("there is no hotel");
    LocationsListDataSetBase::Check();
}

// Nothing refers to these objects by name; constructing them at program start is their whole use.
// A new kind of list needs its own entry.
static const SettingsEntry<LocationsListDataSet> core("LocationsSettings");
static const SettingsEntry<BonusLocationsListDataSet> bonus("BonusHotelLocationsSettings");
static const SettingsEntry<AlternativeLocationsListDataSet> alternative("AlternativeHotelLocationsSettings");
static const SettingsEntry<RenovationLocationsListDataSet> renovation("RenovationHotelLocationsSettings");
static const SettingsEntry<GrandPrixLocationsListDataSet> grandPrix("GrandPrixLocationsSettings");
static const SettingsEntry<FashionFeverLocationsListDataSet> fashion("FashionFeverLocationsSettings");
static const SettingsEntry<July4LocationsListDataSet> fireworks("July4LocationsSettings");
static const SettingsEntry<DodozTreasuresLocationsListDataSet> pearls("DodozTreasuresLocationsSettings");

}
