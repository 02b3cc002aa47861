/*
 * Sets up the little world that an order needs: a hotel, scenes, a guest, and simple versions of
 * rewards and upgrades that tests can read and set. MakeOrder gives the guest an order without any
 * asset file, and what it earns collects in the rewards.
 */
#pragma once
#include "engine/object/Scenes.h"
#include "level/orders/ObjectivesRewardModifier.h"
#include "level/orders/Order.h"
#include "level/orders/OrdersAssetsList.h"
#include "level/orders/Patience.h"
#include "level/people/Guest.h"
#include "level/upgrades/IUpgradeTiers.h"
#include "meta/levels/IObjectivesRewardController.h"
#include "state/progress/TestProgress.h"
#include "tests/EventRecorder.h"
#include <functional>

namespace velmora {

/// In a test: a guest in a hotel, his orders, and what they earn.
class TestOrders : public Object {
public:
    // All services are registered before the game loads, and the guest is created last, so he
    // finds them in place.
    TestOrders() {
        game.container.Single(scenes);
        game.container.Single(modifier);
        game.container.Single(rewards).As<IObjectivesRewardController>();
        game.container.Single(upgrades).As<IUpgradeTiers>();
        game.container.Single<OrdersAssetsList>();
        game.Load();
        guest = &scenes.Kept().AddChild("guest").Add<Guest>();
        Listen<&TestOrders::OnOrderDecay>(guest->OnOrderDecay);
    }

    /// That the guest wants now, and that earns 3, 2 or 1 gold.
    Order& MakeOrder(OrderTimeConfig times) {
        // The guest takes ownership, so the returned reference lasts only while he keeps this
        // order.
        auto order = Make<Order>();
        order->Initialize(*guest, asset, {.config = times, .rewardConfig = {3, 2, 1}});
        Order& made = *order;
        guest->SetOrder(std::move(order));
        return made;
    }

    // Adds up what is earned and lists the categories in order of arrival. The optional onReward
    // runs last, so it already sees the new total.
    struct Rewards : IObjectivesRewardController {
        void ApplyReward(OrderReward& reward, BoosterName, RewardOrderCategory category, bool) override {
            total = total + reward;
            categories.push_back(category);
            if (onReward) onReward();
        }
        const OrderReward& Total() const override { return total; }
        OrderReward total;
        std::vector<RewardOrderCategory> categories;
        std::function<void()> onReward;
    };
    struct Upgrades : IUpgradeTiers {
        // An upgrade that is not listed has tier -1 and no tiers; a listed one claims 3 tiers
        // whatever its value.
        int GetTier(std::string_view id) override { return tiers.Get(id, -1); }
        int GetTierCount(std::string_view id) override { return tiers.Has(id) ? 3 : 0; }
        OrderedMap<std::string, int> tiers;
    };
    struct NoOrderAsset : OrderAsset {
        Owned<IOrder> CreateOrder(Guest&) override { return nullptr; }
    };

    // Must stay above the location, which is made from it. Members are initialized in the order
    // they are declared.
    TestProgress game;
    LocationInfo& location = game.AddHotel("Core", "Harbour", 0, 0);
    Scenes scenes;
    ObjectivesRewardModifier modifier;
    Rewards rewards;
    Upgrades upgrades;
    NoOrderAsset asset;
    Ref<Guest> guest;
    // How often the guest has reported OnOrderDecay, for tests to compare.
    int decays = 0;

private:
    void OnOrderDecay() { ++decays; }
};

}
