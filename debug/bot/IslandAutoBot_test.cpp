/*
 * Lets the automated player spend a visit on the island and checks that he came home with the work
 * done. While no window is open he plays; otherwise he answers it, or it is closed for him.
 */
#include "debug/bot/IslandAutoBot.h"
#include "debug/bot/BotJournal.h"
#include "expedition/windows/TestIslandWindows.h"
#include "ui/windows/WindowController.h"

namespace velmora {

/// He spends his energy there, builds, and is back in the hotel by himself.
TEST_F(IslandGuest, IsPlayedByTheAutomatedPlayer) {
    Pay({{ItemIds::ExpeditionEnergy, 120}});
    BotJournal journal;
    IslandAutoBot bot(journal);
    ASSERT_TRUE(bot.IsThere());
    // 400 seconds outlast his longest visit of 240, so a player who gets stuck fails the test
    // instead of hanging it.
    for (double end = Clock::RealNow() + 400; bot.IsThere() && Clock::RealNow() < end; Frames(0.5)) {
        const Ref<WindowController> top = windows.CurrentWindow();
        if (!top) bot.Play();
        else if (top->IsShown() && !top->IsUnread() && !bot.Answer(*top) && !TapByName(scenes.Stage(), "HideButton"))
            if (const auto back = top->CreateCommand()) back();
    }
    EXPECT_FALSE(bot.IsThere());
    EXPECT_TRUE(Here().IsFinished(The("Campfire")));
    EXPECT_GE(Here().Productions(*Here().map.Named("workbench").at(0)).size(), 2u) << "for the bridge";
    EXPECT_EQ(log.errors, 0) << log.faults;
}

}
