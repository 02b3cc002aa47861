/*
 * Drives a fire, a freezing guest, two flower beds, cinema doors and a wheel on an otherwise empty
 * stage. Each test builds its nodes from a JSON description, calls the component directly or fires
 * level events, and lets time pass with Run, in seconds. What a component tells others is read
 * through EventRecorder, where Take also empties the record, so each check sees only what came
 * since the last one.
 */
#include "core/events/HotelPlayEvents.h"
#include "level/hud/TestStage.h"
#include "level/people/Freezing.h"
#include "level/stations/CinemaStation.h"
#include "level/stations/Fireplace.h"
#include "level/stations/FlowerGarden.h"
#include "level/stations/GuestQueue.h"
#include "level/stations/Koleso.h"
#include "tests/EventRecorder.h"
#include "ui/widgets/SceneViews.h"
#include <cmath>

namespace velmora {

using MountainStations = TestStage;

TEST_F(MountainStations, AFireBurnsItsTimeAndTellsHowLong) {
    Fireplace& fire = *Make(R"({"components": {"Fireplace": {"WarmDuration": {"value": 10}}}})").Get<Fireplace>();
    EventRecorder events;
    events.Only<Game_FireplaceDisabled>();
    events.Show<Game_FireplaceDisabled>([](const auto& e) { return std::to_string(std::lround(e.FireTime)); });
    fire.DisableWarm();
    EXPECT_EQ(events.Take(), "") << "it was cold";
    fire.EnableWarm();
    Run(6);
    // The second call comes at 6 of 10 seconds. After 6 more, 12 have passed since the first but
    // only 6 since this one, so the fire must still burn; another 5 make 11 and end it.
    fire.EnableWarm();
    Run(6);
    EXPECT_TRUE(fire.IsWarm()) << "its time began anew";
    Run(5);
    EXPECT_FALSE(fire.IsWarm());
    EXPECT_EQ(events.Take(), "Game_FireplaceDisabled(10)");
    fire.EnableWarm();
    Run(3);
    EventManager::Fire(Level_End{});
    EXPECT_FALSE(fire.IsWarm());
    // Only the first 25 characters count, the length of the expected entry, so whatever is
    // recorded after it doesn't matter.
    EXPECT_EQ(events.Take().substr(0, 25), "Game_FireplaceDisabled(3)");
}

TEST_F(MountainStations, WhoIsFrozenIsWarmOnlyWhenAllOfHimIs) {
    FreezeController& cold = *Make(R"({"components": {"FreezeController": {}}})").Get<FreezeController>();
    EventRecorder events;
    events.Only<Game_GuestWarmed>();
    cold.SetTintColor({}, 1);
    EXPECT_EQ(events.Take(), "") << "he was not cold";
    cold.SetFreezedMaterial();
    // Just short of 1 he is still frozen. The first full 1 thaws him, and the repeated one must
    // not send a second event.
    cold.SetTintColor({}, 0.999f);
    EXPECT_TRUE(cold.IsFrozen());
    cold.SetTintColor({}, 1);
    cold.SetTintColor({}, 1);
    EXPECT_FALSE(cold.IsFrozen());
    EXPECT_EQ(events.Take(), "Game_GuestWarmed");
}

TEST_F(MountainStations, TheBedThatComesNextIsWateredUntilItBlooms) {
    const std::string bed = R"(, "components": {"Flower": {"skins": "#skins", "skinCounts": [1]}}, "children": [
        {"name": "skins", "children": [{"active": false, "components": {"FlowerSkin": {}}}]}]})";
    FlowerGarden& garden = *Make(R"({"components": {"FlowerGarden": {"flowers": ["#one", "#two"]}}, "children": [{"name": "one")" + bed +
                                 R"(, {"name": "two")" + bed + "]}").Get<FlowerGarden>();
    const Flower &one = *garden.Flowers()[0], &two = *garden.Flowers()[1];
    garden.StartPouringFlower(1, 0.4f);   // nothing grows there yet
    EXPECT_FALSE(garden.EmptyFlower());
    // There are two beds, so a third planting finds no place.
    EXPECT_TRUE(garden.PlantFlower() && garden.PlantFlower());
    EXPECT_FALSE(garden.PlantFlower());

    const Ref<FlowerSkin> look = one.node->Find<FlowerSkin>();
    // Each round outlasts its pouring of 1 second and raises the look by one stage. All three go
    // to the first bed, which is why the second is still merely planted afterwards.
    for (int watering = 1; watering <= 3; ++watering) {
        EXPECT_FALSE(garden.CanEmptyFlower());
        garden.StartPouringFlower(1, 0.4f);
        Run(1.1);
        EXPECT_EQ(look->stage, std::size_t(watering));
    }
    EXPECT_EQ(one.State(), FlowerState::Matured);
    EXPECT_EQ(one.NormalizedProgress(), 1);
    EXPECT_EQ(two.State(), FlowerState::Planted);
    EXPECT_TRUE(garden.EmptyFlower());

    // With the first bed emptied, this water is for the second. The reset comes halfway through,
    // and the second that follows would be enough to finish the pouring if it still ran.
    garden.StartPouringFlower(1, 1);
    Run(0.5);
    EventManager::Fire(Level_Reset{});
    Run(1);
    EXPECT_EQ(two.State(), FlowerState::Emptied) << "the water of the last level is gone";
    EXPECT_FALSE(garden.AllFlowersMatured());
}

TEST_F(MountainStations, TheDoorsOfTheCinemaFollowItsVisitors) {
    CinemaStation& cinema = *Make(R"({"components": {"CinemaStation": {}}})").Get<CinemaStation>();
    Node &first = hotel.AddChild("first"), &second = hotel.AddChild("second");
    // The comma runs the stage first and then asks, so each call gives the doors 1.3 seconds to
    // move.
    auto isOpen = [&] { return Run(1.3), cinema.AreDoorsPassable(); };
    EventManager::Fire(Level_Started{});
    EXPECT_FALSE(cinema.AreDoorsPassable()) << "they still move";
    EXPECT_TRUE(isOpen());
    cinema.NotifyMoveInStart(&first);
    EXPECT_TRUE(cinema.AreDoorsPassable());
    cinema.NotifyMoveInFinish(&first);
    cinema.NotifyMoveInStart(&second);   // while they shut
    EXPECT_TRUE(isOpen());
    cinema.NotifyMoveInFinish(&second);
    EXPECT_FALSE(isOpen()) << "the film runs";
    cinema.NotifyMoveOutStart(&first);
    EXPECT_TRUE(isOpen());
    cinema.NotifyMoveOutFinish(&first);
    EXPECT_FALSE(isOpen());
    // The second visitor went in and never came out. Once his node is destroyed, he must no longer
    // count as a viewer who keeps the doors shut.
    second.Destroy();
    EXPECT_TRUE(isOpen()) << "nobody is left who could tell";
}

TEST_F(MountainStations, TheWheelWaitsForRidersButForNobodyWhoIsGone) {
    Node& place = Make(R"({"name": "wheel", "flow": "Free", "components": {"GuestQueue": {}, "Koleso": {"queue": "#wheel", "segmentTime": 1, "segmentAngle": 90,
        "cabins": ["#0", "#1", "#2", "#3"]}}, "children": [{"name": "0"}, {"name": "1"}, {"name": "2"}, {"name": "3"}]})");
    Koleso& wheel = *place.Get<Koleso>();
    GuestQueue& line = *place.Get<GuestQueue>();
    Run(2.1);
    EXPECT_EQ(wheel.Current(), 1) << "one cabin less with each stop";

    Guest &rider = AddGuest({0, 0}), &next = AddGuest({40, 0});
    // He has to stand in the line before the wheel is told, because it takes the first one there.
    line.Enqueue(rider.node);
    wheel.Enqueue();
    Run(4);
    EXPECT_FALSE(wheel.IsMoving());
    wheel.OnRiderEnter(rider.node);
    Run(0.1);
    EXPECT_TRUE(wheel.IsMoving());
    EXPECT_TRUE(rider.node->FindAbove<Koleso>());
    line.Release(rider.node);

    // Four cabins at 1 second each make a round of 4 seconds; the rest is margin.
    Run(4.2);
    EXPECT_FALSE(wheel.IsMoving()) << "once around";
    EXPECT_FALSE(rider.node->FindAbove<Koleso>());
    line.Enqueue(next.node);
    wheel.Enqueue();
    // The old rider is out, but the wheel also waits for the next one, so this alone doesn't set
    // it going.
    wheel.OnRiderExit(rider.node);
    Run(1);
    EXPECT_FALSE(wheel.IsMoving()) << "the next one still has to get in";
    next.node->SetActive(false);
    Run(0.1);
    EXPECT_TRUE(wheel.IsMoving());

    next.node->SetActive(true);
    // His order has expired, so asking for a ride no longer makes the wheel stand, though it
    // passes stops within these 3 seconds.
    AddOrder(next, "pictures/items/juice", {1, 0, 0}).Expire();
    wheel.Enqueue();
    Run(3);
    EXPECT_TRUE(wheel.IsMoving()) << "he no longer wants to";
}

}
