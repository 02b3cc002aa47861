/*
 * Plays a hotel level and checks its light: the cycler's value at chosen times of the clock, the
 * night that NightTime holds, and the rooms that go dark after a lost level. LightAt moves the
 * clock, runs a frame and reads the result.
 */
#include "level/night/DayNightCycler.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "level/goals/ObjectivesController.h"
#include "level/stations/Suite.h"
#include "tests/PlayedLevel.h"
#include "ui/widgets/SceneViews.h"
#include <algorithm>

namespace velmora {

struct Evening : PlayedLevel {
    float LightAt(float second) {
        // Adding time turns the clock back, so the difference is elapsed less wanted: from 10
        // seconds to 60 it adds -50.
        clock.AddTime(clock.Time() - second);
        Frames(1 / 60.0);
        return cycler->DayNight();
    }
    ITimeObjective& clock = game.Get<ObjectivesController>().TimeObjective;
    SceneSingleton<DayNightCycler> cycler;
};

TEST_F(Evening, FallsTowardsTheEndOfTheClockAndIsOverWithTheLevel) {
    const float all = clock.MaxTime();
    const Ref<Node> people = hotel->node->FindNode("people"), city = hotel->node->FindNode("city");
    EXPECT_EQ(LightAt(all * 0.5f), 0);
    // Halfway between NightStart and NightEnd: (0.715 - 0.63) / 0.17 = 0.5. The tolerance covers
    // the frame that passes.
    EXPECT_NEAR(LightAt(all * 0.715f), 0.5f, 0.01f);
    EXPECT_EQ(LightAt(all * 0.81f), 1);
    EXPECT_LT(people->Get<SpriteColorizer>()->color.g, 230) << "people stand in the light of lamps";
    EXPECT_TRUE(city->Get<SpriteSwapperBlock>());
    hotel->StartMenu();
    // A tenth of a second out of 1.5 takes the value from 1 to about 0.93.
    Frames(0.1);
    EXPECT_GT(cycler->DayNight(), 0.5f) << "day breaks softly";
    Frames(2);
    EXPECT_EQ(cycler->DayNight(), 0);
    EXPECT_EQ(people->Get<SpriteColorizer>()->color, Color());
}

TEST_F(Evening, IsThereAsLongAsSomethingOfTheSceneWantsIt) {
    Node& moon = hotel->node->AddChild("moon");
    moon.Add<NightTime>();
    // Two seconds outlast the 1.5 that a full change takes, here and on the way back.
    Frames(2);
    EXPECT_EQ(cycler->DayNight(), 1);
    moon.SetActive(false);
    Frames(2);
    EXPECT_EQ(cycler->DayNight(), 0);
}

TEST_F(Evening, EndsEarlyWhenALevelIsLostUntilTheLobbyComes) {
    const auto darkRooms = [] {
        return std::ranges::count_if(Suite::EnabledSuites(), [](const Suite* room) {
            const Ref<SpriteColorizer> light = room->node->Get<SpriteColorizer>();
            // Darkening takes green down to 78, so below 150 a lit room is more than halfway
            // there. A room without a colorizer counts as lit.
            return light && light->color.g < 150;
        });
    };
    EventManager::Fire(Level_End{});
    // The first room is done after 0.35 seconds, while one that began at 0.4 has hardly changed.
    Frames(0.5);
    EXPECT_GT(darkRooms(), 0);
    EXPECT_LT(darkRooms(), std::ptrdiff_t(Suite::EnabledSuites().size())) << "one after the other";
    Frames(3);
    EXPECT_EQ(darkRooms(), std::ptrdiff_t(Suite::EnabledSuites().size()));
    hotel->StartMenu();
    Frames(1);
    EXPECT_EQ(darkRooms(), 0);
}

}
