#include "app/Game.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "tests/EventRecorder.h"
#include "tests/Player.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Level, GuestsCheckInAreServedPayAndLeave) {
    EventRecorder events;
    events.Only<Game_SpawnGuest, Objective_GuestArrived, Game_GuestReachedReceptionSeat, Game_GuestCheckIn, SuiteClean, Objective_GuestServed,
                Objective_OrderExpired, Level_End>();
    Game game({.isHeadless = true, .seconds = 120, .screenshot="/tmp/folk/t.png", .taps = {"okButton", "playButton", "playButton"}});
    Player player;
    Task<> playing = player.Play();
    EXPECT_EQ(game.Play(), 0);
    playing.Stop();
    EXPECT_EQ(events.Take(), "");
    EXPECT_GT(player.taps, 10);
}

}
