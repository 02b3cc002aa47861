/*
 * Plays six rounds of level, ad and reward, and checks when the ad is on offer and what the deck
 * pays in all. The single draws are left open, only the sum after each full deck is checked.
 */
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/TestShop.h"
#include "shop/adorder/AdsOrderController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

TEST(AdsOrder, PaysOneCardOfItsDeckForAFilmAfterALevel) {
    AdInfoDataSet ads;
    ads.adInfoData = {{.type = AdTypes::AdsOrder, .cooldownHours = 1, .amount = 1}};
    for (int crystals : {1, 10}) {
        CashData reward{{ItemIds::Crystals, crystals}};
        reward.CashId = std::to_string(crystals);
        ads.adOrderRewards.push_back(reward);
    }
    ads.adOrderRewardsDeck = {{"1", 2}, {"10", 1}};
    GivenData<AdInfoDataSet> data(ads);
    TestShop shop;
    auto& order = shop.Get<AdsOrderController>();
    EventManager::Fire(Game_MainMenuControllerEnabled());
    shop.Run(4);
    const int before = shop.Crystals();
    EXPECT_FALSE(order.IsAvailable());   // nobody has played yet
    for (int round = 1; round <= 6; ++round) {
        // Odd rounds are lost and even ones won, as either kind of end must bring the offer.
        EventManager::Fire(Level_End{.Win = round % 2 == 0});
        EXPECT_TRUE(order.IsAvailable());
        order.ShowAd();
        shop.Run(8);
        EXPECT_FALSE(order.IsAvailable());
        // The cards 1, 1 and 10 make 12 crystals, so round 3 expects 12 more than before and round
        // 6 expects 24.
        if (round % 3 == 0) EXPECT_EQ(shop.Crystals(), before + 12 * round / 3);   // the whole deck, then anew
        shop.Get<WindowManager>().HideAllWindows();
        // Gets past the cooldown of one hour that follows each ad here.
        shop.Get<TimeController>().DebugMove(TimeSpan::FromHours(1.1));
        shop.Run(3);
    }
}

}
