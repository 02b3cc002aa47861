/*
 * Plays the progression offer through a test shop, with a local set of three lots and given dates.
 * The first test restarts the game between purchase and bonus, the second moves the clock past the
 * end of a round and back, and the third buys everything inside the window. The crystals tell
 * whether a bonus was paid: 10 come from each lot and 7 from each of the two bonuses. Buy and
 * TakeOwed carry the first two tests, while the third presses the buttons itself.
 */
#include "core/IRemoteSettingsProvider.h"
#include "core/time/TimeController.h"
#include "meta/rewards/OwedRewards.h"
#include "shop/TestShop.h"
#include "shop/progression/OfferWithProgressionWindow.h"
#include "ui/items/TooltipUtils.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static const PreparedSample<OfferWithProgressionWindow> cake("cake", Running<OfferWithProgressionController>(), std::string("test"));

struct OfferWithProgressionTest : testing::Test {
    /// Three lots of 10 crystals. The first and the last bring 7 more, and a booster that is drawn; between them is an empty place.
    static OfferWithProgressionDataSet Cake() {
        OfferWithProgressionDataSet data;
        data.CompositeSettings["cake"] = {.SettingId = "cake", .GroupPrefix = "cake"};
        data.CompositeGroups["cake"] = {.GroupId = "cake", .OfferPrefix = "tier_"};
        data.CompositeRewards["treat"] = {{ItemIds::Crystals, 7}};
        for (const char* id : {"tier_0", "tier_1", "tier_2"})
            data.CompositeOffers[id] = {.OfferId = id, .InApp = Priced(id, 1), .Reward = {{ItemIds::Crystals, 10}}};
        // Each draw takes one of three boosters, so the test can't know beforehand which one
        // comes.
        RandomRewardConfigItem draw;
        draw.itemsCount = 1;
        for (const char* item : {"RocketBooster", "SuperStaffBooster", "DoubleIncomeBooster"})
            draw.rewardGroup.items.push_back({item, 1, true});
        data.purchaseBonusGroups = {
            {"cake", {{"first", 0, "treat", {"drawn", {draw}}}, {"none", 1, "", {}}, {"last", 2, "treat", {"drawn", {draw}}}}}};
        return data;
    }
    static void Buy(TestShop& shop, const char* lot) {
        shop.Press(lot);
        // This button belongs to the store's question, which opens after the lot was pressed.
        shop.Tap("buyButton");
    }
    /// What the lobby hands out next.
    static CashData TakeOwed(TestShop& shop) {
        Background::WaitForAll();   // what the offer shows may still be on its way
        shop.Run(0.5);
        const std::optional<OwedReward> owed = OwedRewards::Find();
        if (!owed) return {};
        // Paying twice must give the same as paying once; the crystals counted by the tests would
        // show a second payment.
        for (int times = 0; times < 2; ++times) owed->pay();
        shop.Run(1.5);
        return std::get<RewardDisplayingModel>(owed->window).CashData;
    }
    GivenData<OfferWithProgressionDataSet> set{Cake()};
    GivenDates<OfferWithProgressionScheduleSet> dates{"cake", TimeSpan::FromDays(2)};
};

TEST_F(OfferWithProgressionTest, PaysEachBonusOnceHoweverOftenTheGameStarts) {
    int crystals = 0;
    CashData shown;
    {
        // Each block has a shop of its own. When it ends the game is gone, and the next one must
        // go on from the save.
        TestShop shop;
        shop.Run(1.5);
        auto& offer = shop.Get<OfferWithProgressionController>();
        crystals = shop.Crystals();
        EXPECT_TRUE(TakeOwed(shop).IsEmpty());
        Buy(shop, "tier_2");
        // The two items are the 7 crystals and the drawn booster.
        EXPECT_EQ(TakeOwed(shop).ItemsCount(), 2) << "in any order, the first lot brings the first bonus";
        EXPECT_EQ(shop.Crystals(), crystals += 10 + 7);
        EXPECT_TRUE(TakeOwed(shop).IsEmpty());
        // The draw for the last mark is already made, though two lots are still to be bought. It
        // is kept here to compare it after the restarts.
        shown = offer.Marks()[2].reward;
    }
    {
        TestShop shop;
        shop.Run(1.5);
        auto& offer = shop.Get<OfferWithProgressionController>();
        EXPECT_EQ(offer.Score(), 1);
        Buy(shop, "tier_0");
        EXPECT_TRUE(TakeOwed(shop).IsEmpty()) << "an empty place";
        Buy(shop, "tier_1");
        // Two lots of 10. The 7 of the last bonus are still owed and are added in the check below.
        crystals += 20;
        shop.Run(2);
    }   // before the last one is taken
    for (int start = 0; start < 2; ++start) {
        TestShop shop;
        shop.Run(1.5);
        // The first start hands out the very reward that was shown before, the second finds
        // nothing owed. Hence the crystals are 7 higher in both rounds of the loop, not 14 in the
        // second.
        EXPECT_EQ(TakeOwed(shop), start == 0 ? shown : CashData());
        shop.Run(1.5);
        EXPECT_EQ(shop.Crystals(), crystals + 7);
        EXPECT_TRUE(shop.Get<OfferWithProgressionController>().ActiveOffers().empty()) << "it does not come back";
    }
}

TEST_F(OfferWithProgressionTest, StaysBeyondItsTimeForABonusThatWasEarned) {
    TestShop shop;
    shop.Run(1.5);
    auto& offer = shop.Get<OfferWithProgressionController>();
    Buy(shop, "tier_0");
    const int before = shop.Crystals();
    // The move is as long as the round, so its time is over while the first bonus is still unpaid.
    shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(2));
    shop.Run(1.5);
    // The round remains for its bonus, but none of its lots is on sale any more.
    EXPECT_EQ(offer.Schedule()->id, "round0");
    EXPECT_TRUE(offer.Running().empty());
    TakeOwed(shop);
    EXPECT_EQ(shop.Crystals(), before + 7);
    shop.Run(1.5);
    EXPECT_EQ(offer.Schedule()->id, "round1");
    // A new round starts from nothing: no lots bought, no bonus received, no bar seen.
    EXPECT_EQ(offer.Score(), 0);
    EXPECT_FALSE(offer.IsReceived(0));
    EXPECT_EQ(offer.LastDisplayBonusNumber(), -1);

    shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(-2));   // the clock was wrong
    shop.Run(2.5);
    EXPECT_EQ(offer.Schedule()->id, "round0");
    // The earlier round finds its own state again, with the one lot bought and its bonus marked as
    // paid.
    EXPECT_EQ(offer.Score(), 1);
    EXPECT_TRUE(TakeOwed(shop).IsEmpty()) << "paid already";
}

TEST_F(OfferWithProgressionTest, GrowsInItsWindowAndGivesTheBonusesThere) {
    TestShop shop;
    shop.Run(1.5);
    const int before = shop.Crystals();
    auto& windows = shop.Get<WindowManager>();
    // The source "auto_show" makes the view tell of the final prize first, which the next check
    // looks for.
    windows.ShowWindow<OfferWithProgressionWindow>("test", std::string("auto_show"));
    shop.Run(2);
    EXPECT_FALSE(shop.Get<Scenes>().Stage().FindAll<TooltipContentItemsGrid>().empty()) << "it tells what the whole cake brings";
    for (int lot = 0; lot < 3; ++lot) {
        // One purchase takes three taps: the lot's button, the answer to the store, and the taking
        // of what the lot gave.
        for (const char* button : {"purchaseButton", "buyButton", "getBtn"}) {
            shop.Tap(button);
            shop.Run(9);
        }
        // The middle lot has an empty place beside it, so no second reward waits to be taken
        // there.
        if (lot != 1) shop.Tap("getBtn");   // the bonus
        shop.Run(5);
        if (lot < 2) EXPECT_EQ(shop.Get<OfferWithProgressionController>().LastDisplayBonusNumber(), lot);
    }
    // Three lots of 10 make 30, and the first and last bonus 7 each make 14.
    EXPECT_EQ(shop.Crystals(), before + 30 + 14);
    EXPECT_FALSE(windows.CurrentWindow());
}

}
