/*
 * Lets a simulated player go through whole levels without a display and counts the events that
 * happen on the way. Each test chooses its events first and hands Happenings a way to play; the
 * result is compared with a complete map, so an event that was listened for but is not in the map
 * must not occur at all. The numbers depend on the fixed random seed and on the time given to the
 * game.
 */
#include "app/Game.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/Random.h"
#include "level/goals/ObjectivesController.h"
#include "tests/EventRecorder.h"
#include "tests/Player.h"
#include "tests/ToTheLastGuest.h"
#include <functional>
#include <gtest/gtest.h>
#include <optional>
#include <sstream>

namespace velmora {

namespace {

/// What happens while somebody plays who knows how.
std::map<std::string, int> Happenings(EventRecorder& events, double seconds, const std::function<Task<>(Player&)>& play) {
    // Set before the game is made, so that its first random draws are repeatable too.
    Random::Shared() = Random(7);
    events.Show<&Level_End::Win>();
    Game game({.isHeadless = true, .seconds = seconds});
    Player player;
    ToTheLastGuest whole;
    // Called when the game exists, which lets the callback create objects that need it.
    Task<> playing = play(player);
    EXPECT_EQ(game.Play(), 0);
    playing.Stop();
    std::map<std::string, int> happened;
    std::istringstream written(events.Take());
    // Events are separated by a comma and a space: the stream splits at the space, and the comma
    // is cut off. The last one has none and is taken whole. This works with one shown value; a
    // second would add a space inside the brackets and be counted as a word of its own.
    for (std::string event; written >> event;) ++happened[event.substr(0, event.find(','))];
    return happened;
}

}

TEST(Level, GuestsCheckInAreServedPayAndLeave) {
    EventRecorder events;
    // Leaving from the reception and expired orders are watched but not expected, so a single one
    // of them fails the test.
    events.Only<Game_SpawnGuest, Objective_GuestArrived, Game_GuestReachedReceptionSeat, Game_GuestCheckIn, Game_GuestLeaveFromReception,
                Objective_GuestServed, Objective_OrderExpired, Level_End>();
    EXPECT_EQ(Happenings(events, 150, [](Player& player) { return player.Play(1); }),
              (std::map<std::string, int>{{"Game_SpawnGuest", 3},
                                          {"Objective_GuestArrived", 3},
                                          {"Game_GuestReachedReceptionSeat", 3},
                                          {"Game_GuestCheckIn", 3},
                                          {"Objective_GuestServed", 3},
                                          {"Level_End(True)", 1}}));
}

TEST(Level, LeadsToTheNextOneWhereGuestsBringLuggage) {
    EventRecorder events;
    events.Only<Level_End, Game_LuggageSpawned, Game_LuggageDone>();
    EXPECT_EQ(Happenings(events, 600, [](Player& player) { return player.Play(5); }),
              (std::map<std::string, int>{{"Level_End(True)", 5}, {"Game_LuggageSpawned", 4}, {"Game_LuggageDone", 4}}));
}

TEST(Level, IsWonAtTheSecondTry) {
    EventRecorder events;
    events.Only<Level_End, Objective_GuestServed>();
    EXPECT_EQ(Happenings(events, 350, [](Player& player) { return player.LoseAndWin(); }),
              (std::map<std::string, int>{{"Level_End(False)", 1}, {"Objective_GuestServed", 6}, {"Level_End(True)", 1}}));
}

TEST(Level, MayGetMoreGuestsThanItHas) {
    // Adds two guests when the second level starts. The controller is looked up lazily, at that
    // moment.
    struct Host : Object {
        Host() { Listen<Level_Started, &Host::Invite>(); }
        void Invite() {
            if (++levels == 2) objectives->GuestsObjective.AddGuests(2);
        }
        int levels = 0;
        Lazy<ObjectivesController> objectives = Inject();
    };
    // Lives outside the callback, which only fills it: it needs the game to exist, and it must
    // remain after the callback has returned.
    std::optional<Host> host;
    EventRecorder events;
    events.Only<Game_SpawnGuest, Objective_GuestServed, Level_End>();
    EXPECT_EQ(Happenings(events, 300,
                         [&](Player& player) {
                             host.emplace();
                             return player.Play(2);
                         }),
              (std::map<std::string, int>{{"Game_SpawnGuest", 3 + 4 + 2}, {"Objective_GuestServed", 3 + 4 + 2}, {"Level_End(True)", 2}}));
}

}
