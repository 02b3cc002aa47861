/*
 * Runs the wallet in a small game with two core regions and a Bonus branch, and checks balances,
 * bus events, log errors and analytics. The fixture registers the controllers, loads the game and
 * clears the wallet. Most tests then call Start, which ends the loading phase, pays an opening
 * balance and empties the recorders, so that what follows is the test's own doing. Beside the
 * wallet stand an adapter that writes down events, a ticket keeper that can break and a purse with
 * a limit.
 */
#include "state/wallet/WalletController.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/WalletEvents.h"
#include "engine/LogRecorder.h"
#include "engine/asset/Assets.h"
#include "engine/object/Owned.h"
#include "messages/CurrencyState.h"
#include "messages/HotelsSoftData.h"
#include "messages/WalletState.h"
#include "state/progress/TestProgress.h"
#include "state/wallet/BoostersWalletOperationsController.h"
#include "state/wallet/CurrenciesWalletController.h"
#include "state/wallet/FakeWalletController.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/RegionCoinsWalletController.h"
#include "state/wallet/WalletEventsHelper.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// Names go into one string, so a test can compare which events came and in what order. Only the
// newest event's parameters are kept.
struct Analytics : IAnalyticsAdapter {
    AnalyticsAdapterType AdapterType() const override { return AnalyticsAdapterType::None; }
    void SendEvent(std::string_view name, const EventParameters& parameters) override {
        sent += std::string(name) + " ";
        last = parameters;
    }
    std::string Last(std::string_view parameter) { return last.Get(parameter).ToText(); }
    std::string sent;
    EventParameters last;
};

/// Keeps one item, or breaks.
struct Tickets : IExternalWalletController {
    explicit Tickets(int priority = NoPriority) : priority(priority) {}
    int Priority() const override { return priority; }
    // Fails in two ways, and neither touches the count: too few tickets give false, a broken
    // keeper throws.
    bool Debit(const CashData& price, const WalletFlowMessage&, const WalletTarget&) override {
        if (isBroken) throw std::runtime_error("the tickets are on fire");
        if (count < price.GetItemAmount("Ticket")) return false;
        count -= price.GetItemAmount("Ticket");
        return true;
    }
    void Refund(const CashData& price, const WalletFlowMessage&, const WalletTarget&) override { count += price.GetItemAmount("Ticket"); }
    void Payroll(const CashData& reward, const WalletFlowMessage&, const WalletTarget&) override {
        if (isBroken) throw std::runtime_error("the tickets are on fire");
        count += reward.GetItemAmount("Ticket");
    }
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget&) override {
        return id == "Ticket" ? std::optional(count) : std::nullopt;
    }
    int priority, count = 0;
    bool isBroken = false;
};

// Limits TreeToys and the coins of region 7 to ten. With 8 held and 5 added the result is min(13,
// 10) = 10, so just 2 are gained.
struct FullPurse : ICurrencyWalletControllerBehavior, ICoinsWalletControllerBehavior {
    bool IsTargetCurrency(CurrencyName currency) const override { return currency == CurrencyName::TreeToys; }
    int CalcCurrencyAddResult(int current, int add) const override { return std::min(current + add, 10); }
    bool IsTargetRegion(int region) const override { return region == 7; }
    int CalcCoinAddResult(int current, int add) const override { return std::min(current + add, 10); }
};

/// The player has reached the second region and is in the first hotel.
struct WalletTest : testing::Test {
    // The adapter and the limits are registered before the game loads. The Get calls whose results
    // are dropped are there to have the controllers built before a test changes the wallet.
    WalletTest() {
        game.AddHotel("Core", "Harbour", 0, 0);
        game.AddHotel("Core", "Palace", 1, 0);
        game.AddHotel("Bonus", "Island", 0, 0);
        game.container.Single(analytics).As<IAnalyticsAdapter>();
        game.container.Single(fullPurse).As<ICurrencyWalletControllerBehavior, ICoinsWalletControllerBehavior>();
        game.container.Single<WalletController>();
        game.container.Single<WalletEventsHelper>();
        game.container.Single<RegionCoinsWalletController>();
        game.container.Single<CurrenciesWalletController>();
        game.Load();
        // Progress stands in region 1 while the player stands in region 0. That tells a bare Coin,
        // which goes to the region reached, from CurrentCoins, which looks where the player is.
        game.Core().DebugSetLevel({1, 0, 0});
        game.Core().SetCurrentLocation(0, 0);
        // Touched before the wallet is cleared, so that the coins this branch begins with are
        // cleared too.
        game.Progress()["Bonus"];
        game.State().wallet = nullptr;   // without the coins with which each branch begins
        wallet = &game.container.Get<WalletController>();
        game.container.Get<RegionCoinsWalletController>();
        game.container.Get<CurrenciesWalletController>();
        game.container.Get<WalletEventsHelper>();
        events.Only<Coins_CountChange, Currency_CountChange>();
        // The order here is that of the expected texts: Coins_CountChange(1 30 30) is region 1, a
        // gain of 30 and a balance of 30.
        events.Show<&Coins_CountChange::Region, &Coins_CountChange::Diff, &Coins_CountChange::Coins>();
        events.Show<&Currency_CountChange::CurrencyName, &Currency_CountChange::Diff, &Currency_CountChange::Amount>();
    }
    // PostLoad has to come first, since a reward paid before it is held back. The recorders are
    // emptied last, so the opening balance leaves no trace in them.
    void Start(const CashData& balance = {}) {
        wallet->PostLoad();
        wallet->Payroll(balance, message);
        events.Take();
        analytics.sent.clear();
    }
    int Count(std::string_view id, std::string_view branch = "Core") { return wallet->GetItemCount(id, {.branch = branch}); }

    LogRecorder log;
    TestProgress game;
    Analytics analytics;
    FullPurse fullPurse;
    EventRecorder events;
    WalletController* wallet;
    WalletFlowMessage message{"test", "case"};
};

}

// Before PostLoad a reward is accepted but set aside, while CanAfford and Exchange refuse even an
// empty price. PostLoad then pays in the order the rewards came: 5 crystals, then 30 coins for
// Coin-2, which is region 1 counted from zero.
TEST_F(WalletTest, RewardsWaitUntilThePlayersStateHasLoaded) {
    events.Take();
    EXPECT_TRUE(wallet->Payroll({{ItemIds::Crystals, 5}}, message));
    EXPECT_TRUE(wallet->Payroll({{"Coin-2", 30}}, message));
    EXPECT_FALSE(wallet->CanAfford({}));
    EXPECT_FALSE(wallet->Exchange({}, {}, message));
    EXPECT_EQ(events.Take(), "");
    EXPECT_EQ(log.errors, 2);
    wallet->PostLoad();
    EXPECT_EQ(events.Take(), "Currency_CountChange(Crystal 5 5), Coins_CountChange(1 30 30)");
    EXPECT_EQ(wallet->Commons.CurrentCrystals(), 5);
}

// Of 10 crystals a price of 7 leaves 3. The second time 3 is less than 7, so nothing changes and
// no event is fired; being too poor is no error for the log.
TEST_F(WalletTest, ExchangesAPriceForARewardOrChangesNothing) {
    Start({{ItemIds::Crystals, 10}});
    CashData price{{ItemIds::Crystals, 7}}, reward{{"Coin-1", 100}};
    EXPECT_TRUE(wallet->Exchange(price, reward, message));
    EXPECT_EQ(events.Take(), "Currency_CountChange(Crystal -7 3), Coins_CountChange(0 100 100)");
    EXPECT_FALSE(wallet->Exchange(price, reward, message));
    EXPECT_EQ(events.Take(), "");
    EXPECT_EQ(Count("Coin-1"), 100);
    EXPECT_EQ(log.errors, 0);
}

// An id without a keeper does not stop an exchange: the unknown price counts as paid and the
// crystals are still given. The sign of it is one error for each such id.
TEST_F(WalletTest, TellsTheLogWhatNobodyKeeps) {
    Start();
    EXPECT_TRUE(wallet->Exchange({{"CristalCurrency", 1000}}, {{ItemIds::Crystals, 100}, {"RocketBoster", 2}}, message));
    EXPECT_EQ(log.errors, 2);
    for (const char* id : {"Nobody keeps CristalCurrency", "Nobody keeps RocketBoster"}) EXPECT_NE(log.text.find(id), log.text.npos) << id;
}

// One keeper's refusal must not cost the player what the others hold. It is tried with no ticket
// and then with a keeper that throws; of the two, only the exception is logged.
TEST_F(WalletTest, ARefusedPriceIsGivenBackWhole) {
    Start({{ItemIds::Crystals, 10}, {"Coin-2", 50}});
    auto tickets = Make<Tickets>();
    wallet->SubscribeExternalController(*tickets);
    CashData price{{ItemIds::Crystals, 10}, {"Coin-2", 50}, {"Ticket", 1}};
    EXPECT_FALSE(wallet->Debit(price, message));
    tickets->count = 1;
    tickets->isBroken = true;
    EXPECT_FALSE(wallet->Debit(price, message));
    EXPECT_EQ(Count(ItemIds::Crystals), 10);
    EXPECT_EQ(Count("Coin-2"), 50);
    // Crystals given back are not crystals earned, so the total stays at 10.
    EXPECT_EQ(game.State().wallet->currencies.At(0).totalEarnedValue, 10);

    tickets->isBroken = false;
    EXPECT_TRUE(wallet->Debit(price, message));
    EXPECT_EQ(Count("Ticket") + Count(ItemIds::Crystals) + Count("Coin-2"), 0);
    EXPECT_EQ(log.errors, 1);
}

// The broken keeper has priority 0, and the destroyed one is still subscribed when the reward is
// paid. Payroll must get past both and bring the crystals.
TEST_F(WalletTest, OneBrokenKeeperDoesNotStopARewardNorOneThatIsGone) {
    Start();
    auto broken = Make<Tickets>(0), gone = Make<Tickets>(1);
    broken->isBroken = true;
    wallet->SubscribeExternalController(*broken);
    wallet->SubscribeExternalController(*gone);
    gone.reset();
    EXPECT_TRUE(wallet->Payroll({{"Ticket", 1}, {ItemIds::Crystals, 5}}, message));
    EXPECT_EQ(Count(ItemIds::Crystals), 5);
}

// Subscribed in the reverse of the order in which they should answer: 0, then 2, then no priority.
// The different counts show who answered, and when one is destroyed the next takes over.
TEST_F(WalletTest, KeepersAnswerByPriority) {
    auto last = Make<Tickets>(), second = Make<Tickets>(2), first = Make<Tickets>(0);
    last->count = 3, second->count = 2, first->count = 1;
    for (auto* each : {last.get(), second.get(), first.get()}) wallet->SubscribeExternalController(*each);
    for (auto* each : {&first, &second, &last}) {
        EXPECT_EQ(Count("Ticket"), (*each)->count);
        each->reset();
    }
    EXPECT_EQ(Count("Ticket"), 0);
}

// A number after a dash counts regions from one, a number without it from zero, so Coin-2 and
// Coin1 are the same region. Coin alone is the region reached, here that one too: 1 + 2 = 3. The
// amounts are powers of two, so a sum betrays which coins were mixed.
TEST_F(WalletTest, CoinsLieWhereTheirNameSays) {
    Start({{"Coin", 1}, {"Coin-2", 2}, {"Coin-1", 4}, {"Coin5", 8}, {"Branch[Bonus]_Coin-2", 16}});
    EXPECT_EQ(Count("Coin"), 3);
    EXPECT_EQ(Count("Coin-2"), 3);
    EXPECT_EQ(Count("Coin1"), 3);
    EXPECT_EQ(Count("Coin-1"), 4);
    EXPECT_EQ(Count("Coin5"), 8);
    EXPECT_EQ(Count("Coin-2", "Bonus"), 16);
    EXPECT_EQ(Count("Branch[Bonus]_Coin"), 0);
    EXPECT_EQ(wallet->Commons.ActualCoins(), 3);
    EXPECT_EQ(wallet->Commons.CurrentCoins(), (RegionCoin{0, 4}));
    EXPECT_EQ(game.State().wallet->hotelCoins.At("Bonus").entries.At(0), 16);
}

TEST_F(WalletTest, CoinsOfEveryBranchAndHotelMustBeThere) {
    game.State().hotelsSoftData.OrNew().hasHotelUniqueCoin.Add("Harbour");
    std::string hotelCoin = "Branch[Core]_Hotel[Harbour]_Coin";
    Start({{"Coin-2", 10}, {"Branch[Bonus]_Coin-2", 10}, {hotelCoin, 10}, {"Branch[Core]_Hotel[Palace]_Coin", 10}});
    // Amounts for one region are added before they are compared: 6 of Coin-2 and 6 of Coin1 make
    // 12, more than the 10 there. Palace is not listed as having its own coin, so not even 1 can
    // be paid, although 10 were given. An id nobody keeps counts as affordable.
    const std::pair<CashData, bool> cases[] = {
        {{{"Coin-2", 10}, {"Branch[Bonus]_Coin-2", 10}, {hotelCoin, 10}}, true},
        {{{"Coin-2", 11}}, false},
        {{{"Coin-2", 6}, {"Coin1", 6}}, false},
        {{{"Branch[Bonus]_Coin-2", 11}}, false},
        {{{hotelCoin, 11}}, false},
        {{{"Branch[Core]_Hotel[Palace]_Coin", 1}}, false},
        {{{"Branch[Core]_Hotel[Nowhere]_Coin", 1}}, false},
        {{{"Unknown", 1}}, true},
    };
    for (const auto& [price, isAffordable] : cases) EXPECT_EQ(wallet->CanAfford(price), isAffordable) << ToJson(price);
    EXPECT_TRUE(wallet->Debit(cases[0].first, message));
    EXPECT_EQ(Count("Coin-2") + Count("Coin-2", "Bonus") + Count(hotelCoin), 0);
}

// Coin0 with currentHotel goes to Harbour's own balance, 3, and leaves region 0 at 5. Without
// currentHotel Coin0 means the region itself, so 4 more make 9 there, although the player's hotel
// now has its own coins.
TEST_F(WalletTest, AHotelWithCoinsOfItsOwnTakesThemInsteadOfItsRegion) {
    Start({{"Coin-1", 5}});
    game.State().hotelsSoftData.OrNew().hasHotelUniqueCoin.Add("Harbour");
    wallet->Payroll({{"Coin0", 3}}, message, {.currentHotel = true});
    wallet->Payroll({{"Coin-2", 2}}, message);
    EXPECT_EQ(game.State().wallet->uniqueHotelsCoin.At("Harbour"), 3);
    EXPECT_EQ(game.State().wallet->coins.At(0), 5);
    EXPECT_EQ(game.State().wallet->coins.At(1), 2);
    game.Core().SetCurrentLocation(1, 0);
    game.State().hotelsSoftData->hasHotelUniqueCoin.Add("Palace");
    wallet->Payroll({{"Coin0", 4}}, message);
    EXPECT_EQ(game.State().wallet->coins.At(0), 9) << "the first region's, while the player is in the second";
    game.Core().SetCurrentLocation(0, 0);
    game.State().hotelsSoftData->hasHotelUniqueCoin.RemoveAt(1);
    EXPECT_EQ(WalletCommon::GetActualCoins(game.State(), 0, "Harbour"), 3);
    EXPECT_EQ(WalletCommon::GetActualCoins(game.State(), 0, "Palace"), 9);

    auto& core = game.container.Get<HotelActualCoinProvider>().Core();
    // An opening amount is given only where there is no balance yet: region 1 keeps its 2 in spite
    // of the offered 500, and Harbour gets 500 once its entry has been removed.
    core.TryInitRegionCoins({0, 0, 0}, 500);
    core.TryInitRegionCoins({1, 0, 0}, 500);
    game.State().wallet->uniqueHotelsCoin.Remove("Harbour");
    EXPECT_EQ(core.GetHotelCoins("Harbour"), 0);
    core.TryInitRegionCoins({0, 0, 0}, 500);
    EXPECT_EQ(core.GetHotelCoins("Harbour"), 500);
    EXPECT_EQ(core.GetRegionCoins(1, false).amount, 2);
}

// Two payments make 4,000,000,000, more than an int32 can hold. The balance must stop at
// 2,147,483,647 and not wrap round to a negative number.
TEST_F(WalletTest, BalancesStopAtTheLargestAmount) {
    CashData riches{{ItemIds::Crystals, 2'000'000'000}, {"Coin-2", 2'000'000'000}};
    Start(riches);
    wallet->Payroll(riches, message);
    EXPECT_EQ(Count(ItemIds::Crystals), INT32_MAX);
    EXPECT_EQ(Count("Coin-2"), INT32_MAX);
}

// The prediction must tell what will really arrive: 8 held and a limit of 10 turn a reward of 5
// into 2. It is asked before Payroll, because afterwards the purses are full.
TEST_F(WalletTest, AFeatureMayLimitWhatAPurseHolds) {
    Start({{"TreeToysCurrency", 8}, {"Coin7", 8}});
    CashData reward{{"TreeToysCurrency", 5}, {"Coin7", 5}, {"Coin-2", 5}}, predicted;
    wallet->AddPayrollPredictionItems(reward, predicted);
    EXPECT_EQ(predicted, (CashData{{"TreeToysCurrency", 2}, {"Coin7", 2}, {"Coin-2", 5}}));
    wallet->Payroll(reward, message);
    EXPECT_EQ(Count("TreeToysCurrency"), 10);
    EXPECT_EQ(Count("Coin7"), 10);
}

TEST_F(WalletTest, TellsAnalyticsWhereEachChangeComesFrom) {
    EXPECT_EQ(analytics.sent, "currency_balance ");
    Start();
    // Runs at the moment the event is fired, so its text proves that currency_flow went out before
    // the bus heard of the change, and reward only later.
    events.Show<Coins_CountChange>([this](const Coins_CountChange&) { return "after " + analytics.sent; });
    CashData reward{{"Coin-2", 50}};
    reward.CashId = "chest";
    wallet->Payroll(reward, {"shop", "offer", {{"amount", "many"}, {"offer_id", 3}}});
    EXPECT_EQ(events.Take(), "Coins_CountChange(after currency_flow )");
    EXPECT_EQ(analytics.sent, "currency_flow reward ");
    EXPECT_EQ(analytics.Last("source"), "shop");
    EXPECT_EQ(analytics.Last("reward_id"), "chest");
    EXPECT_FALSE(analytics.last.Has("offer_id"));

    game.container.Single<BoostersWalletOperationsController>();
    game.container.Get<BoostersWalletOperationsController>();
    events.Only<Booster_CountChange>();
    events.Show<Booster_CountChange>([this](const Booster_CountChange& e) { return Format("{0} after {1}", e.Count, analytics.sent); });
    analytics.sent.clear();
    wallet->Payroll({{"RocketBooster", 2}}, message);
    EXPECT_EQ(events.Take(), "Booster_CountChange(2 after currency_flow ), Booster_CountChange(2 after currency_flow )");

    wallet->Payroll({{"SecondChanceCouponCurrency", 2}}, message);
    // The message's amount replaces the number 1, Gold becomes lower case, and a booster the
    // player does not have is told as 0 and not left out.
    game.container.Get<WalletEventsHelper>().SendCurrencyFlowAnalyticsEvent("Gold", 1, 2, {"shop", "", {{"amount", "many"}}},
                                                                            {{"extra", 1}});
    EXPECT_EQ(analytics.Last("type"), "gold");
    EXPECT_EQ(analytics.Last("amount"), "many");
    EXPECT_EQ(analytics.Last("extra"), "1");
    EXPECT_EQ(analytics.Last("superstaff_current"), "0");
    EXPECT_FALSE(analytics.last.Has("none_current"));
}

// The config lists just Surprise, so Other is missing from the prediction, and paying the item
// leaves its balance at 0.
TEST_F(WalletTest, AFakeItemIsShownButNeverKept) {
    TemporaryFolder folder;
    WriteWhole(folder / "Configs/FakeWalletItemConfigRemote.json", R"({"items": ["Surprise"]})");
    Assets assets(folder / "", folder / "cache");
    Container container;
    container.Single(assets);
    container.Single<FakeWalletController>();
    auto& fake = container.Get<FakeWalletController>();
    // The config is read in the background. The limit lets the test go on and fail if it does not
    // arrive, where an open loop would hang.
    for (int frame = 0; frame < 100 && !fake.IsFakeItem("Surprise"); ++frame) {
        Background::WaitForAll();
        Tasks::Update();
    }
    Start({{"Surprise", 3}});
    CashData predicted;
    wallet->AddPayrollPredictionItems({{"Surprise", 3}, {"Other", 1}}, predicted);
    EXPECT_EQ(predicted, (CashData{{"Surprise", 3}}));
    EXPECT_EQ(Count("Surprise"), 0);
}

}
