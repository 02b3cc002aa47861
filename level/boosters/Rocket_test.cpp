/*
 * Checks, without a playing level, that a rocket can be spent only after the wallet has paid one
 * out, and then only once.
 */
#include "core/events/WalletEvents.h"
#include "level/boosters/RocketBooster.h"
#include "level/orders/TestOrders.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/WalletController.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Boosters, AreEarnedAndUsedUp) {
    TestProgress game;
    game.AddHotel("Core", "Harbour", 0, 0);
    game.container.Single<WalletController>();
    game.container.Single<BoostersController>();
    game.Load();
    auto& boosters = game.container.Get<BoostersController>();
    auto& wallet = game.container.Get<WalletController>();
    wallet.PostLoad();
    EXPECT_FALSE(boosters.TrySpendBooster(BoosterName::Rocket));
    wallet.Payroll({{"RocketBooster", 1}}, {"test", ""});
    EXPECT_TRUE(wallet.CanAfford({{"RocketBooster", 1}}));
    EXPECT_TRUE(boosters.TrySpendBooster(BoosterName::Rocket));
    EXPECT_FALSE(boosters.TrySpendBooster(BoosterName::Rocket));
    // The wallet item and the booster are one stock: paying out RocketBooster allowed the spending
    // above, and that spending brought the item to 0.
    EXPECT_EQ(wallet.GetItemCount("RocketBooster"), 0);
}

}
