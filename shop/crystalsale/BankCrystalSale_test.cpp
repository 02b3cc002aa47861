/*
 * Checks crystal sales from the item that grants them to the crystals that a purchase pays. An
 * item such as BankCrystalSale_200_60_2 holds the percent paid, the minutes and the number of
 * purchases. Begin puts the item into the wallet and starts its sale; Gain buys at once, while a
 * tap on laterButton leaves the payment to come in as the shop runs on.
 */
#include "core/time/TimeController.h"
#include "shop/TestShop.h"
#include "shop/crystalsale/BankCrystalSaleFacade.h"
#include "shop/sales/OffersSaleController.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/wallet/CashStringParser.h"

namespace velmora {

struct ShopWithCrystalSale : TestShop {
    /// As a reward brings it, and the lobby begins it.
    void Begin(const char* item) {
        Get<WalletController>().Payroll({{item, 1}}, {"test"});
        const auto found = sale.TryGetAvailableToStartSaleItem();
        ASSERT_TRUE(found);
        EXPECT_TRUE(sale.TryActivateSale(*found));
    }
    int Gain(std::string_view offer) {
        const int before = Crystals();
        Press(offer);
        Tap("buyButton");
        return Crystals() - before;
    }
    void Wait(double minutes) {
        Get<TimeController>().DebugMove(TimeSpan::FromMinutes(minutes));
        Run(2);
    }
    BankCrystalSaleFacade& sale = Get<BankCrystalSaleFacade>();
};

TEST(BankCrystalSale, PaysWhatWasSeenAtThePressHoweverLateTheStoreAnswers) {
    int before = 0;
    {
        // This scope destroys the first shop, so the purchase that was pressed must reach the
        // second one through saved state.
        ShopWithCrystalSale shop;
        before = shop.Crystals();
        shop.Begin("BankCrystalSale_200_60_2");
        shop.Press("small");
        shop.Tap("laterButton");
        EXPECT_EQ(shop.Crystals(), before);
    }
    ShopWithCrystalSale shop;
    shop.Get<TimeController>().DebugMove(TimeSpan::FromHours(2));
    shop.Run(12);
    // The pack holds 20, so 200 percent pays 40, although two hours have outlasted the 60-minute
    // sale.
    EXPECT_EQ(shop.Crystals(), before + 40);
    EXPECT_FALSE(shop.sale.HasActiveSale());
    EXPECT_EQ(shop.Gain("small"), 20);
}

TEST(BankCrystalSale, EndsAfterItsPurchasesAndSuspendsOtherSales) {
    GivenData<AvailabilityDataSet> noLocks({});
    ShopWithCrystalSale shop;
    shop.Run(1.5);
    OffersSaleController& usual = shop.Get<OffersSaleController>();
    EXPECT_EQ(usual.GetNotShownSaleOfferId(), "Sale");
    shop.Begin("BankCrystalSale_150_60_2");
    EXPECT_EQ(usual.GetNotShownSaleOfferId(), "");
    const OfferPtr purse = shop.Get<OffersController>().GetOfferById("CrystalsPurse");
    EXPECT_EQ(shop.Gain("CrystalsPurse"), purse->DefaultReward.GetCrystals() * 3 / 2);
    shop.Gain("WeekendSuitcase");   // has more in it than crystals, and does not count
    EXPECT_EQ(shop.sale.PurchasesLeft(), 1);
    // The second counted purchase of two, at 150 percent of 20, so the sale is over right after it
    // and the usual one doubles the purse again.
    EXPECT_EQ(shop.Gain("small"), 30);
    EXPECT_FALSE(shop.sale.HasActiveSale());
    EXPECT_EQ(shop.Gain("CrystalsPurse"), purse->DefaultReward.GetCrystals() * 2);
}

/// A purchase counts in the sale in which it was pressed, and in no other.
TEST(BankCrystalSale, IsNotUsedUpByWhatWasPressedOutsideOfIt) {
    GivenData<AvailabilityDataSet> noLocks({});
    ShopWithCrystalSale shop;
    shop.Run(1.5);
    const int before = shop.Crystals(), purse = shop.Get<OffersController>().GetOfferById("CrystalsPurse")->DefaultReward.GetCrystals();
    // Pressed before the crystal sale begins, so it must pay the plain 20 and take nothing from
    // that sale's two purchases.
    shop.Press("small");
    shop.Tap("laterButton");
    shop.Begin("BankCrystalSale_300_60_2");
    shop.Press("CrystalsPurse");
    shop.Tap("laterButton");
    EXPECT_EQ(shop.sale.PurchasesLeft(), 1) << "it will be paid";
    shop.told.Take();
    shop.Run(6.5);
    EXPECT_EQ(shop.Crystals(), before + 20);
    EXPECT_TRUE(shop.sale.HasActiveSale());
    EXPECT_NE(shop.told.Take().find(R"("is_sale":false)"), std::string::npos);
    // Ends the 300 percent sale while the purse is still unpaid, so its payment falls into the 200
    // percent sale below and must still bring three times its crystals.
    shop.sale.DeactivateActiveSale();
    shop.Begin("BankCrystalSale_200_60_1");
    shop.Run(12);
    EXPECT_EQ(shop.Crystals(), before + 20 + 3 * purse);
    EXPECT_NE(shop.told.Take().find(R"("is_sale":true)"), std::string::npos);
    EXPECT_EQ(shop.sale.PurchasesLeft(), 1) << "it belonged to the one before";
    shop.sale.DeactivateActiveSale();   // the usual one goes on
    EXPECT_EQ(shop.Gain("CrystalsPurse"), 2 * purse);
}

TEST(BankCrystalSale, GrowsLongerByItemsOfItsKindAndLetsOthersWait) {
    ShopWithCrystalSale shop;
    shop.Begin("BankCrystalSale_200_60_3");
    shop.Wait(50);
    shop.Get<WalletController>().Payroll({{"BankCrystalSale_300_10_1", 1}, {"BankCrystalSale_200_60_1", 5}}, {"test"});
    EXPECT_EQ(shop.Get<WalletController>().GetItemCount("BankCrystalSale_200_60_1"), 1);
    EXPECT_FALSE(shop.sale.TryActivateSale({300, 10, 1}));
    EXPECT_TRUE(shop.sale.TryActivateSale(*shop.sale.TryGetAvailableToStartSaleItem()));
    // Of the first 60 minutes 50 are gone, and the second item adds 60: 10 + 60 = 70. The
    // purchases stay at 3 and do not become 4.
    EXPECT_NEAR(shop.sale.TimeLeft().TotalMinutes(), 70, 0.5);
    EXPECT_EQ(shop.sale.PurchasesLeft(), 3);
    EXPECT_FALSE(shop.sale.TryGetAvailableToStartSaleItem());
    // With the clock set back a week, the sale would have a week more to run; it may keep no more
    // than about the 120 minutes that both items bring.
    shop.Wait(-7 * 24 * 60);
    EXPECT_LT(shop.sale.TimeLeft().TotalMinutes(), 121) << "the clock was ahead when it began";
    shop.Wait(121);
    EXPECT_EQ(shop.sale.TryGetAvailableToStartSaleItem()->MultiplierPercent, 300);
}

TEST(BankCrystalSale, EachDateBringsItsRewardOnce) {
    GivenDates<BankCrystalSaleScheduleSet> dates("double", TimeSpan::FromDays(1), 1);
    // The second shop starts from the same saved state: the date gives no second reward, yet the
    // sale it began still runs.
    for (int start = 0; start < 2; ++start) {
        ShopWithCrystalSale shop;
        shop.Run(1);
        const auto reward = shop.sale.TryActivateScheduleSale();
        EXPECT_EQ(reward.has_value(), start == 0);
        EXPECT_TRUE(shop.sale.HasActiveSale());
        shop.Run(2);
    }
}

TEST(BankCrystalSale, RefusesItemsThatAreWrittenWrongly) {
    LogRecorder log;
    // In turn: a percent that is refused, though 150, 200, 300 and 500 pass elsewhere, no minutes,
    // no purchases, a part too few and a part too many.
    for (const char* text : {"BankCrystalSale_250_60_3:1", "BankCrystalSale_200_0_3:1", "BankCrystalSale_200_60_0:1",
                             "BankCrystalSale_200_60:1", "BankCrystalSale_200_60_3_1:1"})
        EXPECT_THROW(CashStringParser::ParseCashData(text), std::invalid_argument) << text;
    EXPECT_EQ(CashStringParser::ParseCashData("BankCrystalSale_500_60_3:1").GetItemAmount("BankCrystalSale_500_60_3"), 1);
}

}
