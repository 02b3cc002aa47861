/*
 * Plays through sets of two offers in a test shop and counts the crystals. The fixture supplies
 * the data and the dates; several tests start a second shop with changed data to see what the save
 * alone still knows. The amount to watch is the gift of 7 crystals, which must arrive exactly
 * once, whether it is taken by a call, in the lobby, in the window or at the end of the set.
 */
#include "core/time/TimeController.h"
#include "shop/TestShop.h"
#include "shop/sets/CompositeOfferWindow.h"
#include "shop/sets/CompositeOffersController.h"
#include "tests/LobbySteps.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static const PreparedSample<CompositeOfferWindow> breakfast("breakfast", Running<CompositeOffersController>("breakfast"), std::string("test")),
    spa("spa", Running<CompositeOffersController>("spa"), std::string("test"));

struct CompositeOffersTest : testing::Test {
    /// Two offers of 10 crystals, the second after the first, and a gift with a booster that is drawn.
    static CompositeOffersDataSet Set() {
        CompositeOffersDataSet data;
        data.CompositeSettings["tea"] = {.SettingId = "tea", .GroupPrefix = "tea"};
        data.CompositeGroups["tea"] = {.GroupId = "tea", .RewardId = "gift", .OfferPrefix = "tea_"};
        RandomRewardConfigItem draw;
        // One of the three boosters is drawn, so the gift can differ between sets but not between
        // two looks at the same one.
        draw.itemsCount = 1;
        for (const char* item : {"RocketBooster", "SuperStaffBooster", "DoubleIncomeBooster"})
            draw.rewardGroup.items.push_back({item, 1, true});
        data.CompositeGroups["tea"].RandomReward.items = {draw};
        data.CompositeRewards["gift"] = {{ItemIds::Crystals, 7}};
        data.CompositeOffers["tea_cup"] = {.OfferId = "tea_cup", .InApp = Priced("cup_1", 1), .Reward = {{ItemIds::Crystals, 10}}};
        data.CompositeOffers["tea_pot"] = {
            .OfferId = "tea_pot", .InApp = {{ItemIds::Crystals, 1}}, .Reward = {{ItemIds::Crystals, 10}}, .BlockedBy = "tea_cup"};
        return data;
    }
    GivenData<CompositeOffersDataSet> set{Set()};
    GivenDates<CompositeOffersScheduleSet> dates{"tea", TimeSpan::FromDays(2)};
};

TEST_F(CompositeOffersTest, KeepTheGiftForWhoBoughtAllUntilHeTakesIt) {
    int before = 0;
    CashData gift;
    {
        TestShop shop;
        shop.Run(1.5);
        auto& sets = shop.Get<CompositeOffersController>();
        ASSERT_EQ(sets.ActiveOffers().size(), 2u);
        EXPECT_TRUE(sets.IsBlocked(*sets.ActiveOffers()[1]));
        gift = sets.GetGroupReward();
        // The crystals and the one drawn booster.
        EXPECT_EQ(gift.ItemsCount(), 2);
        before = shop.Crystals();
        shop.Press("tea_cup");
        shop.Tap("buyButton");
        EXPECT_FALSE(sets.IsBlocked(*sets.ActiveOffers()[1]));
        EXPECT_FALSE(sets.IsRewardWaiting());
        // This one costs a crystal and is bought without the confirming button that the first
        // offer needs.
        shop.Press("tea_pot");
        // 10 from the first offer, then 10 less the price of 1 from the second. The gift is not in
        // it yet.
        EXPECT_EQ(shop.Crystals(), before + 19);
        EXPECT_TRUE(sets.IsRewardWaiting());
        // The set is gone from the running offers although its gift still waits.
        EXPECT_TRUE(sets.Running().empty());
        shop.Run(2);
    }
    GivenDates<CompositeOffersScheduleSet> others{"tea", TimeSpan::FromDays(200), 0};   // the old ones are gone
    // The first start finds the gift and takes it; the second must find nothing. The sum is the
    // same both times, as a repeated call pays nothing.
    for (int start = 0; start < 2; ++start) {
        TestShop shop;
        shop.Run(1.5);
        auto& sets = shop.Get<CompositeOffersController>();
        EXPECT_EQ(sets.IsRewardWaiting(), start == 0);
        // Includes the booster: the draw has outlived the restart and the change of dates.
        if (start == 0) EXPECT_EQ(sets.GetGroupReward(), gift);
        for (int press = 0; press < 2; ++press) sets.RewardReceived();
        shop.Run(1.5);
        EXPECT_EQ(shop.Crystals(), before + 19 + 7);
    }
}

TEST_F(CompositeOffersTest, GiveTheGiftOnceWhenTheOfferThatIsMissingLeftTheData) {
    int before = 0;
    {
        TestShop shop;
        shop.Run(1.5);
        shop.Press("tea_cup");
        shop.Tap("buyButton");
        before = shop.Crystals();
        shop.Run(2);
    }
    CompositeOffersDataSet less = Set();
    // Only the offer that was already bought remains, so the set counts as sold out without
    // another purchase.
    less.CompositeOffers = {};
    less.CompositeOffers["tea_cup"] = Set().CompositeOffers["tea_cup"];
    GivenData<CompositeOffersDataSet> later{less};
    for (int start = 0; start < 2; ++start) {
        TestShop shop;
        // Nobody asks for the gift here: it is paid while the shop runs. The second start shows
        // that it isn't paid again.
        shop.Run(3);
        EXPECT_EQ(shop.Crystals(), before + 7);
    }
}

TEST_F(CompositeOffersTest, GiveTheGiftFromTheBoxAlsoWhenAllOffersLeftTheData) {
    CompositeOffersDataSet boxed = Set();
    boxed.CompositeSettings["tea"].IsBoxReward = true;
    int before = 0;
    {
        GivenData<CompositeOffersDataSet> now{boxed};
        TestShop shop;
        shop.Run(1.5);
        shop.Press("tea_cup");
        shop.Tap("buyButton");
        shop.Press("tea_pot");
        // Read after both purchases, so the gift alone makes the difference at the end.
        before = shop.Crystals();
        shop.Run(2);
    }
    // No active offer can be found now, so the waiting gift rests on the reward id in the save.
    boxed.CompositeOffers = {};
    GivenData<CompositeOffersDataSet> later{boxed};
    TestShop shop;
    shop.Run(1.5);
    ASSERT_TRUE(shop.Get<CompositeOffersController>().IsRewardWaiting());
    LobbyStep& gift = FindStep("GiveCompositeOfferRewardActivity");
    ASSERT_TRUE(gift.IsWanted());
    const Task<> showing = gift.Show();
    // Leaves time for the box to shake and the reward to appear before its button is tapped.
    shop.Run(7);
    shop.Tap("getBtn");
    EXPECT_EQ(shop.Crystals(), before + 7);
}

TEST_F(CompositeOffersTest, GoWhenTheirTimeIsOverAndTheNextComes) {
    TestShop shop;
    shop.Run(1.5);
    auto& sets = shop.Get<CompositeOffersController>();
    EXPECT_EQ(sets.Running().at(0).id, "round0");
    // As long as one round lasts, so the next one is due.
    shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(2));
    shop.Run(1.5);
    EXPECT_EQ(sets.Running().at(0).id, "round1");
    EXPECT_FALSE(sets.IsOfferPurchased("tea_cup"));
}

TEST_F(CompositeOffersTest, GiveTheGiftInTheirWindowAndCloseIt) {
    TestShop shop;
    shop.Run(1.5);
    const int before = shop.Crystals();
    auto& windows = shop.Get<WindowManager>();
    windows.ShowWindow<CompositeOfferWindow>("test", std::string("test"));
    shop.Run(1);
    // The first offer needs purchase, confirmation and taking; the second skips the confirmation,
    // as it is paid in crystals.
    for (const char* button : {"purchaseButton", "buyButton", "getBtn", "purchaseButton", "getBtn"}) {
        // The second tap comes at once and must not buy or take anything twice, which the sum of
        // 19 below proves.
        for (int press = 0; press < 2; ++press) TapByName(shop.Get<Scenes>().Stage(), button);
        shop.Run(7);
    }
    EXPECT_EQ(shop.Crystals(), before + 19);
    EXPECT_TRUE(shop.Get<CompositeOffersController>().IsRewardWaiting());
    // This tap takes the gift of the set, after which the window closes by itself.
    shop.Tap("getBtn");
    shop.Run(2);
    EXPECT_EQ(shop.Crystals(), before + 19 + 7);
    EXPECT_FALSE(windows.CurrentWindow());
}

}
