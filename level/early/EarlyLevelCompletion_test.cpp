/*
 * Checks the estimate of what an unfinished level would still earn, in three stages. First come
 * the rewards of single orders, then the forecast of what a deck deals, and at last the whole sum
 * for hand-made RemainingWork values. The fixture writes small order assets and sets matching
 * balance rows, so that the expected amounts can be worked out by hand from a few prices.
 */
#include "engine/file/TemporaryAssets.h"
#include "level/early/EarlyLevelCompletionDeckProjection.h"
#include "level/early/EarlyLevelCompletionRewardCalculator.h"
#include "level/early/EarlyLevelCompletionRewardEstimator.h"
#include "level/early/RemainingWork.h"
#include "level/orders/MoveInOrder.h"
#include "level/orders/OrderAssetRef.h"
#include "level/orders/OrderDeck.h"
#include "level/orders/TestOrders.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

/// A hotel where tea earns 10, cake 8 and wine 12 coins; both for tea and cake.
struct EarlyCompletion : testing::Test {
    // An order needs two halves under one name here: a JSON asset with its reward, and a balance
    // row. The decks list the same items in different orders, and Menu alone has the extra flag
    // set.
    EarlyCompletion() {
        for (auto [name, coins] : {std::pair{"Tea", 10}, {"Cake", 8}, {"Wine", 12}, {"Taxi", 5}, {"GB_DoubleIncomeTea", 10}}) {
            Write(name, R"({"type": "OrderItemAsset", "itemTypes": ["tea"], "rewardConfig": {"fast": )" + std::to_string(coins) + "}}");
            balance.OrderItemAssetsData.push_back({.Name = name, .Servant = "Bellboy"});
        }
        Write("Both", R"({"type": "MultiOrderitemAsset", "likesRewardConfig": {"fast": 2}})");
        balance.MultiOrderItemAssetsData = {{"Both", "Bellboy", {"Tea", "Cake"}, {"[0]", "[0]", "[0]"}, "None"}};
        balance.OrderDecksData = {{"Menu", {"Tea", "Cake", "Wine"}, true}, {"Mixed", {"Cake", "Wine", "Tea"}}, {"Cheap", {"Cake", "Tea"}}};
        Write("In", R"({"type": "MoveInAsset", "suitesRewards": {"standard": "Room", "joker": "Joker"}})");
        // The first income figure is the one the tests expect as gold: 4 for the standard room and
        // 6 for the joker.
        UpgradeTierData room{.CoinsIncome = UpgradeFmsData{4, 2, 1}}, joker{.CoinsIncome = UpgradeFmsData{6, 2, 1}, .IsJokerSuite = true};
        balance.UpgradesList = {{.ItemId = "Room", .Tiers = {room}}, {.ItemId = "Joker", .Tiers = {joker}}};
        game.upgrades.tiers = {{"Room", 0}, {"Joker", 0}};
        MoveInData in;
        in.Name = "In";
        in.Servant = "Hostess";
        in.correctSuiteType = "standard";
        balance.MoveInAssetsData = {in};
        moveIn = dynamic_cast<MoveInAsset*>(&*Get("In"));
        moveIn->FillValues();
    }
    void Write(const std::string& name, const std::string& text) { WriteWhole(assets / ("orders/" + name + ".json"), text); }
    Ref<OrderAsset> Get(const std::string& name) { return orders.GetOrder(name); }
    int Gold(const std::string& name, BoosterName booster = BoosterName::None) {
        return EarlyLevelCompletionRewardEstimator::EstimateOrderAssetReward(*Get(name), booster)[ObjectiveType::Gold];
    }

    TemporaryAssets assets;
    // Has to be declared before balance and orders, which are bound to parts of it when the
    // members are initialised in turn.
    TestOrders game;
    LocationBalanceInfo& balance = game.location.BalanceDictionary["Default"];
    OrdersAssetsList& orders = game.game.container.Get<OrdersAssetsList>();
    Ref<MoveInAsset> moveIn;
};

// Flattens a result into text such as "4: lifecycle/MoveOut/In=4", so that one comparison covers
// the total, the sources, their amounts and their order.
std::string Told(const EarlyLevelCompletionInfo& info) {
    std::string text = Format("{0}:", info.BonusCoins);
    for (const auto& each : info.BonusBreakdown) text += Format(" {0}={1}", each.Source, each.Reward[ObjectiveType::Gold]);
    return text;
}

}

TEST_F(EarlyCompletion, KnowsWhatAnOrderEarnsThatIsServedAtOnce) {
    EXPECT_EQ(Gold("Tea"), 10);
    EXPECT_EQ(Gold("Tea", BoosterName::GuestDoubleIncome), 20);
    // No booster is passed, yet the configured 10 counts twice.
    EXPECT_EQ(Gold("GB_DoubleIncomeTea"), 20);
    EXPECT_EQ(Gold("Both"), 18);
    // Tea gives 20 and cake 16 with the booster, and their sum of 36 is doubled once more to 72.
    EXPECT_EQ(Gold("Both", BoosterName::GuestDoubleIncome), 72) << "each thing, and then both";
    // (8 + 12 + 10) / 3 = 10.
    EXPECT_EQ(Gold("Mixed"), 10) << "the average";

    const struct {
        const char* room;
        BoosterName booster;
        int gold, matchKeys;
    } cases[] = {{"standard", BoosterName::None, 4, 1},
                 {"joker", BoosterName::None, 6, 1},
                 {"attic", BoosterName::None, 0, 0},
                 {"attic", BoosterName::GuestJokerSuite, 4, 1}};
    // An unknown room brings neither gold nor a match key, though the ordinary key stays. With the
    // joker booster the same room pays 4, the price of the standard room and not the 6 of the
    // joker.
    for (const auto& each : cases) {
        const OrderReward reward = EarlyLevelCompletionRewardEstimator::EstimateMoveInReward(*moveIn, {each.room}, each.booster);
        EXPECT_EQ(reward[ObjectiveType::Gold], each.gold) << each.room;
        EXPECT_EQ(reward[ObjectiveType::Key], 1);
        EXPECT_EQ(reward[ObjectiveType::MatchKey], each.matchKeys) << each.room;
    }
}

TEST_F(EarlyCompletion, ForeseesWhatADeckDealsAndLeavesItAsItIs) {
    const Ref<OrderAsset> menu = Get("Menu"), mixed = Get("Mixed");
    // Each call makes a new projection, so the forecast begins at the present state of the deck
    // and not where the last call ended.
    auto next = [](const Ref<OrderAsset>& deck, int count) {
        EarlyLevelCompletionDeckProjection projection;
        std::vector<int> gold;
        while (count-- > 0) gold.push_back(projection.EstimateOrderReward(deck, BoosterName::None)[ObjectiveType::Gold]);
        return gold;
    };
    // Menu is dealt in its listed order and starts again with tea after wine.
    EXPECT_EQ(next(menu, 4), (std::vector{10, 8, 12, 10}));
    EXPECT_EQ(next(mixed, 2), (std::vector{12, 12})) << "always the dearest";
    // This order is really dealt, and so moves the deck on by one for the checks that follow.
    EXPECT_EQ(menu->CreateOrder(*game.guest)->Asset()->Name, "Tea");
    EXPECT_EQ(next(OrderAssetRef("Menu").Peek(), 4), (std::vector{8, 12, 8, 12})) << "what is left of the round";
    // Cake is next after tea, which proves that the forecasts in between took nothing from the
    // deck.
    EXPECT_EQ(menu->CreateOrder(*game.guest)->Asset()->Name, "Cake") << "nobody has asked for anything";
}

TEST_F(EarlyCompletion, PaysForTheWorkThatIsLeft) {
    using Guest = RemainingWork::Guest;
    const Ref<OrderAsset> tea = Get("Tea"), taxi = Get("Taxi"), both = Get("Both"), cheap = Get("Cheap");
    OrderReward teaReward;
    teaReward.Set(ObjectiveType::Gold, 10);
    // A guest with both rewards leaves no slot open, while one in his room still owes the move
    // out.
    const Guest gone{.hasMoveInReward = true, .hasMoveOutReward = true}, inRoom{.hasMoveInReward = true};
    Guest waits = inRoom, hungry = inRoom, needsTaxi = inRoom, rich = inRoom;
    waits.activeOrder = tea;
    waits.activeReward = teaReward;
    // The two orders of the waiting guest include his active tea, so he has one more to come and
    // not two.
    waits.foodOrders = hungry.foodOrders = 2;
    needsTaxi.waitsForTransport = rich.waitsForTransport = true;
    rich.booster = BoosterName::GuestDoubleIncome;
    // Cheap pays 10 for a forecast order, its dearest item being tea. In the case of the guest
    // still to come, five food slots are open: his three are two double orders at 18 and one at
    // 10, and two more at 10 belong to nobody. With 4 for moving in and 4 for moving out that
    // makes 74. With four taxis and one passenger, a single taxi pays 5 and the other three slots
    // pay as food.
    const struct {
        const char* what;
        RemainingWork work;
        const char* told;
    } cases[] = {
        {"nobody is left", {.plannedOrders = 3, .guests = {gone}}, "0:"},
        {"one is in his room", {.guests = {inRoom, gone}}, "4: lifecycle/MoveOut/In=4"},
        {"one waits for tea, and will want something more",
         {.plannedOrders = 2, .guests = {waits}},
         "24: active/Food/Tea=10 behavior/Food/Cheap=10 lifecycle/MoveOut/In=4"},
        {"what he will want is in the queue already",
         {.plannedOrders = 2, .guests = {waits}, .queuedOrders = {tea}},
         "24: queued:default/Food/Tea=10 active/Food/Tea=10 lifecycle/MoveOut/In=4"},
        {"orders for several things come first, and nobody's at the end",
         {.plannedGuests = 1, .plannedOrders = 5, .plannedDoubleOrders = 2, .unspawnedGuestOrders = {3}},
         "74: unspawned/MultiOrder/Both=18 unspawned/MultiOrder/Both=18 unspawned/Food/Cheap=10 lifecycle-unspawned/MoveIn/In=4 "
         "lifecycle-unspawned/MoveOut/In=4 unassigned/Food/Cheap=10 unassigned/Food/Cheap=10"},
        {"one of four taxis has a passenger",
         {.plannedTransport = 4, .guests = {needsTaxi}, .transportQueues = {{"taxi", {taxi, taxi, taxi, taxi}}}},
         "39: queued:taxi/Taxi/Taxi=5 lifecycle/MoveOut/In=4 unassigned/Food/Cheap=10 unassigned/Food/Cheap=10 unassigned/Food/Cheap=10"},
        {"he pays it twice",
         {.done = {.FoodOrders = 3}, .plannedTransport = 4, .guests = {rich}, .transportQueues = {{"taxi", {taxi, taxi, taxi, taxi}}}},
         "18: queued:taxi/Taxi/Taxi=10 lifecycle/MoveOut/In=8"},
        {"who has left angry brings nothing more",
         {.done = {.MoveInOrders = 1, .FoodOrders = 1},
          .expiredFoodOrders = 1,
          .plannedGuests = 2,
          .plannedOrders = 2,
          .guests = {gone, inRoom}},
         "4: lifecycle/MoveOut/In=4"},
    };
    // The case is copied, because the loop fills in its assets and later changes the booster.
    for (auto [what, work, told] : cases) {
        work.moveIn = work.moveOut = moveIn;
        work.foodDeck = cheap;
        work.doubleOrder = both;
        const EarlyLevelCompletionInfo info = CalculateEarlyCompletionInfo(work);
        EXPECT_EQ(Told(info), told) << what;
        EXPECT_EQ(info.IsEarlyVictory, info.BonusCoins > 0) << what;
        // The same work with double income has to bring exactly twice the coins.
        work.isDoubleIncomeActive = true;
        EXPECT_EQ(CalculateEarlyCompletionInfo(work).BonusCoins, 2 * info.BonusCoins) << what;
    }

    // With the room's income at zero no coins are left to win. The guest has neither reward yet,
    // and the one key still expected is enough for an early victory, so BonusCoins alone does not
    // decide it.
    balance.UpgradesList[0].Tiers[0].CoinsIncome = UpgradeFmsData{};
    const EarlyLevelCompletionInfo key = CalculateEarlyCompletionInfo({.guests = {{.hasMoveOutReward = false}}, .moveIn = moveIn});
    EXPECT_EQ(key.BonusCoins, 0);
    EXPECT_EQ(key.MissedBonuses.GetBonusAmount(ObjectiveType::Key), 1);
    EXPECT_TRUE(key.IsEarlyVictory) << "a key is worth it too";
}

}
