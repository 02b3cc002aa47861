/*
 * Tests how hotel income is earned, paid and timed, on a small progress of three hotels.
 * ThreeHotels sets up hotels, wallet and player, and Incomes moves the clock by hand, so that
 * hours pass without waiting.
 */
#include "core/events/StateEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeController.h"
#include "hotels/coins/HotelsSoftFacade.h"
#include "hotels/incomes/IncomesController.h"
#include "messages/WalletState.h"
#include "state/progress/TestProgress.h"
#include "state/wallet/RegionCoinsWalletController.h"
#include "state/wallet/WalletController.h"
#include <gtest/gtest.h>

namespace velmora {

/// The player has reached the second of three hotels.
struct ThreeHotels : TestProgress {
    ThreeHotels() {
        AddHotel("Core", "Harbour", 0, 0).BalanceDictionary["Default"].Main.CoinsIncome = 300;
        AddHotel("Core", "Palace", 1, 0).BalanceDictionary["Default"].Main.CoinsIncome = 450;
        AddHotel("Core", "Castle", 2, 0);
        container.Single<WalletController>();
        container.Single<RegionCoinsWalletController>();
        container.Single<IncomesController>();
        container.Single<HotelsSoftFacade>();
        Load();
        // Puts the player into Palace in region 1. Harbour then lies behind him, and Castle in
        // region 2 has not been reached.
        Core().DebugSetLevel({1, 0, 0});
        State().wallet = nullptr;   // without the coins with which each region begins
        container.Get<RegionCoinsWalletController>();
        container.Get<WalletController>().PostLoad();
    }
};

struct Incomes : testing::Test {
    void Wait(float hours) { game.container.Get<TimeController>().DebugMove(TimeSpan::FromHours(hours)); }

    // Must stay the first member: the two references below are taken from its container, and
    // members are initialised in the order of their declaration.
    ThreeHotels game;
    WalletController& wallet = game.container.Get<WalletController>();
    IncomesController& incomes = game.container.Get<IncomesController>();
};

TEST_F(Incomes, AreCollectedInTheCoinsOfTheirRegionAndBeginAnew) {
    EXPECT_EQ(incomes.TimeLeft("Harbour"), TimeSpan()) << "the first hotel's income waits from the start";
    EXPECT_EQ(incomes.TryGetIncome(0, 0), 300);
    EXPECT_EQ(incomes.TryGetIncome(0, 0), 0);
    // Palace is where the player has just arrived, so its timer is running, while that of Harbour
    // had nothing left to wait for.
    EXPECT_EQ(incomes.TryGetIncome(1, 0), 0) << "a new hotel has to earn first";
    EXPECT_FALSE(incomes.IsNotificationOn());
    Wait(4.1f);
    EXPECT_TRUE(incomes.IsNotificationOn());
    EXPECT_EQ(incomes.TryGetIncome(1, 0), 450);
    EXPECT_EQ(incomes.TryGetIncome(2, 0), 0) << "where the player has never been";
    EXPECT_EQ(incomes.TryGetIncome(7, 3), 0);
    // The second try at Harbour paid nothing, so its coins stay at 300 and not 600.
    EXPECT_EQ(wallet.GetItemCount("Coin0"), 300);
    EXPECT_EQ(wallet.GetItemCount("Coin1"), 450);
}

TEST_F(Incomes, WaitForOneRoundAtMostWhenTheClockWasSetBack) {
    incomes.TryGetIncome(0, 0);
    Wait(-100);
    // The tick is raised by hand, since it is Announce that shortens a timer which is too long.
    // Without it more than 100 hours would be left.
    game.container.Get<Ticker>().OnOneSecondTickOnlyLobby();
    ASSERT_TRUE(incomes.TimeLeft("Harbour"));
    EXPECT_LE(*incomes.TimeLeft("Harbour"), TimeSpan::FromHours(4.01));
}

}
