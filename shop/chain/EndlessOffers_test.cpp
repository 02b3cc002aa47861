/*
 * Plays the endless chain in a test shop with one small set of data and one date of two days. The
 * first test takes lots through the controller and the shop, the second presses the buttons of the
 * real window, and the third moves the clock to see when the window is due. The sums of crystals
 * and rockets depend on the prices, badges and rewards in Chain, so a change there changes the
 * expected numbers too.
 */
#include "core/time/TimeController.h"
#include "shop/TestShop.h"
#include "shop/chain/EndlessOfferWindow.h"
#include "shop/chain/EndlessOffersController.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static const PreparedSample<EndlessOfferWindow> conveyor("conveyor", Running<EndlessOffersController>(), std::string("test"));

/// A present, something for a crystal, then a present and a bargain for ever. Three badges bring 5 crystals, again and again.
static EndlessOffersDataSet Chain() {
    EndlessOffersDataSet data;
    data.Settings["row"] = {.SettingId = "row", .AdditionalRewardsId = "badges", .OffersPrefix = "row_"};
    data.AdditionalRewards["badges"] = {"badges", {{.Reward = {{ItemIds::Crystals, 5}}, .TotalBadges = 3, .IsCyclic = true}}};
    // Lots 0 and 1 come once, 2 and 3 come again and again. Each holds one rocket and 2 badges.
    for (int lot = 0; lot < 4; ++lot) {
        const std::string id = "row_" + std::to_string(lot);
        data.EndlessOffers[id] = {.OfferId = id, .Reward = {{"RocketBooster", 1}}, .IsCyclic = lot >= 2, .Badges = 2};
        // Odd lots cost a crystal; even ones keep an empty price, which makes them free.
        if (lot % 2) data.EndlessOffers[id].InApp = {{ItemIds::Crystals, 1}};
    }
    return data;
}

TEST(EndlessOffers, LeadFromLotToLotWithoutAnEnd) {
    GivenData<EndlessOffersDataSet> data(Chain());
    GivenDates<EndlessOffersScheduleSet> dates("row", TimeSpan::FromDays(2));
    TestShop shop;
    shop.Run(1.5);
    auto& chain = shop.Get<EndlessOffersController>();
    const int before = shop.Crystals();
    auto rockets = [&] { return shop.Get<WalletController>().GetItemCount("RocketBooster"); };

    const EndlessOffer* first = chain.LotAt(0);
    EXPECT_FALSE(chain.OnFreeGained(*chain.LotAt(2)));   // not yet
    EXPECT_TRUE(chain.OnFreeGained(*first));
    EXPECT_FALSE(chain.OnFreeGained(*first));            // twice
    EXPECT_FALSE(chain.OnFreeGained(*chain.LotAt(1)));   // it has a price
    EXPECT_EQ(rockets(), 1);

    // Steps 1 to 5 meet lots 1, 2, 3, 2 and 3, so both ways of taking one are used.
    for (int step = 1; step < 6; ++step) {
        const EndlessOffer* lot = chain.LotAt(step);
        ASSERT_TRUE(lot);
        EXPECT_EQ(chain.CurrentStep(), step);
        if (lot->IsFree()) EXPECT_TRUE(chain.OnFreeGained(*lot));
        else shop.Press(lot->OfferId);
    }
    EXPECT_EQ(chain.LotAt(4), chain.LotAt(2));
    EXPECT_EQ(rockets(), 6);
    // Lots with a price are taken at steps 1, 3 and 5, which costs 3 crystals. Six lots with 2
    // badges make 12, enough for four rewards of 5, and no badge is left over.
    EXPECT_EQ(shop.Crystals(), before - 3 + 4 * 5);   // twelve badges
    EXPECT_EQ(chain.EarnedBadges(), 0);
}

TEST(EndlessOffers, TakeEachLotOnceHoweverOftenItsButtonIsPressed) {
    GivenData<EndlessOffersDataSet> data(Chain());
    GivenDates<EndlessOffersScheduleSet> dates("row", TimeSpan::FromDays(2));
    TestShop shop;
    shop.Run(1.5);
    const int before = shop.Crystals();
    shop.Get<WindowManager>().ShowWindow<EndlessOfferWindow>("test", std::string("test"));
    shop.Run(1);
    for (const char* button : {"freeButton", "purchaseButton"}) {
        // Both presses come before the shop runs on, so the second one meets a lot that was just
        // pressed.
        for (int press = 0; press < 2; ++press) TapByName(shop.Get<Scenes>().Stage(), button);
        shop.Run(7);
    }
    EXPECT_EQ(shop.Get<EndlessOffersController>().CurrentStep(), 2);
    EXPECT_EQ(shop.Get<WalletController>().GetItemCount("RocketBooster"), 2);
    // Two lots bring 4 badges: one reward of 5 crystals, with the price of 1 taken off.
    EXPECT_EQ(shop.Crystals(), before - 1 + 5);   // and the badges' present
    shop.Tap("getBtn");
}

TEST(EndlessOffers, OpenTheirWindowAgainAfterItsRestAndWhenTheClockWasAhead) {
    EndlessOffersDataSet rows = Chain();
    rows.Settings["row"].WindowCooldownHours = 8;
    GivenData<EndlessOffersDataSet> data(rows);
    GivenDates<EndlessOffersScheduleSet> dates("row", TimeSpan::FromDays(2));
    TestShop shop;
    shop.Run(1.5);
    auto& chain = shop.Get<EndlessOffersController>();
    // The moves add up to 0, 7, 9, 0 and 1 hours. At 7 the rest of 8 hours is not over, at 9 it
    // is. Back at 0 the last showing lies ahead of the clock, which counts as due; an hour after
    // that new showing it is not.
    for (const auto& [hours, isDue] : {std::pair(0, true), {7, false}, {2, true}, {-9, true}, {1, false}}) {
        shop.Get<TimeController>().DebugMove(TimeSpan::FromHours(hours));
        EXPECT_EQ(chain.IsWindowDue(), isDue) << hours;
        if (isDue) chain.OnDisplayOffer();
    }
}

}
