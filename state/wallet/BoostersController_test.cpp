/*
 * Plays boosters through the wallet, the buffs and the level events, and checks the counts, what
 * is active and the record of the level. The fixture builds a new game for each test, so nothing
 * carries over. The three tests follow the three ways to have a booster: earned or free, switched
 * on before a level, and given by a buff.
 */
#include "state/wallet/BoostersController.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/WalletEvents.h"
#include "messages/BoosterState.h"
#include "state/progress/TestProgress.h"
#include "state/wallet/BoostersWalletOperationsController.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Game : TestProgress {
    Game() {
        AddHotel("Core", "Harbour", 0, 0);
        container.Single<WalletController>();
        container.Single<BoostersWalletOperationsController>();
        container.Single<NoConditions>().As<IBoosterConditionProvider>();
        Load();
        // Its constructor subscribes it to the wallet, so it has to exist before the wallet is
        // asked for a booster by item id.
        container.Get<BoostersWalletOperationsController>();
        container.Get<WalletController>().PostLoad();
    }
    struct NoConditions : IBoosterConditionProvider {
        // Null means no restriction to the controller, so availability here depends on the known
        // flag and the hotel alone.
        const IBoosterCondition* FindCondition(BoosterName, BoosterConditionSource) const override { return nullptr; }
    };
};

class Boosters : public testing::Test {
protected:
    // Stands first because members are built in order, and the references below are taken from its
    // container.
    Game game;
    BoostersController& boosters = game.container.Get<BoostersController>();
    BuffController& buffs = game.container.Get<BuffController>();
    WalletController& wallet = game.container.Get<WalletController>();
};

}

TEST_F(Boosters, AreEarnedKnownFromThenOnAndUsedUp) {
    // In a new game the rocket is neither known nor owned, so both questions fail.
    EXPECT_FALSE(boosters.IsBoosterAvailable(BoosterName::Rocket));
    EXPECT_FALSE(boosters.TrySpendBooster(BoosterName::Rocket));
    // The payment reaches ChangeCount, which marks the booster as known at once, without a lesson.
    wallet.Payroll({{"RocketBooster", 1}}, {"test", ""});
    EXPECT_TRUE(wallet.CanAfford({{"RocketBooster", 1}}));
    EXPECT_TRUE(boosters.IsBoosterAvailable(BoosterName::Rocket));
    boosters.AddFreeBooster(BoosterName::Rocket);
    EXPECT_TRUE(boosters.TrySpendBooster(BoosterName::Rocket));
    EXPECT_EQ(wallet.GetItemCount("RocketBooster"), 1) << "the free one goes first";
    EXPECT_TRUE(boosters.TrySpendBooster(BoosterName::Rocket));
    EXPECT_FALSE(boosters.TrySpendBooster(BoosterName::Rocket));
    // One free and one paid use make 2; the refused third is not recorded.
    EXPECT_EQ(boosters.GetActivatedBoostersPerLevel().Get("Rocket"), 2);
}

TEST_F(Boosters, ThatAreSwitchedOnLastForOneLevel) {
    boosters.ChangeCount(BoosterName::SuperStaff, 2);
    boosters.ChangeCount(BoosterName::Rocket, 1);
    EXPECT_FALSE(boosters.ActivateBooster(BoosterName::Rocket)) << "it is fired during the level";
    EXPECT_FALSE(boosters.ActivateBooster(BoosterName::DoubleIncome)) << "there is none";
    EXPECT_TRUE(boosters.ActivateBooster(BoosterName::SuperStaff));
    EXPECT_EQ(boosters.GetBoosterCount(BoosterName::SuperStaff), 2) << "it is paid for when the level begins";
    // Takes the one listed booster from the count, 2 to 1, but leaves it in the list, so it stays
    // active through the level.
    boosters.SpendActiveBoosters();
    EXPECT_TRUE(boosters.IsBoosterActive(BoosterName::SuperStaff));
    EXPECT_EQ(boosters.GetBoosterCount(BoosterName::SuperStaff), 1);
    EventManager::Fire(Level_End());
    EXPECT_FALSE(boosters.IsBoosterActive(BoosterName::SuperStaff));
}

TEST_F(Boosters, OfABuffCostNothingAndStayUntilTheLevelIsOver) {
    buffs.AddBuff(BuffName::AutoSuperStaff, 60);
    // Puts the booster into the preserved set. Without this step it would stop being infinite when
    // the buff is removed below.
    EventManager::Fire(Level_Prepare());
    boosters.SpendActiveBoosters();
    buffs.RemoveBuff(BuffName::AutoSuperStaff);
    EXPECT_TRUE(boosters.IsBoosterInfinitive(BoosterName::SuperStaff));
    // The fixed mark for a buff's booster, though it was spent once.
    EXPECT_EQ(boosters.GetActivatedBoostersPerLevel().Get("SuperStaff"), 2);
    EventManager::Fire(Level_End());
    // With the buff gone and the preserved set cleared, nothing holds it in the list any more.
    EXPECT_FALSE(boosters.IsBoosterActive(BoosterName::SuperStaff));
}

}
