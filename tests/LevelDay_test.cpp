#include "app/Game.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "tests/EventRecorder.h"
#include "tests/Player.h"
#include <gtest/gtest.h>
#include <sstream>

namespace velmora {

TEST(Level, GuestsCheckInAreServedPayAndLeave) {
    std::map<std::string, int> happened;
    EventRecorder events;
    events.Only<Game_SpawnGuest, Objective_GuestArrived, Game_GuestReachedReceptionSeat, Game_GuestCheckIn, Game_GuestLeaveFromReception,
                Objective_GuestServed, Objective_OrderExpired, Level_End>();
    events.Show<&Level_End::Win>();
    Game game({.isHeadless = true, .seconds = 120, .taps = {"okButton", "playButton", "playButton"}});
    Player player;
    Task<> playing = player.Play();
    EXPECT_EQ(game.Play(), 0);
    playing.Stop();
    std::istringstream written(events.Take());
    for (std::string event; written >> event;) ++happened[event.substr(0, event.find(','))];
    EXPECT_EQ(happened, (std::map<std::string, int>{{"Game_SpawnGuest", 3},
                                                    {"Objective_GuestArrived", 3},
                                                    {"Game_GuestReachedReceptionSeat", 3},
                                                    {"Game_GuestCheckIn", 3},
                                                    {"Game_GuestLeaveFromReception", 6},
                                                    {"Objective_GuestServed", 3},
                                                    {"Level_End(True)", 1}}));
}

}
