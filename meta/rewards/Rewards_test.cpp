/*
 * Tests how rewards are shown and paid out: one after another in windows, flying without one, or
 * split into free ones and those behind a ticket. The Rewards fixture starts a giving whose
 * callbacks count in `received` and `ticketsWanted`; its tests let time pass with Run, tap buttons
 * by name and compare the counts. A rule behind many of them is that a reward is paid exactly
 * once, whether the player taps, leaves or closes the window. RewardsInHand checks taps by
 * position in a started game.
 */
#include "core/IStateProvider.h"
#include "core/events/TutorialEvents.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/ReceiveRewardWindow.h"
#include "meta/rewards/SmallPresents.h"
#include "state/configs/IConfigProvider.h"
#include "state/wallet/IExternalWalletController.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/tooltips/TooltipBase.h"
#include "ui/windows/WindowSample.h"
#include "ui/windows/WindowsFixture.h"

using namespace velmora;

namespace {

// Four items of kinds that SmallPresents::IsSmall accepts, so the same present can fly or fill a
// window. The buff is counted in seconds: 3600 are one hour.
const CashData present{{ItemIds::Coins, 500}, {ItemIds::Crystals, 25}, {"SuperStaffBooster", 2}, {"ImmortalityBuff", 3600}};

const WindowSample<PurchaseSuccessPresentWindow> withChest("chest", RewardDisplayingModel{.CashData = present}),
    page("page", RewardDisplayingModel{.CashData = present, .NeedSkipChest = true, .PaginationModel = {2, 3}}),
    locked("locked", RewardDisplayingModel{.CashData = present, .IsLockedRewards = true}),
    tokens("tokens", RewardDisplayingModel{.CashData = {{"RocketTokens", 7}, {"SuperStaffTokens", 14}, {ItemIds::Crystals, 5}},
                                           .NeedSkipChest = true});
const WindowSample<ChestWindow> toBeOpened("", RewardDisplayingModel{.CashData = present, .ChestPicture = "👑"});
const WindowSample<DoubleChestWindow> twoChests("", RewardDisplayingModel{.CashData = present}, present);
const WindowSample<ChestWindowWithCongrats> congrats("", RewardDisplayingModel{.CashData = present});

// The free coins come in two parts with the paid items between them, so the "Coin 150" expected
// below shows that free rewards are summed and put before the paid ones.
const std::vector<FreeOrPaidReward> freeAndPaid{{{{ItemIds::Coins, 100}}, FreeOrPaidRewardType::Free},
                                                {{{ItemIds::Crystals, 20}, {"SuperStaffBooster", 2}}, FreeOrPaidRewardType::Paid},
                                                {{{ItemIds::Coins, 50}, {"ImmortalityBuff", 3600}}, FreeOrPaidRewardType::Free}};
const WindowSample<ReceiveRewardWindow> preview("preview",
                                                FreeOrPaidRewardDisplayingModel{.Rewards = freeAndPaid, .PaidRewardPreview = true}),
    withTicket("ticket", FreeOrPaidRewardDisplayingModel{.Rewards = freeAndPaid, .HotelTourHasTicket = true}),
    beside("locked", FreeOrPaidRewardDisplayingModel{.Rewards = freeAndPaid}),
    newTicket("unlocked", FreeOrPaidRewardDisplayingModel{.Rewards = freeAndPaid, .ShowForceUnlockAnim = true}),
    full("full", FreeOrPaidRewardDisplayingModel{.Rewards = {{present, FreeOrPaidRewardType::Free},
                                                             {{{ItemIds::Coins, 5000},
                                                               {ItemIds::Crystals, 20},
                                                               {"SuperStaffBooster", 2},
                                                               {"RocketBooster", 2},
                                                               {"DjinnTonicBooster", 2},
                                                               {"DoubleIncomeBooster", 1},
                                                               {"SuperStationBooster", 1},
                                                               {"ImmortalityBuff", 3600}},
                                                              FreeOrPaidRewardType::Paid}}});

/// Gives coins a page of their own.
struct CoinsFirst : IRewardDisplayCustomizer {
    // Splits the first model in two. The copy is taken before the coins are set to 0, so of
    // `present` the first page has the 500 coins and the second the crystals, boosters and buff.
    // Later models stay whole, and the list must not be empty.
    void CustomizeRewards(std::vector<RewardDisplayingModel>& models) override {
        RewardDisplayingModel coins = models[0];
        coins.CashData = {{ItemIds::Coins, coins.CashData.GetCoins()}};
        models[0].CashData.SetItemAmount(ItemIds::Coins, 0);
        models.insert(models.begin(), coins);
    }
};

/// A wallet with room for everything.
struct Purse : IExternalWalletController {
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override { predicted.Add(reward); }
};

struct Rewards : WindowsFixture {
    Rewards() {
        container.Single<CoinsFirst>().As<IRewardDisplayCustomizer>();
        container.Get<WalletController>().SubscribeExternalController(purse);
        WriteWhole(
            folder / "widgets/RewardSlot.json",
            R"({"children": [{"part": "widgetsParent", "children": [{"name": "Default", "components": {"ItemWidgetSimple": {}}}]}]})");
        WriteWhole(folder / "widgets/FreeOrPaidChestRewardPlaceHolder.json", R"({"template": "widgets/RewardSlot"})");
        WriteWhole(folder / "offers/OffersVisual.json",
                   R"({"coins": {"BigRef": "C"}, "currenciesIcons": {"Crystal": {"BigRef": "D"}},
                       "boostersConsumablesIcons": {"SuperStaff": {"BigRef": "S"}}, "buffsConsumablesIcons": {"Immortality": {"BigRef": "I"}}})");
        while (!container.Get<IConfigProvider>().AllConfigsReady()) Background::WaitForAll(), Run(0.1);
    }
    // Gives `present` the given number of times. The callback is to run once for each, so
    // `received` counts rewards and not pages.
    Task<> Give(int models) {
        return container.Get<GivingOutAwardsController>().GivingOutAwardAsync(
            std::vector(std::size_t(models), RewardDisplayingModel{.CashData = present}), [this] { ++received; });
    }
    bool IsShowing() { return container.Get<GivingOutAwardsController>().IsShowingRewards(); }
    Task<> GiveFreeOrPaid(FreeOrPaidRewardDisplayingModel shown) {
        shown.Rewards = freeAndPaid;
        return container.Get<GivingOutAwardsController>().GivingOutFreeOrPaidRewardAsync(
            shown, [this] { ++received; }, [this] { ++ticketsWanted; });
    }
    // Lists the slots on the stage, the locked ones in parentheses, as in "Coin 150
    // (CrystalCurrency 20) ".
    std::string Shown() {
        std::string items;
        for (const Ref<FreeOrPaidChestRewardPlaceHolder>& slot :
             container.Get<Scenes>().Stage().FindAll<FreeOrPaidChestRewardPlaceHolder>(false))
            items += Format(slot->IsLocked() ? "({0} {1}) " : "{0} {1} ", slot->VisualData().ItemName, slot->VisualData().ItemCount);
        return items;
    }
    Purse purse;
    int received = 0, ticketsWanted = 0;
};

}

// Two rewards take three taps, since CoinsFirst splits the first one. `received` is read right
// after each tap: 1 for the coins, still 1 for the rest of the same reward, 2 for the second. The
// loop gives up after 20 seconds, so a giving that never ends fails the test instead of hanging
// it.
TEST_F(Rewards, ComeOneAfterAnotherAndEachIsReceivedOnce) {
    Task<> given = Give(2);
    Task<> completed = container.Get<GivingOutAwardsController>().AwaitRewardingCompleted();
    std::string seen;
    for (double end = Clock::RealNow() + 20; !given.IsDone() && Clock::RealNow() < end; Run(0.1))
        if (Tap("getBtn")) seen += Format("{0} ", received);
    EXPECT_EQ(seen, "1 1 2 ");   // the coins, what came with them, the second reward
    EXPECT_FALSE(IsShowing());
    EXPECT_TRUE(completed.IsDone());
}

// A lone brace makes the window's file unreadable. Both rewards must be paid all the same, without
// a tap.
TEST_F(Rewards, AreReceivedAlsoWhenTheyCannotBeShown) {
    LogRecorder log;
    WriteWhole(folder / "windows/PurchaseSuccessPresentWindow.json", "{");
    Task<> given = Give(2);
    Run(0.1);
    EXPECT_TRUE(given.IsDone());
    EXPECT_EQ(received, 2);
    EXPECT_FALSE(IsShowing());
}

// The callback throws while the reward is handed over. The giving must still come to its end, and
// the error must land in the log.
TEST_F(Rewards, AreCollectedAlsoWhenTheirGiverFails) {
    LogRecorder log;
    Task<> given = container.Get<GivingOutAwardsController>().GivingOutAwardAsync({{.CashData = present}},
                                                                                  [] { throw std::runtime_error("the offer is gone"); });
    for (double end = Clock::RealNow() + 20; !given.IsDone() && Clock::RealNow() < end; Run(0.1)) Tap("getBtn");
    EXPECT_TRUE(given.IsDone());
    EXPECT_NE(log.text.find("the offer is gone"), std::string::npos);
}

// Quitting pays both at once, also the second, whose turn has not come yet. Tapping on through the
// windows afterwards must not pay again.
TEST_F(Rewards, AreTakenAlongByAPlayerWhoLeavesBeforeThem) {
    Task<> given = Give(2);
    Run(0.5);
    EXPECT_EQ(received, 0);
    container.Get<ApplicationDisabler>().OnQuit();
    EXPECT_EQ(received, 2);
    for (double end = Clock::RealNow() + 20; !given.IsDone() && Clock::RealNow() < end; Run(0.1)) Tap("getBtn");
    EXPECT_TRUE(given.IsDone());
    EXPECT_EQ(received, 2);
}

TEST_F(Rewards, ThatAreSmallAndComeByThemselvesFlyWithoutAWindowAndArePaidOnce) {
    GivingOutAwardsController& awards = container.Get<GivingOutAwardsController>();
    EXPECT_FALSE(SmallPresents::IsSmall({.CashData = {{ItemIds::Crystals, 5}, {"SomeFace", 1}}}));
    // Four cases: flying or in a window, with the player staying or leaving. At 0.3 seconds
    // nothing is paid yet, as the pictures take off after 0.6. With a quit at that moment, the
    // later take-off or tap must still leave the count at one.
    for (bool comesByItself : {true, false}) {
        for (bool leaves : {false, true}) {
            received = 0;
            Task<> given = awards.GivingOutAwardAsync({.CashData = present, .ComesByItself = comesByItself}, [this] { ++received; });
            Run(0.3);
            EXPECT_EQ(received, 0);
            EXPECT_EQ(bool(windows.CurrentWindow()), !comesByItself);
            if (leaves) container.Get<ApplicationDisabler>().OnQuit();
            for (double end = Clock::RealNow() + 20; !given.IsDone() && Clock::RealNow() < end; Run(0.1)) Tap("getBtn");
            EXPECT_TRUE(given.IsDone());
            EXPECT_EQ(received, 1);
        }
    }
}

TEST_F(Rewards, ShowHowManyCoinsTheirBranchHas) {
    // The save has 77 coins for this branch and the reward brings 5. A text must read exactly 77,
    // the branch's balance without the reward.
    container.Get<IStateProvider>().State().wallet.OrNew().hotelCoins.OrNew("Bonus").entries[0] = 77;
    windows.ShowWindow<PurchaseSuccessPresentWindow>("", RewardDisplayingModel{.CashData = {{ItemIds::Coins, 5}}, .BranchId = "Bonus"});
    Run(0.5);
    auto texts = container.Get<Scenes>().Stage().FindAll<Text>(false);
    EXPECT_TRUE(std::ranges::any_of(texts, [](const auto& text) { return text->GetText() == "77"; }));
}

TEST_F(Rewards, WaitInAChestThatThePlayerOpens) {
    windows.ShowWindow<ChestWindow>("", RewardDisplayingModel{.CashData = present});
    // The second round opens the same window again and must find the chest shut: until it is
    // tapped the button cannot be pressed, even after ten seconds.
    for (int time = 1; time <= 2; ++time) {
        Run(10);
        EXPECT_FALSE(Tap("getBtn"));
        ASSERT_TRUE(Tap("chest"));
        Run(3);
        EXPECT_TRUE(Tap("getBtn"));
        Run(5);
        if (time == 1) windows.ShowWindow<ChestWindow>("", RewardDisplayingModel{.CashData = present});   // the same again
    }
}

TEST_F(Rewards, PopUpWhereNoPlateCountsThem) {
    windows.ShowWindow<PurchaseSuccessPresentWindow>(
        "", RewardDisplayingModel{.CashData = {{"SuperStaffBooster", 3}, {"ImmortalityBuff", 3600}}, .NeedSkipChest = true});
    Run(2);
    ASSERT_TRUE(Tap("getBtn"));
    Run(0.5);
    std::string said;
    // The popped items are looked for in the kept scene, not in the window. The buff's 3600
    // seconds read as 1 with the term for hours.
    for (Node* node : container.Get<Scenes>().Kept().Children())
        if (const Ref<Node> text = node->FindNode("text"); text && text->IsActive()) said += text->box.text + " ";
    EXPECT_EQ(said, "+3 +1Timer/H ");
    Run(2.5);
    EXPECT_FALSE(windows.CurrentWindow());
}

// With PaidRewardPreview there are two pages: the free rewards, which the tap pays, then the
// locked ones. The button on the second page pays nothing more and calls the ticket callback
// instead. The first page has no cross to tap.
TEST_F(Rewards, OfWhoHasNoTicketComeFirstAndThenWhatOneWouldBring) {
    Task<> given = GiveFreeOrPaid({.PaidRewardPreview = true});
    Run(2);
    EXPECT_EQ(Shown(), "Coin 150 ImmortalityBuff 3600 ");
    EXPECT_FALSE(Tap("HideButton"));
    ASSERT_TRUE(Tap("getBtn"));
    EXPECT_EQ(received, 1);
    Run(5);
    EXPECT_EQ(Shown(), "(CrystalCurrency 20) (SuperStaffBooster 2) ");
    EXPECT_EQ(ticketsWanted, 0);
    ASSERT_TRUE(Tap("getBtn"));
    Run(1);
    EXPECT_TRUE(given.IsDone());
    EXPECT_EQ(received, 1);
    EXPECT_EQ(ticketsWanted, 1);
}

TEST_F(Rewards, ThatAreFreeAreReceivedOnceHoweverTheyCloseAndNobodyBuysATicketByIt) {
    LogRecorder log;
    // Ways to end without asking for a ticket. The back key and the cross go through both pages,
    // the other two end it on the first.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"the scene ends", [this] { windows.HideAllWindows(); }},
        {"the player leaves", [this] { container.Get<ApplicationDisabler>().OnQuit(), windows.HideAllWindows(); }},
        {"the back key",
         [this] {
             for (int page = 0; page < 2; ++page) windows.CurrentWindow()->CreateCommand()(), Run(5);
         }},
        {"the cross", [this] { Tap("getBtn"), Run(5), Tap("HideButton"); }},
    };
    for (const auto& [how, end] : ends) {
        received = 0;
        Task<> given = GiveFreeOrPaid({.PaidRewardPreview = true});
        Run(2);
        end();
        Run(1);
        EXPECT_TRUE(given.IsDone()) << how;
        EXPECT_EQ(received, 1) << how;
    }
    EXPECT_EQ(ticketsWanted, 0);
    // Called directly, since GiveFreeOrPaid would fill in the rewards. With none to show the
    // callback runs all the same, so the count goes from the 1 of the last round to 2.
    container.Get<GivingOutAwardsController>().GivingOutFreeOrPaidRewardAsync({}, [this] { ++received; });
    Run(0.1);
    EXPECT_EQ(received, 2) << "nothing to show";
}

// Without a ticket and without the preview, the locked items stand on the same page as the free
// ones. With a ticket the unlocking is played first: at 0.5 seconds the button cannot be tapped
// yet, and later no slot is locked.
TEST_F(Rewards, BehindALockOpenForWhoHasATicket) {
    Task<> locked = GiveFreeOrPaid({});
    Run(2);
    EXPECT_EQ(Shown(), "Coin 150 ImmortalityBuff 3600 (CrystalCurrency 20) (SuperStaffBooster 2) ");
    windows.HideAllWindows();
    Run(1);
    Task<> opened = GiveFreeOrPaid({.HotelTourHasTicket = true, .ShowUnlockAnim = true});
    Run(0.5);
    EXPECT_FALSE(Tap("getBtn"));
    Run(3);
    EXPECT_EQ(Shown(), "Coin 150 ImmortalityBuff 3600 CrystalCurrency 20 SuperStaffBooster 2 ");
    EXPECT_TRUE(Tap("getBtn"));
}

TEST_F(Rewards, MayLandSlowlyButNeedNotForWhoTaps) {
    const FreeOrPaidReward three{{{ItemIds::Coins, 5}, {ItemIds::Crystals, 5}, {"SuperStaffBooster", 1}}, FreeOrPaidRewardType::Free};
    for (bool isHurried : {false, true}) {
        windows.ShowWindow<ReceiveRewardWindow>("", FreeOrPaidRewardDisplayingModel{.Rewards = {three}, .ShowRewardsDelay = 0.5f});
        const double begin = Clock::RealNow();
        Run(0.5);
        if (isHurried) windows.CurrentWindow()->BackgroundClicked();
        while (!Tap("getBtn") && Clock::RealNow() < begin + 10) Run(0.05);
        // Left alone, the three items keep the button away for about 2.6 seconds; a click on the
        // background at 0.5 brings it at about 1.1. The tolerance of 0.1 leaves room for the steps
        // of 0.05 in which the button is tried.
        EXPECT_NEAR(Clock::RealNow() - begin, isHurried ? 1.1 : 2.6, 0.1);
        Run(5);
    }
}

/// In the real window, with a finger.
struct RewardsInHand : StartedGame {
    void TapAt(Vec2 at) {
        finger.Down(at);
        finger.Up(at);
        Frames(1);
    }
    Pointer& finger = game.Get<Pointer>();
    WindowManager& windows = game.Get<WindowManager>();
    ActivityBlocker nothingElse{"test"};
};

// A tap on an item opens its tooltip and pays nothing, while one beside it takes the free page. On
// the second page a tap beside the items must not close the window; the cross does, and no ticket
// is asked for.
TEST_F(RewardsInHand, AreExplainedByATapOnThemAndTakenByOneBesideThem) {
    constexpr Vec2 beside{300, 850};
    int received = 0, ticketsWanted = 0;
    Task<> given = game.Get<GivingOutAwardsController>().GivingOutFreeOrPaidRewardAsync(
        {.Rewards = freeAndPaid, .PaidRewardPreview = true}, [&] { ++received; }, [&] { ++ticketsWanted; });
    Frames(4);
    TapAt(Layout::OnScreen(*windows.CurrentWindow()->node->Find<FreeOrPaidChestRewardPlaceHolder>(false)->node).Centre());
    EXPECT_EQ(received, 0);
    EXPECT_TRUE(scenes.Stage().Find<TooltipBase>(false));
    TapAt(beside);
    EXPECT_EQ(received, 1);
    Frames(5);
    TapAt(beside);
    ASSERT_TRUE(windows.CurrentWindow()) << "what a ticket would bring";
    TapAt(Layout::OnScreen(*windows.CurrentWindow()->HideButton->node).Centre());
    EXPECT_TRUE(given.IsDone());
    EXPECT_EQ(ticketsWanted, 0);
}
