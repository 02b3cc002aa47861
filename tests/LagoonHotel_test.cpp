/*
 * Plays the hotel by the lagoon and checks what is special to it: guests who come by boat, a
 * hammock for waiting, lanterns, pearl divers and a grill that burns charcoal. Play brings the
 * game to a running level, and the tests then find things by waypoint name, tap them or let a
 * Player do the work. Boats and lanterns come from object pools, so an active node tells whether
 * one is in use, and a reference may later point to a thing that serves somebody else. Waiting is
 * done in steps of game time with an upper limit, after which the check decides.
 */
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/ui/Pointer.h"
#include "level/people/Guest.h"
#include "level/session/LevelController.h"
#include "level/stations/FuelTank.h"
#include "level/stations/ItemHeap.h"
#include "level/stations/Selector.h"
#include "level/stations/Suite.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/EventRecorder.h"
#include "tests/Player.h"
#include "tests/StartedGame.h"
#include "ui/scenes/Waypoint.h"

namespace velmora {

namespace {

struct LagoonHotel : StartedGame {
    // Finishes the third hotel first, then moves to the fourth and sets the level there, all
    // before the scene is loaded. It returns when the level is really being played, so callers can
    // count time from there.
    void Play(int level) {
        ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
        progress.DebugSetLevel(EndOfStory(2));
        progress.SetCurrentLocation(0, 3);
        progress.DebugSetLevel({0, 3, level});
        LoadScene("LanternLagoon");
        hotel->StartLevel();
        while (!LevelController::IsPlayingToGame()) Frames(1);
    }
    /// The first guest who waits for his key.
    Ref<Guest> Arrived() {
        // Looks before it waits, for up to 40 seconds. A guest without an order, or whose order
        // cannot be served yet, is passed over.
        for (int second = 0; second < 40; ++second, Frames(1))
            for (Guest* guest : Guest::EnabledGuests())
                if (guest->Order() && guest->Order()->State() == Order_State::SERVABLE) return guest;
        // Nobody came in time; callers have to check the empty reference before they use it.
        return {};
    }
    // A missing node gives false and does not crash, but the three seconds pass in either case.
    // The result tells of the tap, not of what followed from it.
    bool Tap(const Ref<Node>& thing) {
        const bool isTapped = thing && TapNode(scenes.Stage(), *thing);
        Frames(3);
        return isTapped;
    }
    static int BoatsOut() {
        return int(std::ranges::count_if(Waypoint::Get("taxi-pool")->Get<ObjectPool>()->AllObjects(),
                                         [](const Ref<PooledObject>& boat) { return boat->node->IsActive(); }));
    }
};

}

TEST_F(LagoonHotel, BoatsBringGuestsWhoEachGetAWreathAndAllAreBackForTheNextLevel) {
    Play(0);
    Frames(1);
    EXPECT_EQ(BoatsOut(), 1);
    const Ref<Guest> guest = Arrived();
    ASSERT_TRUE(guest);
    EXPECT_TRUE(guest->node->FindNode("wreath")->IsActive());
    for (int i = 0; i < 60 && BoatsOut() == 0; ++i) Frames(0.5);
    // Some boat must be out at this moment, or the zero after Level_Prepare would prove nothing.
    ASSERT_GT(BoatsOut(), 0);
    EventManager::Fire(Level_Prepare{});
    EXPECT_EQ(BoatsOut(), 0);
    EXPECT_TRUE(Guest::EnabledGuests().empty());
}

TEST_F(LagoonHotel, WhoIsAtSeaWhenTheDayEndsLandsFirst) {
    Play(0);
    Frames(1);
    ASSERT_EQ(Guest::EnabledGuests().size(), 1u);
    const Ref<Guest> guest = Guest::EnabledGuests().front();
    ASSERT_TRUE(guest->Vehicle());
    // Freezing must not leave the guest on the water: his boat is given up within the four
    // seconds, and his own behavior does not start after it.
    SceneSingleton<LevelController>()->Guests.FreezeGuests();
    Frames(4);
    EXPECT_FALSE(guest->Vehicle());
    EXPECT_FALSE(guest->LogicBehavior->IsStarted());

    Play(0);
    Frames(1);
    const Ref<Node> boat = Guest::EnabledGuests().front()->Vehicle();
    SceneSingleton<LevelController>()->Guests.FadeOutGuests(1);
    // Half a second into the fade the boat must be fainter but is not expected to be gone; a
    // second later no boat may be out.
    Frames(0.5);
    EXPECT_LT(boat->alpha, 1) << "it does not vanish from one moment to the next";
    Frames(1);
    EXPECT_EQ(BoatsOut(), 0);
}

TEST_F(LagoonHotel, SomebodyMayLieInTheHammockUntilARoomIsClean) {
    Play(0);
    EventRecorder events;
    events.Only<Game_GuestCheckIn>();
    std::vector<Suite*> rooms = Suite::EnabledSuites();
    // Suites for waiting are taken out of the list first, so that only real rooms are made dirty
    // and the hammock stays usable.
    std::erase_if(rooms, &Suite::IsForWaiting);
    for (Suite* room : rooms) room->MakeDirty();
    const Ref<Guest> guest = Arrived();
    ASSERT_TRUE(guest);
    const Ref<Node> hammock = Waypoint::Get("hammock");
    EXPECT_TRUE(Tap(Waypoint::Get("MoveInReception")));
    EXPECT_TRUE(Tap(hammock->Get<Suite>()->selector->node));
    EXPECT_TRUE(hammock->Get<Suite>()->IsOwnerInside());
    EXPECT_EQ(guest->Order()->State(), Order_State::SERVABLE) << "he still waits for a room";
    EXPECT_EQ(events.Take(), "");

    rooms[0]->Clean();
    // The guest is now picked up from the hammock and no longer from the reception. Only this
    // second move counts as a check-in, and it frees the hammock.
    EXPECT_TRUE(Tap(hammock->FindNode("wait here")));
    EXPECT_TRUE(Tap(rooms[0]->selector->node));
    EXPECT_EQ(guest->Suite(), Ref<Suite>(rooms[0]));
    EXPECT_FALSE(hammock->Get<Suite>()->Owner());
    EXPECT_EQ(events.Take(), "Game_GuestCheckIn");
}

TEST_F(LagoonHotel, WhoeverGetsALanternCarriesItUntilHeGoes) {
    Play(3);
    Node& supply = *Waypoint::Get("lantern-supply");
    // Lanterns still at the supply are active too, so it also asks for a guest above the node.
    auto lantern = [&]() -> Ref<Node> {   // one that was given away
        for (const Ref<PooledObject>& each : supply.Get<ObjectPool>()->AllObjects())
            if (each->node->IsActive() && each->node->FindAbove<Guest>()) return each->node;
        return {};
    };
    Player player;
    Task<> playing = player.Play(1);
    for (int second = 0; second < 90 && !lantern(); ++second) Frames(1);
    const Ref<Node> given = lantern();
    ASSERT_TRUE(given);
    const Ref<Guest> guest = given->FindAbove<Guest>();
    Frames(3);
    EXPECT_EQ(given->FindAbove<Guest>(), guest);
    EXPECT_TRUE(given->IsActive()) << "his order is over, and he still has it";
    for (int second = 0; second < 90 && guest->IsActive(); ++second) Frames(1);
    // The lantern is pooled and may be active again with another guest, so the check compares its
    // bearer and not whether it is active.
    EXPECT_NE(given->FindAbove<Guest>(), guest) << "somebody else may have it by now";
}

TEST_F(LagoonHotel, ADiverWantsNoRoomAndGivesAPearlToWhoIsQuick) {
    Play(12);
    EventRecorder events;
    events.Only<Objective_CountChanged>();
    events.Show<&Objective_CountChanged::Type>();
    Player player;
    Task<> playing = player.Play(1);
    std::string earned;
    bool hadRoom = false;
    // The events of each second are added before the condition is tested again, so the loop ends
    // right after the first pearl. A room is looked for every second, because a diver may be gone
    // by the end.
    for (int second = 0; second < 60 && earned.find("Pearls") == std::string::npos; ++second, earned += events.Take()) {
        Frames(1);
        for (const Guest* guest : Guest::EnabledGuests()) hadRoom |= guest->node->name.starts_with("PearlDiver") && guest->Suite();
    }
    EXPECT_NE(earned.find("Pearls"), std::string::npos) << earned;
    EXPECT_FALSE(hadRoom);
}

TEST_F(LagoonHotel, TheGrillRoastsAsLongAsItHasCharcoal) {
    Play(2);
    const Ref<Node> grill = Waypoint::Get("grill");
    ItemHeap& skewers = *grill->Get<ItemHeap>();
    // By now the charcoal has lasted for two skewers. One tap on the supply must be enough for a
    // third within the next 11 seconds, three of them spent in Tap.
    Frames(16);
    EXPECT_EQ(skewers.Count(), 2);
    EXPECT_TRUE(grill->Get<FuelTank>()->IsEmpty());
    Tap(Waypoint::Get("charcoal"));
    Frames(8);
    EXPECT_EQ(skewers.Count(), 3);
}

}
