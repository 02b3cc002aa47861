#include "level/night/DayNightCycler.h"
#include "level/goals/ObjectivesController.h"
#include "tests/PlayedLevel.h"
#include "ui/widgets/SceneViews.h"

namespace velmora {

struct Evening : PlayedLevel {
    float LightAt(float second) {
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
    EXPECT_NEAR(LightAt(all * 0.715f), 0.5f, 0.01f);
    EXPECT_EQ(LightAt(all * 0.81f), 1);
    EXPECT_LT(people->Get<SpriteColorizer>()->color.g, 230) << "people stand in the light of lamps";
    EXPECT_TRUE(city->Get<SpriteSwapperBlock>());
    hotel->StartMenu();
    Frames(0.1);
    EXPECT_GT(cycler->DayNight(), 0.5f) << "day breaks softly";
    Frames(2);
    EXPECT_EQ(cycler->DayNight(), 0);
    EXPECT_EQ(people->Get<SpriteColorizer>()->color, Color());
}

TEST_F(Evening, IsThereAsLongAsSomethingOfTheSceneWantsIt) {
    Node& moon = hotel->node->AddChild("moon");
    moon.Add<NightTime>();
    Frames(2);
    EXPECT_EQ(cycler->DayNight(), 1);
    moon.SetActive(false);
    Frames(2);
    EXPECT_EQ(cycler->DayNight(), 0);
}

}
