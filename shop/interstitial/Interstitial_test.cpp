/*
 * Plays won levels and lobbies against one row of ad settings, to see when an ad comes, when it
 * doesn't, and how a purchase ends them. Start prepares a shop some days after the install, and
 * IsShownAfterAWin then does one round of win, lobby and ad. The second test goes on to the offer
 * that follows the ads.
 */
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/time/TimeController.h"
#include "engine/file/Preferences.h"
#include "messages/NoAdsOfferState.h"
#include "shop/TestShop.h"
#include "shop/interstitial/InterstitialAdsController.h"
#include "shop/noads/NoAdsOfferController.h"
#include "shop/personal/OfferWindow.h"
#include "state/objectives/LevelInfo.h"
#include "tests/EventRecorder.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class DummyAd;

/// After each won level, twice a day, ten minutes apart, from the third day on.
static AdInfoDataSet TwoADay() {
    AdInfoDataSet data;
    data.interstitialAdInfos = {{.id = "all", .cooldownMinutes = 10, .limit = 2, .daysAfterInstall = 2, .showNoAdsWindow = true, .noAdsWindowLifeTimeDay = 3}};
    return data;
}

struct Interstitials : testing::Test {
    Interstitials() { setenv("VELMORA_DEVELOPER", "1", 1); }
    ~Interstitials() override { unsetenv("VELMORA_DEVELOPER"); }
    void Start(int days) {
        // The first shop only saves the setting. The second emplace destroys it and builds one
        // that finds the setting from its very start.
        shop.emplace();
        shop->Get<Preferences>().SetInt("Interstitial", 1);   // as if the remote setting were on
        shop->Get<Preferences>().Save();
        shop.emplace();
        shop->Get<TimeController>().DebugMove(TimeSpan::FromDays(days));
        EventManager::Fire(Game_MainMenuControllerEnabled());
        shop->Run(4);
        // A finished level makes the controller choose its row again, now that the clock has been
        // moved.
        EventManager::Fire(Level_End{.Win = true, .LevelInfo = level});
    }
    bool IsShownAfterAWin() {
        shop->Get<InterstitialAdsController>().Require(true);
        EventManager::Fire(Game_MainMenuControllerEnabled());
        shop->Run(2);
        // Looked at after 2 seconds, while the ad is still open. The 8 that follow let it end, so
        // that it counts as seen.
        const bool isShown = shop->Get<WindowManager>().IsWindowOpened<DummyAd>();
        shop->Run(8);
        return isShown;
    }
    const LevelInfo level{.LevelId = "0-0-005"};
    GivenData<AdInfoDataSet> data{TwoADay()};
    std::optional<TestShop> shop;
};

TEST_F(Interstitials, ComeAsOftenAsTheirRowSaysAndPayNothing) {
    // The row asks for 2 days after the install: 0 is too early, and 2 is just enough.
    Start(0);
    EXPECT_FALSE(IsShownAfterAWin());
    shop.reset();
    Start(2);
    EventRecorder events;
    events.Only<Ads_RewardedEvent>();
    EXPECT_TRUE(IsShownAfterAWin());
    auto& interstitials = shop->Get<InterstitialAdsController>();
    EXPECT_TRUE(interstitials.IsNoAdsWindowWanted());
    EXPECT_FALSE(IsShownAfterAWin());   // it is too soon
    // The cooldown of 10 minutes is 600 seconds. After the second wait it is over as well, so only
    // the limit of 2 can hold back the third ad.
    shop->Run(600);
    EXPECT_TRUE(IsShownAfterAWin());
    shop->Run(600);
    EXPECT_FALSE(IsShownAfterAWin());   // two are enough for a day
    EXPECT_EQ(events.Take(), "");
}

TEST_F(Interstitials, AreGoneForWhoBuysTheOfferThatFollowsThem) {
    Start(3);
    auto& noAds = shop->Get<NoAdsOfferController>();
    EXPECT_FALSE(noAds.GetOffer());
    EXPECT_TRUE(IsShownAfterAWin());
    shop->Run(600);
    EXPECT_TRUE(IsShownAfterAWin());
    const OfferPtr offer = noAds.GetOffer();   // after each second one
    ASSERT_TRUE(offer);
    EXPECT_TRUE(noAds.GetOffer());   // asking is not showing
    // Once shown by itself, the offer isn't put forward again, but it stays on sale.
    noAds.OnAutoShown();
    EXPECT_FALSE(noAds.GetOffer());
    EXPECT_EQ(noAds.Running().size(), 1u);

    WindowManager& windows = shop->Get<WindowManager>();
    // Clears away whatever the ads have brought up, so that the window checked below is the
    // offer's own.
    windows.HideAllWindows();
    shop->Run(1);
    windows.ShowWindow<OfferWindow>("test", offer, std::string("test"));
    shop->Run(2);
    windows.CurrentWindow()->CreateCommand()();
    shop->Run(2);
    EXPECT_FALSE(windows.CurrentWindow()) << "it stays in the lobby, so nobody asks whether it may go";

    shop->Press(offer->OfferId);
    shop->Tap("buyButton");
    EXPECT_TRUE(noAds.Running().empty());
    // The switch and the row are as before; it is the purchase that makes the player a payer and
    // stops the ads.
    EXPECT_FALSE(shop->Get<InterstitialAdsController>().IsAutoShowInterstitialEnabled());
}

}
