#pragma once
#include "level/orders/OrderAsset.h"
#include "level/orders/RoutineOrder.h"

namespace velmora {

class Random;

/// An order for one thing. Its guest follows a tree of its own, and the tier of the upgrade that serves it gives his patience, and
/// what it earns.
class GuestRoutineOrder : public OrderAsset {
public:
    const OrderTimeConfig& TimeConfig() const { return values.config; }
    const OrderValues& Values() const { return values; }
    /// As the hotel's upgrades make them today. Where chance draws the coins, it is asked; without it they are as many as usual.
    OrderValues ReadValues(Random* chance = nullptr) const;

    Owned<IOrder> CreateOrder(Guest& guest) override;
    void FillValues() override;
    void Describe(Fields& f) override;

protected:
    virtual const GuestRoutineOrderData* GetData() const = 0;
    virtual Owned<RoutineOrder> MakeOrder() const = 0;
    /// Of the player's tier; none and an error in the log when there is none.
    const UpgradeTierData* GetUpgradeTierData(const std::string& upgradeId) const;
    static OrderRewardConfig Reward(const UpgradeFmsData& data) { return {data.Fast, data.Medium, data.Slow}; }
    static OrderTimeConfig Times(const UpgradeFmsData& data) { return {float(data.Fast), float(data.Medium), float(data.Slow)}; }

    OrderValues values;

private:
    /// Two upgrades between whose coins chance draws what an order earns.
    struct RandomReward {
        std::string min, max;
        void Describe(Fields& f) { f(FIELDS(min, max)); }
    };

    OrderRewardConfig GetCoins(const std::string& upgradeId) const;
    OrderRewardConfig DrawReward(Random* chance) const;
    OrderRewardConfig GetRewardFromMultiUpgradeIDs(const std::vector<std::string>& upgradeIds) const;

    BehaviorFile behaviorAsset;
    Opt<RandomReward> randomReward;
};

/// One that has nothing but its tree.
class CustomRoutineOrder : public GuestRoutineOrder {
protected:
    const GuestRoutineOrderData* GetData() const override { return FindData(Balance().CustomRoutineOrderAssetsData); }
    Owned<RoutineOrder> MakeOrder() const override { return Make<RoutineOrder>(); }
};

}
