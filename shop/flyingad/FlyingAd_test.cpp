#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "shop/TestShop.h"
#include "shop/flyingad/FlyingAdController.h"

namespace velmora {

TEST(FlyingAd, ComesAfterAWonLevelOrALongTimeAndNeverSoonAfterAnotherAd) {
    AdInfoDataSet ads;
    ads.adInfoData = {{.type = AdTypes::FlyingAd, .amount = 1}, {.type = AdTypes::Televisor, .amount = 1}};
    ads.flyingAdConfig = {10, 60};
    ads.flyingAdRewards = {{{ItemIds::Crystals, 2}}};
    ads.flyingAdRewards[0].CashId = "FlyingAdBaseReward";
    GivenData<AdInfoDataSet> data(ads);
    TestShop shop;
    auto& flyingAd = shop.Get<FlyingAdController>();
    EventManager::Fire(Game_MainMenuControllerEnabled());
    auto later = [&](double minutes) {
        shop.Get<TimeController>().DebugMove(TimeSpan::FromMinutes(minutes));
        shop.Run(5);
        return flyingAd.CanShowAdWidget();
    };
    EXPECT_FALSE(later(0));
    EventManager::Fire(Level_End{.Win = true});
    EXPECT_TRUE(later(0));
    flyingAd.OnShown();
    EXPECT_FALSE(later(50));
    EXPECT_TRUE(later(11));
    shop.Get<AdsController>().Watch(AdTypes::Televisor);
    shop.Run(6);
    EXPECT_FALSE(later(8));
    EXPECT_TRUE(later(2));

    const int before = shop.Crystals();
    flyingAd.ShowAd();
    shop.Run(6);
    EXPECT_EQ(shop.Crystals(), before + 2);
}

}
