/*
 * Plays the tours through in a started game and checks what is paid, what waits and what the
 * windows show. HotelTours drives the logic by winning levels and restarting the game, while
 * TourRoad opens the road in a lobby and taps its buttons frame by frame. The samples at the top
 * set up the same windows for a hotel with a tour. Most expectations compare crystals or mark
 * states before and after, so the order of the steps within a test matters.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/events/LevelEvents.h"
#include "hotels/chapters/ChapterChestController.h"
#include "hotels/tour/HotelTourBattlePassWindow.h"
#include "hotels/tour/HotelTourFacade.h"
#include "hotels/tour/HotelTourRoad.h"
#include "hotels/tour/HotelTourWindows.h"
#include "hotels/tour/HotelTourWindowsActivity.h"
#include "messages/HotelTourData.h"
#include "meta/rewards/OwedRewards.h"
#include "meta/rewards/PassRoadView.h"
#include "meta/rewards/ReceiveRewardWindow.h"
#include "shop/TestShop.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// In a hotel that has a tour. The windows after it are where they were.
template <class T, class... A> struct TourSample : AnyWindowSample {
    explicit TourSample(A... a)
        : AnyWindowSample(TypeOf<T>(), "", [a...](WindowController& window) {
              // Setup takes the tour of the player's current hotel, so the level is moved to {0,
              // 1, 6} for that one call and then put back.
              ProgressControllerFacade& progress = Inject();
              ProgressStrategy& core = progress.CurrentProgress();
              const LevelId before = core.CurrentLevelId();
              core.DebugSetLevel({0, 1, 6});
              static_cast<T&>(window).Setup(a...);
              core.DebugSetLevel(before);
              return Task<>();
          }) {}
};
const TourSample<HotelTourBattlePassWindowView> road;
const TourSample<HotelTourPurchaseTicketWindow> ticket;
// Mark 1, as the first present asks for no film.
const TourSample<HotelTourAdsRewardPopup, int> byAds(1);

/// Of the shipped hotels the second and the third have a tour from their first level on.
struct HotelTours : testing::Test {
    HotelTours() { Start(); }
    // Called again within a test it acts as a restart: what was saved has to be found again by
    // newly built objects.
    void Start() {
        StartAnew(game);
        EventManager::Fire(Game_MainMenuControllerEnabled());
        game->Run(4);   // the first film has come
    }
    ProgressStrategy& Core() { return game->Get<ProgressControllerFacade>().CurrentProgress(); }
    HotelTourFacade& Tours() { return game->Get<HotelTourFacade>(); }
    // Fails where no tour runs, so a test has to enter the second or third hotel first.
    HotelTour& Here() { return *Tours().Current(); }
    HotelTourData& Saved() { return game->Get<IStateProvider>().State().hotelTour.OrNew(); }
    void Enter(int hotel) { Core().SetCurrentLocation(0, hotel, true); }
    void Win(int levels) {
        for (int i = 0; i < levels; ++i) Core().CompleteLevel(true);
    }
    /// Until the next hotel opens.
    void WinStory() {
        while (!Core().IsNextLocationReady()) Win(1);
    }
    /// Of all presents of these rows.
    int CrystalsOf(const HotelTour& tour, std::vector<PassLine> lines) {
        // Goes by the marks reached and not by their state, so presents already claimed are in the
        // sum as well.
        int sum = 0;
        for (int mark = 0; mark < tour.ReachedMarks(); ++mark)
            for (PassLine line : lines) sum += tour.Mark(mark)[line].reward.GetCrystals();
        return sum;
    }
    std::optional<TestShop> game;
};

}

TEST_F(HotelTours, PayOnceAllThatATicketBringsWhenItIsPaidInTheNextHotel) {
    WinStory();
    EXPECT_FALSE(Tours().Current()) << "the first hotel has its chests";
    Enter(1);
    EXPECT_FALSE(Tours().Left()) << "and they were paid";
    WinStory();
    // Measured before the first claim below, so the final comparison covers that present too.
    const int before = game->Crystals(), brings = CrystalsOf(Here(), {PassLine::Free, PassLine::Paid});
    ASSERT_GT(brings, 100);
    EXPECT_TRUE(Here().Claim(0, PassLine::Free));
    EXPECT_FALSE(Here().IsOver());
    // The purchase is begun and then put off, so it is still open when the player moves on to the
    // next hotel.
    game->Press("HotelTourRegrata");
    game->Tap("laterButton");

    Enter(2);
    ASSERT_TRUE(Tours().Left());
    // One of the free presents was claimed above, hence one less than the number of marks. No ad
    // is asked for, since the player is no longer in that hotel.
    EXPECT_EQ(Tours().Left()->Count(PassState::Ready), Tours().Left()->MarksCount() - 1) << "without a film";
    Start();   // the store has confirmed it
    // The ticket belongs to the hotel it was bought for, not to the one where the player is when
    // it arrives.
    EXPECT_FALSE(Here().HasTicket());
    // Asks until nothing is owed. The assertion inside allows one round, so both rows must be paid
    // through a single window.
    for (int windows = 0; std::optional<OwedReward> owed = OwedRewards::Find(); ++windows) {
        ASSERT_EQ(windows, 0);
        owed->pay();
    }
    EXPECT_EQ(game->Crystals(), before + brings);
    EXPECT_TRUE(Tours().Of("Regrata")->IsOver());
}

TEST_F(HotelTours, FindTheirTicketsInANewSave) {
    // The third hotel's ticket is given while the player is still in the first, where no tour runs
    // yet.
    const std::string id = "Branch[Core]_Hotel[Alpenglow]_HotelTourTicket";
    WalletController& wallet = game->Get<WalletController>();
    wallet.Payroll({{id, 1}, {ItemIds::Crystals, 1}}, {"test"});
    EXPECT_EQ(wallet.GetItemCount(id), 1);
    // The wallet refuses to spend a ticket and logs an error for it, so the count is set back on
    // the next line.
    EXPECT_FALSE(wallet.CanAfford({{id, 1}}));
    game->log.errors = 0;
    WinStory(), Enter(1), WinStory(), Enter(2), Win(2);
    // Two levels reach the first mark, and the ticket that came long before opens its paid
    // present.
    EXPECT_EQ(Here().State(0, PassLine::Paid), PassState::Ready);
    EXPECT_FALSE(Here().Shown().hasTicket) << "its locks are still to be opened";
}

TEST_F(HotelTours, AskForAFilmButNotAtTheFirstPresentNorAfterTheRoad) {
    const ChapterChestController& chests = game->Get<ChapterChestController>();
    // The same chapter end is asked in the first hotel and, below, in the second: there the chest
    // must be gone, as the tour pays instead.
    EXPECT_FALSE(chests.RewardAt({0, 0, 4}, 5).IsEmpty());
    WinStory(), Enter(1), Win(5);
    EXPECT_TRUE(chests.RewardAt({0, 1, 4}, 5).IsEmpty()) << "no chests beside a tour";
    // Five levels reach marks 0 and 1. The first is free of charge, the second costs an ad, and
    // the paid row needs the ticket.
    EXPECT_EQ(Here().State(0, PassLine::Free), PassState::Ready);
    EXPECT_EQ(Here().State(1, PassLine::Free), PassState::NeedsAd);
    EXPECT_EQ(Here().State(1, PassLine::Paid), PassState::NeedsTicket);
    const int before = game->Crystals();
    Task<bool> film = Tours().StartWatchingAdForReward("Regrata", 1);
    game->Run(9);
    EXPECT_EQ(game->Crystals(), before + Here().Mark(1).free.reward.GetCrystals());

    const int end = Here().LastLevel(), marks = Here().MarksCount();
    // Five levels are won already, so this brings the score to end + 7. That is one full round of
    // the repeated chapter, which adds three marks.
    Win(end + 7 - 5);   // the last chapter has come again
    EXPECT_EQ(Here().ReachedMarks(), marks + 3);
    EXPECT_EQ(Here().Mark(marks + 2).target, end + 7);
    // The last mark reached lies in the repeated chapter and is ready, while an earlier one still
    // needs its ad.
    EXPECT_EQ(Here().State(marks + 2, PassLine::Free), PassState::Ready);
    EXPECT_EQ(Here().State(marks - 2, PassLine::Free), PassState::NeedsAd);
    EXPECT_TRUE(Here().Claim(marks - 1, PassLine::Free)) << "the last one costs nothing,";
    // Claiming the last listed present changes the state of those before it: mark marks - 2 goes
    // from NeedsAd to Ready.
    EXPECT_EQ(Here().State(marks - 2, PassLine::Free), PassState::Ready) << "nor do then the others";
    Tours().SetHasTicketByLocationName("Regrata", true);
    Here().ClaimAll();
    EXPECT_TRUE(Here().IsOver());
    EXPECT_EQ(Here().Count(PassState::Ready), 0);
}

TEST_F(HotelTours, PayWhatWaitsBeforeAGiftLeadsFarAhead) {
    WinStory(), Enter(1), Win(5);
    const int before = game->Crystals();
    Tours().SetHasTicketByLocationName("Regrata", true);
    // Taken after the ticket was set, so the paid presents of the first two marks are in it, and
    // the second free one needs no ad any more.
    const int waiting = Here().Sum(PassState::Ready).GetCrystals();
    ASSERT_GT(waiting, 0);
    // A gift, not a win: OnJump has to claim what waits in the second hotel before it skips the
    // levels in between.
    Core().BonusSetLevel({0, 2, 6});
    EXPECT_EQ(game->Crystals(), before + waiting);
    EXPECT_EQ(Here().Count(PassState::Ready) + Here().Count(PassState::NeedsAd), 0) << "given levels bring no presents";
    // Marks 0 and 1 were claimed by the jump. The paid presents of the other marks remain, because
    // skipping levels leaves the paid row to the ticket.
    EXPECT_EQ(Tours().Left()->Count(PassState::Ready), Tours().Left()->MarksCount() - 2) << "but those that were paid for";
}

TEST_F(HotelTours, GoOnWhereOldSavesHaveBeen) {
    WinStory(), Enter(1), Win(7);
    // Wipes also the mark for ads that was set on entering the hotel. With a score of 7 it isn't
    // given again, which is why mark 2 below is ready without a film.
    Saved() = {};
    Saved().enabledAdsForLocationNames.Set("hoteltour_migration_from_before_state_70", true);
    // Free presents were taken up to level 5 and paid ones up to level 2. Mark 2 is reached by the
    // 7 levels won but not by 5, so it must still wait.
    Saved().levelReceivedRewards.OrNew("Regrata").value.Set(int(FreeOrPaidRewardType::Free), 5);
    Saved().levelReceivedRewards.At("Regrata").value.Set(int(FreeOrPaidRewardType::Paid), 2);
    // A tour that was off in the old save; after the migration it must leave nothing to be
    // claimed.
    Saved().enabledLocationNames.Set("OldNewYork", false);
    // The second start shows that the migrations are not carried out twice and that their result
    // was saved.
    for (int start = 0; start < 2; ++start) {
        Start();
        EXPECT_TRUE(Here().IsTaken(0, PassLine::Free));
        EXPECT_TRUE(Here().IsTaken(0, PassLine::Paid));
        EXPECT_EQ(Here().State(2, PassLine::Free), PassState::Ready) << "no film for who has begun before there were any";
        EXPECT_FALSE(Tours().Left());
    }
}

struct TourRoad : StartedGame {
    TourRoad() {
        CloseCalendar();
        // Without these features Visible() gives null, and the tests below use its result at once.
        game.Get<DependenciesOfOptionalFeatures>().Prepare();
        // At the end of the second hotel's story the presents of its listed marks are reached.
        game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel(EndOfStory(1));
        // Otherwise the road would be taken for the player's first.
        tours.seen.Set(&HotelTourPersistentData::isTutorialShown, true);
        Frames(1);
    }
    ActivityBlocker alone{"test"};   // nothing pops up
    HotelTourFacade& tours = game.Get<HotelTourFacade>();
    WindowManager& windows = game.Get<WindowManager>();
    WalletController& wallet = game.Get<WalletController>();
};

TEST_F(TourRoad, HandsOutWhatTheCarComesToAndEndsWithTheLastPresent) {
    HotelTour& tour = *tours.Visible();
    tours.SetHasTicketByLocationName("Regrata", true);
    // The ticket is set before this sum, so it holds both rows.
    const int before = wallet.GetItemCount(ItemIds::Crystals), brings = tour.Sum(PassState::Ready).GetCrystals();
    Task<> road = ShowHotelTour("test");
    Frames(12);
    // What was shown has caught up with what is true; this is also the state in which
    // HotelTourWindowsActivity sees no new ticket.
    EXPECT_EQ(tour.Shown(), tour.Now()) << "the locks are open, and the car has come to the last stop";
    EXPECT_TRUE(TapByName(scenes.Stage(), "getBtn"));
    Frames(6);
    EXPECT_TRUE(road.IsDone());
    EXPECT_TRUE(windows.IsFree());
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), before + brings);
    EXPECT_EQ(log.errors, 0);
}

TEST_F(TourRoad, GivesAtOnceWhatIsLeftOnItAndThenOffersTheTicket) {
    HotelTour& tour = *tours.Visible();
    EXPECT_TRUE(game.Get<ShowHotelTourPresents>().IsWanted());
    // Ready presents alone don't make this step wanted. It takes a call for the road or a ticket
    // whose locks are still closed.
    EXPECT_FALSE(game.Get<HotelTourWindowsActivity>().IsWanted()) << "they wait until the lobby has time for them";
    Task<> road = ShowHotelTour("test");
    Frames(2);
    EXPECT_TRUE(TapByName(scenes.Stage(), "HideButton"));
    Frames(3);
    // The road is left early, yet its free presents are claimed already, before the player
    // confirms the window that shows them.
    EXPECT_TRUE(tour.IsOver());
    EXPECT_TRUE(TapByName(scenes.Stage(), "getBtn"));
    Frames(3);
    EXPECT_TRUE(windows.CurrentWindow<HotelTourPurchaseTicketWindow>());
    tours.SetHasTicketByLocationName("Regrata", true);
    Frames(3);
    EXPECT_TRUE(road.IsDone()) << "it closes when the ticket is there";
    // The free row was paid above, so what is ready now is the paid present of each mark.
    EXPECT_EQ(tour.Count(PassState::Ready), tour.MarksCount());
    EXPECT_TRUE(game.Get<HotelTourWindowsActivity>().IsWanted()) << "and what it brings comes at once";
    EXPECT_EQ(log.errors, 0);
}

TEST_F(TourRoad, TellsOnlyInTheFirstHotelWhatATicketWouldBring) {
    for (const int hotel : {1, 2}) {
        // Goes by way of level 0, since a hotel is marked for ads only while its score is 0; a
        // direct step to level 5 would leave that out.
        for (int level : {0, 5}) game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, hotel, level});
        Frames(1);
        Task<> road = ShowHotelTour("test");
        Frames(6);
        EXPECT_EQ(bool(windows.CurrentWindow<ReceiveRewardWindow>()), hotel == 1);
        EXPECT_TRUE(TapByName(scenes.Stage(), "getBtn"));
        Frames(6);
        // In the third hotel no second window follows, so the tap finds no button and returns
        // false.
        EXPECT_EQ(TapByName(scenes.Stage(), "getBtn"), hotel == 1);
        Frames(2);
        EXPECT_EQ(bool(windows.CurrentWindow<HotelTourPurchaseTicketWindow>()), hotel == 1);
        EXPECT_TRUE(tours.Visible()->IsTaken(0, PassLine::Free));
        // Clears what the first round left open, so that the second starts from the lobby.
        windows.HideAllWindows();
        Frames(1);
    }
}

TEST_F(TourRoad, ShowsAFilmForAPresent) {
    for (int level : {0, 5}) game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 1, level});
    Frames(4);   // the film has come
    HotelTour& tour = *tours.Visible();
    // Takes the present that costs nothing out of the way; of the free row mark 1 is left, which
    // needs the ad.
    tour.Claim(0, PassLine::Free);
    EXPECT_TRUE(TapByName(scenes.Stage(), "tourButton"));
    Frames(6);
    const int before = wallet.GetItemCount(ItemIds::Crystals);
    EXPECT_TRUE(TapByName(scenes.Stage(), "watchButton"));
    // The first tap opens the popup and the next one starts the film, so a frame is needed between
    // them.
    Frames(1);
    EXPECT_TRUE(TapByName(scenes.Stage(), "showAdsButton"));
    Frames(9);
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), before + tour.Mark(1).free.reward.GetCrystals());
    EXPECT_TRUE(windows.CurrentWindow<HotelTourBattlePassWindowView>());
    EXPECT_EQ(log.errors, 0);
}

TEST_F(HotelTours, MayReplaceWhatOtherFeaturesPayThere) {
    const auto hotel = std::make_shared<LocationInfo>();
    // One reward and one price are replaced by name. The tour is built by hand from this balance,
    // apart from the facade's own list.
    hotel->BalanceDictionary["Default"].HotelTourInfo.text =
        R"({"additionalRewards": [{"CashId": "streak_won", "items": {"CrystalCurrency": 3}}], "prices": [{"CashId": "bed_2", "items": {"CrystalCurrency": 2}}]})";
    const HotelTour tour(Tours(), "Core", hotel);
    // The copy is made before the name is set, so `other` has the same coins but no name to be
    // replaced by, and comes back with its 100.
    CashData cup{{ItemIds::Coins, 100}}, other = cup;
    cup.CashId = "streak_won";
    EXPECT_EQ(tour.InPlaceOf(cup).GetCrystals(), 3);
    EXPECT_EQ(tour.InPlaceOf(other).GetCoins(), 100);
    EXPECT_EQ(tour.UpgradePrice("bed_2")->GetCrystals(), 2);
    // A name that the list lacks gives no price.
    EXPECT_FALSE(tour.UpgradePrice("bed_1"));
}

TEST_F(TourRoad, KeepsTheCarAtTheLastStopWhileAPresentWaitsThere) {
    for (int level : {0, 10}) game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 1, level});
    Frames(1);
    // Marks the whole way as already shown, so the car has nothing left to drive when the window
    // opens.
    tours.Visible()->SetShown(tours.Visible()->Now());
    tours.Visible()->Claim(0, PassLine::Free);
    Task<> window = ShowHotelTour("test");
    Frames(2);
    const PassRoadView& road = *windows.CurrentWindow<HotelTourBattlePassWindowView>()->node->Find<PassRoadView>();
    // Beyond mark 2 means that the car has kept its place further on, although the present at mark
    // 3 is not taken yet.
    EXPECT_GT(road.Rider().position.x, road.MarkAt(2).PlaceOnWay().x);
    EXPECT_EQ(road.RewardAt(3, PassLine::Free)->State(), PassState::NeedsAd);
}

}
