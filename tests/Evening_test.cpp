/*
 * Plays the first level and spends its coins on an upgrade within one headless game, then checks
 * the order of the events from the start of the level to the upgrade's animation.
 */
#include "app/Game.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "tests/EventRecorder.h"
#include "tests/Player.h"
#include "tests/ToTheLastGuest.h"
#include <gtest/gtest.h>

namespace velmora {

/// The level's coins are enough for one.
TEST(Level, EarnsAnUpgradeThatTheHotelThenShows) {
    // Declared before the game, so it hears the game from its making on and is the last to go.
    EventRecorder events;
    events
        .Only<Level_Started, Level_End, Upgrades_UpgradeDelivered, Upgrades_UpgradeTierChange, UpgradeAnimationManager_UpgradeAnimShown>();
    events.Show<&Level_End::Win>();
    events.Show<&Upgrades_UpgradeDelivered::Name>();
    Game game({.isHeadless = true,
               .seconds = 150,
               .taps = {"okButton", "playButton", "continueButton", "journalButton", "acceptButton", "upgradeButton", "HideButton"}});
    Player player;
    ToTheLastGuest whole;
    // Only begins the task; it goes on while Play() runs the frames.
    Task<> playing = player.Play(1);
    EXPECT_EQ(game.Play(), 0);
    playing.Stop();
    EXPECT_EQ(events.Take(),
              "Level_Started, Level_End(True), Upgrades_UpgradeDelivered(Reception), Upgrades_UpgradeTierChange, "
              "UpgradeAnimationManager_UpgradeAnimShown");
}

}
