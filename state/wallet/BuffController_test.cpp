/*
 * Checks buffs from the wallet's payroll down to the tick that ends them. One test pays buffs into
 * two hotels and moves the player between them; the other moves the clock and fires the ticker by
 * hand.
 */
#include "state/wallet/BuffController.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/LogRecorder.h"
#include "engine/record/Fields.h"
#include "state/progress/TestProgress.h"
#include "state/wallet/BuffsWalletOperationsController.h"
#include "state/wallet/WalletController.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Buffs, OfAHotelRunOnlyThereAndOthersEverywhere) {
    TestProgress game;
    game.AddHotel("Core", "Harbour", 0, 0);
    game.AddHotel("Core", "Mill", 0, 1);
    BoostersDataSet settings;
    FromJson(R"({"hotelBuffsList": [23], "infiniteBuffsList": [8]})", settings);
    game.boosters = ApplicationConfig<BoostersDataSet>(settings);
    game.container.Single<BuffsWalletOperationsController>();
    game.container.Single<WalletController>();
    game.Load();
    // Getting the controller runs its constructor, which subscribes it to the wallet; this has to
    // happen before Payroll.
    game.container.Get<BuffsWalletOperationsController>();
    auto& buffs = game.container.Get<BuffController>();
    auto& wallet = game.container.Get<WalletController>();
    wallet.PostLoad();
    game.Core().SetCurrentLocation(0, 1, true);

    // The player is in Mill, so the plain id gives its 60 seconds there, while the branched id
    // gives 600 to Harbour.
    wallet.Payroll({{"InstantDeliveryBuff", 60}, {"Branch[Core]_Hotel[Harbour]_InstantDeliveryBuff", 600}, {"OvertimeInfiniteBuff", 1}},
                   {"test"});
    // The tolerance of 2 allows for seconds that pass while the test runs.
    EXPECT_NEAR(wallet.GetItemCount("InstantDeliveryBuff"), 60, 2);
    EXPECT_NEAR(wallet.GetItemCount("Branch[Core]_Hotel[Harbour]_InstantDeliveryBuff"), 600, 2);
    EXPECT_EQ(buffs.BuffTimer(BuffName::OvertimeInfinite), TimeSpan::Max) << "whatever its amount";
    // InstantDelivery counts twice, for Mill and for Harbour, and OvertimeInfinite once.
    EXPECT_EQ(buffs.GetActiveBuffsCount(), 3);

    // Ends only the one in Mill; after the move to Harbour the other is still running.
    buffs.RemoveBuff(BuffName::InstantDelivery);
    EXPECT_FALSE(buffs.IsBuffActive(BuffName::InstantDelivery));
    game.Core().SetCurrentLocation(0, 0);
    EXPECT_TRUE(buffs.IsBuffActive(BuffName::InstantDelivery));
    EXPECT_TRUE(buffs.IsBuffActive(BuffName::OvertimeInfinite));

    LogRecorder log;
    EXPECT_FALSE(buffs.AddBuff(BuffName::Immortality, "Core", "Harbour", 60));
    EXPECT_FALSE(buffs.AddBuff(BuffName::InstantDelivery, "Core", "Nowhere", 60));
    EXPECT_NE(log.faults.find("It is not hotel buff: Immortality"), std::string::npos);
}

TEST(Buffs, EndAfterTheirLengthWhenTheClockIsSetBack) {
    TestProgress game;
    game.AddHotel("Core", "Harbour", 0, 0);
    game.Load();
    auto& buffs = game.container.Get<BuffController>();
    TimeController& time = game.container.Get<TimeController>();
    Ticker& ticker = game.container.Get<Ticker>();
    buffs.AddBuff(BuffName::Immortality, 60);
    time.DebugMove(TimeSpan::FromHours(-5));
    // The tick adapts the timer to the moved clock. Measured from the old start, 5 hours and 60
    // seconds would be left instead of 60 seconds.
    ticker.OnOneSecondTickOnlyLobby();
    EXPECT_TRUE(buffs.IsBuffActive(BuffName::Immortality)) << "it was paid for";
    EXPECT_NEAR(buffs.BuffTimer(BuffName::Immortality).TotalSeconds(), 60, 2);
    time.DebugMove(TimeSpan::FromMinutes(2));
    ticker.OnOneSecondTickOnlyLobby();
    EXPECT_FALSE(buffs.IsBuffActive(BuffName::Immortality));
}
}
