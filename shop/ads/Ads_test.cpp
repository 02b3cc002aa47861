/*
 * Plays ads through a whole test shop and checks what they pay, when they rest and what the
 * statistics are told. The fixture starts the shop as a player would, by the lobby event, and
 * moves the clock instead of waiting. Some tests put an earlier disk back and start again, to see
 * what a killed game leaves behind. The last two look at the choice of a row and of a campaign
 * tag, without the fixture.
 */
#include "core/debug/TesterSetting.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/time/TimeController.h"
#include "engine/AtEnd.h"
#include "messages/AdsState.h"
#include "messages/LivesState.h"
#include "shop/TestShop.h"
#include "shop/ads/AdsController.h"
#include "shop/ads/AdsGiveRewardController.h"
#include "shop/ads/DummyAd.h"
#include "shop/ads/PlayerAttributionInfo.h"
#include "state/wallet/LivesController.h"
#include "tests/EventRecorder.h"
#include "ui/lobby/AdditionalWindow.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

class AdErrorWindow;

static const WindowSample<DummyAd> ad("", LocalAd{"pictures/coral-palace", "Ads/CoralPalace"}, std::function<void()>([] {}),
                                      std::function<void()>([] {}));

/// A crystal for each ad: two, ten minutes after each other, then none for twelve hours.
static AdInfoDataSet TwoADay() {
    AdInfoDataSet data;
    data.adInfoData = {{.type = AdTypes::BankAds, .cooldownHours = 12, .cooldownIntermediateMinutes = 10, .amount = 2},
                       {.type = AdTypes::Televisor, .cooldownHours = 24, .cooldownIntermediateMinutes = 30, .amount = 5},
                       {.type = AdTypes::RestoreLive, .amount = 1, .unlockLevel = {0, 0, 9}}};
    data.ecpmSegments = {{"low", 0, 1}, {"mid", 1, 3}, {"high", 3}};
    // One cent, so that a few ads of 0.0013 reach it.
    data.totalRevAdsInfos = {{"cent_of_ads", {{"default", 0.01}}}};
    return data;
}

struct Ads : testing::Test {
    void Start(TimeSpan later = {}) {
        // The old shop must be gone before the next one is built; emplace alone would build it
        // only after its own destruction, but WriteDisk in the tests needs the gap as well.
        shop.reset();
        shop.emplace();
        // Before the lobby event, because that is when the controller works out how long ago a
        // broken-off ad was opened.
        shop->Get<TimeController>().DebugMove(later);
        EventManager::Fire(Game_MainMenuControllerEnabled());
        shop->Run(4);
    }
    AdsController& Controller() { return shop->Get<AdsController>(); }
    void PressForACrystal() { shop->Get<AdsGiveRewardController>().BankAds(); }
    void Later(TimeSpan by) {
        shop->Get<TimeController>().DebugMove(by);
        // Long enough for a one-second tick, without which UpdateAdsTimers would not notice the
        // new time.
        shop->Run(1.5);
    }

    // Declared before the shop, so that it is destroyed after it and the rows outlive whoever
    // reads them.
    GivenData<AdInfoDataSet> data{TwoADay()};
    std::optional<TestShop> shop;
};

TEST_F(Ads, PayOnceForEachThatWasSeenAndRestAsTheirRowSays) {
    Start();
    EventRecorder events;
    events.Only<Ads_Opened, Ads_RewardedEvent, Ads_Closed>();
    events.Show<&Ads_RewardedEvent::Type>();
    const int before = shop->Crystals();
    PressForACrystal();
    PressForACrystal();   // the second tap
    shop->Run(2);
    // Midway through the ad nothing is paid yet.
    EXPECT_EQ(shop->Crystals(), before);
    shop->Run(4);
    EXPECT_EQ(shop->Crystals(), before + 1);
    // One of each, though the button was pressed twice.
    EXPECT_EQ(events.Take(), "Ads_Opened, Ads_RewardedEvent(BankAds), Ads_Closed");

    shop->Run(4);
    EXPECT_EQ(Controller().GetAdStatus(AdTypes::BankAds), FeatureAdStatus::NotAvailable);
    // Falls into the ten minutes of rest and must do nothing, or the sum below would be three
    // crystals.
    PressForACrystal();
    Later(TimeSpan::FromMinutes(11));
    EXPECT_EQ(Controller().GetAdStatus(AdTypes::BankAds), FeatureAdStatus::Available);
    PressForACrystal();
    shop->Run(6);
    EXPECT_EQ(shop->Crystals(), before + 2);
    // One hour short of the long rest that the second ad has started.
    Later(TimeSpan::FromHours(11));
    EXPECT_EQ(Controller().GetAdStatus(AdTypes::BankAds), FeatureAdStatus::NotAvailable);
    Later(TimeSpan::FromHours(-30));   // a clock that was set back makes nobody wait for more than the whole time
    Later(TimeSpan::FromHours(12.1));
    EXPECT_EQ(Controller().GetAdStatus(AdTypes::BankAds), FeatureAdStatus::Available);
    // The long rest has cleared the count, so both ads can be watched again.
    EXPECT_EQ(Controller().GetAdCount(AdTypes::BankAds), 0);
    EXPECT_EQ(Controller().GetAdStatus(AdTypes::RestoreLive), FeatureAdStatus::Locked);
}

TEST_F(Ads, PayAlsoWhenTheirWindowGoesAtTheirEndAndNothingBeforeThat) {
    Start();
    const int before = shop->Crystals();
    PressForACrystal();
    shop->Run(2);
    // Breaks the ad off. A bank ad does not rest after that, which is why the next press works at
    // once.
    shop->Get<WindowManager>().CurrentWindow()->node->Destroy();
    shop->Run(4);
    EXPECT_EQ(shop->Crystals(), before);
    PressForACrystal();
    shop->Run(2);
    const Ref<WindowController> window = shop->Get<WindowManager>().CurrentWindow();
    while (window->IsShown()) shop->Run(0.02);
    // The ad has ended by itself here, and only its window goes, so the crystal is still due.
    window->node->Destroy();
    shop->Run(0.1);
    EXPECT_EQ(shop->Crystals(), before + 1);
}

/// What they bring in is told when it has become a cent, and begins anew.
TEST_F(Ads, TellWhatTheyHaveBroughtIn) {
    Start();
    PressForACrystal();
    shop->Run(6);
    // 0.0013 for one ad is 1.3 for a thousand, between 1 and 3.
    EXPECT_NE(shop->told.Take().find(R"(ironSourceCpmSegment {"playerecpm":"0.0013","ironsource_segment":"mid")"), std::string::npos);
    const auto show = [this](int ads) {
        for (int i = 0; i < ads; ++i) shop->Get<IAdsAdapter>().OnImpression(AdImpression{AdFormat::Interstitial, "lobby", 0.0013});
        return shop->told.Take();
    };
    // With the one watched above these make seven ads, 0.0091 in all, just below the cent.
    EXPECT_EQ(show(6).find("cent_of_ads"), std::string::npos);
    // The eighth brings 0.0104, and the lifetime value shows the same number because it adds both
    // formats.
    const std::string eighth = show(1);
    EXPECT_NE(eighth.find(R"(cent_of_ads {"revenue_type":"Ads","country":"default","currency":"USD","value":"0.0104")"), std::string::npos);
    EXPECT_NE(eighth.find("life_time_value_ads = 0.0104"), std::string::npos) << eighth;
    // Seven again stay below the cent only because the sum went back to 0, without keeping the
    // 0.0104.
    EXPECT_EQ(show(7).find("cent_of_ads"), std::string::npos);
    EXPECT_NE(show(1).find("cent_of_ads"), std::string::npos);
}

TEST_F(Ads, SayWhenThereIsNothingToSeeAfterAll) {
    Start();
    const int before = shop->Crystals();
    PressForACrystal();
    const Ref<WindowController> window = shop->Get<WindowManager>().CurrentWindow();
    // Makes the adapter report a failure rather than an ad broken off, hence the error window and
    // no count.
    window->SetActive(false);   // before it began
    window->node->Destroy();
    shop->Run(2);
    EXPECT_TRUE(shop->Get<WindowManager>().IsWindowOpened<AdErrorWindow>());
    EXPECT_EQ(Controller().GetAdCount(AdTypes::BankAds), 0);
    EXPECT_EQ(shop->Crystals(), before);
}

TEST_F(Ads, OfATesterMayShowNothingAndPayNothing) {
    setenv("VELMORA_DEVELOPER", "1", 1);
    // Takes the variable away when the test ends, so that later tests run as ordinary players.
    AtEnd player([] { unsetenv("VELMORA_DEVELOPER"); });
    Start();
    TesterSetting<bool>("AdsAdapterStub", false).Set(true);
    // Builds a second shop, which starts with the setting already in place.
    Start();
    const int before = shop->Crystals();
    EXPECT_EQ(Controller().GetAdStatus(AdTypes::BankAds), FeatureAdStatus::Available);
    PressForACrystal();
    EXPECT_FALSE(shop->Get<WindowManager>().CurrentWindow());
    shop->Run(6);
    EXPECT_EQ(shop->Crystals(), before);
}

TEST_F(Ads, AreNotOfferedForALifeThatHasComeBackMeanwhile) {
    Start();
    // One below the maximum, so that there is a life to offer and a single AddLive fills them up.
    shop->Get<IStateProvider>().State().lives->lives = shop->Get<LivesController>().MaxLives() - 1;
    shop->Get<WindowManager>().ShowWindow<AdditionalWindow>("test");
    shop->Run(1);
    Node& place = *shop->Get<WindowManager>().CurrentWindow()->node->FindNode("adPlace");
    EXPECT_TRUE(place.IsActiveSelf());
    shop->Get<LivesController>().AddLive();
    // Checked without another Run: the place has to vanish with the new life itself.
    EXPECT_FALSE(place.IsActiveSelf());
}

TEST_F(Ads, PayOnceWhereverTheGameIsKilled) {
    Start();
    const int before = shop->Crystals();
    // Collects what the disk held at the different moments of one ad, each a point where the game
    // could have been killed.
    std::vector<Disk> steps;
    shop->NoteDisk(steps);
    PressForACrystal();
    shop->Run(8);
    EXPECT_GE(steps.size(), 2u);
    for (const Disk& step : steps) {
        // The shop goes first, so that nothing of it still runs when the disk is put back.
        shop.reset();
        WriteDisk(step);
        Start();
        // Count and crystal must agree at every step: both there or both missing, never one
        // without the other.
        EXPECT_EQ(shop->Crystals(), before + Controller().GetAdCount(AdTypes::BankAds));
    }
    EXPECT_EQ(shop->Crystals(), before + 1);
}

TEST_F(Ads, ATelevisionRestsSinceTheAdDuringWhichTheGameWasKilled) {
    Start();
    Controller().Watch(AdTypes::Televisor);
    shop->Run(1);
    const Disk killed = ReadDisk();
    shop.reset();
    WriteDisk(killed);
    Start(TimeSpan::FromMinutes(20));
    // The ad was not seen to its end, so the television rests without having counted it.
    EXPECT_EQ(Controller().GetAdCount(AdTypes::Televisor), 0);
    EXPECT_EQ(Controller().GetAdTimerStatus(AdTypes::Televisor), AdTimerStatus::Intermediate);
    // Of the 30 minutes 20 have passed since the ad opened, not since the restart.
    EXPECT_NEAR(Controller().GetAdTimeLeft(AdTypes::Televisor).TotalMinutes(), 10, 1);
    Later(TimeSpan::FromMinutes(11));
    EXPECT_EQ(Controller().GetAdStatus(AdTypes::Televisor), FeatureAdStatus::Available);
}

TEST(AdInfo, IsThatOfThePlayersTierOrTheNearestBelow) {
    AdInfoDataSet data;
    auto add = [&](int tier, const char* tag, const char* platform, int amount) {
        AdInfo& row = data.adInfoData.emplace_back();
        row = {.type = AdTypes::BankAds, .amount = amount, .tier = tier, .campaignTag = tag};
        row.Filter.FilterPlatform = platform;
    };
    add(-1, "", "", 1);
    // Meant for another platform, so a player of tier 0 on Windows falls back to the row of tier
    // -1.
    add(0, "", "IOs", 2);
    add(1, "", "", 3);
    add(1, "A", "", 4);
    add(4, "", "", 5);
    // A tag decides only at its own tier here: tier 1 with A gets 4, but tier 3 with A gets the
    // untagged 3. A tier below all rows still gets the lowest one.
    struct {
        int tier;
        const char* tag;
        int amount;
    } cases[] = {{-5, "", 1}, {-1, "", 1}, {0, "", 1}, {1, "", 3}, {1, "A", 4}, {1, "B", 3}, {3, "A", 3}, {9, "", 5}};
    for (const auto& each : cases)
        EXPECT_EQ(data.GetAdInfo(AdTypes::BankAds, each.tier, each.tag, "Windows")->amount, each.amount) << each.tier << each.tag;
    EXPECT_FALSE(data.GetAdInfo(AdTypes::Televisor, 0, "", "Windows"));
}

TEST(Campaigns, AreFoundInTheirNameAndReplacedFromOutside) {
    EXPECT_EQ(GetCurrentAdsCampaignTag("B2", "A1>X9; B2 > Y7"), "Y7");
    // Neither a rule without an arrow nor one with two replaces anything, so the tag stays as it
    // was.
    EXPECT_EQ(GetCurrentAdsCampaignTag("B2", "B2; B2>C>D;"), "B2");
    AdInfoDataSet tags;
    tags.availableCampaignsTags = {"(", "A1", "B2"};
    GivenData<AdInfoDataSet> data(tags);
    TestShop shop;
    auto& info = shop.Get<PlayerAttributionInfo>();
    EXPECT_TRUE(info.WaitForCampaignTagAsync().IsDone());
    // Both tags are in the name; A1 is expected, which comes first in the list though not in the
    // name.
    info.ParseAttributionCampaign("promo_B2_A1");
    shop.Run(0.1);
    EXPECT_EQ(info.CurrentCampaignTag(), "A1");
    WriteWhole(Folders::Persistent() + "/server_data.json", R"({"Attribution": {"campaign": "spring_B2"}})");
    info.SetAutoTagEnabled(false);
    shop.Run(0.1);
    EXPECT_EQ(info.CurrentCampaignTag(), "B2");
    EXPECT_EQ(shop.log.errors, 2);   // "(" is no pattern
    shop.log.errors = 0;
}

}
