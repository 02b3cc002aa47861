/*
 * Checks how the upgrade tiers of a hotel count as stars: which totals reach a milestone, when the
 * full number opens the next hotel, and that the present for it is paid a single time. The fixture
 * starts a game, and Upgrade writes the tiers straight into its progress, so a test gets an exact
 * number of stars without playing for them.
 */
#include "hotels/access/HotelAccessFacade.h"
#include "level/upgrades/JournalWindow.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class LocSwitchWindow;

struct HotelStars : StartedGame {
    HotelStars() { Frames(0.1); }
    // The number is the new total for the location, not an increase: 3 gives the upgrades 2, 1, 0,
    // 0 and so on, overwriting what they had.
    void Upgrade(int region, int location, int tiers) {
        for (auto [id, upgrade] : *progress.GetUpgrades(region, location)) {
            upgrade.tier = upgrade.shownTier = std::min(2, tiers);
            tiers -= upgrade.tier;
        }
    }
    ActivityBlocker alone{"test"};   // nothing pops up
    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
    HotelAccessFacade& stars = game.Get<HotelAccessFacade>();
    WindowManager& windows = game.Get<WindowManager>();
};

TEST_F(HotelStars, OpenTheNextHotelBeforeAllLevelsAreWon) {
    progress.DebugSetLevel({0, 0, 5});
    EXPECT_EQ(stars.GetMilestones("OldNewYork"), (std::vector{4, 8, 12, 16, 18}));
    // The milestone is the index of the last threshold reached, or -1 below the first: 15 lies
    // between 12 and 16, so it is 2.
    const struct { int tiers, milestone; } cases[] = {{0, -1}, {3, -1}, {4, 0}, {15, 2}, {17, 3}};
    for (auto [tiers, milestone] : cases) {
        Upgrade(0, 0, tiers);
        EXPECT_EQ(stars.GetReachedMilestone("OldNewYork"), milestone) << tiers;
    }
    stars.UnlockHotel("Regrata");
    EXPECT_FALSE(progress.IsLocationReady(0, 1)) << "a star is missing";

    Upgrade(0, 0, 18);
    windows.ShowWindow<JournalWindow>("test", std::string());
    Frames(10);
    EXPECT_TRUE(progress.IsLocationReady(0, 1));
    EXPECT_TRUE(windows.IsWindowOpenedAndShown<LocSwitchWindow>());
    EXPECT_EQ(progress.CurrentLevelId(), LevelId(0, 0, 5));
}

TEST_F(HotelStars, PayAPresentOnceWhenTheNextHotelIsOpen) {
    progress.DebugSetLevel({0, 1, 0});
    WalletController& wallet = game.Get<WalletController>();
    // Counted before the first refusal, so the three calls together may add no more than 10.
    const int crystals = wallet.GetItemCount(ItemIds::Crystals);
    EXPECT_FALSE(stars.ReceiveHotelReward("OldNewYork"));
    Upgrade(0, 0, 18);
    EXPECT_TRUE(stars.ReceiveHotelReward("OldNewYork"));
    EXPECT_FALSE(stars.ReceiveHotelReward("OldNewYork"));
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), crystals + 10);
}

}
