/*
 * Checks the timing rules through the controller and the flight through a real widget. The first
 * two tests move the clock and ask CanShowAdWidget after each move; the last one lets frames run
 * while windows and another ad get in the way. The steps build on each other, so the elapsed
 * minutes add up within a test.
 */
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "engine/ui/Templates.h"
#include "shop/TestShop.h"
#include "shop/flyingad/FlyingAdController.h"
#include "shop/flyingad/FlyingAdWidget.h"
#include "state/objectives/LevelInfo.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class SettingsWindow;

static void WinALevel() {
    const LevelInfo level{.LevelId = "0-0-000"};
    const CashData reward;
    EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = reward});
}

TEST(FlyingAd, ComesAfterAWonLevelOrALongTimeAndNeverSoonAfterAnotherAd) {
    AdInfoDataSet ads;
    ads.adInfoData = {{.type = AdTypes::FlyingAd, .amount = 1}, {.type = AdTypes::Televisor, .amount = 1}};
    // As the steps below show: 10 minutes of pause after another ad, 60 from one flight to the
    // next without a won level.
    ads.flyingAdConfig = {10, 60};
    ads.flyingAdRewards = {{{ItemIds::Crystals, 2}}};
    ads.flyingAdRewards[0].CashId = "FlyingAdBaseReward";
    GivenData<AdInfoDataSet> data(ads);
    TestShop shop;
    auto& flyingAd = shop.Get<FlyingAdController>();
    EventManager::Fire(Game_MainMenuControllerEnabled());
    auto later = [&](double minutes) {
        shop.Get<TimeController>().DebugMove(TimeSpan::FromMinutes(minutes));
        // Running on after the move gives the ticker its seconds, which the end of the rest at
        // midnight depends on.
        shop.Run(5);
        return flyingAd.CanShowAdWidget();
    };
    // No level is won yet, and the long wait has only begun with the load.
    EXPECT_FALSE(later(0));
    WinALevel();
    EXPECT_TRUE(later(0));
    flyingAd.OnShown();
    EXPECT_FALSE(later(50));
    // 61 minutes after the flight, so the long wait is over without another win.
    EXPECT_TRUE(later(11));
    shop.Get<AdsController>().Watch(AdTypes::Televisor);
    shop.Run(6);
    EXPECT_FALSE(later(8));
    // Ten minutes and some seconds after the other ad. The long wait is already over, so the pause
    // alone decided the line before.
    EXPECT_TRUE(later(2));

    const int before = shop.Crystals();
    flyingAd.ShowAd();
    shop.Run(6);
    // The data hold no season reward, so the base reward is paid.
    EXPECT_EQ(shop.Crystals(), before + 2);
}

/// Two crystals for the ad, and a rest that is longer than the night.
static AdInfoDataSet OneADay() {
    AdInfoDataSet ads;
    // 20 hours from the evening on reach well into the next day, so only midnight can end the rest
    // early in the test below.
    ads.adInfoData = {{.type = AdTypes::FlyingAd, .cooldownHours = 20, .amount = 1}, {.type = AdTypes::AdsOrder, .cooldownHours = 4, .amount = 1}};
    ads.flyingAdConfig = {10, 60};
    ads.flyingAdRewards = {{{ItemIds::Crystals, 2}}};
    ads.flyingAdRewards[0].CashId = "FlyingAdBaseReward";
    ads.adOrderRewards = ads.flyingAdRewards;
    ads.adOrderRewardsDeck = {{"FlyingAdBaseReward", 1}};
    return ads;
}

TEST(FlyingAd, RestsNoLongerThanTheDayAndLeavesTheWonLevelsToRiruzo) {
    Clock::SetUtcNow(DateTime(2030, 5, 1, 20).ToUtc());   // the player's evening
    GivenData<AdInfoDataSet> data(OneADay());
    TestShop shop;
    auto& flyingAd = shop.Get<FlyingAdController>();
    EventManager::Fire(Game_MainMenuControllerEnabled());
    auto later = [&](double minutes) {
        shop.Get<TimeController>().DebugMove(TimeSpan::FromMinutes(minutes));
        shop.Run(5);
        return flyingAd.CanShowAdWidget();
    };
    WinALevel();
    // The win does not count while the order is wanted, and one minute is far from the 60.
    EXPECT_FALSE(later(1)) << "Riruzo asks already";
    EXPECT_TRUE(later(60));
    flyingAd.ShowAd();
    shop.Run(6);
    flyingAd.OnShown();
    // About 23:01: both waits have passed, but the rest begun near 21:01 still lasts.
    EXPECT_FALSE(later(120));
    // About 00:02, with some three hours of the rest spent, so it began on the day before and is
    // ended.
    EXPECT_TRUE(later(61)) << "it is past midnight";
    flyingAd.OnShown();
    // 3000 minutes back would leave 3060 of 60 to wait; more than the whole counts as none.
    EXPECT_TRUE(later(-3000)) << "who sets his clock back waits for nothing";
}

TEST(FlyingAd, WaitsBehindWindowsAndGoesWhenAnotherAdWasSeen) {
    GivenData<AdInfoDataSet> data(OneADay());
    TestShop shop;
    EventManager::Fire(Game_MainMenuControllerEnabled());
    shop.Run(4);
    // Made straight from the template, without layer or lobby step, so none of the controller's
    // conditions apply to the flight.
    FlyingAdWidget& balloon = *Templates::Make("widgets/FlyingAdWidget", shop.Get<Scenes>().Stage()).Find<FlyingAdWidget>(true);
    balloon.StartMove();
    shop.Run(5);
    shop.Get<WindowManager>().ShowWindow(windowType<SettingsWindow>, "test");
    // Three times the default flying time: had it not stopped behind the window, it would be gone.
    shop.Run(30);
    EXPECT_TRUE(balloon.IsFlying());
    shop.Get<WindowManager>().HideAllWindows();
    shop.Run(3);
    EXPECT_TRUE(balloon.IsFlying());
    // 5 and 3 seconds were flown before; with these it is past the default 10.
    shop.Run(5);
    EXPECT_FALSE(balloon.IsFlying());

    balloon.StartMove();
    shop.Get<AdsController>().Watch(AdTypes::AdsOrder);
    // Less than a whole flight, so it is the other ad that ends it.
    shop.Run(6);
    EXPECT_FALSE(balloon.IsFlying());
}

}
