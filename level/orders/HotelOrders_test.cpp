/*
 * Makes every order that the balance of a hotel names, and checks that it exists, leaves its guest
 * more than ten seconds and has a file for its icon. The hotel's balance replaces the one of the
 * test game, and each of its upgrades is set to tier 0, so that the orders find a tier to read.
 */
#include "engine/LogRecorder.h"
#include "engine/file/Folders.h"
#include "level/orders/MoveInOrder.h"
#include "level/orders/MultiOrder.h"
#include "level/orders/TestOrders.h"
#include "state/configs/LocationDataSet.h"
#include <gtest/gtest.h>

namespace velmora {

class Hotels : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(All, Hotels, testing::Values("OldNewYork", "Regrata", "Alpenglow", "LanternLagoon"));

TEST_P(Hotels, HaveAllTheOrdersThatTheirBalanceNames) {
    LocationDataSet hotel;
    FromJson(*ReadWhole(Folders::AssetFile(std::string("Configs/Locations/") + GetParam() + ".json")), hotel);
    TestOrders game;
    game.location.BalanceDictionary = hotel.locationInfo.BalanceDictionary;
    const LocationBalanceInfo& balance = game.location.Balance();
    for (const UpgradeItemData& upgrade : balance.UpgradesList) game.upgrades.tiers[upgrade.ItemId] = 0;

    // Catches what making an order only logs and survives, such as an unknown upgrade or a tier
    // out of range.
    LogRecorder log;
    auto make = [&](const std::string& name) {
        const Ref<OrderAsset> asset = game.game.container.Get<OrdersAssetsList>().GetOrder(name);
        Owned<IOrder> order = asset ? asset->CreateOrder(*game.guest) : nullptr;
        // A failed assertion leaves only the lambda, so the names after this one are still tried.
        ASSERT_TRUE(order) << name;
        EXPECT_GT(order->GetRemainingTime(), 10) << name;
        EXPECT_TRUE(ReadWhole(Folders::AssetFile(order->Icon() + ".json"))) << name << " shows " << order->Icon();
    };
    for (const auto& data : balance.OrderItemAssetsData) make(data.Name);
    for (const auto& data : balance.CustomRoutineOrderAssetsData) make(data.Name);
    for (const auto& data : balance.MoveInAssetsData) make(data.Name);
    for (const auto& data : balance.MultiOrderItemAssetsData) make(data.Name);
    for (const auto& data : balance.OrderDecksData) make(data.Name);
    EXPECT_EQ(log.errors, 0) << log.text;
}

}
