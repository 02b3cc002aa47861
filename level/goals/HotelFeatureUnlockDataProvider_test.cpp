/*
 * Checks both ways to know an objective, by its lock and by its tutorial, against a small progress
 * with one configured lock.
 */
#include "level/goals/HotelFeatureUnlockDataProvider.h"
#include "state/progress/TestProgress.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Objectives, AreKnownFromTheirLevelOnOrWhenSomebodyHasExplainedThem) {
    TestProgress game;
    AvailabilityDataSet availability;
    // The name has to be "ObjectiveType" followed by the type's text, as the provider builds it.
    // Gold has no row and so is not locked.
    FromJson(R"({"sheetLocksDataList": [{"Name": "ObjectiveTypeSmile", "LevelId": "0-0-004"}]})", availability);
    ApplicationConfig<AvailabilityDataSet> config(availability);
    game.container.Single(config);
    game.container.Single<LocksController>();
    game.container.Single<HotelFeatureUnlockDataProvider>();
    game.AddHotel("Core", "Harbour", 0, 0);
    game.Load();

    auto& objectives = game.container.Get<HotelFeatureUnlockDataProvider>();
    EXPECT_TRUE(objectives.IsObjectiveUnlocked(ObjectiveType::Gold));
    EXPECT_FALSE(objectives.IsObjectiveUnlocked(ObjectiveType::Smile));
    // The lock stays as it is; the recorded tutorial alone turns the answer.
    game.State().progress->objectivesTutors.Set(int(ObjectiveType::Smile), true);
    EXPECT_TRUE(objectives.IsObjectiveUnlocked(ObjectiveType::Smile));
}

}
