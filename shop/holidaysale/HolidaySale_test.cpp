/*
 * Plays the holiday sale through a whole TestShop: which round of its dates is running, what a
 * purchase pays or costs, when the window closes and when the sale may open by itself. The fixture
 * lays out rounds of "winter" that last two days each; the tests move the clock with DebugMove and
 * then let the sale notice. The picture test needs no shop and only looks at what Check leaves in
 * a data set.
 */
#include "core/time/TimeController.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/TestShop.h"
#include "shop/holidaysale/HolidaySaleOfferFacade.h"
#include "shop/holidaysale/HolidaySaleOfferWindow.h"
#include "shop/purchases/PurchaseButton.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static const PreparedSample<HolidaySaleOfferWindow> easter("easter", Running<HolidaySaleOfferFacade>("easter"), std::string("test")),
    halloween("halloween", Running<HolidaySaleOfferFacade>("halloween"), std::string("test")),
    winter("winter", Running<HolidaySaleOfferFacade>("winter"), std::string("test"));

struct HolidaySale : testing::Test {
    GivenDates<HolidaySaleOfferScheduleSet> dates{"winter", TimeSpan::FromDays(2)};
};

TEST_F(HolidaySale, SellsItsLotsAgainAndAgainUntilTheNextOneComes) {
    {
        TestShop shop;
        shop.Run(1.5);
        EXPECT_EQ(shop.Get<HolidaySaleOfferFacade>().Schedule()->id, "round0");
    }
    TestShop shop;
    auto& sale = shop.Get<HolidaySaleOfferFacade>();
    shop.Run(1.5);
    ASSERT_TRUE(sale.IsActive());
    // The pack is read from the offer itself, so the test holds for any amount in the settings:
    // the balance must be before + pack, then before + 2 * pack.
    const int before = shop.Crystals(), pack = shop.Get<OffersController>().GetOfferById("winter_middle")->DefaultReward.GetCrystals();
    for (int purchase = 1; purchase <= 2; ++purchase) {
        shop.Press("winter_middle");
        shop.Tap("buyButton");
        EXPECT_EQ(shop.Crystals(), before + purchase * pack);
    }
    // Exactly the length of one round, so round0 is over and round1 has begun.
    shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(2));
    shop.Run(1.5);
    EXPECT_EQ(sale.Schedule()->id, "round1");
    // Four days in all: both rounds are past, and nothing may be left running.
    shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(2));
    shop.Run(1.5);
    EXPECT_FALSE(sale.IsActive());
    EXPECT_TRUE(sale.Running().empty());
}

TEST_F(HolidaySale, ClosesItsWindowWhenTheNextOneTakesItsPlace) {
    TestShop shop;
    shop.Run(1.5);
    auto& windows = shop.Get<WindowManager>();
    windows.ShowWindow<HolidaySaleOfferWindow>("test", std::string("test"));
    shop.Run(1.5);
    ASSERT_TRUE(windows.CurrentWindow<HolidaySaleOfferWindow>());
    shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(2));
    // Stepping by hand makes the sale change rounds while the window is still open; the run after
    // it gives the window time to close.
    shop.Get<HolidaySaleOfferFacade>().Step();
    shop.Run(3);
    EXPECT_EQ(shop.Get<HolidaySaleOfferFacade>().Schedule()->id, "round1");
    EXPECT_FALSE(windows.CurrentWindow());
}

TEST_F(HolidaySale, ShowsWhatWasBoughtForCrystalsAndSellsItOnceToTwoQuickTaps) {
    TestShop shop;
    // Enough for the price of 15 even if it were taken twice, so the balance can tell one sale
    // from two.
    shop.Get<WalletController>().Payroll({{ItemIds::Crystals, 100}}, {"test"});
    shop.Run(1.5);
    shop.Get<WindowManager>().ShowWindow<HolidaySaleOfferWindow>("test", std::string("test"));
    shop.Run(1.5);
    const int before = shop.Crystals();
    Node& stage = shop.Get<Scenes>().Stage();
    const Ref<PurchaseButton> price = stage.FindNode("winter_small")->FindAll<PurchaseButton>().front();
    EXPECT_TRUE(TapButton(stage, *price));
    shop.Run(0.01);
    // Comes 0.01 after the first tap. Its result isn't checked, as only the balance matters.
    TapButton(stage, *price);
    shop.Run(1.5);
    EXPECT_EQ(shop.Crystals(), before - 15);
    EXPECT_TRUE(shop.Get<GivingOutAwardsController>().IsShowingRewards());
}

TEST_F(HolidaySale, SellsTheOtherLotsWhenOneHasNoPicture) {
    LogRecorder log;
    HolidaySaleOfferDataSet data;
    // "bare" has no imageId, so Check takes it out of the list and logs one error, while "eggs"
    // stays.
    data.offersData = {{.settingId = "spring", .lotsData = {{.lotId = "bare"}, {.lotId = "eggs", .imageId = "pictures/bank/holiday-eggs"}}}};
    data.Check();
    ASSERT_EQ(data.offersData[0].lotsData.size(), 1u);
    EXPECT_EQ(data.offersData[0].lotsData[0].lotId, "eggs");
    EXPECT_EQ(log.errors, 1);
}

TEST_F(HolidaySale, OpensByItselfOnceOnEachDayAndForEachHoliday) {
    TestShop shop;
    auto& sale = shop.Get<HolidaySaleOfferFacade>();
    shop.Run(1.5);
    EXPECT_FALSE(sale.WasDisplayedToday());
    sale.OnDisplayOffer();
    EXPECT_TRUE(sale.WasDisplayedToday());
    shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(1));
    EXPECT_FALSE(sale.WasDisplayedToday());
    sale.OnDisplayOffer();
    // The day is the same as at the last display, but the round is another, so the mark no longer
    // counts.
    sale.DebugRun("round1", TimeSpan::FromDays(1));
    EXPECT_FALSE(sale.WasDisplayedToday());
}

}
