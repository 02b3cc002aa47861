/*
 * Checks the decks against a small balance and asset files in a temporary folder. Each test draws
 * through the order assets, as a level would, and reads the result as a string with one letter for
 * each order. The log is recorded too, since decks report missing options there and still go on.
 */
#include "level/orders/OrderDeck.h"
#include "engine/LogRecorder.h"
#include "engine/file/TemporaryAssets.h"
#include "level/orders/TestOrders.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct OrderDeckTest : testing::Test {
    OrderDeckTest() {
        for (const char* name : {"A", "B", "C"}) {
            WriteWhole(assets / (std::string("orders/") + name + ".json"), R"({"type": "EmptyOrderAsset"})");
            // Each order opens at tier 1 of an upgrade that bears its own name, so tests open and
            // close them one by one.
            balance.OrderItemAssetsData.push_back({.Name = name, .UnlockId = name, .UnlockTier = 1});
        }
        // True keeps the listed order; Mixed leaves it out and is shuffled.
        balance.OrderDecksData = {{"Straight", {"A", "B", "C"}, true}, {"Mixed", {"A", "B", "C"}}, {"Broken", {"A", "Nobody"}, true}};
    }
    // Asks for the deck anew on each call, and writes "-" for a draw that made no order.
    std::string Draw(const std::string& deck, int count) {
        Ref<OrderAsset> asset = orders.GetOrder(deck);
        std::string drawn;
        for (Owned<IOrder> order; count > 0; --count) {
            order = asset->CreateOrder(*game.guest);
            drawn += order ? order->Asset()->Name : "-";
        }
        return drawn;
    }

    TemporaryAssets assets;
    TestOrders game;
    LocationBalanceInfo& balance = game.location.BalanceDictionary["Default"];
    OrdersAssetsList& orders = game.game.container.Get<OrdersAssetsList>();
    LogRecorder log;
};

}

TEST_F(OrderDeckTest, GivesEachOrderOnceBeforeAnyComesAgain) {
    EXPECT_EQ(Draw("Straight", 4), "ABCA");
    EXPECT_EQ(Draw("Straight", 4), "ABCA") << "who asks for it begins it anew";
    std::string drawn = Draw("Mixed", 30);
    // Thirty draws are ten rounds of three, and each round must hold three different letters.
    for (std::size_t i = 0; i < drawn.size(); i += 3) EXPECT_EQ(std::set<char>(&drawn[i], &drawn[i] + 3).size(), 3) << drawn;
    // This also holds where two rounds meet: the last order of one may not open the next.
    for (std::size_t i = 1; i < drawn.size(); ++i) EXPECT_NE(drawn[i], drawn[i - 1]) << drawn;
    EXPECT_EQ(log.text, "");
}

TEST_F(OrderDeckTest, SaysWhatIsMissing) {
    // The unknown name keeps its place in the round, so the second draw is empty and the third
    // starts again with A.
    EXPECT_EQ(Draw("Broken", 3), "A-A");
    EXPECT_TRUE(log.text.find("There is no order asset. N:Nobody") != std::string::npos) << log.text;
    EXPECT_TRUE(log.text.find("OrderDeck. Deck:Broken, option is null!") != std::string::npos) << log.text;
    EXPECT_FALSE(orders.GetOrder("../secret"));
}

TEST_F(OrderDeckTest, OpensItsOrdersWithTheHotelsUpgrades) {
    balance.OrderDecksData.push_back({"Open", {"A", "B", "C"}, true});
    WriteWhole(assets / "orders/Open.json", R"({"type": "AvailableOrderDeck"})");
    auto& deck = static_cast<AvailableOrderDeck&>(*orders.GetOrder("Open"));
    EXPECT_FALSE(deck.IsAvailable());
    // All are closed, so the deck gives up after its six draws.
    EXPECT_EQ(Draw("Open", 1), "-");
    game.upgrades.tiers = {{"A", 0}, {"C", 2}};
    EXPECT_TRUE(deck.IsAvailable());
    // A at 0 is below its tier 1 and B has no tier, so each draw passes over both and stops at C.
    EXPECT_EQ(Draw("Open", 2), "CC");

    balance.MultiOrderItemAssetsData = {{.Name = "BC", .options = {"B", "C"}}};
    balance.OrderDecksData.push_back({"Pairs", {"BC"}, true});
    WriteWhole(assets / "orders/Pairs.json", R"({"type": "AvailableOrderDeck"})");
    WriteWhole(assets / "orders/BC.json", R"({"type": "MultiOrderitemAsset"})");
    auto& pairs = static_cast<AvailableOrderDeck&>(*orders.GetOrder("Pairs"));
    // C is at 2 and would do, but the pair also needs B.
    EXPECT_FALSE(pairs.IsAvailable());
    game.upgrades.tiers = {{"B", 1}, {"C", 1}};
    EXPECT_TRUE(pairs.IsAvailable());
}

}
