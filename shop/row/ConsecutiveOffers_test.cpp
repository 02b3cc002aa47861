/*
 * Plays the rows through a whole test shop: taking lots in order, late payments, a game killed
 * midway, filters, a changed clock, changed data and missing ads. Most starter pack tests take the
 * small data set from Packs and change only what they are about, while the mosaic test uses its
 * own dates. Time passes only when a test calls Run or DebugMove, so the checks between those
 * calls see a state that stands still. The samples at the top show the windows with some lots
 * already taken.
 */
#include "core/events/LevelEvents.h"
#include "core/time/TimeController.h"
#include "shop/TestShop.h"
#include "shop/ads/AdsController.h"
#include "shop/row/ConsecutiveLayout.h"
#include "shop/row/ConsecutiveOfferWindow.h"
#include "shop/row/MosaicOffersController.h"
#include "shop/row/StarterPackOffersController.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

/// A row of the shipped data, of which some lots are taken.
template <class Controller> static auto Taken(std::string_view settingId, int lots) {
    // The work is put off until the sample is opened. The row has to run before DebugSkip, which
    // moves the saved step without giving any reward. The id is held as a view, so it must outlive
    // the lambda, as the literals below do.
    return [settingId, lots] {
        Running<Controller>(settingId)();
        Controller& row = Inject();
        row.DebugSkip(lots);
    };
}
static const PreparedSample<StarterPackOfferWindow> welcome("welcome", Taken<StarterPackOffersController>("welcome", 0),
                                                            std::string("test")),
    settled("settled", Taken<StarterPackOffersController>("settled", 2), std::string("test")),
    athome("athome", Taken<StarterPackOffersController>("athome", 4), std::string("test"));
static const PreparedSample<MosaicOfferWindow> seaside("seaside", Taken<MosaicOffersController>("seaside", 1), std::string("test")),
    alps("alps", Taken<MosaicOffersController>("alps", 0), std::string("test"));

/// Two packs of two days: a present, 10 crystals for money, and a present.
static StarterPackOfferDataSet Packs() {
    using enum ConsecutiveOfferLotGainType;
    StarterPackOfferDataSet data;
    data.lotConfigs = {{.lotId = "soap", .type = Free, .reward = {{"RocketBooster", 1}}},
                       {.lotId = "purse", .type = Paid, .price = Priced("purse_1", 1), .reward = {{ItemIds::Crystals, 10}}},
                       {.lotId = "towel", .type = Free, .reward = {{"RocketBooster", 1}}}};
    // Both packs use the same lot ids, so a test can tell them apart only by the schedule id and
    // by the step, which starts again at 0.
    for (const char* id : {"first", "second"})
        data.scheduleConfigs[id] = {.scheduleId = id, .duration = 48, .lots = {"soap", "purse", "towel"}};
    return data;
}

TEST(StarterPacks, LeadFromLotToLotAndToTheNextPack) {
    GivenData<StarterPackOfferDataSet> data(Packs());
    TestShop shop;
    shop.Run(1.5);
    auto& packs = shop.Get<StarterPackOffersController>();
    auto rockets = [&] { return shop.Get<WalletController>().GetItemCount("RocketBooster"); };
    // These pointers lead to the lots in the data and not to a pack, so they still serve for the
    // second pack further down.
    const ConsecutiveOffers::Lots lots = packs.CurrentLotConfigs();
    ASSERT_EQ(lots.size(), 3u);
    const int before = shop.Crystals();

    EXPECT_FALSE(packs.GainFreeSlot(*lots[2]));   // it is locked
    EXPECT_TRUE(packs.GainFreeSlot(*lots[0]));
    // The first press has moved the step to 1, so the same lot is no longer next and gives
    // nothing.
    EXPECT_FALSE(packs.GainFreeSlot(*lots[0]));
    EXPECT_EQ(rockets(), 1);
    EXPECT_EQ(packs.GetLotState(1), ConsecutiveOfferLotState::Available);

    shop.Press("purse");
    shop.Tap("laterButton");
    shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(2));   // its time is over, but not before the money has come
    shop.Run(1.5);
    // The two days are up, but the open purchase of purse makes MustStay true and holds the first
    // pack.
    EXPECT_EQ(packs.Schedule()->id, "first");
    shop.Run(10);
    EXPECT_EQ(shop.Crystals(), before + 10);
    EXPECT_EQ(packs.Schedule()->id, "second");
    EXPECT_EQ(packs.CurrentStep(), 0);

    EXPECT_TRUE(packs.GainFreeSlot(*lots[0]));
    shop.Press("purse");
    shop.Tap("buyButton");
    EXPECT_TRUE(packs.GainFreeSlot(*lots[2]));
    shop.Run(1.5);
    // One rocket came from soap in the first pack, whose towel was never taken, and two from soap
    // and towel in the second.
    EXPECT_EQ(rockets(), 3);
    EXPECT_FALSE(packs.Schedule());   // all packs were his
}

/// The player presses the next lot, and the game is killed at any moment after that.
TEST(StarterPacks, GiveEachLotOnceWheneverTheGameIsKilled) {
    StarterPackOfferDataSet packs = Packs();
    // Without a fourth lot the pack would be over after towel, and the next pack would begin at
    // step 0 before the last count.
    packs.scheduleConfigs["first"].lots.push_back("soap");   // it goes on after them
    GivenData<StarterPackOfferDataSet> data(packs);
    auto tell = [](TestShop& shop) {
        return Format("{0} crystals, {1} rockets, {2} lots taken", shop.Crystals(),
                      shop.Get<WalletController>().GetItemCount("RocketBooster"), shop.Get<StarterPackOffersController>().CurrentStep());
    };
    { TestShop().Run(3); }
    std::string before, after;
    for (const char* lot : {"soap", "purse", "towel"}) {
        SCOPED_TRACE(lot);
        // The first entry is the disk before the press; the states noted during the press come
        // after it.
        std::vector<Disk> steps{ReadDisk()};
        {
            TestShop shop;
            shop.Get<WindowManager>().ShowWindow<StarterPackOfferWindow>("test", std::string("test"));
            shop.Run(1.5);
            before = tell(shop);
            shop.NoteDisk(steps);
            shop.Tap(lot);
            if (lot == std::string("purse")) shop.Tap("buyButton");
            // Read before the shop runs on, so the reward and the step must both have changed by
            // the end of the taps.
            after = tell(shop);
            shop.Run(3);
        }
        EXPECT_NE(after, before);
        // Each noted disk stands for a moment at which the game was killed. The last one replayed
        // is the finished state, so the next lot starts from a game where this one is taken.
        for (const Disk& disk : steps) {
            WriteDisk(disk);
            { TestShop().Run(3); }   // what was paid arrives
            TestShop shop;
            const std::string now = tell(shop);
            // A kill may lose the press as a whole but never half of it: lots, crystals and
            // rockets must all match one of the two texts. On the last disk only the text after
            // the press will do.
            EXPECT_TRUE(now == after || (now == before && &disk != &steps.back())) << now;
        }
    }
    // Soap and towel give one rocket each, and 10 of the crystals come from purse.
    EXPECT_EQ(after, "60 crystals, 2 rockets, 3 lots taken");
}

TEST(StarterPacks, ComeOnlyToWhomTheyAreForAndInTheirOrder) {
    auto first = [](std::function<void(StarterPackOfferDataSet&)> change) {
        StarterPackOfferDataSet packs = Packs();
        change(packs);
        GivenData<StarterPackOfferDataSet> data(packs);
        TestShop shop;
        shop.Run(1.5);
        const LiveopsConfigData* runs = shop.Get<StarterPackOffersController>().Schedule();
        const std::string id = runs ? runs->id : "none";
        // The next call must start as a new player, or it would find the pack saved by this one.
        DeleteFolder(Folders::Persistent());
        return id;
    };
    EXPECT_EQ(first([](auto& packs) { packs.scheduleConfigs["first"].filter.FilterDisabled = true; }), "second");
    // Begin leaves out the one lot that does not fit and still starts the pack with the other two.
    EXPECT_EQ(first([](auto& packs) { packs.lotConfigs[0].filter.FilterDisabled = true; }), "first") << "without that lot";
    // With no lot that fits, Begin returns false before it touches the save, and the second pack
    // is not started in its place.
    EXPECT_EQ(first([](auto& packs) {
                  packs.lotConfigs.push_back({.lotId = "gone"});
                  packs.lotConfigs.back().filter.FilterDisabled = true;
                  packs.scheduleConfigs["first"].lots = {"gone"};
              }),
              "none")
        << "the first pack waits for its lots";
}

TEST(StarterPacks, LastNoLongerWhenTheClockIsSetBackAndEndWithoutOneOfTheirLots) {
    {
        GivenData<StarterPackOfferDataSet> data(Packs());
        TestShop shop;
        shop.Run(1.5);
        // The saved start now lies 300 days ahead. Without a limit the pack would last those days
        // and its own 48 hours on top.
        shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(-300));
        shop.Run(1.5);
        auto& packs = shop.Get<StarterPackOffersController>();
        EXPECT_LE(packs.EndDate(), shop.Get<TimeController>().DateTimeNowUtc() + TimeSpan::FromHours(48));
        // Moves the saved step to 1, which matters for the second half: there, step 1 of the
        // shortened list would be towel, although purse is next.
        EXPECT_TRUE(packs.GainFreeSlot(*packs.LotAt(0)));
        shop.Run(2);
    }
    StarterPackOfferDataSet changed = Packs();
    changed.lotConfigs.erase(changed.lotConfigs.begin());
    // The save still names soap, purse and towel, but only two of them are found. 3 against 2
    // makes IsOver true, and the second pack begins.
    for (auto& [id, pack] : changed.scheduleConfigs) pack.lots = {"purse", "towel"};
    GivenData<StarterPackOfferDataSet> data(changed);
    TestShop shop;
    shop.Run(1.5);
    EXPECT_EQ(shop.Get<StarterPackOffersController>().Schedule()->id, "second") << "its next lot would be another one";
}

TEST(StarterPacks, PassTheAdsWhereThereAreNever) {
    StarterPackOfferDataSet packs = Packs();
    packs.lotConfigs[0].type = ConsecutiveOfferLotGainType::Ad;
    GivenData<StarterPackOfferDataSet> data(packs);
    TestShop shop;
    struct Off : RemoteSettingsProvider {
        Task<std::string> GetStringAsync(std::string) override { co_return R"({"Enabled": false})"; }
    } settings;
    // Makes an AdsController whose settings say that ads are not enabled, apart from the one the
    // shop would set up.
    Container withoutAds;
    withoutAds.Single(settings).As<IRemoteSettingsProvider>();
    withoutAds.Single<AdsController>();
    withoutAds.Get<AdsController>();
    shop.Run(2.5);
    EXPECT_EQ(shop.Get<StarterPackOffersController>().CurrentStep(), 0) << "there may be some in a moment";
    // The step stays at 0 until this event has fired; only then does MendSaved find the ads to be
    // off and pass the first lot.
    EventManager::Fire(Game_MainMenuControllerEnabled());
    shop.Run(2.5);
    EXPECT_EQ(shop.Get<StarterPackOffersController>().CurrentStep(), 1);
}

TEST(StarterPacks, CloseTheirWindowWhenTheirTimeIsOver) {
    GivenData<StarterPackOfferDataSet> data(Packs());
    TestShop shop;
    shop.Run(1.5);
    auto& windows = shop.Get<WindowManager>();
    windows.ShowWindow<StarterPackOfferWindow>("test", std::string("test"));
    shop.Run(1.5);
    // Brings the first pack to step 1, so that the 0 checked at the end can only belong to the
    // second.
    shop.Tap("soap");
    shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(2));
    shop.Run(5);
    EXPECT_FALSE(windows.CurrentWindow());
    EXPECT_EQ(shop.Get<StarterPackOffersController>().Schedule()->id, "second");
    EXPECT_EQ(shop.Get<StarterPackOffersController>().CurrentStep(), 0);
}

TEST(MosaicOffers, ComeAtTheirDatesAndGoOnWithEachPurchase) {
    GivenDates<MosaicOfferScheduleSet> dates("seaside", TimeSpan::FromDays(2));
    TestShop shop;
    shop.Run(1.5);
    auto& mosaics = shop.Get<MosaicOffersController>();
    ASSERT_TRUE(mosaics.Schedule());
    // Buys the same offer whatever lot is next, to see which purchases move the row.
    auto buyWhatWasShownEarlier = [&] {
        shop.Press("seaside_4");
        shop.Tap("buyButton");
    };
    buyWhatWasShownEarlier();
    EXPECT_TRUE(mosaics.GainFreeSlot(*mosaics.LotAt(0))) << "nothing that is bought takes a present away";
    buyWhatWasShownEarlier();
    // The first purchase left the row at 0, where a present was next. The present made it 1, and
    // the second purchase 2.
    EXPECT_EQ(mosaics.CurrentStep(), 2);
    shop.Get<TimeController>().DebugMove(TimeSpan::FromDays(2));
    shop.Run(1.5);
    EXPECT_EQ(mosaics.Schedule()->id, "round1");
    EXPECT_EQ(mosaics.CurrentStep(), 0);
}

/// The first lot that is seen, of a row of so many of which some are taken.
TEST(ConsecutiveLayout, ShowsThreeColumnsAndCutsNone) {
    const ConsecutiveLayoutRowPresets layout("top_big,bottom_small");   // 0 | 1 2 | 3 | 4 5
    struct Case {
        int taken, lots, first;
        bool hasCyclic = false;
    };
    // Six lots without a cyclic one end in the columns 1 2 | 3 | 4 5, so the row never starts
    // later than 1, even with all six taken. With a cyclic lot there is no last column: 5 taken
    // starts at 4, where the column 4 5 begins, and 9 taken starts at 9.
    for (const Case& c :
         {Case{0, 6, 0}, {1, 6, 1}, {2, 6, 1}, {3, 6, 1}, {6, 6, 1}, {0, 2, 0}, {2, 2, 0}, {5, 6, 4, true}, {9, 6, 9, true}})
        EXPECT_EQ(layout.FirstStep(c.taken, c.lots, c.hasCyclic), c.first) << c.taken << " of " << c.lots;
    LogRecorder log;
    // An unknown row name is logged once and replaced, so the layout can still be used and the
    // column of step 1 begins with a big lot.
    EXPECT_TRUE(ConsecutiveLayoutRowPresets("top_bug,bottom_small").RowOf(1).front().isBig);
    EXPECT_EQ(log.errors, 1);
}

}
