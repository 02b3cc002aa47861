/*
 * Follows tokens through one game: the conversion at load, a second load event that must change
 * nothing, then a reward paid through the real wallet. Three boosters cover the cases: Rocket has
 * full data, Overtime is disabled, and SuperStaff can be converted but has no required quantity.
 */
#include "core/events/StateEvents.h"
#include "messages/BoosterState.h"
#include "messages/BoostersState.h"
#include "state/progress/TestProgress.h"
#include "state/wallet/TokensController.h"
#include "state/wallet/TokensWalletOperationsController.h"
#include "state/wallet/WalletController.h"
#include <gtest/gtest.h>

namespace velmora {

static TokensDataSet Settings() {
    TokensDataSet settings;
    settings.general.userTokenMigrationVersion = 1;
    settings.tokensDatas = {{BoosterName::Rocket, {10}}, {BoosterName::Overtime, {10, true}}};
    settings.tokensModificationDatas = {{BoosterName::Rocket, {1.5f, 0}}, {BoosterName::SuperStaff, {0, 4}}};
    return settings;
}

TEST(Tokens, BecomeABoosterWhenThereAreEnough) {
    TestProgress game;
    game.AddHotel("Core", "Harbour", 0, 0);
    ApplicationConfig<TokensDataSet> config(Settings());
    game.container.Single(config);
    game.container.Single<WalletController>();
    game.container.Single<TokensController>();
    game.container.Single<TokensWalletOperationsController>();
    // Asking for the controller creates it, and its constructor subscribes it to the wallet.
    // Without this the payroll below would reach no keeper of tokens.
    game.container.Get<TokensWalletOperationsController>();
    auto& boosters = game.container.Get<BoostersController>();
    // Set before Load, since the conversion runs on the load event: 5 * 1.5 = 7.5 becomes 8, and
    // 14 / 4 = 3.5 becomes 4.
    boosters.FindBoosterState(BoosterName::Rocket).tokens = 5;
    boosters.FindBoosterState(BoosterName::SuperStaff).tokens = 14;
    game.Load();
    EXPECT_EQ(boosters.FindBoosterState(BoosterName::Rocket).tokens, 8) << "converted, a half to the even number";
    EXPECT_EQ(boosters.FindBoosterState(BoosterName::SuperStaff).tokens, 4);
    EventManager::Fire(State_Loaded());
    EXPECT_EQ(boosters.FindBoosterState(BoosterName::Rocket).tokens, 8) << "converted once";

    auto& wallet = game.container.Get<WalletController>();
    // Until PostLoad has run, the wallet queues a payroll and CanAfford refuses.
    wallet.PostLoad();
    // Rocket goes from 8 to 33, of which 30 become 3 boosters and 3 remain. SuperStaff goes from 4
    // to 29 and stays there.
    wallet.Payroll({{"RocketTokens", 25}, {"OvertimeTokens", 25}, {"SuperStaffTokens", 25}}, {"test", ""});
    EXPECT_EQ(wallet.GetItemCount("RocketTokens"), 3);
    EXPECT_EQ(boosters.GetBoosterCount(BoosterName::Rocket), 3);
    EXPECT_EQ(wallet.GetItemCount("OvertimeTokens"), 0) << "switched off";
    EXPECT_EQ(wallet.GetItemCount("SuperStaffTokens"), 29) << "nothing is known of what they make";
    EXPECT_FALSE(wallet.CanAfford({{"RocketTokens", 4}}));
}

}
