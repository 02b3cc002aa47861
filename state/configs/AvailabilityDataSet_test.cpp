/*
 * Tests the defaults of the availability tables and the rows that loading must refuse. The sets
 * are read from JSON text, so the description of the fields and Check are tested along with the
 * lookups.
 */
#include "state/configs/AvailabilityDataSet.h"
#include "messages/BoosterName.h"
#include "messages/BuffName.h"
#include "state/progress/LevelId.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Availability, IsGivenUnlessARowSaysOtherwise) {
    AvailabilityDataSet availability;
    FromJson(R"({"sheetLocksDataList": [{"Name": "Wardrobe", "LevelId": "0-1-004"}],
                 "sheetBuffAvailabilityData": [{"Id": "Calm", "Immortality": true, "InstantDelivery": true}],
                 "sheetBoosterAvailabilityData": [{"Id": "Calm", "Rocket": true}]})",
             availability);
    EXPECT_EQ(availability.TryGetFeatureAvailabilityData("Wardrobe"), LevelId(0, 1, 4));
    // A feature without a row has no opening level, which means open from the start.
    EXPECT_FALSE(availability.TryGetFeatureAvailabilityData("Profile"));

    struct Case {
        std::string_view row;
        BuffName buff;
        BoosterName booster;
        bool isAvailable;
    };
    // The Calm row names Immortality but not AutoSuperStaff, so the first is on and the second
    // off. Names without a column, and ids without a row, are available.
    const Case cases[] = {
        {"Calm", BuffName::Immortality, BoosterName::Rocket, true},    {"Calm", BuffName::AutoSuperStaff, BoosterName::SuperStaff, false},
        {"Calm", BuffName::OvertimeInfinite, BoosterName::None, true},   // no column speaks of them
        {"", BuffName::AutoSuperStaff, BoosterName::SuperStaff, true}, {"Unknown", BuffName::AutoSuperStaff, BoosterName::SuperStaff, true},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(availability.GetBuffAvailability(c.row, c.buff), c.isAvailable) << c.row;
        EXPECT_EQ(availability.GetBoosterAvailability(c.row, c.booster), c.isAvailable) << c.row;
    }
}

TEST(Availability, RefusesWhatWouldOpenAFeatureByMistake) {
    // One set for each reason: a name used twice, a level with too few parts, and a row without a
    // level.
    for (const char* rows : {R"({"Name": "Pets", "LevelId": "0-0-003"}, {"Name": "Pets", "LevelId": "0-0-004"})",
                             R"({"Name": "Pets", "LevelId": "0-003"})", R"({"Name": "Pets"})"}) {
        // A fresh object for each set, so that nothing read from one set is left for the next.
        AvailabilityDataSet availability;
        EXPECT_THROW(FromJson(R"({"sheetLocksDataList": [)" + std::string(rows) + "]}", availability), std::runtime_error) << rows;
    }
}

}
