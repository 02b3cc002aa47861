/*
 * Takes one feature through a game with two core hotels, from locked to open, beside one that has
 * no level and one that is switched off.
 */
#include "state/progress/TestProgress.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Locks, OpenWithTheLevelsOfTheCoreHotels) {
    struct Switchboard : IConcentratedDevelopment {
        bool IsFeatureAllowed(std::string_view feature) const override { return feature != "Off"; }
    } switchboard;
    AvailabilityDataSet availability;
    FromJson(R"({"sheetLocksDataList": [{"Name": "Wardrobe", "LevelId": "0-1-004"}, {"Name": "Off", "LevelId": "0-0-000"}]})",
             availability);
    ApplicationConfig<AvailabilityDataSet> config(availability);
    TestProgress game;
    // LocksController injects the interface, so the switchboard must be registered as that.
    game.container.Single(switchboard).As<IConcentratedDevelopment>();
    game.container.Single(config);
    game.container.Single<LocksController>();
    game.AddHotel("Core", "Harbour", 0, 0);
    game.AddHotel("Core", "Town", 0, 1);
    game.Load();

    LocksController& locks = game.container.Get<LocksController>();
    EXPECT_FALSE(locks.IsLocked("Profile"));
    // Its level is 0-0-0, so the switchboard is what keeps it locked.
    EXPECT_TRUE(locks.IsLocked("Off"));
    EXPECT_TRUE(locks.IsLocked("Wardrobe"));
    game.Core().DebugSetLevel({0, 1, 3});
    EXPECT_TRUE(locks.IsLocked("Wardrobe"));
    // Reaching the level is enough: 0-1-3 leaves it locked, 0-1-4 opens it.
    game.Core().DebugSetLevel(locks.GetLockLevel("Wardrobe"));
    EXPECT_FALSE(locks.IsLocked("Wardrobe"));
}

}
