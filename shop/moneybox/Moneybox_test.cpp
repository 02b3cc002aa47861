/*
 * Tests the money box inside a whole shop, and sets up samples of its windows. Levels are played
 * by firing Level_End, time is moved by hand and buttons are tapped by name. Most tests use the
 * small box from Box(), where two wins reach the milestone of 20. Where a test builds one TestShop
 * after another, each stands for a new start of the game, with the saved state carried over.
 */
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "shop/TestShop.h"
#include "shop/moneybox/MoneyboxController.h"
#include "shop/moneybox/MoneyboxWindow.h"
#include "state/objectives/LevelInfo.h"
#include "ui/windows/TournamentInfoWindow.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

/// The box of the shipped data, with so much in it. The player has seen it empty.
static auto Filled(int crystals) {
    // The samples are static objects, so the work is put into a function that runs when a sample
    // is prepared.
    return [crystals] {
        Running<MoneyboxController>()();
        MoneyboxController& box = Inject();
        // PrevCrysts is left alone, so the window has an income to play.
        box.Current().collectedCrystals = crystals;
    };
}
static const PreparedSample<MoneyboxWindow> fresh("new", Filled(0), std::string("test")), some("some", Filled(87), std::string("test")),
    full("full", Filled(150), std::string("test"));
// The same keys that the window's info button passes on.
static const WindowSample<TournamentInfoWindow> told("moneybox", "Moneybox", TextParameters{{"amount1", 60}, {"amount2", 150}});

struct MoneyboxTest : testing::Test {
    /// A box for three days that brings 10 with a win, 5 more with a hard one, and 2 with a loss.
    static MoneyBoxesDataSet Box() {
        MoneyBoxesDataSet data;
        data.MoneyBoxGroups = {{.groupId = "pig",
                                .inApp = Priced("pig_2", 2),
                                .fakeCrystWin = 10,
                                .fakeCrystLose = 2,
                                .fakeCrystBonusForHardLevel = 5,
                                .milestone = 20,
                                .limit = 30}};
        data.MoneyBoxSettings = {{.settingId = "pink"}};
        return data;
    }
    GivenData<MoneyBoxesDataSet> box{Box()};
    // The schedule names the setting "pink", which Box() must therefore contain.
    GivenDates<MoneyBoxesScheduleSet> dates{"pink", TimeSpan::FromDays(3)};

    static int Collected(TestShop& shop) { return shop.Get<MoneyboxController>().Current().collectedCrystals; }
    /// Without a look at the box.
    static void Play(TestShop& shop, bool win, bool isHard = false) {
        LevelInfo level;
        level.IsHard = isHard;
        EventManager::Fire(Level_End{.Win = win, .LevelInfo = level});
    }
};

TEST_F(MoneyboxTest, FillsWithEachLevelUpToItsLimit) {
    TestShop shop;
    // Gives the box time to begin before the first level is played.
    shop.Run(1.5);
    auto& box = shop.Get<MoneyboxController>();
    EXPECT_TRUE(box.Current().windowShouldBeShown);
    Play(shop, true);
    Play(shop, false);
    // 10 for the win and 2 for the loss make 12, still short of the milestone of 20.
    EXPECT_EQ(Collected(shop), 12);
    EXPECT_FALSE(box.CanBeBought());
    // The box has wanted to be shown since it began. Without this call, the check of
    // windowShouldBeShown after the next level would prove nothing about reaching the milestone.
    box.OnWindowShown();
    Play(shop, true, true);
    // 12 + 10 + 5 for the hard level make 27, which passes the milestone.
    EXPECT_EQ(Collected(shop), 27);
    EXPECT_TRUE(box.CanBeBought());
    EXPECT_TRUE(box.Current().windowShouldBeShown);
    Play(shop, true);
    // 27 + 10 would be 37, but the limit cuts it to 30. EarnedCrystals counts the 3 that went in,
    // not the 10 that were won.
    EXPECT_EQ(Collected(shop), 30);
    EXPECT_EQ(box.EarnedCrystals, 3);
    Play(shop, true);
    EXPECT_EQ(Collected(shop), 30);
}

TEST_F(MoneyboxTest, TakesMoreFromHardLevelsAndTwiceAsMuchFromSuperHardOnes) {
    struct Case {
        bool isHard;
        LevelType type;
        int crystals;
    };
    // The bonus comes before the doubling: (10 + 5) * 2 = 30, where doubling first would give 25.
    for (const auto& [isHard, type, crystals] :
         {Case{false, LevelType::Linear, 10}, Case{true, LevelType::Linear, 15}, Case{true, LevelType::SuperHard, 30}}) {
        LevelInfo level;
        level.IsHard = isHard;
        level.LevelType = type;
        EXPECT_EQ(MoneyboxController::CalculateWinFakeCrystals(Box().MoneyBoxGroups[0], level), crystals);
    }
}

TEST_F(MoneyboxTest, PaysWhatIsInItHoweverLateTheMoneyComes) {
    int before = 0;
    {
        TestShop shop;
        shop.Run(1.5);
        // Two wins make 20 crystals, just enough for the box to be bought.
        for (int win = 0; win < 2; ++win) Play(shop, true);
        before = shop.Crystals();
        OfferPtr pig = shop.Get<OffersController>().TryGetOffer("pig");
        ASSERT_TRUE(pig);
        shop.Get<PurchasesController>().InitiatePurchase(pig, {"test"});
        shop.Run(1);
        // Puts the payment off, so the purchase is still open when this shop ends.
        shop.Tap("laterButton");
        shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(3));   // its time is over, but it is still to be paid
        shop.Run(1.5);
        // A box with an open purchase keeps its crystals past its end, as they are what has been
        // bought.
        EXPECT_EQ(Collected(shop), 20);
    }
    // The first start pays the 20 crystals out. The second has to find the same total, which shows
    // that they are not paid twice.
    for (int start = 0; start < 2; ++start) {
        TestShop shop;
        shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(3));
        shop.Run(12);
        EXPECT_EQ(shop.Crystals(), before + 20);
        EXPECT_EQ(shop.Get<MoneyboxController>().Current().moneyboxId, "round1");
        // After the payment a new box takes over, and it starts empty.
        EXPECT_EQ(Collected(shop), 0);
    }
}

TEST_F(MoneyboxTest, IsNotSoldAgainWhileItIsStillToBePaid) {
    TestShop shop;
    shop.Run(1.5);
    for (int win = 0; win < 2; ++win) Play(shop, true);
    shop.Get<WindowManager>().ShowWindow<MoneyboxWindow>("test", std::string("test"));
    shop.Run(3);
    for (const char* button : {"purchaseButton", "laterButton"}) shop.Tap(button);
    // With the payment put off, neither the window nor the purchase dialog may offer a button to
    // buy again.
    EXPECT_FALSE(TapByName(shop.Get<Scenes>().Stage(), "purchaseButton"));
    EXPECT_FALSE(TapByName(shop.Get<Scenes>().Stage(), "buyButton"));
    // Goes past the buttons straight to the controller, which has to refuse as well.
    shop.Get<PurchasesController>().InitiatePurchase(shop.Get<OffersController>().TryGetOffer("pig"), {"test"});
    shop.Run(10);
    // Ten seconds are enough for the open payment to arrive, and it has to remain the one
    // purchase.
    EXPECT_EQ(shop.Purchases().count, 1);
}

TEST_F(MoneyboxTest, PaysWhatIsInItAlsoWhenTheDataHasLostIt) {
    int before = 0;
    {
        TestShop shop;
        shop.Run(1.5);
        for (int win = 0; win < 2; ++win) Play(shop, true);
        before = shop.Crystals();
        shop.Get<PurchasesController>().InitiatePurchase(shop.Get<OffersController>().TryGetOffer("pig"), {"test"});
        shop.Run(1);
        shop.Tap("laterButton");
    }
    MoneyBoxesDataSet others = Box();
    // No group is called "pig" any more, so the amount to pay has to come from what was saved.
    others.MoneyBoxGroups[0].groupId = "cow";
    GivenData<MoneyBoxesDataSet> given(others);
    // Again two starts, so that a second payment would show up in the total.
    for (int start = 0; start < 2; ++start) {
        TestShop shop;
        shop.Run(2);
        EXPECT_EQ(shop.Crystals(), before + 20);
    }
}

TEST_F(MoneyboxTest, IsOpenedInItsWindowByWhoCannotWait) {
    TestShop shop;
    shop.Run(1.5);
    for (int win = 0; win < 2; ++win) Play(shop, true);
    const int before = shop.Crystals();
    auto& windows = shop.Get<WindowManager>();
    windows.ShowWindow<MoneyboxWindow>("test", std::string("test"));
    shop.Run(1);
    for (const char* button : {"purchaseButton", "buyButton"}) {
        // Each button is pressed twice, as an impatient player would. The second press may find
        // nothing, so its result is not checked; the total below shows that just one box was paid.
        for (int press = 0; press < 2; ++press) TapByName(shop.Get<Scenes>().Stage(), button);
        shop.Run(4);
    }
    EXPECT_EQ(shop.Crystals(), before + 20);
    shop.Tap("getBtn");
    shop.Run(2);
    // Closing the reward leaves no window behind, so the money box window must have closed by
    // itself on the purchase.
    EXPECT_FALSE(windows.CurrentWindow());
}

}
