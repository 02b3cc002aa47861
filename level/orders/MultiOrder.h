#pragma once
#include "level/orders/OrderItem.h"

namespace velmora {

ENUM(TimeBonus, None, Float, Zone);

/// Asks for several things in one bubble. The hotel's balance names them, and says how the times of each make those of all.
class MultiOrderitemAsset : public OrderAsset {
public:
    void Describe(Fields& f) override;
    void FillValues() override;
    Owned<IOrder> CreateOrder(Guest& guest) override;

    const OrderValues& Values() const { return values; }   // of all together
    std::vector<Ref<OrderItemAsset>> options;
    std::string readyIcon;   // in place of what has come
    TimeBonus bonusMode = TimeBonus::None;
    float timeBonus = 0;   // seconds

private:
    float Calculate(const std::string& formula, float OrderTimeConfig::*stage) const;

    OrderValues values;
    BehaviorFile behaviorAsset;
    TimeInfo timeFormula;
};

/// Its things come one by one, each earns what the stage of its arrival gives. No booster of a guest touches it.
class MultiOrder : public ServedOrder {
public:
    struct RecievedItemsInfo {
        Ref<OrderItemAsset> Asset;
        bool Recieved = false;
        OrderReward Reward;
    };

    explicit MultiOrder(MultiOrderitemAsset& asset);
    const std::vector<RecievedItemsInfo>& AllItemsInfo() const { return items; }
    /// What its bubble shows, thing by thing.
    std::vector<std::string> Icons() const;
    std::string Icon() const override { return items[0].Asset->Values().icon; }

    /// As if it had come, without anything that is handed over.
    void FillAllUnreceivedItemInfos();
    void RecieveAllItems();   // and pays for each what it is worth now

    void SetGolden() override {}
    void SetUsedBooster(BoosterName) override {}
    OrderReward GetReward() override;
    RewardOrderCategory GetRewardOrderCategory() const override { return RewardOrderCategory::MultiOrder; }

private:
    OrderTimeConfig CalculateTimes() const override;
    Ref<IGuestBubble> TakeBubble(IBubblePools& pools) const override;
    void OnItemReceived(const ItemType& type, const Ref<Node>& item) override;
    void Receive(RecievedItemsInfo& info);
    void GiveTimeBonus();

    MultiOrderitemAsset& asset;
    std::vector<RecievedItemsInfo> items;
};

}
