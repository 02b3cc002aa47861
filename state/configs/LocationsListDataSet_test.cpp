/*
 * Builds JSON lists of hotels, reads each into the core data set and compares the order in which
 * the names come out. A hotel's name is its index in the list. An empty list is refused for the
 * core hotels, yet the bonus ones accept it.
 */
#include "state/configs/LocationsListDataSet.h"
#include "engine/Format.h"
#include "state/progress/LevelId.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(LocationsList, HasAHotelForEachPlaceInOrder) {
    struct Case {
        std::vector<LevelId> places;
        std::string names;   // "" is refused
        std::string content = "Configs/Locations/Any";
    } cases[] = {
        {{{0, 1, 0}, {2, 0, 0}, {0, 0, 0}}, "2 0 1 "},
        {{{0, 0, 0}, {0, 2, 0}}, ""},
        {{{0, 1, 0}}, ""},
        {{{0, 0, 0}, {0, 0, 0}}, ""},
        {{{0, 0, 0}}, "", ""},
    };
    // Places 0-1, 2-0 and 0-0 come out as "2 0 1 ". Region 1 may be missing, but 0-2 without 0-1
    // is refused, and so is 0-1 alone.
    for (const Case& c : cases) {
        std::string rows, names;
        for (std::size_t i = 0; i < c.places.size(); ++i)
            rows += Format(R"({0}{"LocationName": "{1}", "RegionIndex": {2}, "LocationIndex": {3}, "ConfigPath": "{4}"})", i ? "," : "", i,
                           c.places[i].region, c.places[i].location, c.content);
        LocationsListDataSet list;
        // A refusal throws before the loop fills names, so they stay empty.
        try {
            FromJson(R"({"locationsMainDataList": [)" + rows + "]}", list);
            for (const LocationMainInfo& location : list.locationsMainDataList) names += location.LocationName + " ";
        } catch (const std::runtime_error&) {}
        EXPECT_EQ(names, c.names) << rows;
    }

    LocationsListDataSet core;
    BonusLocationsListDataSet bonus;
    const char* empty = R"({"locationsMainDataList": []})";
    EXPECT_THROW(FromJson(empty, core), std::runtime_error) << "nobody could play";
    FromJson(empty, bonus);
}

}
